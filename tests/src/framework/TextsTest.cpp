/*
 * Checks the helpers that write colored texts into labels, recolor or gray them, and fit a box
 * around them. A mark begins with # and switches the color, ends it or names an emoji; parseTable
 * splits a text into pieces at these marks, and changeString shows the outcome in the label. The
 * shipped tables are loaded before each test. The remaining tests set up the label's outline, tags
 * or parent first, because the helpers' results depend on them.
 */
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "framework/ColorMarks.h"
#include "framework/Texts.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"

using engine::Color;
using engine::Text;

namespace {

class LabelTextsTest : public testing::Test {
 protected:
  LabelTextsTest() { loadShippedTables(); }

  static Color colorOf(const Text& label) { return label.getLabel().getTextColor(); }
  static Color outlineOf(const Text& label) { return label.getLabel().getOutlineColor(); }
  void setOutline(float width) {
    label_->changeLabel([width](engine::Label& letters) { letters.setOutline({9, 9, 9}, width); });
  }

  TestEngine engine_;
  std::shared_ptr<Text> label_ = std::make_shared<Text>();
};

TEST_F(LabelTextsTest, ReadsColorsAndEmojis) {
  const Color own = colorOf(*label_);
  const Color red{255, 0, 0};
  const Color green{67, 129, 0};
  using Pieces = std::vector<std::pair<std::string, Color>>;
  // A # before an ordinary character ends the color and disappears, while one that starts no known
  // mark stays as a piece of its own. A color without text after it gives no piece. Marks treated
  // with escapeMarks come out as plain text in the color around them.
  const std::map<std::string, Pieces> cases{
      {"#R山中何#事松风", {{"山中何", red}, {"事松风", own}}},
      {"a#001b", {{"a", own}, {"001", Color()}, {"b", own}}},
      {"#G山中何", {{"山中何", green}}},
      {"第#1名", {{"第", own}, {"#", own}, {"1名", own}}},  // no code of an emoji
      {"#", {{"#", own}}},
      {"#R", {}},
      {"#R" + escapeMarks("50%#R") + "#胜", {{"50%#R", red}, {"胜", own}}},
      {"", {}},
  };
  for (const auto& [text, expected] : cases) {
    Pieces pieces;
    // The label is passed along for its own color, which text outside any mark takes.
    for (const RichElement& element : parseTable(*label_, text))
      pieces.emplace_back(element.content, element.color);
    EXPECT_EQ(pieces, expected) << text;
  }
}

TEST_F(LabelTextsTest, ChangesBetweenPlainAndColoredTexts) {
  changeString(*label_, "得#P青霜剑#一把");
  EXPECT_EQ(label_->getString(), "得青霜剑一把");
  EXPECT_TRUE(isRich(*label_));
  // The marks take no room: six characters of 24 each.
  EXPECT_EQ(label_->getContentWidth(), 6 * 24);
  changeString(*label_, "山中何事");
  EXPECT_FALSE(isRich(*label_));
  // Twelve characters are cut to five and the dots; the eight of the next text are kept whole.
  changeString(*label_, "山中何事松花酿酒春水煎茶", {.oneLine = true});
  EXPECT_EQ(label_->getString(), "山中何事松……");
  changeString(*label_, "山中何事松花酿酒", {.oneLine = true});
  EXPECT_EQ(label_->getString(), "山中何事松花酿酒");
}

TEST_F(LabelTextsTest, ThePaletteAddsOutlineAndSecondColor) {
  const Color blue{88, 181, 250};
  changeColor(*label_, blue);
  EXPECT_EQ(colorOf(*label_), blue);
  // A label without an outline isn't given one; only an existing outline takes the palette's
  // color.
  EXPECT_EQ(label_->getLabel().getOutlineWidth(), 0);
  setOutline(1);
  changeColor(*label_, blue);
  EXPECT_EQ(outlineOf(*label_), (Color{27, 53, 88}));
  // The tag C2 makes the same color stand for its second shade.
  label_->setUserData({"C2"});
  changeColor(*label_, blue);
  EXPECT_EQ(colorOf(*label_), (Color{0, 107, 157}));
  changeColor(*label_, {1, 2, 3});  // not in the palette
  EXPECT_EQ(colorOf(*label_), (Color{1, 2, 3}));
}

TEST_F(LabelTextsTest, GrayLabelsGetTheirOutlineBack) {
  setOutline(2);
  // Graying twice must not store the gray outline as the label's own, or the last step would bring
  // back gray.
  for (const bool gray : {false, true, true}) setGray(*label_, gray);
  EXPECT_EQ(outlineOf(*label_), (Color{237, 237, 237}));
  setGray(*label_, false);
  EXPECT_EQ(outlineOf(*label_), (Color{9, 9, 9}));
}

TEST_F(LabelTextsTest, ABoxFitsItsText) {
  const auto bubble = std::make_shared<engine::Panel>();
  bubble->setContentSize({100, 40});
  bubble->addChild(label_);
  label_->setString("山中何事松花酿酒");
  // The text would be 8 * 24 = 192 wide, so it wraps at 100. The margin of 20 counts on both
  // sides, which makes the box 140 wide and puts the label's center at 20 + 50 = 70.
  fitText(*label_, 100, 20);
  EXPECT_EQ(label_->getContentWidth(), 100);
  EXPECT_EQ(bubble->getContentWidth(), 140);
  EXPECT_EQ(bubble->getContentHeight(), label_->getContentHeight() + 40);
  EXPECT_EQ(label_->getPositionX(), 70);
  label_->setString("山中");
  fitText(*label_, 100);
  // A text shorter than the limit gets just its own width, 2 * 24.
  EXPECT_EQ(label_->getContentWidth(), 48);
}

}  // namespace
