/*
 * Shows a tree figure and piles of leaves, and keeps both up to date through global events. The
 * tree is made once and then only animated, while the piles are set anew from the player's number
 * of leaves. A touch on either area brightens the tree, and lifting the finger from the leaves
 * makes the piles fade out until they are next set.
 */
#include "ui/mainhall/Tree.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/Actor.h"
#include "ui/common/Spine.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/role/PlayerDB.h"
#include "util/Shaders.h"

namespace action = engine::action;
using engine::get;
using engine::TouchPhase;
using engine::Value;
using engine::Widget;

namespace {

constexpr const char* kEffect = "tree_building";
constexpr int kGrownSince = 10070;  // the story in which it grows
constexpr int kLeavesSystem = 59;

std::int64_t getLeaves() { return Game->playerDB->getRoleRecoverValue(E_ROLE_RECOVER_ATTR::LEAF); }

}  // namespace

Tree::Tree(engine::Node& widget) : widget_(static_cast<Widget&>(widget)) {
  const auto listen = [this](const char* event, auto function) {
    engine::events().listen(event, {this, [function](const Value&) { function(); }}, widget_);
  };
  listen(GlobalEvent::on_story_data_update, [this] { showTree(); });
  listen(GlobalEvent::ON_SYSTEM_OPEN, [this] { showLeaves(); });
  listen(GlobalEvent::ON_GET_PLAYER_DATA, [this] { showPiles(); });
  const auto onRise = [this](const Value& rise) {
    const bool isLeaf =
        rise["type"] == E_ROLE_ATTR_TYPE::RECOVER && rise["sub_type"] == E_ROLE_RECOVER_ATTR::LEAF;
    if (!isLeaf) return;
    playFallenLeaves();
    // Must come after playFallenLeaves, which shows every pile: this brings them back to what the
    // number of leaves allows.
    showPiles();
  };
  engine::events().listen(GlobalEvent::ON_RECOVER_DATA_ADD, {this, onRise}, widget_);

  const auto bind = [this](const char* name, bool sweeps) {
    const auto onTouch = [this, sweeps](Widget&, TouchPhase phase) {
      if (phase == TouchPhase::Moved) return;
      press(phase == TouchPhase::Began);
      if (phase == TouchPhase::Ended && sweeps) sweep();
    };
    get<Widget>(widget_, name).setTouchFunction({this, onTouch});
  };
  bind("pan", false);
  bind("pan2", true);
}

void Tree::enter() {
  showTree();
  showLeaves();
  showPiles();
}

/// A young one grows only in its story.
void Tree::showTree() {
  // Story events lead here repeatedly; a tree that exists stays as it is, and growUp changes it.
  // When Spine::create gave nothing, tree_ is still empty and the next call tries again.
  if (tree_) return;
  const bool isGrown = Game->storyCom->isCompleted(kGrownSince);
  const auto tree = Spine::create(kEffect, {.ani = isGrown ? "animation" : "animation1"});
  if (!tree) return;
  get<Widget>(widget_, "pan/panTree").addChild(tree);
  tree->fixParentCenterPos();
  tree_ = tree.get();
}

void Tree::growUp() {
  // Ends in the same animation that showTree picks for a grown tree, so the tree looks alike when
  // the view is built anew.
  if (tree_) tree_->playSeq({"animation3", "animation"});
}

void Tree::press(bool isPressed) {
  constexpr float kBright = 0.2F;
  if (tree_) tree_->setShader(isPressed ? normalShader(kBright, 0) : nullptr);
}

// --- the leaves ---

void Tree::showLeaves() {
  get<Widget>(widget_, "pan2").setVisible(Game->gameSystemCom->isOpenBySystemId(kLeavesSystem));
}

void Tree::showPiles() {
  constexpr std::int64_t kFrom[] = {1, 400, 700};
  const std::int64_t leaves = getLeaves();
  const auto piles = engine::family<Widget>(widget_, "pan2/p");
  // With 450 leaves the first two piles show, with 0 leaves none of them. Piles beyond the three
  // thresholds are left alone.
  for (std::size_t i = 0; i < std::min(piles.size(), std::size(kFrom)); ++i) {
    // A fade from sweep may still be running; unless it is stopped and the opacity restored, the
    // pile would vanish again.
    piles[i]->stopAllActions();
    piles[i]->setOpacity(255);
    piles[i]->setVisible(leaves >= kFrom[i]);
  }
}

void Tree::playFallenLeaves() {
  constexpr std::int64_t kMany = 200;  // more fall for as long as he looks
  // Shown here whether or not the leaves' system is open; the next showLeaves decides again.
  get<Widget>(widget_, "pan2").setVisible(true);
  for (Widget* const pile : engine::family<Widget>(widget_, "pan2/p")) {
    pile->stopAllActions();
    pile->setOpacity(255);
    pile->setVisible(true);
  }
  auto& place = get<Widget>(widget_, "pan2/p4");
  // Keeps a single falling figure, however often leaves are gained.
  place.removeAllChildren();
  const auto falling = Spine::create("tree_leaves", {.ani = ""});
  if (!falling) return;
  place.addChild(falling);
  falling->fixParentCenterPos();
  if (getLeaves() > kMany) {
    falling->playSeq({"animation", "animation1"}, {}, true);
  } else {
    falling->playSeq({"animation"});
  }
}

/// They come back with the next news of the player.
void Tree::sweep() {
  for (Widget* const pile : engine::family<Widget>(widget_, "pan2/p"))
    pile->runSeq({action::fadeOut(2), action::hide()});
}
