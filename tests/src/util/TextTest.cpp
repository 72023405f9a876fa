/*
 * Checks that text is counted, cut and wrapped by whole characters, however many bytes each takes
 * in UTF-8. Wrapping is measured with a real font, so that part needs an engine.
 */
#include <gmock/gmock.h>

#include "engine/text/Fonts.h"
#include "support/TestEngine.h"
#include "util/common_util/Text.h"

namespace common_util {
namespace {

using testing::ElementsAre;

TEST(Text, CountsAndChecksCharacters) {
  EXPECT_DOUBLE_EQ(getCharNum("ab中"), 3);
  EXPECT_TRUE(isChineseOnly("青崖"));
  EXPECT_FALSE(isChineseOnly("青 崖"));
}

TEST(Text, CutsAtCharactersAndSeparators) {
  EXPECT_THAT(stringSplitToTable("a中😀"), ElementsAre("a", "中", "😀"));
  EXPECT_EQ(utf8substr("ab中文", 2, 3), "b中");
  // The start counts characters from one, and an end beyond the text means its last character.
  EXPECT_EQ(utf8substr("😀中", 2, 9), "中");
  EXPECT_EQ(utf8substr("ab", 3, 2), "");
  EXPECT_THAT(split_string(";a;;b|c;", ";|"), ElementsAre("a", "b", "c"));
  EXPECT_THAT(split_string(""), ElementsAre());
}

std::vector<std::string> linesOf(std::string_view text, float firstWidth,
                                 std::optional<float> followingWidth = {}) {
  std::vector<std::string> lines;
  for (const TextLine& line : stringSplitToTabWithMaxSize(text, 20, firstWidth, followingWidth)) {
    // Each line's stored width must agree with measuring its text again.
    EXPECT_EQ(line.width, getStringPXSize(line.text, 20).width);
    lines.push_back(line.text);
  }
  return lines;
}

TEST(Text, WrapsAtWidths) {
  const TestEngine engine;
  engine::fonts().setDefaults({"gameres/fonts/gamefont.ttf"});
  EXPECT_EQ(getStringPXSize("青崖志").width, 72);
  EXPECT_EQ(stringSplitWithMaxSize("青崖志", 50, 20).text, "青崖");
  // Without a following width only the first line comes back.
  EXPECT_THAT(linesOf("青崖志记事", 45), ElementsAre("青崖"));
  EXPECT_THAT(linesOf("青崖志记事", 25, 45), ElementsAre("青", "崖志", "记事"));
  // A first line too narrow for one character is skipped if the following ones are wider; if none
  // is wide enough, each line still takes one character.
  EXPECT_THAT(linesOf("青崖志", 10, 45), ElementsAre("青崖", "志"));
  EXPECT_THAT(linesOf("青崖", 60, 5), ElementsAre("青崖"));
  EXPECT_THAT(linesOf("青崖", 5, 5), ElementsAre("青", "崖"));
  EXPECT_THAT(linesOf("", 45, 45), ElementsAre(""));
}

}  // namespace
}  // namespace common_util
