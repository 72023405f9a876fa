/*
 * Measures pictures fitted into a box and checks how a clipping node takes the place of the node
 * it clips. Each test keeps a TestEngine alive for as long as it handles widgets.
 */
#include "engine/draw/ClippingNode.h"
#include "engine/widgets/ImageView.h"
#include "support/TestEngine.h"
#include "ui/common/WidgetLooks.h"

using engine::Size;

TEST(WidgetLooks, PicturesAreFittedIntoTheirBox) {
  const TestEngine engine;
  const auto fitted = [](IconFit fit) {
    engine::ImageView image;
    image.setContentSize({100, 100});
    fitIconSize(image, "gameres/logo/title.png", fit);
    return image.getContentSize();
  };
  engine::ImageView title;
  title.loadTexture("gameres/logo/title.png");
  const Size own = title.getContentSize();
  // What follows relies on a picture taller than wide: fitted inside, its height reaches 100;
  // covering, its width does, and the height goes beyond the box.
  ASSERT_GT(own.height, own.width);
  EXPECT_FLOAT_EQ(fitted(IconFit::Inside).width, 100 * own.width / own.height);
  EXPECT_FLOAT_EQ(fitted(IconFit::Inside).height, 100);
  EXPECT_FLOAT_EQ(fitted(IconFit::Cover).height, 100 * own.height / own.width);
}

TEST(WidgetLooks, AClippedNodeIsFoundByItsNameAtItsPlace) {
  const TestEngine engine;
  const auto parent = std::make_shared<engine::Node>();
  const auto icon = std::make_shared<engine::ImageView>();
  icon->setName("img");
  icon->setPosition({30, 40});
  icon->setScale(2);
  parent->addChild(icon);
  const auto clipping = clipNode(*icon, *parent, "gameres/logo/seal.png");
  // The clipping node takes over the name and the place, so a search for img now finds it. The
  // icon lies inside under another name, with its scale back at 1.
  EXPECT_EQ(parent->getChildByName("img"), clipping.get());
  EXPECT_EQ(clipping->getPosition(), (engine::Vec2{30, 40}));
  EXPECT_EQ(clipping->getZOrder(), -1);
  EXPECT_EQ(clipping->getChildByName("clipChild"), icon.get());
  EXPECT_EQ(icon->getScaleX(), 1);
}
