/*
 * Hides a change of the screen behind a short dip to black, half a second each way.
 */
#include "ui/common/Mask.h"

#include "engine/Engine.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "framework/Display.h"

namespace action = engine::action;

namespace {

constexpr int kBlack = 242;

}  // namespace

Mask::Mask() : ColorLayer({0, 0, 0}, kBlack, display().size) {}

void Mask::cover(const engine::Callback& whileBlack) {
  const auto scene = engine::director().getRunningScene();
  // Without a running scene, whileBlack is not called at all.
  if (!scene) return;
  const auto mask = std::make_shared<Mask>();
  // The constructor starts at kBlack, so the fade in needs this reset.
  mask->setOpacity(0);
  scene->addChild(mask);
  mask->runSeq(
      {action::fadeTo(0.5, kBlack), action::call(whileBlack), action::fadeTo(0.5, 0), action::removeSelf()});
}
