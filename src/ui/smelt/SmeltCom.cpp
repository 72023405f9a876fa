/*
 * Answers from the tables and the player's bag what can be smelted, how much of it and at what
 * price. Types lead to sub-types and these to recipes; getMaxTargetNum gives the number for one
 * recipe, and getAbleToCompoundNum sums it up for a type. No results are kept, so the numbers
 * follow the bag as it is at the call.
 */
#include "ui/smelt/SmeltCom.h"

#include <algorithm>
#include <limits>

#include "GameClass.h"
#include "config/SmeltConfig.h"
#include "config/SmeltTypeConfig.h"
#include "data/SystemKind.h"
#include "engine/core/Value.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/tool/ToolDB.h"

static const GameModule smeltComModule("ui.smelt.SmeltCom", &GameClass::smeltCom);
static const SystemEntry smeltComSystem(E_SYSTEM_TYPE::FURNACE,
                                        {.open = [](int) { Game->smeltCom->openSmeltView(); }});

namespace {

/// The ids of a table for which this holds, in their order.
template <class Table, class Holds>
std::vector<int> findIds(const Table& table, Holds holds) {
  std::vector<int> ids;
  for (const std::int64_t id : table.getIds()) {
    if (holds(static_cast<int>(id))) ids.push_back(static_cast<int>(id));
  }
  std::ranges::sort(ids);
  return ids;
}

}  // namespace

std::vector<int> SmeltCom::getTypeList() const {
  return findIds(SmeltTypeConfig, [](int id) { return id < 10; });
}

std::vector<int> SmeltCom::getSubTypeList(int type) const {
  // 201 / 100 is 2, so 201 belongs to type 2, while ids below 10 give 0.
  return findIds(SmeltTypeConfig, [type](int id) { return id / 100 == type; });
}

int SmeltCom::getAbleToCompoundNum(int type) const {
  constexpr int kExchange = 3;  // what can be exchanged isn't counted
  if (type == kExchange || type / 100 == kExchange) return 0;
  std::int64_t count = 0;
  // A type such as 2 counts through its sub-types, a sub-type such as 201 for itself. Each recipe
  // is reckoned as if it had the bag to itself.
  for (const int subType : type < 10 ? getSubTypeList(type) : std::vector{type}) {
    for (const int recipe : getRecipeList(subType)) count += getMaxTargetNum(recipe);
  }
  return engine::Value(count).toInt<int>();
}

std::vector<int> SmeltCom::getRecipeList(int subType) const {
  return findIds(SmeltConfig, [subType](int id) { return SmeltConfig.target_type(id) == subType; });
}

int SmeltCom::getTarget(int recipe) {
  const auto& target = SmeltConfig.target_id(recipe);
  return target.empty() ? 0 : static_cast<int>(target[0]);
}

int SmeltCom::getYield(int recipe) {
  const auto& target = SmeltConfig.target_id(recipe);
  // Without a second number, or with one below 1, the yield is 1, so callers can divide by it.
  return target.size() < 2 ? 1 : std::max(1, static_cast<int>(target[1]));
}

int SmeltCom::getMaxTargetNum(int recipe) const {
  // Counts makes, not things. With a yield of 2 and 10 held of a material that needs 3, 10 / 3 = 3
  // makes give 6 things. Starting from the limit divided by the yield keeps the final product
  // within int.
  std::int64_t makes = std::numeric_limits<int>::max() / getYield(recipe);
  const auto materials = getMaterialList(recipe);
  for (const Triple& need : materials) {
    // An amount below 1 sets no limit, and skipping it avoids a division by zero.
    if (need.amount < 1) continue;
    makes = std::min(makes, Game->toolDB->getToolNum(need.id) / static_cast<std::int64_t>(need.amount));
  }
  // A recipe without materials counts as one that can't be made.
  return materials.empty() || makes < 0 ? 0 : static_cast<int>(makes) * getYield(recipe);
}

std::vector<Triple> SmeltCom::getMaterialList(int recipe, int makes) {
  std::vector<Triple> needs;
  for (const auto& [id, count] : SmeltConfig.material(recipe)) {
    needs.push_back(tools(id, count * makes));
  }
  return needs;
}

std::optional<Triple> SmeltCom::getCost(int recipe, int makes) {
  const std::vector<Triple> costs = SmeltConfig.cost(recipe);
  if (costs.empty()) return {};
  Triple cost = costs.front();
  cost.amount *= makes;
  return cost;
}

std::vector<Triple> SmeltCom::getLackMaterialList(int recipe) const {
  std::vector<Triple> missing;
  for (Triple need : getMaterialList(recipe)) {
    // Needing 5 and holding 3 leaves 2; what comes to 0 or less isn't missing.
    need.amount -= static_cast<double>(Game->toolDB->getToolNum(need.id));
    if (need.amount > 0) missing.push_back(need);
  }
  return missing;
}
