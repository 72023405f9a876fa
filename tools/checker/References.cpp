/*
 * Turns cells into the table rows they name and checks that these exist. The words in a column's
 * header decide how referencesOf reads a cell: as triples, as nested rewards, as a jump or as
 * plain keys. The paths for triples meet in referenceOf, which picks table and key by the triple's
 * type. Keys are kept as printed text, so numbers and texts are compared alike. checkChoices
 * stands apart and only compares rows of ItemConfig with each other.
 */
#include "References.h"

#include <fmt/format.h>

#include <algorithm>

#include "types/AttrType.h"
#include "types/Triple.h"

using engine::Value;

namespace {

using Number = std::int64_t;

/// Types from here on are no rewards, but prizes that the server works out.
constexpr int kEndOfTypes = 1000;

struct Row {
  const char* table;
  Number key;
};

/// What a triple names, by its type. Conditions on progress name what must be reached.
std::optional<Row> rowOf(const Triple& triple) {
  const auto amount = static_cast<Number>(triple.amount);
  switch (triple.type) {
    case E_ROLE_ATTR_TYPE::TOOL:
      return Row{"ItemConfig", triple.id};
    case E_ROLE_ATTR_TYPE::ATTENDANT:
      return Row{"BaseAttendantConfig", triple.id};
    case E_ROLE_ATTR_TYPE::LEAGUE_GIFT:
      return Row{"LeagueGiftConfig", triple.id};
    case E_ROLE_ATTR_TYPE::TALISMAN:
      return Row{"BaseTalismanConfig", triple.id};
    case E_ROLE_ATTR_TYPE::EQUIP:
      return Row{"EquipmentConfig", triple.id};
    case E_ROLE_ATTR_TYPE::BUILDING:
      // Levels have rows of their own, with the level in the last two digits of the key: building
      // 3 at level 5 is row 305.
      return Row{"SlgBuildLvConfig", triple.id * 100 + amount};
    case E_ROLE_ATTR_TYPE::SLG_TECH:
      return Row{"SlgTechLvConfig", triple.id * 100 + amount};
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL:
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR:
    case E_ROLE_ATTR_TYPE::ATTENDANT_TUPO:
    case E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT:
      // These conditions name no single row, so there is nothing to look up.
      return std::nullopt;
    case E_ROLE_ATTR_TYPE::ATTENDANT_BASE_ATTR:
      if (triple.id == E_BASE_ATTR::SKILL_ID) return Row{"SkillConfig", amount};
      break;
    case E_ROLE_ATTR_TYPE::ATTENDANT_APTI_ATTR:  // growth of a fight attribute
      return Row{"AttrTransConfig", E_ROLE_ATTR_TYPE::FIGHT * 1000 + triple.id};
    case E_ROLE_ATTR_TYPE::FISH:
      if (triple.id == E_FISH_ATTR::FURNITURE) return Row{"JiaJuConfig", amount};
      break;
    case E_ROLE_ATTR_TYPE::PLAYER:
      // A break here leads to the attribute's own row below the switch, so even an amount of 0
      // still has its type and id checked.
      if (amount == 0) break;  // from the very start
      if (triple.id == E_ROLE_ATTR::DUP_PROCESS) return Row{"DungeonConfig", amount};
      if (triple.id == E_ROLE_ATTR::TASK_ID) return Row{"TaskMainConfig", amount};
      // Of stories and guides the first step.
      if (triple.id == E_ROLE_ATTR::story_id) return Row{"StoryConfig", amount * 100 + 1};
      if (triple.id == E_ROLE_ATTR::guide_id) return Row{"GuideConfig", amount * 100 + 1};
      if (triple.id == E_BASE_ATTR::DH_ID) return Row{"DhConfig", amount};
      break;
    default:
      break;
  }
  // Whatever has no table of its own is an attribute: type 2 with id 7 is row 2007.
  return Row{"AttrTransConfig", triple.type * 1000 + triple.id};
}

void addTriple(const Triple& triple, std::vector<Reference>& references) {
  if (auto reference = referenceOf(triple)) references.push_back(*std::move(reference));
}

/// Rewards that stand somewhere inside: every list that begins with three numbers.
void addRewards(const Value& cell, std::vector<Reference>& references) {
  // A list that matches is taken whole and not searched further. In {{1,2,3},{4,{5,6,7}}} the
  // first inner list is a reward; the second isn't, as its second entry is no number, but the
  // search goes on inside and finds {5,6,7}.
  if (cell[0].isNumber() && cell[1].isNumber() && cell[2].isNumber()) {
    addTriple(tripleOf(cell), references);
  } else {
    for (const Value& item : cell.items()) addRewards(item, references);
  }
}

/// Numbers from 0 down have a meaning of their own.
void addKey(const std::string& table, const Value& key, std::vector<Reference>& references) {
  if (key.isNumber() ? key.toInt() > 0 : !key.toText().empty())
    references.push_back({table, key.print(), ""});
}

/// `word` names a table, perhaps with what makes the key: `SlgBuildLvConfig*100` for pairs,
/// `SlgBuildLvConfig+100` and `WorldFairyLandLvConfig*10+1` for numbers.
void addKeys(const std::string& word, const Value& cell, std::vector<Reference>& references) {
  const std::size_t mark = word.find_first_of("*+");
  const std::string table = word.substr(0, mark);
  const std::size_t plus = word.find('+');
  if (plus != std::string::npos) {
    // For `WorldFairyLandLvConfig*10+1` the factor is 10, as stoll stops at the plus, and a cell
    // of 3 gives 31. In `SlgBuildLvConfig+100` both marks are the same plus, so the factor is 1
    // and 3 gives 103.
    const Number factor = mark < plus ? std::stoll(word.substr(mark + 1)) : 1;
    // The cell is tested before the sum, because adding would turn a 0 into a positive key that
    // addKey lets through.
    if (cell.toInt() > 0)
      addKey(table, cell.toInt() * factor + std::stoll(word.substr(plus + 1)), references);
    return;
  }
  if (!cell.isList()) addKey(table, cell, references);
  for (const Value& item : cell.items()) {
    if (mark != std::string::npos) {
      // With `SlgBuildLvConfig*100` the pair {3,5} becomes 305.
      addKey(table, item[0].toInt() * std::stoll(word.substr(mark + 1)) + item[1].toInt(), references);
    } else {
      // Of an entry that is itself a list only the first value is the key; the rest, such as an
      // amount, is ignored.
      addKey(table, item.isList() ? item[0] : item, references);
    }
  }
}

}  // namespace

std::string reasonOf(const Triple& triple) {
  // Begins with a space, since messages append it directly to the key; without a reason nothing is
  // left over.
  return fmt::format(" for {{{},{},{}}}", triple.type, triple.id, triple.amount);
}

std::optional<Reference> referenceOf(const Triple& triple) {
  const auto row = triple.type < kEndOfTypes ? rowOf(triple) : std::nullopt;
  if (!row) return std::nullopt;
  return Reference{row->table, std::to_string(row->key), reasonOf(triple)};
}

std::vector<Reference> referencesOf(const Sheet::Column& column, const Value& cell) {
  std::vector<Reference> references;
  // A table in the header takes precedence: the triples then hold keys of that table, which
  // addKeys reads below, and their first number is no type. The word `plain` turns the lookup by
  // type off as well.
  if (column.kind == "triples" && !column.has("plain") && column.table.empty()) {
    for (const Triple& triple : triplesOf(cell)) addTriple(triple, references);
  }
  if (column.kind == "jumps") addKeys("GameSystemConfig", cell, references);
  if (column.has("rewards")) addRewards(cell, references);
  if (column.has("jump")) {
    // Three values are a triple that names its target by type; otherwise the first value is the
    // key of a system.
    if (cell.size() == 3) {
      addTriple(tripleOf(cell), references);
    } else {
      addKey("GameSystemConfig", cell[0], references);
    }
  }
  if (!column.table.empty()) addKeys(column.table, cell, references);
  return references;
}

void checkReferences(const Sheets& sheets, Findings& findings) {
  for (const auto& [name, sheet] : sheets) {
    for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
      const Sheet::Column& column = sheet.getColumns()[i];
      for (const Sheet::Row& row : sheet.getRows()) {
        for (const Reference& reference : referencesOf(column, row.cells[i])) {
          const auto target = sheets.find(reference.table);
          // A table that isn't loaded at all is reported like a missing row.
          if (target == sheets.end() || !target->second.hasKey(reference.key)) {
            sheet.report(findings, row, column,
                         fmt::format("{} has no row {}{}", reference.table, reference.key, reference.reason));
          }
        }
      }
    }
  }
}

void checkChoices(const Sheets& sheets, Findings& findings) {
  const auto found = sheets.find("ItemConfig");
  if (found == sheets.end()) return;
  const Sheet& items = found->second;
  const auto type = items.findColumn("type");
  const auto subtype = items.findColumn("subtype");
  const auto related = items.findColumn("related_tool");
  const auto becomes = items.findColumn("effect_param");
  if (!type || !subtype || !related || !becomes) return;

  constexpr Number kUniversal = 9;
  std::map<Number, std::vector<Value>> choices;  // the items that can become one
  // Turns the relation round: if item 50 has the type 9 and subtype 1 and its effect_param holds
  // item 7, then choices[7] holds 50, and the related_tool of row 7 has to list 50.
  for (const Sheet::Row& row : items.getRows()) {
    if (row.cells[*type].toInt() != kUniversal || row.cells[*subtype].toInt() != 1) continue;
    for (const Triple& choice : triplesOf(row.cells[*becomes])) {
      if (choice.type == E_ROLE_ATTR_TYPE::TOOL) choices[choice.id].push_back(row.cells[0]);
    }
  }
  for (const Sheet::Row& row : items.getRows()) {
    const auto& named = row.cells[*related].items();
    // For an item that nothing becomes, the lookup adds an empty list and the loop does nothing.
    for (const Value& item : choices[row.cells[0].toInt()]) {
      if (std::ranges::count(named, item) > 0) continue;
      items.report(findings, row, items.getColumns()[*related],
                   fmt::format("item {} becomes this one", item.print()));
    }
  }
}
