/*
 * Checks how colours are written as hex text and read from texts, records and lists.
 */
#include <gtest/gtest.h>

#include "util/common_util/Colors.h"

namespace common_util {
namespace {

using engine::Color;
using engine::Value;

TEST(Colors, ReadsAndWritesTexts) {
  const Color color{5, 160, 255};
  EXPECT_EQ(colorToString(color), "05a0ff");
  for (const char* text : {"05a0ff", "#05A0FF", "0x05a0ff"}) EXPECT_EQ(colorFromString(text), color) << text;
  // The flag reads bare digits as decimal pairs; a leading # keeps them hexadecimal, so 10 becomes
  // 16.
  EXPECT_EQ(colorFromString("102030", true), (Color{10, 20, 30}));
  EXPECT_EQ(colorFromString("#102030", true), (Color{16, 32, 48}));
  // Unreadable zz and the lone 3 both count as 0.
  EXPECT_EQ(colorFromString("#10zz3"), (Color{16, 0, 0}));
}

TEST(Colors, ReadsRecordsAndLists) {
  EXPECT_EQ(colorFromString(Value::record({{"r", 1}, {"g", 2}, {"b", 300}})), (Color{1, 2, 255}));
  EXPECT_EQ(colorFromString(Value::list({1, 2})), (Color{1, 2, 0}));
}

}  // namespace
}  // namespace common_util
