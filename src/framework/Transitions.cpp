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

NodePtr makeFade(const engine::Picture& old, Size size, double seconds) {
  const auto picture = std::make_shared<engine::Sprite>(old);
  picture->setAnchorPoint({});
  picture->runSeq({action::delay(seconds / 2), action::removeSelf()});
  const auto black = std::make_shared<engine::ColorLayer>(engine::Color{0, 0, 0}, 0, size);
  black->runSeq({action::fadeIn(seconds / 2), action::fadeOut(seconds / 2)});

  auto fade = std::make_shared<engine::Node>();
  fade->addChild(picture);
  fade->addChild(black);
  return fade;
}

NodePtr makeParting(const engine::Picture& old, Size size, double seconds) {
  auto parting = std::make_shared<engine::Node>();
  for (const bool right : {false, true}) {
    engine::Picture half = old;
    half.area.width /= 2;
    if (right) half.area.x += half.area.width;
    const auto door = std::make_shared<engine::Sprite>(half);
    door->setAnchorPoint({});
    door->setPositionX(right ? size.width / 2 : 0);
    door->runAction(action::moveBy(seconds, {right ? size.width / 2 : -size.width / 2, 0}, action::sineIn));
    parting->addChild(door);
  }
  return parting;
}

/// Null when there is nothing to come from.
NodePtr makeTransition(Transition transition, double seconds) {
  const auto running = engine::director().getRunningScene();
  if (!running || transition == Transition::None) return nullptr;
  const Size size = running->getContentSize();
  const engine::TexturePtr texture = engine::screen().capture(*running);
  const Size pixels = texture->getSize();
  const engine::Picture old{texture, {0, 0, pixels.width, pixels.height}, pixels.width / size.width};
  const NodePtr shown =
      transition == Transition::Fade ? makeFade(old, size, seconds) : makeParting(old, size, seconds);
  shown->runSeq({action::delay(seconds), action::removeSelf()});
  return shown;
}

}  // namespace

void runScene(const engine::ScenePtr& scene, Transition transition, double seconds) {
  const NodePtr shown = makeTransition(transition, seconds);
  engine::director().replaceScene(scene);
  if (shown) scene->addChild(shown, kAboveAll);
}

void pushScene(const engine::ScenePtr& scene, Transition transition, double seconds) {
  const NodePtr shown = makeTransition(transition, seconds);
  engine::director().pushScene(scene);
  if (shown) scene->addChild(shown, kAboveAll);
}
