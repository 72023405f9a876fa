#include "ui/common/Reveal.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/ActionEx.h"
#include "ui/common/Actor.h"

using engine::Widget;

namespace {

constexpr int kLight = 1;
constexpr int kBurst = 999;

void add(Widget& panel, const char* place, const std::shared_ptr<Actor>& effect, int z) {
  auto& holder = engine::get<Widget>(panel, place);
  holder.addChild(effect, z);
  effect->alignCenter();
}

std::shared_ptr<Actor> makeLight(const std::string& animation) {
  return std::make_shared<Actor>("uieffect/attendant4/skeleton", Actor::Params{.ani = animation});
}

}  // namespace

void playReveal(Widget& panel, const engine::Callback& onLit) {
  constexpr double kUntilLights = 0.5;
  add(panel, "panFrontSpine", Actor::create("tavern_10", {.ani = "animation", .isLoop = false}), kBurst);
  const auto light = [&panel, onLit] {
    addRevealLights(panel);
    onLit();
  };
  panel.doSthDelay({&panel, light}, kUntilLights);
}

void addRevealLights(Widget& panel) {
  add(panel, "panBgSpine", makeLight("animation"), kLight);
  add(panel, "panFrontSpine", makeLight("animation1"), kLight);
}

void floatInPlace(engine::Node& figure) { ActionEx::floatingUpAndDown(figure, {.range = 15, .time = 1.2}); }
