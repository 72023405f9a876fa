/*
 * Packs typed states and unpacks them again, to show that they outlive a round trip, a changed
 * layout and a state that throws. KEPT names the fields of each toy type, while Secret has its own
 * fieldsOf() and namesOf() so that it can fail on demand.
 */
#include <gmock/gmock.h>

#include "engine/core/Value.h"
#include "server/Daily.h"
#include "server/States.h"
#include "types/Triple.h"

namespace {

using engine::Value;

enum class Colour { red, green };

struct Toy {
  std::string name;
  std::optional<int> age;
  std::map<Colour, double> paint;
};
KEPT(Toy, paint, name, age)  // in any order

struct ToyBox {
  std::vector<Toy> toys;
  Value label;
  std::vector<Triple> prices;
  server::Daily<int> opened;
};
KEPT(ToyBox, toys, label, prices, opened)

/// What it was in an older version.
struct OldToyBox {
  std::string lock;
  Value label;
};
KEPT(OldToyBox, lock, label)

struct Secret {
  int number = 0;
};
// Throws for 2 alone, so the same state can be packed once as 1 and fail later.
auto fieldsOf(Secret& secret) {
  if (secret.number == 2) throw std::runtime_error("nobody may know");
  return std::tie(secret.number);
}
constexpr std::string_view namesOf(const Secret& /*secret*/) { return "number"; }

}  // namespace

TEST(StatesTest, AStateIsReadAsItWasWritten) {
  server::States states;
  auto& box = states.of<ToyBox>();
  box.toys = {{"kite", 3, {{Colour::green, 0.5}}}, {"top", {}, {}}};
  box.label = Value::record({{"text", "mine"}, {"size", Value::list({1, 2.5})}});
  box.prices = {{7, 10001, 0.25, 3}};
  box.opened.on(20'000) = 4;

  server::States later;
  later.unpack(states.pack());
  auto& same = later.of<ToyBox>();
  ASSERT_EQ(same.toys.size(), 2U);
  EXPECT_EQ(same.toys[0].age, 3);
  EXPECT_EQ(same.toys[0].paint, (std::map<Colour, double>{{Colour::green, 0.5}}));
  EXPECT_EQ(same.toys[1].age, std::nullopt);
  EXPECT_EQ(same.label, box.label);
  EXPECT_EQ(same.prices, box.prices);
  EXPECT_EQ(same.opened.on(20'000), 4);
}

TEST(StatesTest, OlderStatesAreRead) {
  const auto packed = [](const auto& state) { return std::make_shared<std::string>(server::pack(state)); };
  server::States states;
  const auto unknown = packed(OldToyBox{"brass", "mine"});
  // Old bytes come under the name of ToyBox: label is in both and is kept, toys stays empty. No
  // type asks for Attic, so pack() has to hand back the very same pointer.
  states.unpack({{"ToyBox", unknown}, {"Attic", unknown}, {"Toy", packed(7)}});
  EXPECT_EQ(states.of<ToyBox>().label, Value("mine"));
  EXPECT_TRUE(states.of<ToyBox>().toys.empty());
  EXPECT_EQ(states.of<Toy>().name, "");  // it has been something else
  EXPECT_EQ(states.pack().at("Attic"), unknown);
}

TEST(StatesTest, OneThatCantBeWrittenKeepsNoOtherBack) {
  server::States states;
  states.of<Secret>().number = 1;
  // This pack is needed: what it wrote for 1 takes the place of the state that throws at 2.
  states.pack();
  states.of<Secret>().number = 2;
  states.of<Toy>().name = "kite";
  server::States later;
  later.unpack(states.pack());
  EXPECT_EQ(later.of<Secret>().number, 1);
  EXPECT_EQ(later.of<Toy>().name, "kite");
}
