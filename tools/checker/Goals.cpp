#include "Goals.h"

#include "types/AttrType.h"

using engine::Value;

namespace {

/// Stages, realms and castle levels: what everything else waits for.
bool isProgress(const Triple& triple) {
  if (triple.type == E_ROLE_ATTR_TYPE::BUILDING) return triple.id == E_BUILDING_TYPE::DONGFU;
  return triple.type == E_ROLE_ATTR_TYPE::PLAYER;
}

}  // namespace

Goals::Goals(const Sheets& sheets) {
  for (const auto& [name, sheet] : sheets) {
    for (const Sheet::Row& row : sheet.getRows())
      tables_[name][row.cells.front().toInt()] = {.sheet = &sheet, .row = &row};
  }
  for (const auto& [name, sheet] : sheets) {
    for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) addColumn(sheet, i);
  }
  for (auto& [name, table] : tables_) {
    for (auto& [key, goal] : table) addSources(goal);
  }
  for (const auto& [name, sheet] : sheets) {
    for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
      if (sheet.getColumns()[i].has("leads")) addChain(sheet, i);
    }
  }
  for (std::size_t i = 0; i < guides_.size(); ++i) follow(*guides_[i], static_cast<int>(i));
  // The rest of a chain comes when the guides have nothing more to ask for.
  for (const std::string& name : chains_) {
    if (!asked_.contains(name)) continue;
    for (auto& [key, goal] : tables_[name]) {
      if (key > asked_[name]) goal.ledTo = static_cast<int>(guides_.size());
    }
  }
}

Goal* Goals::find(const Reference& reference) {
  const auto table = tables_.find(reference.table);
  if (table == tables_.end()) return nullptr;
  const auto goal = table->second.find(std::stoll(reference.key));
  return goal == table->second.end() ? nullptr : &goal->second;
}

std::vector<Need> Goals::needsOf(const Sheet::Column& column, const Value& cell) {
  std::vector<Need> needs;
  const auto add = [&](const Reference& reference) {
    if (const Goal* goal = find(reference)) needs.push_back({{goal}, 1, reference.reason});
  };
  if (column.kind != "triples") {
    for (const Reference& reference : referencesOf(column, cell)) add(reference);
    return needs;
  }
  for (const Triple& triple : triplesOf(cell)) {
    if (triple.type == E_ROLE_ATTR_TYPE::ATTENDANT_TUPO) {
      needs.push_back(companions("breach_lv", triple));
    } else if (triple.type == E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT) {
      needs.push_back(companions("att_lv", triple));
    } else if (const auto reference = referenceOf(triple); reference && triple.amount > 0) {
      add(*reference);
    }
  }
  return needs;
}

/// Companions that have got so far: of each, the first breakthrough that allows it.
Need Goals::companions(std::string_view column, const Triple& triple) {
  Need need{{}, static_cast<std::size_t>(triple.amount), reasonOf(triple)};
  std::set<std::int64_t> counted;
  for (const auto& [key, goal] : tables_["BreachConfig"]) {
    const auto level = goal.sheet->findColumn(column);
    if (level && goal.row->cells[*level].toInt() >= triple.id && counted.insert(key / 100).second)
      need.rows.push_back(&goal);
  }
  return need;
}

void Goals::addColumn(const Sheet& sheet, std::size_t index) {
  const Sheet::Column& column = sheet.getColumns()[index];
  Table& table = tables_[sheet.getName()];
  for (auto& [key, goal] : table) {
    const Value& cell = goal.row->cells[index];
    const auto add = [&](std::vector<Need>& needs) {
      for (Need& need : needsOf(column, cell)) needs.push_back(std::move(need));
    };
    if (column.has("needs")) add(goal.needs);
    if (const Goal* system = column.system.empty() ? nullptr : find({"GameSystemConfig", column.system, ""}))
      goal.needs.push_back({{system}});
    if (column.has("asks")) add(goal.asks);
    if (const auto next = table.find(key + 1); column.has("step") && next != table.end()) {
      next->second.needs.push_back({{&goal}});
      add(next->second.needs);
    }
    if (column.has("gives")) {
      for (const Reference& reference : referencesOf(column, cell)) {
        // Of currencies everything gives a little: their ways tell when they begin to flow.
        if (reference.table != "AttrTransConfig") givers_[find(reference)].push_back(&goal);
      }
    }
    if (column.has("guides")) guides_.push_back(&goal);
  }
}

/// Rows of which each names the one that follows. Players begin at the first.
void Goals::addChain(const Sheet& sheet, std::size_t index) {
  Table& table = tables_[sheet.getName()];
  if (table.empty()) return;
  chains_.insert(sheet.getName());
  Goal& first = table.begin()->second;
  first.needs.clear();
  std::set<const Goal*> led{&first};
  for (auto& [key, goal] : table) {
    for (const Reference& reference : referencesOf(sheet.getColumns()[index], goal.row->cells[index])) {
      Goal* next = find(reference);
      if (next && led.insert(next).second) next->needs.push_back({{&goal}});
    }
  }
  for (auto& [key, goal] : table) {
    if (!led.contains(&goal)) goal.needs.push_back({});
  }
}

/// A thing comes from one of the rows that bring it; where none does, from one of the ways that it names.
void Goals::addSources(Goal& goal) {
  Need source{givers_[&goal]};
  goal.isThing = !source.rows.empty();
  for (std::size_t i = 0; i < goal.row->cells.size(); ++i) {
    const Sheet::Column& column = goal.sheet->getColumns()[i];
    if (!column.has("ways")) continue;
    goal.isThing = true;
    if (!givers_[&goal].empty()) continue;
    for (const Need& way : needsOf(column, goal.row->cells[i])) source.rows.push_back(way.rows.front());
  }
  if (goal.isThing) goal.needs.push_back(std::move(source));
}

/// Players go as far as their guide says.
void Goals::follow(Goal& guide, int time) {
  guide.ledTo = time;
  for (std::size_t i = 0; i < guide.row->cells.size(); ++i) {
    const Sheet::Column& column = guide.sheet->getColumns()[i];
    if (!column.has("asks") || column.kind != "triples") continue;
    for (const Triple& triple : triplesOf(guide.row->cells[i])) {
      const auto target = isProgress(triple) ? referenceOf(triple) : std::nullopt;
      if (!target) continue;
      // What lies between this and the last that a guide has asked for comes with it.
      const std::int64_t key = std::stoll(target->key);
      std::int64_t& last = asked_.emplace(target->table, key - 1).first->second;
      Table& table = tables_[target->table];
      for (auto goal = table.upper_bound(last); goal != table.end() && goal->first <= key; ++goal)
        goal->second.ledTo = time;
      last = std::max(last, key);
    }
  }
}
