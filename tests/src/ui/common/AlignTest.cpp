/*
 * Checks how nodes are placed in a row or column, by a decorator on their parent or by an
 * AlignGroup over loose nodes, and how PackerDecorator folds them away. box() makes the nodes and
 * keeps them in the order of creation, in which places() reads their positions back. After
 * changeVisible(), removeSelf() or setContent() the neighbours must have moved without a further
 * call.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "framework/AlignGroup.h"
#include "support/TestEngine.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/PackerDecorator.h"

namespace {

using testing::ElementsAre;

class AlignTest : public testing::Test {
 protected:
  // The anchor is in the middle, so positions are centres: a box 40 wide that starts at 0 stands
  // at 20.
  std::shared_ptr<engine::Node> box(float width, float height = 10) {
    auto node = std::make_shared<engine::Node>();
    node->setAnchorPoint({0.5F, 0.5F});
    node->setContentSize({width, height});
    boxes.push_back(node);
    return node;
  }
  std::vector<float> places(bool isRow = true) const {
    std::vector<float> result;
    for (const auto& node : boxes) result.push_back(isRow ? node->getPositionX() : node->getPositionY());
    return result;
  }
  std::vector<engine::Node*> all() const {
    std::vector<engine::Node*> nodes;
    for (const auto& node : boxes) nodes.push_back(node.get());
    return nodes;
  }

  TestEngine engine;
  std::vector<std::shared_ptr<engine::Node>> boxes;
  std::shared_ptr<engine::Node> row = std::make_shared<engine::Node>();
};

TEST_F(AlignTest, ARowClosesTheGapsOfHiddenChildren) {
  row->setContentSize({0, 30});
  for (const float width : {40.0F, 60.0F, 20.0F}) row->addChild(box(width));
  auto& align = AlignDecorator::decorate(*row, {.d = 10});
  // With gaps of 10: 40 / 2 = 20, 50 + 30 = 80 and 120 + 10 = 130, 140 in total. Without the
  // middle box the last one moves to 50 + 10 = 60.
  EXPECT_THAT(places(), ElementsAre(20, 80, 130));
  EXPECT_EQ(row->getContentSize(), (engine::Size{140, 30}));
  EXPECT_EQ(boxes[0]->getPositionY(), 15);

  changeVisible(*boxes[1], false);
  EXPECT_EQ(boxes[2]->getPositionX(), 60);
  EXPECT_EQ(row->getContentWidth(), 70);
  EXPECT_EQ(align.getVisibleNum(), 2);
  removeSelf(*boxes[0]);
  EXPECT_EQ(row->getContentWidth(), 20);
  changeVisible(*boxes[2], false);
  EXPECT_EQ(row->getContentWidth(), 0);
}

TEST_F(AlignTest, AColumnStartsOnTopAndFollowsTheOrderOfItsChildren) {
  auto& align = AlignDecorator::decorate(*row, {.dir = Dir::vertical});
  // The number decides, not the order of adding: the box with 1 stands on top. y grows upwards, so
  // the lower centre is 10 and the upper 20 + 20 = 40.
  align.addChildWithOrder(box(10, 20), 2);
  align.addChildWithOrder(box(10, 40), 1);
  EXPECT_THAT(places(false), ElementsAre(10, 40));
  align.setDistance(5);
  EXPECT_THAT(places(false), ElementsAre(10, 45));
}

TEST_F(AlignTest, NewWordsMoveTheNeighbours) {
  const auto text = std::make_shared<engine::Text>();
  row->addChild(text);
  row->addChild(box(10));
  AlignDecorator::decorate(*row);
  setContent(*text, "青崖");
  // 5 is half the width of the box, which follows the text without a gap.
  EXPECT_EQ(boxes[0]->getPositionX(), text->getContentWidth() + 5);
}

TEST_F(AlignTest, AGroupPlacesNodesFromEverySide) {
  struct Case {
    AlignArgs args;
    std::vector<float> places;
  };
  for (int i = 0; i < 4; ++i) box(20);
  boxes[1]->setVisible(false);
  boxes[1]->setPosition({-1, -1});
  using enum AlignType;
  // By default nodes stand 100 apart whatever their size; with bIgnoreSize off, d is the gap
  // between edges, so 10, 10 + 20 + 5 = 35 and 60. R and B put the last node at the given place,
  // CX and CY the middle of the group. The hidden box keeps its -1 and takes no room.
  for (const auto& [args, expected] : {
           Case{{.x = 50}, {50, -1, 150, 250}},
           Case{{.alignType = R, .x = 50}, {-150, -1, -50, 50}},
           Case{{.d = 5, .x = 0, .bIgnoreSize = false}, {10, -1, 35, 60}},
           Case{{.alignType = R, .d = 5, .x = 100, .bIgnoreSize = false}, {40, -1, 65, 90}},
           Case{{.alignType = CX, .x = 300}, {200, -1, 300, 400}},
           Case{{.alignType = T, .d = 30, .y = 90}, {90, -1, 60, 30}},
           Case{{.alignType = B, .d = 30, .y = 0}, {60, -1, 30, 0}},
           Case{{.alignType = CY, .y = 300}, {400, -1, 300, 200}},
       }) {
    const AlignGroup group(all(), args);
    const bool isRow = args.x.has_value();
    EXPECT_EQ(places(isRow), expected) << static_cast<int>(args.alignType) << " " << args.bIgnoreSize;
  }
  AlignGroup group(all(), {.x = 0});
  changeVisible(*boxes[1], true);
  EXPECT_THAT(places(), ElementsAre(0, 100, 200, 300));
  group.removeNode(1);
  EXPECT_EQ(group.getVisibleNum(), 3);
}

TEST_F(AlignTest, FoldedChildrenComeBackUnlessTheyWereHidden) {
  const auto scene = std::make_shared<engine::Scene>();
  const auto button = std::make_shared<engine::Button>();
  row->setName("panel");
  for (int i = 0; i < 2; ++i) row->addChild(box(20));
  boxes[1]->setVisible(false);
  button->addChild(row);
  scene->addChild(button);
  engine::director().replaceScene(scene);
  auto& packer = PackerDecorator::decorate(*button);
  for (const bool unfolded : {false, true}) {
    // The first click folds, the second unfolds.
    packer.onClicked();
    engine.play(1.5);
    EXPECT_EQ(boxes[0]->isVisible(), unfolded);
    EXPECT_FALSE(boxes[1]->isVisible());
  }
  EXPECT_THAT(places(), ElementsAre(0, 0));
}

}  // namespace
