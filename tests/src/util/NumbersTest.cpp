/*
 * Compares the short written forms of amounts and percentages with the expected texts. All calls
 * run while the table is built, and one loop then compares the pairs. The rows sit close to the
 * limits where a unit, a rounding or the number of decimals changes.
 */
#include <gtest/gtest.h>

#include "util/common_util/Numbers.h"

namespace common_util {
namespace {

TEST(Numbers, WritesAmountsInShortForms) {
  const std::pair<std::string, std::string> cases[] = {
      {checkToTenThousand(9999), "9999"},
      {checkToTenThousand(10049), "1万"},
      {checkToTenThousand(10050), "1.01万"},
      {checkToTenThousand(10050, true), "1.0万"},
      {checkToTenThousand(12345, true), "1.2万"},
      {checkToTenThousand(15000), "1.5万"},
      {checkToTenThousand(99950), "10万"},
      {checkToTenThousand(99999950), "10000万"},
      {checkToTenThousand("12345"), "12345"},
      {checkMillion(999999), "999999"},
      {checkMillion(1234567), "123万"},
      {checkMillion(99999999), "9999万"},
      {checkMillion(100999999), "1亿"},
      {checkMillion(109600000), "1.10亿"},
      {checkMillion(109600000, true), "1.1亿"},
      {checkMillion("150000000"), "1.5亿"},
      {checkMillion(199999999), "2.00亿"},
      {checkMillion("???"), ""},
      {unitConvert(1234567), "123.46万"},
      {unitConvert("1234567"), "123.46万"},
      {unitConvert("???"), "???"},
      {unitConvert(155000000), "1.55亿"},
      {getShortString(99999), "99999"},
      {getShortString({}), "0"},
      {getShortString(100000), "10.00万"},
      {getShortString(123456, "", 0), "12万"},
      {getShortString(100000000, " "), "1.00 亿"},
      {format_percent(0.5), "50%"},
      {format_percent(0.07), "7%"},
      {format_percent(0.29), "29.00%"},
      {format_percent(0.1234, "+%s", 1), "+12.3%"},
      {format_percent(0.001), "0.10%"},
      {format_percent(0.00001), "0%"},
  };
  for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

}  // namespace
}  // namespace common_util
