/*
 * Checks where adapterSceen puts the widgets of a layout drawn for 640 × 1136 when the display has
 * another shape. A test calls setUpDisplay first, builds a root with layout() and children with
 * add(), fits the root once and compares the result. A tag says how a child of the root is pinned
 * or stretched; a CSS code in the user data works at greater depth too, and on wide screens the
 * root's layout name decides whether it counts. Heights grow upwards, so spare height added to y
 * moves a widget towards the top.
 */
#include "data/ConfigCom.h"
#include "engine/widgets/Panel.h"
#include "framework/Display.h"
#include "support/TestEngine.h"
#include "ui/common/ScreenFit.h"

using engine::Panel;
using engine::Rect;
using engine::Size;
using engine::Vec2;

namespace {

class ScreenFitTest : public testing::Test {
 protected:
  ScreenFitTest() { ConfigCom::PreInit(); }
  // The display outlives a test, so it goes back to the design size for whatever runs next.
  ~ScreenFitTest() override { setUpDisplay(kDesignSize); }

  std::shared_ptr<Panel> layout(const std::string& name) {
    auto root = std::make_shared<Panel>();
    root->setLayoutName(name);
    root->setContentSize(kDesignSize);
    return root;
  }
  // The place is given by its lower left corner, while a position belongs to the anchor, so the
  // anchor's share of the size is added. The whole screen with anchor (0.5, 0.5) is thus set to
  // (320, 568).
  std::shared_ptr<Panel> add(Panel& parent, int tag, const Rect& place, Vec2 anchor = {}) {
    auto child = std::make_shared<Panel>();
    child->setTag(tag);
    child->setAnchorPoint(anchor);
    child->setContentSize({place.width, place.height});
    child->setPosition({place.x + anchor.x * place.width, place.y + anchor.y * place.height});
    parent.addChild(child);
    return child;
  }
  /// What the widget covers, rounded to whole units.
  static Rect placeOf(const Panel& widget) {
    // Measured through the transform, so that scaling counts as well as the content size.
    const Rect r = widget.getTransform().bounds({0, 0, widget.getContentWidth(), widget.getContentHeight()});
    return {std::round(r.x), std::round(r.y), std::round(r.width), std::round(r.height)};
  }

  TestEngine engine_;
};

constexpr Size kTallPhone{1125, 2436};  // 642.86 × 1392 in design units
constexpr Size kTablet{1536, 2048};     // 853.33 × 1137.78

}  // namespace

TEST_F(ScreenFitTest, TagsPinAndStretchTheRootsChildren) {
  struct Case {
    int tag;
    Rect place;
    Vec2 anchor;
    Rect fitted;
  };
  const Rect box{100, 100, 200, 50};
  const Rect whole{0, 0, 640, 1136};
  // The spare room is 2.86 × 256. Tag 0 moves by half of it, 100 + 1.43 and 100 + 128, which
  // rounds to (101, 228); tag -300 moves by all of it, to (103, 356). Tag -1666 keeps its shape:
  // 1392 / 1136 = 1.225 makes it 784 wide, and (643 - 784) / 2 puts it at -71.
  const Case cases[] = {
      {0, box, {}, {101, 228, 200, 50}},
      {7, box, {}, {101, 228, 200, 50}},
      {-1668, box, {}, {100, 100, 200, 50}},
      {-15, box, {}, {100, 100, 200, 50}},
      {-1669, box, {}, {100, 356, 200, 50}},
      {-100, box, {}, {100, 356, 200, 50}},
      {-300, box, {}, {103, 356, 200, 50}},
      {-600, box, {}, {100, 100, 200, 50}},
      {-101, {0, 100, 640, 50}, {}, {0, 356, 643, 50}},
      {-602, whole, {}, {0, 0, 643, 1392}},
      {-1666, whole, {}, {-71, 0, 784, 1392}},
      {-1667, whole, {0.5F, 0.5F}, {0, 0, 643, 1392}},
  };
  setUpDisplay(kTallPhone);
  for (const Case& c : cases) {
    const auto root = layout("mailbox");
    const auto child = add(*root, c.tag, c.place, c.anchor);
    adapterSceen(*root);
    EXPECT_EQ(placeOf(*child), c.fitted) << "tag " << c.tag;
  }
}

TEST_F(ScreenFitTest, AStretchedChildPassesItsWidthOn) {
  setUpDisplay(kTallPhone);
  const auto root = layout("mailbox");
  const auto bar = add(*root, -101, {0, 1000, 640, 100});
  const auto ground = add(*bar, -1, {0, 0, 640, 100});
  const auto icon = add(*bar, 3, {0, 0, 40, 40});
  adapterSceen(*root);
  // Inside the bar, tag -1 takes on the new width of about 642.86, and tag 3 keeps its own.
  EXPECT_FLOAT_EQ(ground->getContentWidth(), display().size.width);
  EXPECT_EQ(icon->getContentWidth(), 40);
}

TEST_F(ScreenFitTest, CssCodesApplyAtEveryDepth) {
  struct Case {
    const char* code;
    Vec2 anchor;
    Rect fitted;  // of a box at (100, 100), 200 × 50; the spare room is 3 × 256
  };
  // Here the spare width counts as a whole 3. Half of it is 1.5, so CSS1 gives 98.5 and CSS3 gives
  // 101.5, which round to 99 and 102. Codes that stretch add 3 or 256 to the size, and the anchor
  // decides on which side that shows.
  const Case cases[] = {
      {"CSS", {}, {100, 100, 200, 50}},
      {"CSS1", {}, {99, 228, 200, 50}},
      {"CSS3", {}, {102, 228, 200, 50}},
      {"CSS5", {}, {102, 100, 200, 50}},
      {"CSS501", {}, {103, 100, 200, 50}},
      {"CSS7", {}, {100, -28, 200, 50}},
      {"CSS12", {0.5F, 0.5F}, {99, 100, 203, 306}},
      {"CSS62", {}, {99, -28, 203, 306}},
      {"CSS03", {1, 0}, {100, 100, 203, 50}},
  };
  setUpDisplay(kTallPhone);
  for (const Case& c : cases) {
    const auto root = layout("mailbox");
    const auto box = add(*add(*root, -600, {0, 0, 640, 1136}), 0, {100, 100, 200, 50}, c.anchor);
    // The code is the second entry here and the only one in the tests below; it is found in both
    // places.
    box->setUserData({"L", c.code});
    adapterSceen(*root);
    EXPECT_EQ(placeOf(*box), c.fitted) << c.code;
  }
}

TEST_F(ScreenFitTest, WideScreensOnlyFollowTheCssOfMarkedLayouts) {
  const auto fitted = [this](const std::string& name) {
    const auto root = layout(name);
    const auto box = add(*root, -600, {100, 100, 200, 50});
    box->setUserData({"CSS501"});
    adapterSceen(*root);
    return box->getPositionX();
  };
  setUpDisplay(kTablet);
  EXPECT_EQ(fitted("mailbox"), 100);
  // The spare width of 213.33 is rounded up to 214, hence 100 + 214.
  EXPECT_EQ(fitted("updateUI"), 314);
}

TEST_F(ScreenFitTest, DecorationsForSpareRoomHideWithoutIt) {
  for (const Size pixels : {kDesignSize, kTallPhone}) {
    setUpDisplay(pixels);
    const auto root = layout("mailbox");
    const auto leaf = add(*root, -600, {0, 0, 40, 40});
    leaf->setUserData({"CSS002"});
    adapterSceen(*root);
    // The design size leaves no spare room to decorate, so the leaf shows on the tall phone alone.
    EXPECT_EQ(leaf->isVisible(), pixels == kTallPhone);
  }
}
