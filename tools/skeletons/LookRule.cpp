/*
 * Derives a look from traits by fixed arithmetic, so the same traits and tables give the same
 * look. The constructor works out a number from the id and from it the head, on which hats, hair,
 * robes and colours depend. choose() then settles the robe, the hat and the hair that fits under
 * it, and collects them as words for the names of drawings. Entries fixed for a single figure
 * mostly go before the rule, by way of pick.
 */
#include "LookRule.h"

#include <algorithm>

using engine::Value;

namespace {

// Indexed by Traits::race, and used as keys into the kit's lists.
constexpr const char* kRaces[] = {"player", "spirit", "demon", "ghost", "monster"};

bool contains(const Value& list, const std::string& text) {
  const auto& items = list.items();
  return std::find(items.begin(), items.end(), Value(text)) != items.end();
}

/// The entry at a place that goes round and round.
const Value& around(const Value& list, int place) {
  const int size = static_cast<int>(list.size());
  // Place -1 in a list of 5 gives 4, as the remainder -1 is lifted by the size. An empty list is
  // asked for entry 0, which avoids dividing by zero.
  return list[size > 0 ? (place % size + size) % size : 0];
}

}  // namespace

// The head is picked with the members above it, so their order of declaration matters. Id 1203
// gives 12 * (2 - 1) + 3 = 15; ids below 100 can give negative numbers, which around() takes.
LookRule::LookRule(const Value& choice, const Traits& traits, const Value& own)
    : choice_(choice),
      own_(own),
      traits_(traits),
      race_(kRaces[traits.race]),
      role_(std::to_string(traits.role)),
      number_(12 * (traits.id / 100 % 10 - 1) + traits.id % 100),
      head_(pick("head", get("heads", race_, 2 * number_).toText())),
      isBeast_(choice["fur"].has(head_)) {}

std::string LookRule::pick(const std::string& part, const std::string& byRule) const {
  // An own entry counts even when its text is empty, so it can take something away.
  return own_.has(part) ? own_[part].toText() : byRule;
}

const Value& LookRule::get(const char* list, const std::string& key, int place) const {
  return around(choice_[list][key], place);
}

Look LookRule::choose() const {
  const std::string robe = chooseRobe();
  const std::string hat = chooseHat();
  Look look;
  look.stance = pick("stance", role_);
  look.longRobe = contains(choice_["long"], robe);
  look.floats = race_ == "ghost";
  look.build = choice_["build"][head_];
  look.words = {{"head", head_},
                {"hair", chooseHair(hat)},
                {"hat", hat},
                {"robe", robe},
                {"near", robe == "wrap" ? "bare" : robe},
                {"prop", pick("prop", get("props", role_, number_).toText())},
                {"skirt", pick("skirt", look.floats ? "ghost" : robe)}};
  // Without words for the legs, the slots that name them are dropped from the figure.
  if (!look.floats) addLegs(look, robe);
  addMarks(look);
  look.setColors(choice_["slots"], chooseColors());
  return look;
}

std::string LookRule::chooseRobe() const {
  const bool isWoman = contains(choice_["women"], head_);
  const std::string robe = pick("robe", get("robes", role_, number_ / 5).toText());
  // These two corrections come after pick, so they hold for own robes as well.
  if (robe == "gown" && !isWoman) return "robe";
  if (robe == "wrap" && isWoman) return "coat";
  return robe;
}

std::string LookRule::chooseHat() const {
  const bool isCrowned = traits_.rarity == 3 && (race_ == "ghost" || race_ == "monster");
  std::string hat;
  if (isBeast_ || isCrowned) hat = get("hats", role_, number_ / 3).toText();
  // Done before pick, so a hood that is fixed for a beast stays.
  if (isBeast_ && hat == "hood") hat = "gauze";
  return pick("hat", hat);
}

std::string LookRule::chooseHair(const std::string& hat) const {
  if (isBeast_) return "";
  if (!hat.empty()) return pick("hair", head_ == "stern" ? "fillet" : "long");
  Value::List hairs = choice_["hairs"][head_].items();
  // Ears and horns need the room.
  if (race_ == "spirit" || race_ == "demon") {
    // Works on a copy, the kit's list keeps its entries.
    std::erase_if(hairs, [](const Value& hair) { return hair == Value("loops") || hair == Value("buns"); });
  }
  // The list turns into a temporary Value that lasts until pick has returned, so the entry
  // around() refers to is still there.
  return pick("hair", around(hairs, number_ / 3).toText());
}

void LookRule::addLegs(Look& look, const std::string& robe) const {
  const Value& legs = choice_["legs"].has(robe) ? choice_["legs"][robe] : choice_["legs"]["other"];
  int place = 0;
  for (const char* part : {"leg", "shin", "foot"}) look.words[part] = pick(part, legs[place++].toText());
}

void LookRule::addMarks(Look& look) const {
  const std::string rarity = std::to_string(traits_.rarity);
  // A demon of rarity 2 gets "horns2".
  const std::string crest = race_ == "spirit" ? "ears" : race_ == "demon" ? "horns" + rarity : "";
  const std::string face = race_ == "player" ? "brow" : race_ == "monster" && !isBeast_ ? "mask" : "";
  look.words["crest"] = pick("crest", crest);
  look.words["desk"] = pick("desk", "");
  look.words["face"] = pick("face", face);
  look.words["back"] = pick("back", traits_.rarity == 3 ? choice_["backs"][race_].toText() : "");
  for (int i = 1; i <= traits_.rarity; ++i) {
    // Rarity 2 sets "tail1" and "tail2" only; a slot that asks for "tail3" then falls away.
    if (race_ == "spirit") look.words["tail" + std::to_string(i)] = "tail";
    if (race_ == "ghost") look.words["flame" + std::to_string(i)] = "flame";
  }
}

Value::List LookRule::chooseColors() const {
  // Own colours replace the palette whole, without the changes for fur and white hair below.
  if (own_.has("colors")) return own_["colors"].items();
  constexpr std::size_t kSkin = 0;
  constexpr std::size_t kHair = 1;
  // Numbers 4, 5 and 6 lead to places 14, 17 and 21, so the step between neighbours varies.
  Value::List colors = get("palettes", race_, 3 * number_ + number_ / 2).items();
  if (isBeast_) colors[kSkin] = choice_["fur"][head_];
  if (head_ == "sage") colors[kHair] = choice_["white"];
  return colors;
}
