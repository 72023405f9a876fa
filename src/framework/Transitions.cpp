/*
 * Changes scenes, with a fade through black if asked for. A picture of the old scene is laid over
 * the new one, a black layer covers it, and the picture is removed while all is black. The whole
 * cover then removes itself.
 */
#include "framework/Transitions.h"

#include <limits>

#include "engine/Engine.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/system/Screen.h"

namespace action = engine::action;
using engine::NodePtr;
using engine::Size;

namespace {

constexpr int kAboveAll = std::numeric_limits<int>::max();

/// Null when there is nothing to come from.
NodePtr makeTransition(Transition transition, double seconds) {
  // Before the first scene there is nothing to capture, so even a fade becomes a plain change.
  const NodePtr old = transition == Transition::Fade ? captureScene() : nullptr;
  if (!old) return nullptr;
  // With one second in all, the picture goes at 0.5, just when the black is full, and the black
  // then clears to show the new scene until 1.
  old->runSeq({action::delay(seconds / 2), action::removeSelf()});
  const auto black =
      std::make_shared<engine::ColorLayer>(engine::Color{0, 0, 0}, 0, engine::director().getVisibleSize());
  black->runSeq({action::fadeIn(seconds / 2), action::fadeOut(seconds / 2)});

  auto fade = std::make_shared<engine::Node>();
  // The picture goes in before the black layer, which has to be drawn over it.
  fade->addChild(old);
  fade->addChild(black);
  fade->runSeq({action::delay(seconds), action::removeSelf()});
  return fade;
}

}  // namespace

NodePtr captureScene() {
  const auto running = engine::director().getRunningScene();
  if (!running) return nullptr;
  const engine::TexturePtr texture = engine::screen().capture(*running);
  const Size pixels = texture->getSize();
  // Pixels for each scene unit: 2000 pixels of a scene 1000 wide give 2, so the picture covers the
  // scene exactly.
  const float density = pixels.width / running->getContentWidth();
  auto picture = std::make_shared<engine::Sprite>(
      engine::Picture{texture, {0, 0, pixels.width, pixels.height}, density});
  picture->setAnchorPoint({});
  return picture;
}

void runScene(const engine::ScenePtr& scene, Transition transition, double seconds) {
  // Has to come before the change, since the capture takes whichever scene is running.
  const NodePtr shown = makeTransition(transition, seconds);
  engine::director().replaceScene(scene);
  if (shown) scene->addChild(shown, kAboveAll);
}

void pushScene(const engine::ScenePtr& scene, Transition transition, double seconds) {
  // Captured before the push for the same reason; the cover belongs to the new scene, so the one
  // below is left as it was.
  const NodePtr shown = makeTransition(transition, seconds);
  engine::director().pushScene(scene);
  if (shown) scene->addChild(shown, kAboveAll);
}
