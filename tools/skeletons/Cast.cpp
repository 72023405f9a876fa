/*
 * Collects model names, portrait names and the traits of figures from the tables given at
 * construction. A cell counts by the kind of its column or by the model folder at its start. Later
 * lookups read only these collections, and a model without traits in the tables gets some derived
 * from its number.
 */
#include "Cast.h"

#include <algorithm>
#include <charconv>

#include "KitFiles.h"
#include "data/tables/TableFile.h"

namespace {

constexpr std::string_view kModelFolder = "battle/model/";
constexpr const char* kModelKind = "path:battle/model/%s/skeleton";
constexpr const char* kPortraitKind = "path:gameres/icon/monster/%s.png";

// Reads the digits at the start; text that doesn't begin with a number gives 0.
int toNumber(std::string_view text) {
  int number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

}  // namespace

Cast::Cast(const std::vector<std::string>& tables) {
  for (const std::string& table : tables) read(table);
}

void Cast::read(const std::string& path) {
  const std::string text = readInput(path);
  TableFile table(text);
  const auto& kinds = table.getKinds();
  const auto column = [&table](std::string_view title) {
    const auto& names = table.getNames();
    return static_cast<std::size_t>(std::find(names.begin(), names.end(), title) - names.begin());
  };
  const bool hasTraits = path.ends_with("/BaseAttendantConfig.csv");
  std::vector<std::string_view> cells;
  while (table.nextRow(cells)) {
    for (std::size_t i = 0; i < std::min(cells.size(), kinds.size()); ++i) {
      if (cells[i].empty()) continue;
      if (kinds[i] == kModelKind) models_.emplace(cells[i]);
      if (kinds[i] == kPortraitKind) portraits_.emplace(cells[i]);
      if (!cells[i].starts_with(kModelFolder)) continue;
      // `battle/model/12/skeleton` gives `12`. Without a further slash the length wraps round, and
      // the whole rest is taken.
      models_.emplace(cells[i].substr(kModelFolder.size(), cells[i].rfind('/') - kModelFolder.size()));
    }
    if (!hasTraits) continue;
    const int model = toNumber(cells[column("spine_ani")]);
    traits_[model] = {model, toNumber(cells[column("race")]), toNumber(cells[column("type")]),
                      toNumber(cells[column("rarity")])};
  }
}

Traits Cast::getTraits(const std::string& model) const {
  const int id = toNumber(model);
  const auto found = traits_.find(id);
  if (found != traits_.end()) return found->second;
  // Worked out from the number, so that a model gets the same answer each time: 7 gives race 4,
  // type 3 and rarity 1.
  return {id, id % 4 + 1, id % 5 + 1, 1};
}
