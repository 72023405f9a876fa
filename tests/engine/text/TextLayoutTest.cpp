#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"
#include "support/TestEngine.h"

using namespace engine;

namespace {

/// Without a font every Chinese character is 1 wide and every other 0.5, for letters of size 1.
const TextStyle kStyle{.size = 1};

struct Wrapping {
  const char* text;
  float width;
  std::vector<float> lines;  // the width of each
};

}  // namespace

TEST(TextLayout, WrapsWhereChineseAndLatinTextMay) {
  const TestEngine engine;
  const Wrapping cases[] = {
      {"", 3, {}},
      {"山中何事", 0, {4}},
      {"山中\n何事\n", 0, {2, 2, 0}},
      {"山中\r\n何事", 0, {2, 2}},
      {"山中何事", 3, {3, 1}},
      {"山中何，事", 3, {2, 3}},       // no closing mark begins a line
      {"山中《何事》", 3, {2, 2, 2}},  // no opening mark ends one
      {"山中事……", 3, {2, 2}},
      {"one two  three", 3.5, {3.5, 2.5}},  // the blanks at the end of a line don't count
      {"山中stone", 3, {2, 2.5}},
      {"费用12,500", 4, {2, 3}},
      {"abcdefgh", 3, {3, 1}},  // too long for any line
      {"山中", 0.5F, {1, 1}},
      {"，，，，", 2, {2, 2}},
  };
  const Font& font = fonts().get("");
  for (const Wrapping& wrapping : cases) {
    TextLayout layout;
    layout.set(wrapping.text, font, kStyle, wrapping.width);
    std::vector<float> widths;
    for (const auto& line : layout.getLines()) widths.push_back(line.width);
    EXPECT_EQ(widths, wrapping.lines) << wrapping.text;
  }
}

TEST(TextLayout, MeasuresWithoutANode) {
  const TestEngine engine;
  TextStyle style{.size = 20, .letterSpacing = 2, .lineSpacing = 4};
  EXPECT_EQ(measureText("山中\nab", style), (Size{42, 60}));
  EXPECT_EQ(measureText("", style), Size{});
  EXPECT_EQ(fittingPart("山中abc", style, 54), "山中a");
  EXPECT_EQ(fittingPart("山中", style, 5), "");
  EXPECT_EQ(fittingPart("山\xE4\xB8", style, 100), "山\xE4\xB8");
}

TEST(TextLayout, SetsPartsOfDifferentStylesInTheSameLines) {
  const TestEngine engine;
  const Font& font = fonts().get("");
  const TextStyle small{.size = 10};
  const TextStyle large{.size = 20};
  const TextLayout::Part parts[] = {{"山中", font, small},
                                    {"何事", font, large},
                                    {"，松风", font, small},
                                    {"x", font, small, false, 35},
                                    {"酿酒", font, small, true}};
  TextLayout layout;
  layout.set(parts, 70);
  ASSERT_EQ(layout.getLines().size(), 3);
  EXPECT_EQ(layout.getLines()[0].width, 70);  // no line begins with the comma
  EXPECT_EQ(layout.getLines()[0].height, 28);
  EXPECT_EQ(layout.getLines()[1].width, 55);  // the last part is whole
  EXPECT_EQ(layout.getLines()[1].top, 28);
  EXPECT_EQ(layout.getLines()[2].width, 20);
  EXPECT_EQ(layout.getSize(), (Size{70, 56}));
  EXPECT_EQ(layout.getPartEnds(), (std::vector<std::size_t>{2, 4, 7, 8, 10}));
}
