/*
 * Holds the tables and drawings that figures are made of, read once by the constructor, and turns
 * traits or a beast's kind into a Look. People go through LookRule after their fixed entries are
 * merged, while beasts are read straight from their table. The colours set in a Look are the ones
 * getPart later puts into the drawings.
 */
#include "FigureKit.h"

#include <fmt/format.h>

#include "KitFiles.h"
#include "LookRule.h"
#include "Recolor.h"
#include "engine/core/Guard.h"

using engine::Value;

namespace {

/// In the order of the palettes.
constexpr const char* kColorSlots[] = {"skin", "hair", "a", "b", "c", "m", "r", "e"};

}  // namespace

void Look::setColors(const Value& slots, const Value& palette) {
  // Slots are found by name but the palette by position: its third colour replaces the one that
  // stands for "a".
  for (std::size_t i = 0; i < std::size(kColorSlots); ++i) {
    colors[slots[kColorSlots[i]].toText()] = palette[i].toText();
  }
}

FigureKit::FigureKit(const std::string& folder)
    : choice_(readJsonInput(folder + "/choice.json")),
      human_(readJsonInput(folder + "/human.json")),
      beast_(readJsonInput(folder + "/beast.json")),
      parts_(readParts(folder + "/parts")) {}

Look FigureKit::choose(Traits traits) const {
  // Some look like somebody else, but for what is said of them.
  Value own = choice_["own"][std::to_string(traits.id)];
  // The entries of the other one are taken over and the own ones laid on top. The id changes too,
  // so what LookRule derives from it matches. An "as" of the other one is not followed.
  if (own.has("as")) {
    traits.id = own["as"].toInt<int>();
    Value other = choice_["own"][std::to_string(traits.id)];
    for (const auto& [part, value] : own.fields()) other.set(part, value);
    own = other;
  }
  traits.race = static_cast<int>(own["race"].toInt(traits.race));
  traits.role = static_cast<int>(own["role"].toInt(traits.role));
  traits.rarity = static_cast<int>(own["rarity"].toInt(traits.rarity));
  // LookRule takes the race as an index into its five names, so this must come before it.
  if (traits.race < 0 || traits.race > 4)
    throw engine::Error(fmt::format("figure {}: no such race", traits.id));
  return LookRule(choice_, traits, own).choose();
}

Look FigureKit::chooseBeast(const std::string& kind) const {
  Look look;
  look.kind = "beast";
  look.build = beast_["build"];
  for (const auto& [word, value] : beast_["kinds"][kind].fields()) look.words[word] = value.toText();
  look.setColors(choice_["slots"], beast_["colours"][kind]);
  return look;
}

std::string FigureKit::getPart(const std::string& name, const Look& look) const {
  const auto part = parts_.find(name);
  return part == parts_.end() ? "" : recolor(part->second, look.colors);
}
