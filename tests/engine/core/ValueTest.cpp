/*
 * Checks the value type that carries loosely typed data: lookups, copies, printing, number
 * conversion and references to objects. Reading is forgiving throughout, so a wrong key, kind or
 * range gives an empty, default or limited result instead of an error.
 */
#include <gtest/gtest.h>

#include "engine/core/Value.h"

namespace engine {
namespace {

TEST(Value, ReadsWhatIsAbsentOrOfAnotherKindAsEmpty) {
  const Value record = Value::record({{"name", "阿狸"}, {"level", 3}, {"tags", Value::list({1, "two"})}});
  EXPECT_EQ(record["name"].toText(), "阿狸");
  EXPECT_EQ(record["name"].toInt(7), 7);
  // Looking into a number gives an empty value, so lookups can be chained without checks.
  EXPECT_EQ(record["level"]["deeper"][4].toText(), "");
  EXPECT_EQ(record["tags"][1].toText(), "two");
  EXPECT_TRUE(record["tags"][2].isNothing());
  EXPECT_TRUE(record["tags"][-1].isNothing());
  EXPECT_FALSE(record.has("absent"));
}

TEST(Value, CopiesKeepTheirContentWhenTheOriginalChanges) {
  Value original = Value::record({{"list", Value::list({1})}});
  const Value copy = original;
  // An empty text still counts as present, unlike a key that was never set.
  original.set("list", 5).set("empty", "");
  EXPECT_EQ(copy["list"].size(), 1U);
  EXPECT_FALSE(copy.has("empty"));
  EXPECT_TRUE(original.has("empty"));
}

TEST(Value, PrintsNumbersAsPeopleWriteThem) {
  EXPECT_EQ(Value(3.0).print(), "3");
  EXPECT_EQ(Value(0.1).print(), "0.1");
  EXPECT_EQ(Value(1.2e30).print(), "1.2e+30");
  EXPECT_EQ(Value(std::int64_t{9007199254740993}).print(), "9007199254740993");
  EXPECT_EQ(Value("12.5").toNumber().toReal(), 12.5);
  // Space around a number is ignored, but there has to be a number.
  EXPECT_EQ(Value(" 12\n").toNumber(), Value(12));
  EXPECT_TRUE(Value(" ").toNumber().isNothing());
  EXPECT_TRUE(Value("12x").toNumber().isNothing());
  EXPECT_TRUE(Value("nan").toNumber().isNothing());
}

TEST(Value, KeepsNumbersWithinWhatCanBeReckonedWith) {
  const Value large(std::int64_t{1} << 53);
  const Value negative(-(std::int64_t{1} << 53));
  EXPECT_EQ(large.toInt(), std::int64_t{1} << 53);
  // The limit for int leaves room to add two such values without overflow.
  EXPECT_GT(large.toInt<int>() + large.toInt<int>(), 0);
  EXPECT_EQ(negative.toInt<int>(), -large.toInt<int>());
  // An unsigned type is limited to its own range, here 0 to 255.
  EXPECT_EQ(negative.toInt<unsigned char>(), 0);
  EXPECT_EQ(large.toInt<unsigned char>(), 255);

  enum class Season { Spring = 1, Summer, Autumn };
  const auto seasonOf = [](const Value& number) {
    // Takes the first and last valid constants and the one to fall back on; the text "3" isn't
    // converted and falls back too.
    return number.toEnum(Season::Spring, Season::Autumn, Season::Summer);
  };
  EXPECT_EQ(seasonOf(3), Season::Autumn);
  for (const Value& other : {Value(0), Value(4), large, Value("3"), Value()}) {
    EXPECT_EQ(seasonOf(other), Season::Summer) << other.print();
  }
}

TEST(Value, ForgetsObjectsThatDied) {
  auto object = std::make_unique<Object>();
  const Value value(object.get());
  EXPECT_EQ(value.toObject<Object>(), object.get());
  object.reset();
  EXPECT_EQ(value.toObject<Object>(), nullptr);
}

}  // namespace
}  // namespace engine
