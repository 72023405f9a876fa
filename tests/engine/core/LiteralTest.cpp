/*
 * Checks the reader and the two writers of literals in the style of Lua tables: what is read, what
 * is refused and what survives a round trip.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/core/Literal.h"

namespace engine {
namespace {

TEST(Literal, ReadsEveryKindOfValue) {
  // Some cases hide a rule. An integer too large for 64 bits becomes a real. A decimal escape
  // takes at most three digits, so \0091 is a tab and then "1". In the last table 5 and 7 get the
  // keys 1 and 2, [1] = 6 then replaces the 5, and `k = nil` leaves no entry.
  const struct {
    const char* text;
    Value value;
  } cases[] = {
      {" nil ", {}},
      {"true", true},
      {"-12", -12},
      {"9007199254740993", 9007199254740993},
      {"99999999999999999999", 1e20},
      {"0xFf", 255},
      {"-1.5e2", -150},
      {R"('a "b"\n\t\\\65\0091')", "a \"b\"\n\t\\A\t1"},
      {"\"line\\\nfeed\"", "line\nfeed"},
      {"{}", Value::list({})},
      {"{ 1 ; {2, 'x'}, }", Value::list({1, Value::list({2, "x"})})},
      {"{1, nil, 3}", Value::list({1, {}, 3})},
      {"{a = 1, ['b c'] = {}, [30] = 2, a = 3}",
       Value::record({{"a", 3}, {"b c", Value::list({})}, {"30", 2}})},
      {"{5, k = nil, 7, [1] = 6, nil = true}", Value::record({{"1", 6}, {"2", 7}, {"nil", true}})},
  };
  for (const auto& [text, value] : cases) {
    EXPECT_EQ(readLiteral(text), value) << text;
  }
}

TEST(Literal, RefusesWhatIsNone) {
  for (const char* text : {"", "{", "{1 2}", "{1}x", "{,}", "12x", "-", "0x", "1e", "inf", "os.exit()",
                           "\"open", R"("\q")", R"("\256")", "{[{}]=1}", "{[nil]=1}", "{a=}", "{a b=1}"}) {
    EXPECT_FALSE(readLiteral(text)) << text;
  }
  // Depth has to end in a refusal, not in an exhausted stack.
  EXPECT_FALSE(readLiteral(std::string(1'000'000, '{')));
}

TEST(Literal, ReadsBackWhatItWrote) {
  // The zero byte is followed by the digit 1, which a short escape would swallow.
  const Value value = Value::record({{"name", "阿狸 \"\\\n\r"},
                                     {"a key", std::string("\0001", 2)},
                                     {"7", Value::list({1, {}, true})},
                                     {"id", std::numeric_limits<std::int64_t>::min()},
                                     {"real", 0.1}});
  EXPECT_EQ(writeLiteral(Value::record({{"name", "a\"b"}, {"7", Value::list({1, 2.5})}})),
            R"({["7"]={1,2.5},name="a\"b"})");
  for (const std::string& text : {writeLiteral(value), writeLiteralLines(value)}) {
    EXPECT_EQ(readLiteral(text), value) << text;
  }
}

}  // namespace
}  // namespace engine
