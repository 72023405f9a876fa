#include "References.h"

#include <fmt/format.h>

#include <charconv>
#include <regex>

#include "types/AttrType.h"
#include "types/Triple.h"

using engine::Value;

namespace {

using Number = std::int64_t;

struct Reference {
  std::string table;
  Number key = 0;
};

/// What a triple names, by its type. Conditions on progress name what must be reached.
std::optional<Reference> referenceOf(const Triple& triple) {
  const auto amount = static_cast<Number>(triple.amount);
  switch (triple.type) {
    case E_ROLE_ATTR_TYPE::TOOL:
      return {{"ItemConfig", triple.id}};
    case E_ROLE_ATTR_TYPE::ATTENDANT_BASE_ATTR:
      if (triple.id == E_BASE_ATTR::SKILL_ID) return {{"SkillConfig", amount}};
      break;
    case E_ROLE_ATTR_TYPE::ATTENDANT_APTI_ATTR:  // growth of a fight attribute
      return {{"AttrTransConfig", E_ROLE_ATTR_TYPE::FIGHT * 1000 + triple.id}};
    case E_ROLE_ATTR_TYPE::ATTENDANT:
      return {{"BaseAttendantConfig", triple.id}};
    case E_ROLE_ATTR_TYPE::LEAGUE_GIFT:
      return {{"LeagueGiftConfig", triple.id}};
    case E_ROLE_ATTR_TYPE::TALISMAN:
      return {{"BaseTalismanConfig", triple.id}};
    case E_ROLE_ATTR_TYPE::EQUIP:
      return {{"EquipmentConfig", triple.id}};
    case E_ROLE_ATTR_TYPE::BUILDING:
      return {{"SlgBuildLvConfig", triple.id * 100 + amount}};
    case E_ROLE_ATTR_TYPE::SLG_TECH:
      return {{"SlgTechLvConfig", triple.id * 100 + amount}};
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL:
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR:
    case E_ROLE_ATTR_TYPE::ATTENDANT_TUPO:
    case E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT:
      return std::nullopt;
    case E_ROLE_ATTR_TYPE::FISH:
      if (triple.id == E_FISH_ATTR::FURNITURE) return {{"JiaJuConfig", amount}};
      break;
    case E_ROLE_ATTR_TYPE::PLAYER:
      if (amount == 0) break;  // from the very start
      if (triple.id == E_ROLE_ATTR::DUP_PROCESS) return {{"DungeonConfig", amount}};
      if (triple.id == E_ROLE_ATTR::TASK_ID) return {{"TaskMainConfig", amount}};
      if (triple.id == E_ROLE_ATTR::story_id) return {{"StoryConfig", amount}};
      if (triple.id == E_ROLE_ATTR::guide_id) return {{"GuideConfig", amount}};
      if (triple.id == E_BASE_ATTR::DH_ID) return {{"DhConfig", amount}};
      break;
    default:
      break;
  }
  return {{"AttrTransConfig", triple.type * 1000 + triple.id}};
}

/// A key made of other columns, such as `type*100+lv`.
class Formula {
 public:
  Formula(const Sheet& sheet, std::string_view text) : sheet_(sheet), text_(text) {}

  /// Nothing when a column is missing.
  std::optional<Number> of(const Sheet::Row& row) {
    rest_ = text_;
    return sum(row);
  }
  /// The column that counts within a run: the last one.
  std::string_view lastColumn() const { return last_; }

 private:
  bool take(char sign) {
    if (!rest_.starts_with(sign)) return false;
    rest_.remove_prefix(1);
    return true;
  }

  std::optional<Number> sum(const Sheet::Row& row) {
    std::optional<Number> sum = product(row);
    while (sum && take('+')) {
      const auto next = product(row);
      sum = next ? std::optional(*sum + *next) : std::nullopt;
    }
    return rest_.empty() ? sum : std::nullopt;
  }

  std::optional<Number> product(const Sheet::Row& row) {
    std::optional<Number> product = factor(row);
    while (product && take('*')) {
      const auto next = factor(row);
      product = next ? std::optional(*product * *next) : std::nullopt;
    }
    return product;
  }

  std::optional<Number> factor(const Sheet::Row& row) {
    const std::string_view word = rest_.substr(0, rest_.find_first_of("*+"));
    rest_.remove_prefix(word.size());
    Number number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error == std::errc() && end == word.data() + word.size()) return number;
    const auto column = sheet_.findColumn(word);
    if (!column) return std::nullopt;
    last_ = word;
    return row.cells[*column].toInt();
  }

  const Sheet& sheet_;
  std::string_view text_;
  std::string_view rest_;
  std::string_view last_;
};

class ReferenceCheck {
 public:
  ReferenceCheck(const Sheets& sheets, Findings& findings) : sheets_(sheets), findings_(findings) {}

  void run() {
    for (const auto& [name, sheet] : sheets_) {
      for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) checkColumn(sheet, i);
    }
  }

 private:
  void checkColumn(const Sheet& sheet, std::size_t index) {
    const Sheet::Column& column = sheet.getColumns()[index];
    for (const std::string& word : column.words) {
      if (word == "run") {
        checkRun(sheet, index);
      } else if (word.find_first_of("*+") != std::string::npos) {
        checkFormula(sheet, index, word);
      } else if (word == "jump") {
        for (const Sheet::Row& row : sheet.getRows()) checkJump(sheet, row, column, row.cells[index]);
      } else if (word.ends_with("Config")) {
        for (const Sheet::Row& row : sheet.getRows()) checkCell(sheet, row, index, word);
      } else if (word != "lang" && !word.starts_with("lang:") && word != "plain") {
        sheet.report(findings_, fmt::format("{}: \"{}\" means nothing in a header", column.name, word));
      }
    }
    if (column.kind == "jumps") {
      for (const Sheet::Row& row : sheet.getRows()) checkCell(sheet, row, index, "GameSystemConfig");
    }
    if (column.kind != "triples" || !column.words.empty()) return;
    for (const Sheet::Row& row : sheet.getRows()) {
      for (const Triple& triple : triplesOf(row.cells[index])) checkTriple(sheet, row, column, triple);
    }
  }

  void checkTriple(const Sheet& sheet, const Sheet::Row& row, const Sheet::Column& column,
                   const Triple& triple) {
    if (const auto reference = referenceOf(triple)) {
      check(sheet, row, column, *reference,
            fmt::format(" for {{{},{},{}}}", triple.type, triple.id, triple.amount));
    }
  }

  /// Leads to a system, or with three numbers to the ways to obtain something.
  void checkJump(const Sheet& sheet, const Sheet::Row& row, const Sheet::Column& column, const Value& jump) {
    if (jump.size() == 3) {
      checkTriple(sheet, row, column, tripleOf(jump));
    } else if (jump.size() > 0) {
      check(sheet, row, column, "GameSystemConfig", jump[0].print(), "");
    }
  }

  /// A number, every number of a list, or the first of every entry.
  void checkCell(const Sheet& sheet, const Sheet::Row& row, std::size_t index, const std::string& table) {
    const Sheet::Column& column = sheet.getColumns()[index];
    const Value& cell = row.cells[index];
    const auto checkKey = [&](const Value& key) {
      if (key.isNumber() ? key.toInt() != 0 : !key.toText().empty())
        check(sheet, row, column, table, key.print(), "");
    };
    if (!cell.isList()) checkKey(cell);
    for (const Value& item : cell.items()) checkKey(item.isList() ? item[0] : item);
  }

  void check(const Sheet& sheet, const Sheet::Row& row, const Sheet::Column& column,
             const Reference& reference, const std::string& why) {
    check(sheet, row, column, reference.table, std::to_string(reference.key), why);
  }
  void check(const Sheet& sheet, const Sheet::Row& row, const Sheet::Column& column, const std::string& table,
             const std::string& key, const std::string& why) {
    const auto target = sheets_.find(table);
    if (target == sheets_.end()) {
      ++findings_.missingTables[table];
    } else if (!target->second.hasKey(key)) {
      sheet.report(findings_, row, column, fmt::format("{} has no row {}{}", table, key, why));
    }
  }

  void checkFormula(const Sheet& sheet, std::size_t index, const std::string& text) {
    Formula formula(sheet, text);
    for (const Sheet::Row& row : sheet.getRows()) {
      const auto key = formula.of(row);
      if (!key) {
        sheet.report(findings_, text + " names a column that isn't there");
        return;
      }
      if (*key != row.cells[index].toInt())
        sheet.report(findings_, row, sheet.getColumns()[index], fmt::format("{} is {}", text, *key));
    }
  }

  /// Keys follow each other; where they are made of columns, those with the same but for the last column.
  void checkRun(const Sheet& sheet, std::size_t index) {
    const Sheet::Column& column = sheet.getColumns()[index];
    std::optional<std::size_t> counted;
    for (const std::string& word : column.words) {
      if (word.find_first_of("*+") == std::string::npos || sheet.getRows().empty()) continue;
      Formula formula(sheet, word);
      if (formula.of(sheet.getRows().front())) counted = sheet.findColumn(formula.lastColumn());
    }
    std::map<Number, const Sheet::Row*> rows;
    for (const Sheet::Row& row : sheet.getRows()) rows[row.cells[index].toInt()] = &row;
    std::set<Number> begun;
    Number last = 0;
    for (const auto& [key, row] : rows) {
      const Number group = counted ? key - row->cells[*counted].toInt() : 0;
      if (!begun.insert(group).second && key != last + 1)
        sheet.report(findings_, *row, column, fmt::format("a gap in the run: the row before is {}", last));
      last = key;
    }
  }

  const Sheets& sheets_;
  Findings& findings_;
};

}  // namespace

void checkReferences(const Sheets& sheets, Findings& findings) { ReferenceCheck(sheets, findings).run(); }
