/*
 * Checks the MessagePack form of values in both directions. flatten() writes a value, while take()
 * reads one from the front of a view and moves the view past it. Lists and records lose their
 * structure when written, so only single values can be compared after a round trip.
 */
#include <limits>

#include "lib/protocol/Packing.h"

using engine::Value;

namespace {

std::string bytes(std::initializer_list<int> numbers) { return {numbers.begin(), numbers.end()}; }

TEST(Packing, WritesTheShortestForm) {
  // Most cases sit on either side of a limit: 127 fits into one byte, 128 needs a prefix. A whole
  // number held as a double is written as an integer.
  const std::vector<std::pair<Value, std::string>> cases = {
      {127, bytes({0x7F})},
      {128, bytes({0xCC, 0x80})},
      {256, bytes({0xCD, 1, 0})},
      {65'536, bytes({0xCE, 0, 1, 0, 0})},
      {4'294'967'296, bytes({0xCF, 0, 0, 0, 1, 0, 0, 0, 0})},
      {-1, bytes({0xFF})},
      {-32, bytes({0xE0})},
      {-33, bytes({0xD0, 0xDF})},
      {-129, bytes({0xD1, 0xFF, 0x7F})},
      {-32'769, bytes({0xD2, 0xFF, 0xFF, 0x7F, 0xFF})},
      {-2'147'483'649, bytes({0xD3, 0xFF, 0xFF, 0xFF, 0xFF, 0x7F, 0xFF, 0xFF, 0xFF})},
      {3.0, bytes({3})},
      {-3.0, bytes({0xFD})},
      {1.5, bytes({0xCB, 0x3F, 0xF8, 0, 0, 0, 0, 0, 0})},
      {true, bytes({0xC3})},
      {Value(), bytes({0xC0})},
      {std::string(31, 'a'), bytes({0xBF}) + std::string(31, 'a')},
      {std::string(32, 'a'), bytes({0xDA, 0, 32}) + std::string(32, 'a')},
      {std::string(65'536, 'a'), bytes({0xDB, 0, 1, 0, 0}) + std::string(65'536, 'a')},
  };
  for (const auto& [value, expected] : cases) {
    EXPECT_EQ(packing::flatten(value), expected) << value.print().substr(0, 40);
    std::string_view rest = expected;
    EXPECT_EQ(packing::take(rest), value);
    EXPECT_TRUE(rest.empty());
  }
}

TEST(Packing, TakesListsApart) {
  const Value entry = Value::record({{"att_id", 8}, {"player_id", 9}, {"pos", 1}});
  EXPECT_EQ(packing::flatten(Value::list({5, Value(), 7})), bytes({5, 7}));
  EXPECT_EQ(packing::flatten(Value::list({0, Value::List()})), bytes({0}));
  EXPECT_EQ(packing::flatten(Value::List()), "");
  // Nested lists dissolve into their elements, and a record leaves just its values without the
  // names. Nulls and empty lists, as above, leave nothing.
  EXPECT_EQ(packing::flatten(Value::list({2, Value::list({3, Value::list({4})}), entry})),
            bytes({2, 3, 4, 8, 9, 1}));
}

TEST(Packing, ReadsEveryForm) {
  // The map has two entries, but the one with the key 5 and an extension as its value is read past
  // and left out of the record.
  const std::string mixed =
      bytes({0x93, 0xC0, 0xCA, 0x3F, 0xC0, 0, 0, 0x82, 0xD9, 1, 'a', 0xC4, 1, 'b', 5, 0xD4, 1, 2});
  std::string_view rest = mixed;
  EXPECT_EQ(packing::take(rest), Value::list({Value(), 1.5, Value::record({{"a", "b"}})}));
}

TEST(Packing, LimitsWhatNobodyCanCalculateWith) {
  constexpr double kInfinity = std::numeric_limits<double>::infinity();
  // Up to 2^53 a double holds every integer exactly, so larger amounts and infinities end there.
  // What isn't a number is read as null.
  const std::pair<Value, Value> cases[] = {
      {std::numeric_limits<std::int64_t>::max(), 1LL << 53},
      {std::numeric_limits<std::int64_t>::min(), -(1LL << 53)},
      {0x1p65, 1LL << 53},
      {kInfinity, 1LL << 53},
      {-kInfinity, -(1LL << 53)},
      {kInfinity - kInfinity, Value()},
  };
  for (const auto& [sent, read] : cases) {
    const std::string bytes = packing::flatten(sent);
    std::string_view rest = bytes;
    EXPECT_EQ(packing::take(rest), read) << sent.print();
  }
}

TEST(Packing, RefusesWhatIsBroken) {
  // Among them are a text that claims 2'130'706'432 bytes but has one, a list with over four
  // billion elements and none present, and 5'000 lists inside each other. Each must end in
  // BrokenPayload.
  for (const std::string& broken :
       {std::string(), bytes({0xC1}), bytes({0xCD, 1}), bytes({0xDB, 0x7F, 0, 0, 0, 'a'}),
        bytes({0xDD, 0xFF, 0xFF, 0xFF, 0xFF}), std::string(5'000, '\x91')}) {
    std::string_view rest = broken;
    EXPECT_THROW(packing::take(rest), BrokenPayload) << broken.size();
  }
}

}  // namespace
