/*
 * Draws two effects on one layer: icons that fly to a HUD widget, and the power banner. An icon is
 * a child of the view for as long as it flies and removes itself at the end of its sequence. When
 * it arrives, the target bounces and a brightened copy of it flashes above. Whether the view is
 * idle is read from the number of its children, so a further child that stays would keep it busy
 * for good.
 */
#include "ui/perform/PerformView.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Display.h"
#include "framework/TouchHighlight.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "util/common_util/Nodes.h"

namespace action = engine::action;
using engine::get;
using engine::Vec2;
using engine::Widget;

static const ScreenEntry performViewEntry("ui.perform.PerformView", "PerformView", [] {
  Game->dispatchCustomEvent(
      GlobalEvent::ON_ROLE_ATTR_ADD,
      engine::Value::record(
          {{"type", 6}, {"sub_type", 102}, {"value", 128460}, {"old_value", 127180}, {"val", 1280}}));
});

namespace {

/// Lights up when something has flown into the target, and goes out again.
class Glow : public engine::Object {
 public:
  explicit Glow(engine::Node& target) : target_(target) {}

  void shine() {
    // The parent owns the light and this holds it weakly: once it is gone, the next arrival builds
    // a new one.
    if (!light_) light_ = addLight();
    if (light_) light_->runSeq({action::show(), action::fadeTo(0, 255), action::fadeOut(1), action::hide()});
  }

 private:
  engine::Weak<Widget> addLight() const {
    const auto* widget = dynamic_cast<const Widget*>(&target_);
    engine::Node* const parent = target_.getParent();
    // The copy becomes a sibling of the target, so without a parent there is no place for it and
    // no light is shown.
    if (!widget || !parent) return {};
    const auto copy = engine::copyOf(*widget);
    copy->attach<TouchHighlight>().setBright(0.2F);
    // The copy lies over the target and would otherwise take the touches meant for it.
    copy->setTouchEnabled(false);
    parent->addChild(copy, target_.getZOrder());
    return copy.get();
  }

  engine::Node& target_;
  engine::Weak<Widget> light_;
};

void welcome(Widget& target) {
  target.runSeq({action::scaleTo(0.1, 1.1F), action::scaleTo(0.1, 1)});
  // A glow from an earlier arrival is used again, so many icons don't pile up copies of the
  // target.
  Glow* const glow = target.getPart<Glow>();
  (glow ? *glow : target.attach<Glow>()).shine();
}

}  // namespace

PerformView::PerformView(BaseCom* owner) : UIer("PerformView", owner) {
  constexpr double kFade = 1;
  banner_.emplace(get<Widget>(loadFullCsb("ui/msgTips/performView.csb"), "panAnim"), kFade);
}

// The one child that stays is the loaded layout; any beyond it are icons still flying.
bool PerformView::isIdle() const { return getChildren().size() == 1 && !banner_->isPlaying(); }

// --- icons ---

void PerformView::flyTools(const std::vector<std::string>& icons, Widget& target) {
  constexpr int kSpread = 30;
  constexpr double kStep = 0.2;
  constexpr double kFlight = 0.9;
  const auto spread = [] { return static_cast<float>(engine::randomSource().whole(-kSpread, kSpread)); };
  // Taken once, in this view's coordinates: a target that moves later isn't followed.
  const Vec2 end = convertToNode(common_util::worldMiddleOf(target));
  // The target may be destroyed during the flight, hence the weak pointer.
  const auto arrive = [aim = engine::Weak<Widget>(&target)] {
    if (aim) welcome(*aim.get());
  };
  double delay = 0;
  for (const std::string& path : icons) {
    const auto icon = std::make_shared<engine::ImageView>();
    icon->loadTexture(path);
    icon->setPosition(display().center() + Vec2{spread(), spread()});
    icon->setOpacity(0);
    addChild(icon);
    icon->runSeq({action::delay(delay), action::fadeIn(0.5),
                  action::together({action::moveTo(kFlight, end, action::backIn),
                                    action::scaleTo(kFlight, 0.6F, action::backIn)}),
                  action::call({this, arrive}), action::removeSelf()});
    // Staggers the icons: the third starts after 0.4 s and arrives at 0.4 + 0.5 + 0.9 = 1.8 s.
    delay += kStep;
  }
}

// --- the banner ---

void PerformView::playPowerUp(std::int64_t before, std::int64_t now) { banner_->play(before, now); }
