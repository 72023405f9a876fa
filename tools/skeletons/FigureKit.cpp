#include "FigureKit.h"

#include <algorithm>

#include "KitFiles.h"
#include "Recolor.h"

using engine::Value;

namespace {

constexpr const char* kRaces[] = {"player", "spirit", "demon", "ghost", "monster"};
constexpr const char* kColorSlots[] = {"skin", "hair", "a", "b", "c", "m", "r", "e"};

/// The entry at a place that goes round and round.
const Value& around(const Value& list, int place) {
  const int size = static_cast<int>(list.size());
  return list[size > 0 ? (place % size + size) % size : 0];
}

bool contains(const Value& list, const std::string& text) {
  const auto& items = list.items();
  return std::find(items.begin(), items.end(), Value(text)) != items.end();
}

}  // namespace

FigureKit::FigureKit(const std::string& folder)
    : choice_(readJsonInput(folder + "/choice.json")),
      human_(readJsonInput(folder + "/human.json")),
      beast_(readJsonInput(folder + "/beast.json")),
      parts_(readParts(folder + "/parts")) {}

Look FigureKit::choose(Traits traits) const {
  // Some look like somebody else, but for what is said of them.
  Value own = choice_["own"][std::to_string(traits.id)];
  if (own.has("as")) {
    traits.id = static_cast<int>(own["as"].toInt());
    Value other = choice_["own"][std::to_string(traits.id)];
    for (const auto& [part, value] : own.fields()) other.set(part, value);
    own = other;
  }
  traits.race = static_cast<int>(own["race"].toInt(traits.race));
  traits.role = static_cast<int>(own["role"].toInt(traits.role));
  traits.rarity = static_cast<int>(own["rarity"].toInt(traits.rarity));
  Look look;
  dress(look, traits, own);
  return look;
}

void FigureKit::dress(Look& look, const Traits& traits, const Value& own) const {
  const std::string race = kRaces[traits.race];
  const std::string role = std::to_string(traits.role);
  const int n = 12 * (traits.id / 100 % 10 - 1) + traits.id % 100;
  const auto pick = [&](const char* part, const Value& byRule) {
    return own.has(part) ? own[part].toText() : byRule.toText();
  };

  const std::string head = pick("head", around(choice_["heads"][race], 2 * n));
  const bool isBeast = choice_["fur"].has(head);
  const bool isWoman = contains(choice_["women"], head);

  std::string robe = pick("robe", around(choice_["robes"][role], n / 5));
  if (robe == "gown" && !isWoman) robe = "robe";
  if (robe == "wrap" && isWoman) robe = "coat";

  std::string hat;
  const bool isCrowned = traits.rarity == 3 && (race == "ghost" || race == "monster");
  if (isBeast || isCrowned) hat = around(choice_["hats"][role], n / 3).toText();
  if (isBeast && hat == "hood") hat = "gauze";
  hat = pick("hat", hat);

  std::string hair;
  if (!isBeast) {
    Value hairs = choice_["hairs"][head];
    if (race == "spirit" || race == "demon") {  // ears and horns need the room
      Value::List left;
      for (const Value& item : hairs.items()) {
        if (item != Value("loops") && item != Value("buns")) left.push_back(item);
      }
      hairs = left;
    }
    hair = around(hairs, n / 3).toText();
    if (!hat.empty()) hair = head == "stern" ? "fillet" : "long";
  }
  hair = pick("hair", hair);

  look.stance = pick("stance", Value(role));
  look.longRobe = contains(choice_["long"], robe);
  look.floats = race == "ghost";
  look.build = choice_["build"][head];
  const bool isBare = robe == "wrap";
  const bool hasBoots = robe == "coat" || robe == "mail";
  look.words = {
      {"head", head},
      {"hair", hair},
      {"hat", hat},
      {"robe", robe},
      {"prop", pick("prop", around(choice_["props"][role], n))},
      {"skirt", look.floats ? "ghost" : robe},
      {"near", isBare ? "bare" : robe},
      {"leg", look.floats ? ""
              : isBare    ? "bare"
                          : "cloth"},
      {"shin", look.floats ? ""
               : isBare    ? "bare"
               : hasBoots  ? "boot"
                           : "cloth"},
      {"foot", look.floats ? ""
               : isBare    ? "bare"
               : hasBoots  ? "boot"
                           : "shoe"},
      {"back", traits.rarity == 3 ? choice_["backs"][race].toText() : ""},
      {"crest", race == "spirit"  ? "ears"
                : race == "demon" ? "horns" + std::to_string(traits.rarity)
                                  : ""},
      {"face", race == "player"                ? "brow"
               : race == "monster" && !isBeast ? "mask"
                                               : ""},
  };
  for (int i = 1; i <= traits.rarity; ++i) {
    if (race == "spirit") look.words["tail" + std::to_string(i)] = "tail";
    if (race == "ghost") look.words["flame" + std::to_string(i)] = "flame";
  }
  for (const char* word : {"back", "crest", "face", "skirt", "leg", "shin", "foot"})
    look.words[word] = pick(word, look.words[word]);

  Value::List colors =
      (own.has("colors") ? own["colors"] : around(choice_["palettes"][race], 3 * n + n / 2)).items();
  if (isBeast) colors[0] = choice_["fur"][head];
  if (head == "sage" && !own.has("colors")) colors[1] = "#EFEADD";
  color(look, colors);
}

Look FigureKit::chooseBeast(const std::string& kind) const {
  Look look;
  look.kind = "beast";
  look.build = beast_["build"];
  for (const auto& [word, value] : beast_["kinds"][kind].fields()) look.words[word] = value.toText();
  color(look, beast_["colours"][kind]);
  return look;
}

void FigureKit::color(Look& look, const Value& palette) const {
  for (std::size_t i = 0; i < std::size(kColorSlots); ++i) {
    look.colors[choice_["slots"][kColorSlots[i]].toText()] = palette[i].toText();
  }
}

std::string FigureKit::getPart(const std::string& name, const Look& look) const {
  const auto part = parts_.find(name);
  return part == parts_.end() ? "" : recolor(part->second, look.colors);
}
