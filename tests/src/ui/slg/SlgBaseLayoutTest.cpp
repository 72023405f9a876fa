#include <gmock/gmock.h>

#include "engine/draw/Sprite.h"
#include "support/TestEngine.h"
#include "ui/slg/slgLayout/SlgBaseLayout.h"

namespace {

using engine::Sprite;
using testing::SizeIs;

/// Every tile has two pictures.
class Layer : public SlgBaseLayout {
 public:
  explicit Layer(engine::Node& node) : SlgBaseLayout(SLG_MAP_BASE_ORDER::Actor, node) {}

  void updateAppendGridView(int tile) override {
    // The base class may be told of a tile again while it is filled; without this check the second
    // call would add two more sprites.
    if (getGridObjList(tile)) return;
    for (int i = 0; i < 2; ++i) add(tile);
  }
  // It skips that check, so a test can put several objects on one tile.
  void add(int tile, int depth = 0) {
    addObjToLayout(tile, pool().getMapObjFromPool<Sprite>(SLG_MAP_POOL_OBJ_TYPE::Sprite), depth);
  }
  using SlgBaseLayout::retAllGridMapObj;
};

class SlgBaseLayoutTest : public testing::Test {
 protected:
  // The order matters: the layer takes the node when it is built, and goes before it at the end.
  TestEngine engine_;
  engine::Node node_;
  Layer layer_{node_};
};

TEST_F(SlgBaseLayoutTest, ATileIsFilledOnceAndEmptiedWhole) {
  layer_.updateAppendGridView(7003);
  layer_.updateAppendGridView(7003);
  layer_.updateAppendGridView(8003);
  EXPECT_THAT(node_.getChildren(), SizeIs(4));
  layer_.updateDelGridView(7003);
  layer_.updateDelGridView(7003);
  EXPECT_THAT(node_.getChildren(), SizeIs(2));
  layer_.retAllGridMapObj();
  EXPECT_THAT(node_.getChildren(), SizeIs(0));
}

TEST_F(SlgBaseLayoutTest, WhatStandsFartherDownIsDrawnAbove) {
  layer_.add(2004);
  layer_.add(7003);
  layer_.add(7003, 5);
  std::vector<int> depths;
  // Without a depth of its own an object gets row * 10'000 + column * 10: tile 2004 is column 2,
  // row 4, hence 40'020. A given depth replaces this sum, so 5 comes first.
  for (const auto& child : node_.getChildren()) depths.push_back(child->getZOrder() - 30'000'000);
  EXPECT_THAT(depths, testing::ElementsAre(5, 30'070, 40'020));
}

TEST_F(SlgBaseLayoutTest, ThePoolKeepsSomeOfWhatLeaves) {
  layer_.updateAppendGridView(7003);
  // A weak reference shows whether the sprite lives on without keeping it alive itself.
  const engine::Weak<engine::Node> first = node_.getChildren().front().get();
  layer_.updateDelGridView(7003);
  layer_.updateAppendGridView(9009);
  EXPECT_EQ(first->getParent(), &node_);

  constexpr int kTiles = 100;
  std::vector<engine::Weak<engine::Node>> all;
  for (int tile = 1001; tile <= 1000 + kTiles; ++tile) layer_.updateAppendGridView(tile);
  for (const auto& child : node_.getChildren()) all.emplace_back(child.get());
  layer_.retAllGridMapObj();
  engine_.frame();
  // The 101 filled tiles held 202 sprites; 60 outlive their return.
  EXPECT_EQ(std::ranges::count_if(all, [](const auto& object) { return static_cast<bool>(object); }), 60);
}

}  // namespace
