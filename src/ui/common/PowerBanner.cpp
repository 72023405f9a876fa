/*
 * Plays the banner of a changed power: the numbers and a light appear together, hold for a second
 * and fade, after which the end function runs. A call while it plays stops the running actions and
 * starts the hold again. The end function therefore comes once for calls that overlap, after the
 * last of them.
 */
#include "ui/common/PowerBanner.h"

#include <fmt/format.h>

#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "ui/common/Actor.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ColorComp.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::get;
using engine::Text;
using engine::Widget;

namespace {

constexpr double kHold = 1;

}  // namespace

PowerBanner::PowerBanner(engine::Widget& panel, double fade, engine::Callback onEnd)
    : panel_(panel),
      txt_(get<Text>(panel, "panTxt/txt")),
      txtAdd_(get<Text>(panel, "panTxt/txtAdd")),
      txtSub_(get<Text>(panel, "panTxt/txtSub")),
      fade_(fade),
      onEnd_(std::move(onEnd)) {}

void PowerBanner::play(std::int64_t before, std::int64_t now) {
  common_util::playSoundByConfig("hero_star_up");
  // The burst belongs to the beginning; numbers that arrive meanwhile don't set it off again.
  if (!isPlaying_) {
    for (Actor* burst : getSpines(get<Widget>(panel_, "panBurst")))
      burst->changeAnimation("animation", false, {}, true);
  }
  isPlaying_ = true;
  // An action cut short can leave a node half faded, so these are made opaque again. The panel's
  // pending end call goes with its actions.
  for (Widget* node : std::initializer_list<Widget*>{&panel_, &txt_, &txtAdd_, &txtSub_}) {
    node->stopAllActions();
    node->setOpacity(255);
  }
  panel_.setVisible(true);
  showNumbers(now, now - before);
  showLight();
  const auto end = [this] {
    isPlaying_ = false;
    onEnd_();
  };
  panel_.runSeq({action::delay(kHold), action::fadeOut(fade_), action::call({this, end})});
}

void PowerBanner::showNumbers(std::int64_t now, std::int64_t difference) {
  constexpr float kGap = 10;
  constexpr float kSlide = 10;
  Text& change = difference > 0 ? txtAdd_ : txtSub_;
  txt_.setString(std::to_string(now));
  // The sign is written for gains too: from 1200 to 1500 gives "+300". Without a difference
  // neither label shows.
  change.setString(fmt::format("{:+}", difference));
  txtAdd_.setVisible(difference > 0);
  txtSub_.setVisible(difference < 0);
  AlignDecorator::decorate(get<Widget>(panel_, "panTxt"), {.d = kGap});

  for (const Text* label : {&txt_, &change}) {
    ColorComp::decorate(*label->getChildren().front()).play({{.t = 0, .f = 1}, {.t = 0.6, .f = 0}});
  }
  // Its place in the row, to which it returns: a gain starts 10 below and rises, a loss starts 10
  // above and sinks.
  const engine::Vec2 rest = change.getPosition();
  change.moveVec2({0, difference > 0 ? -kSlide : kSlide});
  change.runSeq({action::moveTo(0.04, rest), action::delay(kHold), action::fadeOut(fade_)});
}

void PowerBanner::showLight() {
  if (!light_) {
    const auto light = Actor::create("powerUpLight", {.ani = "animation", .zorder = 999});
    light->setPosition({panel_.getContentWidth() / 2, 16});
    light->setName("spineAddonLight");
    panel_.addChild(light);
    light_ = light.get();
  }
  light_->stopAllActions();
  light_->setOpacity(255);
  light_->runSeq({action::delay(kHold), action::fadeOut(fade_ / 2)});
}
