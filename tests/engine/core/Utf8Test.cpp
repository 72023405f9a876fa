/*
 * Checks how UTF-8 text is split, decoded, measured and cut, with broken bytes among the input.
 */
#include <gmock/gmock.h>

#include "engine/core/Utf8.h"

namespace engine {
namespace {

std::vector<std::string> split(std::string_view text) {
  std::vector<std::string> list;
  for (const std::string_view character : Characters(text)) list.emplace_back(character);
  return list;
}

TEST(Utf8, WalksOverCharactersAndBrokenBytes) {
  using testing::ElementsAre;
  EXPECT_THAT(split("a中😀é"), ElementsAre("a", "中", "😀", "é"));
  // A stray byte stands alone, while a character cut short at the end stays in one piece.
  EXPECT_THAT(split("\x80\xE4z\xE4\xB8"), ElementsAre("\x80", "\xE4", "z", "\xE4\xB8"));
  EXPECT_THAT(split(""), ElementsAre());
}

TEST(Utf8, DecodesWellFormedCharactersOnly) {
  EXPECT_EQ(codePoint("a"), U'a');
  EXPECT_EQ(codePoint("é"), U'é');
  EXPECT_EQ(codePoint("中"), U'中');
  EXPECT_EQ(codePoint("😀"), U'😀');
  // Among them are an overlong form, a surrogate and a number above U+10FFFF.
  for (const char* broken :
       {"", "\x80", "\xC3", "\xC0\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xF8\x88\x80\x80\x80"}) {
    EXPECT_EQ(codePoint(broken), U'\uFFFD') << testing::PrintToString(broken);
  }
}

TEST(Utf8, MeasuresAndCutsInLatinWidths) {
  EXPECT_EQ(utf8len("中a😀"), 3U);
  EXPECT_EQ(utf8AllToEnglishLen("中a"), 3U);
  EXPECT_EQ(utf8sub("ab中", 2, 2), "b中");
  // The second character starts within the width of 3 and is taken whole, though it ends at 4.
  EXPECT_EQ(utf8sub("中文ab", 1, 3), "中文");
  EXPECT_EQ(utf8sub("中文", 1, 0), "");
  EXPECT_EQ(utf8sub("中文", 5, 2), "");
}

}  // namespace
}  // namespace engine
