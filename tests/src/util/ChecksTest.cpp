/*
 * Holds the text, phone and value checks to pairs of accepted and refused examples, often
 * differing in a single detail.
 */
#include <gtest/gtest.h>

#include "util/common_util/Checks.h"

namespace common_util {
namespace {

TEST(Checks, KnowsAddresses) {
  for (const char* text : {"me@b.cn", "a_1@mail.example.com", "a@b.c.d.e"})
    EXPECT_TRUE(is_email(text)) << text;
  for (const char* text : {"a@b.c", "a.b@c.de", "me@b..cn", "me@.b.cn", "me@b.cn.", "me@b", "a@b.c.d.e.f",
                           "me@b@c.cn", "me@b .cn", "b.cn.com"}) {
    EXPECT_FALSE(is_email(text)) << text;
  }
}

TEST(Checks, KnowsNamesAndChineseTexts) {
  EXPECT_TRUE(checkUsername("qing_ya7"));
  EXPECT_FALSE(checkUsername("qing-ya"));
  EXPECT_FALSE(checkUsername("qingy"));
  EXPECT_TRUE(checkAllChinese("青崖志"));
  EXPECT_FALSE(checkAllChinese("青。"));
  EXPECT_TRUE(isHasChinese("a青"));
  EXPECT_FALSE(isHasChinese(12));
  EXPECT_TRUE(equelStr("aBc", "AbC"));
}

TEST(Checks, KnowsTooShortPhoneNumbersWithoutAsking) {
  engine::Object owner;
  for (const char* number : {"1380013800", "phone"}) {
    // Starts as true so that a callback that never comes fails the test. No engine runs here, so
    // the answer must come before is_phone returns.
    bool answer = true;
    is_phone(number, {&owner, [&answer](const engine::Value& isPhone) { answer = isPhone.toBool(); }});
    EXPECT_FALSE(answer);
  }
}

TEST(Checks, KnowsEmptyValues) {
  using engine::Value;
  for (const Value& value : {Value(), Value(0), Value(""), Value(false), Value::list({})})
    EXPECT_TRUE(is_empty(value));
  for (const Value& value : {Value(0.5), Value("0"), Value(true), Value::list({0})})
    EXPECT_FALSE(is_empty(value));
}

}  // namespace
}  // namespace common_util
