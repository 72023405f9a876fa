#include <gmock/gmock.h>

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
  EXPECT_EQ(utf8substr("😀中", 2, 9), "中");
  EXPECT_EQ(utf8substr("ab", 3, 2), "");
  EXPECT_THAT(split_string(";a;;b|c;", ";|"), ElementsAre("a", "b", "c"));
  EXPECT_THAT(split_string(""), ElementsAre());
}

}  // namespace
}  // namespace common_util
