/*
 * Keeps a stack of shared scenes whose last element runs, and draws that one. Each switch follows
 * one path: the old top exits, the stack changes, and the new top is marked changed and enters.
 * What is taken out waits in leaving_ until endFrame, so it outlives the calls still running
 * inside it.
 */
#include "engine/scene/Director.h"

#include "engine/scene/Scene.h"

namespace engine {

Director::Director() = default;

Director::~Director() = default;

std::shared_ptr<Scene> Director::getRunningScene() const {
  return scenes_.empty() ? nullptr : scenes_.back();
}

void Director::leave() {
  if (!scenes_.empty()) scenes_.back()->exit();
}

void Director::enter() {
  if (scenes_.empty()) return;
  // Without the mark, draw would answer false for a scene that has not changed since it was last
  // on top.
  scenes_.back()->changed();
  scenes_.back()->enter();
}

void Director::replaceScene(std::shared_ptr<Scene> scene) {
  leave();
  if (!scenes_.empty()) {
    keepUntilFrameEnd(scenes_.back());
    scenes_.pop_back();
  }
  scenes_.push_back(std::move(scene));
  enter();
}

void Director::pushScene(std::shared_ptr<Scene> scene) {
  leave();
  scenes_.push_back(std::move(scene));
  enter();
}

void Director::popScene() {
  if (scenes_.empty()) return;
  leave();
  keepUntilFrameEnd(scenes_.back());
  scenes_.pop_back();
  enter();
}

void Director::end() {
  leave();
  // Swapped out before clearing, so that scene destructors already find the stack empty.
  std::exchange(scenes_, {}).clear();
  endFrame();
}

void Director::redraw() {
  if (const auto scene = getRunningScene()) scene->changed();
}

bool Director::draw(Renderer& renderer) {
  const auto scene = getRunningScene();
  if (!scene || !scene->changed_) return false;
  scene->visit(renderer, {}, {}, 1);
  return true;
}

void Director::keepUntilFrameEnd(std::shared_ptr<Node> node) { leaving_.push_back(std::move(node)); }

void Director::endFrame() {
  // Destructors may let further nodes go.
  while (!leaving_.empty()) std::exchange(leaving_, {}).clear();
}

}  // namespace engine
