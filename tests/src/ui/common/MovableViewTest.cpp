/*
 * Moves a layered background and walks a figure along a road in front of it. The constructor
 * builds layers and road with widths in whole screens of 640, so the expected places can be worked
 * out by hand. Taps inside the road set the figure walking, and the view's offset follows it.
 */
#include "support/UiTest.h"
#include "ui/common/MovableView.h"

namespace {

using testing::ElementsAre;

/// A road of four screens before layers of one, two and three.
class MovableViewTest : public UiTest {
 protected:
  MovableViewTest() {
    for (const float width : {640.F, 1280.F, 1920.F}) {
      const auto layer = add(*layers_, {width, 100});
      // With the anchor in the middle, the positions below are the layers' centers, and 320 is the
      // middle of the screen.
      layer->setAnchorPoint({0.5F, 0.5F});
    }
    road_->setContentSize({2560, 400});
    role_ = add(*road_, {100, 200});
    role_->setPosition({600, 100});
    view_->addChild(layers_);
    view_->addChild(road_);
    view_->setPanelBg(layers_);
    view_->setRoad(road_);
    view_->setRole(role_);
    view_->setOffset(0);
    view_->addToScene();
  }
  static std::shared_ptr<engine::Node> add(engine::Node& parent, engine::Size size) {
    auto node = std::make_shared<engine::Node>();
    node->setContentSize(size);
    parent.addChild(node);
    return node;
  }
  std::vector<float> getLayers() const {
    std::vector<float> places;
    for (const auto& layer : layers_->getChildren()) places.push_back(layer->getPositionX());
    return places;
  }
  static void tap(engine::Vec2 point) {
    engine::touches().began(0, point);
    engine::touches().ended(0, point);
  }

  std::shared_ptr<MovableView> view_ = std::make_shared<MovableView>("Road");
  std::shared_ptr<engine::Node> layers_ = std::make_shared<engine::Node>();
  std::shared_ptr<engine::Node> road_ = std::make_shared<engine::Node>();
  std::shared_ptr<engine::Node> role_;
};

TEST_F(MovableViewTest, WiderLayersMoveFurtherUpToTheirEdges) {
  // The layer as wide as the screen stays, the one of two screens moves by half the offset, 50,
  // and the one of three by the full 100.
  view_->setOffset(100);
  EXPECT_THAT(getLayers(), ElementsAre(320, 370, 420));
  EXPECT_EQ(view_->getOffset(), 100);
  // However large the offset, no gap may open beside a layer: they stop with their right edges at
  // 640, as in 0 + 1280 / 2 and -320 + 1920 / 2.
  view_->setOffset(-5000);
  EXPECT_THAT(getLayers(), ElementsAre(320, 0, -320));
}

TEST_F(MovableViewTest, TheFigureWalksToTheTap) {
  // The figure stands at 600 and has 320 to go. After half a second it has covered 160, and the
  // offset has grown by the same amount the other way.
  tap({280, 100});
  play(0.5);
  EXPECT_NEAR(role_->getPositionX(), 440, 1);
  EXPECT_NEAR(view_->getOffset(), 160, 1) << "the background moves against it";
  play(1);
  EXPECT_NEAR(role_->getPositionX(), 280, 0.1);
  EXPECT_NEAR(view_->getOffset(), 280, 17) << "and rests near the road's end";
  // The road is 400 high, so a tap at 500 lies above it and leaves the figure where it is.
  tap({400, 500});
  play(1);
  EXPECT_NEAR(role_->getPositionX(), 280, 0.1) << "that was beside the road";
}

}  // namespace
