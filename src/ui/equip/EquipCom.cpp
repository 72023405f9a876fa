/*
 * Sends the equipment requests, routes replies and pushes, and works out what refining costs and
 * why it stops. The pushes go to equipDB, which holds the state that the calculations here read
 * back. Taking pieces off is different: once the reply has come, the change is made from the
 * request that was sent. calcRefineCostByIdx yields its tids in the form that reqRefine takes, one
 * entry for each level.
 */
#include "ui/equip/EquipCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/EquipmentConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "engine/core/Format.h"
#include "lib/protocol/Commands.h"
#include "types/HallBuildingType.h"
#include "ui/equip/EquipDB.h"
#include "ui/mainhall/CCBuildingCom.h"

using engine::Value;

static const GameModule equipComModule("ui.equip.EquipCom", &GameClass::equipCom);

namespace {

constexpr int kSmith = E_BUILDING_TYPE::TIEJIANGPU;

/// The first level of the blacksmith, above the one that he has, at which he refines to this level.
int findSmithFor(int refined, int smith) {
  // Rows are keyed by building * 100 + level, and the first missing row ends the search. With a
  // smith of level 4, a wanted level of 11 and limits of 10 at level 5 and 15 at level 6, the
  // result is 6.
  for (int level = smith + 1; SlgBuildLvConfig.find(kSmith * 100 + level); ++level) {
    const auto& limits = SlgBuildLvConfig.limit_param(kSmith * 100 + level, E_BUILDING_LIMIT_TYPE::EQUIPLV);
    if (!limits.empty() && limits.front().amount >= refined) return level;
  }
  return smith + 1;
}

}  // namespace

EquipCom::EquipCom() {
  commands({
      {Cmd::equip_refine_one, {always(notify())}},
      {Cmd::equip_off, {[this](const Reply& reply) { onTakenOff(reply); }}},
      {Cmd::equip_refine, {always(notify())}},
  });
  pushes({
      {Cmd::equip_list, {applyTo(&GameClass::equipDB)}},
      {Cmd::update_equip, {applyTo(&GameClass::equipDB)}},
      {Cmd::equip_queue, {applyTo(&GameClass::equipDB)}},
      {Cmd::update_equip_queue, {applyTo(&GameClass::equipDB)}},
  });
}

// --- requests ---

void EquipCom::reqWear(int position, const std::vector<std::int64_t>& ids) {
  request(Cmd::equip_wear, {position, ids.size(), Value::List(ids.begin(), ids.end())});
}

void EquipCom::reqOff(int position, const std::vector<int>& tids) {
  request(Cmd::equip_off, {position, tids.size(), Value::List(tids.begin(), tids.end())});
}

// Position and pieces come from the request itself. Listeners are told after equipDB has changed,
// so that they find the slots already empty.
void EquipCom::onTakenOff(const Reply& reply) {
  std::vector<int> tids;
  for (const Value& tid : reply.sent["tids"].items()) tids.push_back(tid.toInt<int>());
  Game->equipDB->handleEquipOff(reply.sent["pos"].toInt<int>(), tids);
  Game->notify(reply.command, reply.sent["pos"]);
}

/// What the next level costs is known once the last one has come.
void EquipCom::reqRefine(int position, const std::vector<int>& tids) {
  if (TapRequest::isUnanswered(Cmd::equip_refine)) return;
  request(Cmd::equip_refine, {position, tids.size(), Value::List(tids.begin(), tids.end())});
}

void EquipCom::reqDecompose(const std::vector<std::int64_t>& ids) {
  request(Cmd::equip_decompose, {ids.size(), Value::List(ids.begin(), ids.end())});
}

// --- refining ---

EquipCom::RefinePlan EquipCom::calcRefineCostByIdx(int position, int levels) {
  struct Step {
    int tid;
    std::vector<Triple> cost;
  };
  std::vector<Step> steps;
  const int limit = Game->equipDB->getCurrEquipLevelLimit();
  for (const auto& [slot, piece] : Game->equipDB->getDeployEquipListByIdx(position)) {
    // A piece at level 3 with 5 levels asked for and a limit of 6 gives steps from levels 3, 4 and
    // 5.
    for (int level = piece.lv; level < std::min(piece.lv + levels, limit); ++level) {
      const std::vector<Triple> cost = EquipDB::getRefineCost(slot, level);
      if (cost.empty()) break;
      steps.push_back({piece.tid, cost});
    }
  }
  // Steps are ordered by the amount of their first material, and at equal amounts the higher tid
  // goes first. The sort is stable, so equal steps of one piece stay in the order of their levels.
  std::ranges::stable_sort(steps, {},
                           [](const Step& step) { return std::pair(step.cost.front().amount, -step.tid); });

  RefinePlan plan;
  for (const Step& step : steps) {
    // The cost sums up every step, but a tid is taken only while the running total can be paid.
    // Steps of 10, 20 and 40 of one material with 35 in hand give two tids and a cost of 70.
    addTriples(plan.cost, step.cost);
    if (Game->checkConditionList(plan.cost)) plan.tids.push_back(step.tid);
  }
  return plan;
}

EquipCom::RefineLimit EquipCom::checkAndGetDHLimitTips(int level) {
  if (level >= EquipmentConfig.MaxLv()) {
    return {.isAtTop = true, .tip = stringCfgCom.content("equip_lv_max")};
  }
  if (level < Game->equipDB->getCurrEquipLevelLimit()) return {.canRefine = true};

  const int smith = Game->ccBuildingCom->getBuildingLv(Game->ccBuildingCom->getFirstBuildingId(kSmith));
  if (smith == 0) return {.tip = stringCfgCom.content("equip_lv_tips1")};
  return {.tip = stringCfgCom.contentfmt("equip_lv_tips", findSmithFor(level + 1, smith))};
}

EquipCom::RefineLimit EquipCom::checkLstAndGetDHLimitTips(const EquipSet& worn) {
  const auto levelOf = [](const auto& entry) { return entry.second.lv; };
  // This must come before min_element, whose result can't be dereferenced for an empty set.
  if (worn.empty()) return {.isAtTop = true, .tip = stringCfgCom.content("equip_lv_max")};
  return checkAndGetDHLimitTips(levelOf(*std::ranges::min_element(worn, {}, levelOf)));
}

std::string EquipCom::getPosName(int slot) {
  return stringCfgCom.content(engine::formatText("equip_pos_%d", slot));
}
