/*
 * Checks reading and writing of JSON, including broken and very deep input.
 */
#include <gtest/gtest.h>

#include "engine/core/Json.h"

namespace engine {
namespace {

TEST(Json, ReadsTheFirstValueAndIgnoresTheRest) {
  const auto value =
      readJson(R"( {"name": "\u9752\"\ud83d\ude00", "none": null, "id": 9007199254740993} trailing)");
  ASSERT_TRUE(value);
  EXPECT_EQ((*value)["name"].toText(), "青\"😀");
  EXPECT_FALSE(value->has("none"));
  EXPECT_EQ((*value)["id"].toInt(), 9007199254740993);
}

TEST(Json, RefusesWhatIsNone) {
  for (const char* text : {"", "{", "{\"a\":}", "nothing"}) EXPECT_FALSE(readJson(text)) << text;
}

TEST(Json, SurvivesDeepNesting) {
  // A reader that called itself for each level could exhaust the stack here.
  const std::string deep = std::string(200'000, '[') + std::string(200'000, ']');
  EXPECT_TRUE(readJson(deep));
}

TEST(Json, ReadsBackWhatItWrote) {
  const Value value = Value::record({{"a", Value::list({1, 2.5, true, "x\n"})}, {"b", Value::record({})}});
  EXPECT_EQ(readJson(writeJson(value)), value);
}

}  // namespace
}  // namespace engine
