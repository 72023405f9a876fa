/*
 * Checks the tree of nodes together with actions, events and touches, all within one running
 * scene. child() adds nodes of 100 × 100, which overlap unless moved, so depth and arrival decide
 * who comes first. Callbacks write names into `calls`, and a test compares that list after it has
 * let time pass or sent events. TouchTest builds on the same fixture and adds a listener that
 * writes down what becomes of a touch. Many callbacks change what is being walked over at that
 * moment.
 */
#include <gmock/gmock.h>

#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::ElementsAre;

class NodeTest : public testing::Test {
 protected:
  void SetUp() override { director().replaceScene(scene); }

  NodePtr child(const std::string& name, Node* parent = nullptr, int z = 0) {
    auto node = std::make_shared<Node>();
    node->setName(name);
    node->setContentSize({100, 100});
    (parent ? parent : scene.get())->addChild(node, z);
    return node;
  }

  Callback note(Node& owner, const std::string& name) {
    return {&owner, [this, name] { calls.push_back(name); }};
  }

  // Declared before the scene, so the engine is still there when the fixture lets go of the scene.
  TestEngine engine;
  ScenePtr scene = std::make_shared<Scene>();
  std::vector<std::string> calls;
};

TEST_F(NodeTest, DrawsByDepthThenByArrival) {
  child("c", nullptr, 2);
  child("a");
  child("b");
  const auto late = child("late", nullptr, 5);
  // Moves from depth 5 to 0, where it comes after those that arrived earlier.
  late->setZOrder(0);
  std::vector<std::string> names;
  for (const auto& node : scene->getChildren()) names.push_back(node->getName());
  EXPECT_THAT(names, ElementsAre("a", "b", "late", "c"));
}

TEST_F(NodeTest, ConvertsPointsOfSkewedNodesExactlyBothWays) {
  const auto node = child("node", child("parent").get());
  node->getParent()->setPosition({50, 70});
  node->getParent()->setRotation(30);
  node->setSkew(20, 5);
  node->setScale(2, 0.5F);
  node->setAnchorPoint({0.5F, 0.5F});
  // The way back has to undo the parent's turn as well as the node's own skew, uneven scale and
  // anchor.
  const Vec2 back = node->convertToNode(node->convertToWorld({12, 34}));
  EXPECT_NEAR(back.x, 12, 1e-3);
  EXPECT_NEAR(back.y, 34, 1e-3);
}

TEST_F(NodeTest, WalksDescendantsFirstAndStopsWhenToldTo) {
  const auto parent = child("parent");
  child("one", parent.get());
  child("two", parent.get());
  const auto visit = [&](const std::string& last) {
    calls.clear();
    // Returning false from the visitor ends the walk, and traverseChildren passes that on. No node
    // has an empty name, so visit("") goes through to the end.
    return parent->traverseChildren([&](Node& node) {
      calls.push_back(node.getName());
      return node.getName() != last;
    });
  };
  EXPECT_TRUE(visit(""));
  EXPECT_THAT(calls, ElementsAre("one", "two", "parent"));
  EXPECT_FALSE(visit("one"));
  EXPECT_THAT(calls, ElementsAre("one"));
}

TEST_F(NodeTest, AnActionThatStopsAllActionsEndsItself) {
  const auto node = child("node");
  // The second step stops the very sequence it belongs to, so the third must not run.
  node->runSeq({action::call(note(*node, "first")),
                action::call({node.get(), [&] { node->stopAllActions(); }}),
                action::call(note(*node, "never"))});
  // A delayed call counts as an action too and goes with the others.
  node->doSthDelay(note(*node, "never"), 0.05);
  engine.play(0.1);
  EXPECT_THAT(calls, ElementsAre("first"));
  EXPECT_FALSE(node->isActing());
}

TEST_F(NodeTest, ASequencePassesLeftOverTimeOn) {
  const auto node = child("node");
  node->runSeq({action::moveBy(0.5, {10, 0}), action::moveBy(0.5, {0, 10})});
  // The first move takes 0.5, and the remaining 0.25 is half of the second: (10, 5).
  engine.frame(0.75);
  EXPECT_EQ(node->getPosition(), (Vec2{10, 5}));
  engine.frame(0.75);
  EXPECT_EQ(node->getPosition(), (Vec2{10, 10}));
}

TEST_F(NodeTest, ANodeMayRemoveItselfInsideItsOwnCall) {
  auto node = child("node");
  std::weak_ptr<Node> watched = node;
  // Captures a raw pointer, because a shared one would keep the node alive through its own action.
  node->runSeq({action::call({node.get(), [raw = node.get()] { raw->removeSelf(); }})});
  // Now the scene holds the node, and removeSelf() gives that up in the middle of the call.
  node.reset();
  engine.frame();
  EXPECT_TRUE(watched.expired());
}

TEST_F(NodeTest, EventsReachNodesInTheRunningSceneFromTheTopmostDown) {
  const auto low = child("low");
  const auto high = child("high", nullptr, 1);
  const auto outside = std::make_shared<Node>();
  const auto listen = [&](Node& node, const std::string& name) {
    // Passing a node instead of a number orders the listener by the node's place in the scene.
    // Numbers below zero come before such listeners, numbers above zero after them.
    events().listen("event", {&node, [this, name](const Value&) { calls.push_back(name); }}, node);
  };
  listen(*low, "low");
  listen(*high, "high");
  listen(*outside, "outside");
  events().listen("event", {scene.get(), [&](const Value&) { calls.push_back("after"); }}, 1);
  events().listen("event", {scene.get(), [&](const Value&) { calls.push_back("before"); }}, -1);
  events().dispatch("event");
  EXPECT_THAT(calls, ElementsAre("before", "high", "low", "after"));
}

TEST_F(NodeTest, ListenersMayComeAndGoDuringAnEvent) {
  // Captured by reference, since the id is known only after the first listener has been made.
  EventDispatcher::Id second = 0;
  events().listen("event",
                  {scene.get(), [&](const Value&) {
                     calls.push_back("first");
                     // Takes the second listener out before its turn; the one added next has to
                     // wait for another event.
                     events().remove(second);
                     events().listen("event", {scene.get(), [&](const Value&) { calls.push_back("new"); }});
                   }});
  second = events().listen("event", {scene.get(), [&](const Value&) { calls.push_back("second"); }});
  events().dispatch("event");
  EXPECT_THAT(calls, ElementsAre("first"));
}

TEST_F(NodeTest, ListenersGoWithTheirObject) {
  auto object = std::make_unique<Object>();
  const auto kept = std::make_shared<int>();
  events().listen("event", {object.get(), [kept](const Value&) {}});
  object.reset();
  // Adding a listener clears out the dead one, so its captured copy of `kept` is released.
  events().listen("event", {scene.get(), [](const Value&) {}});
  EXPECT_EQ(kept.use_count(), 1);
}

class TouchTest : public NodeTest {
 protected:
  void listen(const NodePtr& node, bool swallows) {
    Node* raw = node.get();
    const auto on = [this, raw](const std::string& phase) {
      return Handler<void(const Touch&)>(
          raw, [this, raw, phase](const Touch&) { calls.push_back(raw->getName() + " " + phase); });
    };
    // `began` decides whether the node takes the touch; the phases that follow go only to nodes
    // that took it.
    node->setTouchListener(
        {.began = {raw, [raw](const Touch& touch) { return raw->contains(touch.position); }},
         .moved = on("moved"),
         .ended = on("ended"),
         .cancelled = on("cancelled"),
         .swallows = swallows});
  }
};

TEST_F(TouchTest, ATouchGoesDownUntilANodeSwallowsIt) {
  listen(child("low"), true);
  listen(child("middle"), true);
  // On top and not swallowing, so the touch goes on to "middle", which swallows it before "low".
  listen(child("high"), false);
  touches().began(1, {50, 50});
  touches().moved({{1, {60, 60}}});
  touches().ended(1, {60, 60});
  EXPECT_THAT(calls, ElementsAre("high moved", "middle moved", "high ended", "middle ended"));
}

TEST_F(TouchTest, ANodeThatLeftTheSceneHearsThatItsTouchWasCancelled) {
  const auto node = child("node");
  listen(node, true);
  touches().began(1, {50, 50});
  // Takes the node's scene off the stage while the finger is down. The move and the end that
  // follow must add nothing to the one cancellation.
  director().pushScene(std::make_shared<Scene>());
  touches().moved({{1, {60, 60}}});
  touches().ended(1, {60, 60});
  EXPECT_THAT(calls, ElementsAre("node cancelled"));
}

TEST_F(TouchTest, AListenerForSeveralFingersHearsOfAllAtOnce) {
  const auto node = child("node");
  listen(node, true);
  // Works on a copy, which takes effect when it is set again below.
  TouchListener listener = *node->getTouchListener();
  std::vector<Touches> moves;
  listener.allMoved = {node.get(), [&moves](const Touches& together) { moves.push_back(together); }};
  node->setTouchListener(listener);
  touches().began(1, {10, 10});
  touches().began(2, {90, 90});
  // Finger 3 never began and is left out; the other two arrive together in one call.
  touches().moved({{1, {20, 20}}, {2, {80, 80}}, {3, {0, 0}}});
  ASSERT_EQ(moves.size(), 1U);
  ASSERT_EQ(moves[0].size(), 2U);
  // The position before the move is the one at which the finger began.
  EXPECT_EQ(moves[0][1].previous, (Vec2{90, 90}));
  EXPECT_EQ(moves[0][1].position, (Vec2{80, 80}));
}

TEST_F(TouchTest, NobodyHearsOfATouchOnceItWasCancelled) {
  const auto high = child("high");
  listen(high, false);
  listen(child("low", nullptr, -1), true);
  TouchListener listener = *high->getTouchListener();
  // Blocks in the middle of passing a move on. "low" holds the touch as well, but hears of the
  // cancellation instead of the move, and the later end reaches nobody.
  listener.moved = {high.get(), [](const Touch&) { touches().blockFor(1); }};
  high->setTouchListener(listener);
  touches().began(1, {50, 50});
  touches().moved({{1, {60, 60}}});
  touches().ended(1, {60, 60});
  EXPECT_THAT(calls, ElementsAre("high cancelled", "low cancelled"));
}

TEST_F(TouchTest, ABlockCancelsWhatIsHeldAndIgnoresNewTouches) {
  listen(child("node"), true);
  touches().began(1, {50, 50});
  touches().blockFor(0.5);
  // Begins during the block, so its end is ignored as well.
  touches().began(2, {50, 50});
  touches().ended(2, {50, 50});
  EXPECT_THAT(calls, ElementsAre("node cancelled"));
  // Longer than the block of 0.5, so the third touch gets through.
  engine.play(0.6);
  touches().began(3, {50, 50});
  touches().ended(3, {50, 50});
  EXPECT_THAT(calls, ElementsAre("node cancelled", "node ended"));
}

}  // namespace
}  // namespace engine
