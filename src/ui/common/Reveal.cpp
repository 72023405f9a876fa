#include "ui/common/Reveal.h"

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/Actor.h"
#include "ui/perform/PerformMgr.h"

namespace action = engine::action;
using engine::Widget;

namespace {

constexpr int kLightLayer = 1;
constexpr int kBurst = 999;

void add(Widget& panel, const char* place, const std::shared_ptr<Actor>& effect, int z) {
  auto& holder = engine::get<Widget>(panel, place);
  holder.addChild(effect, z);
  effect->alignCenter();
}

std::shared_ptr<Actor> makeLight(const std::string& animation) {
  return std::make_shared<Actor>("uieffect/attendant4/skeleton", Actor::Params{.ani = animation});
}

/// Whatever else is to be told waits for as long as the panel shows.
class Silence : public engine::Object {
 public:
  explicit Silence(engine::Node&) {}

 private:
  Hold messages_ = Game->pfmMgr->holdMsg(PerformMgr::Toasts::Delayed);
};

/// What is new, with all that is told of it, but not the places of the lights.
void setSeen(const Widget& panel, bool isSeen) {
  constexpr int kFully = 255;
  for (const auto& child : panel.getChildren()) {
    const bool isLight = child->getName() == "panBgSpine" || child->getName() == "panFrontSpine";
    if (!isLight) child->setOpacity(isSeen ? kFully : 0);
  }
}

}  // namespace

void playReveal(Widget& panel, const engine::Callback& onLit) {
  constexpr double kUntilLights = 0.5;
  constexpr double kUntilTurned = 0.75;
  panel.attach<Silence>();
  setSeen(panel, false);
  add(panel, "panFrontSpine", Actor::create("tavern_10", {.ani = "animation", .isLoop = false}), kBurst);
  const auto light = [&panel, onLit] {
    addRevealLights(panel);
    onLit();
  };
  panel.doSthDelay({&panel, light}, kUntilLights);
  panel.doSthDelay({&panel, [&panel] { setSeen(panel, true); }}, kUntilTurned);
}

void addRevealLights(Widget& panel) {
  add(panel, "panBgSpine", makeLight("animation"), kLightLayer);
  add(panel, "panFrontSpine", makeLight("animation1"), kLightLayer);
}

/// Step by step from where it is, as its layout may still move it.
void floatInPlace(engine::Node& figure) {
  constexpr double kSeconds = 0.6;
  constexpr engine::Vec2 kUp{0, 15};
  constexpr engine::Vec2 kDown{0, -15};
  const auto slower = action::easeOut(2);
  const auto faster = action::easeIn(2);
  figure.runAction(action::repeatForever(action::sequence({
      action::moveBy(kSeconds, kUp, slower),
      action::moveBy(kSeconds, kDown, faster),
      action::moveBy(kSeconds, kDown, slower),
      action::moveBy(kSeconds, kUp, faster),
  })));
}
