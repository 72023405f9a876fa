/*
 * Holds the equipment of the player, in the bag and on the positions, and answers what is better,
 * what can be refined and what deserves a red dot. Server data enters through onProtocol, is
 * completed from the tables by fixEquipData and lands in equipList_ or equipDeployList_. Red dots
 * are worked out on demand in getDeployRedDot and cached for each position, so whatever changes
 * their inputs has to forget the matching flags. Worn pieces carry the id 0, which is how
 * findBetterEquip tells them from those of the bag.
 */
#include "ui/equip/EquipDB.h"

#include <algorithm>
#include <tuple>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/EquipmentLvConfig.h"
#include "config/ItemConfig.h"
#include "data/AttrCom.h"
#include "data/AttrHelper.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/EventDispatcher.h"
#include "lib/protocol/Commands.h"
#include "rules/FightPower.h"
#include "rules/Refining.h"
#include "rules/Remains.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/RowKey.h"
#include "types/SystemFuncType.h"
#include "ui/deploy/DeployDB.h"
#include "ui/equip/EquipCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/tool/ToolType.h"
#include "util/common_util/Numbers.h"

using engine::Value;

static const GameModule equipDBModule("ui.equip.EquipDB", &GameClass::equipDB);

namespace {

void show(const Triple& triple, AttrData& data) {
  data.name = EquipmentConfig.name(triple.id);
  const auto* row = EquipmentConfig.find(triple.id);
  // For a tid without a row only the name is set, and the other fields stay as the caller left
  // them.
  if (!row) return;
  data.desc = row->desc;
  data.icon = EquipmentConfig.icon(triple.id);
  data.quality = static_cast<int>(row->color);
  data.quality_icon = E_COLOR_ICON[data.quality];
  data.name_color = ColorConfig.color(triple.type * 10 + data.quality).value_or(WHITE);
  data.precious = row->precious != 0;
  data.effect_ani = static_cast<int>(row->effect_ani);
}

const TripleEntry equipmentEntry(E_ROLE_ATTR_TYPE::EQUIP,
                                 {.describe =
                                      [](const Triple& piece) {
                                        Game->equipCom->openEquipDetailUI(
                                            EquipDB::fixEquipData({.tid = piece.id, .lv = piece.level}));
                                      },
                                  .show = show});

EquipData read(const Value& piece) {
  return EquipDB::fixEquipData(
      {.id = piece["id"].toInt(), .tid = piece["tid"].toInt<int>(), .lv = piece["lv"].toInt<int>()});
}

// Amounts of the same attribute are added up first, so that the power is calculated once from the
// whole sum.
std::int64_t powerOf(const std::vector<Triple>& attributes) {
  FightAttrs sum;
  for (const Triple& attribute : attributes) sum[attribute.id] += attribute.amount;
  return calcFightPower(sum);
}

// Compared from left to right: quality decides first, and the id comes last so that otherwise
// equal pieces keep a fixed order.
auto rankOf(const EquipData& piece) {
  return std::tuple(piece.color, piece.step, piece.power, piece.lv, piece.pos, piece.id);
}

// Positions count from 1 while the arrays count from 0, so this has to hold before anything is
// indexed with position - 1.
bool isPosition(int position) { return position >= 1 && position <= EquipmentConfigTable::MaxDeployPos; }

}  // namespace

EquipDB::EquipDB() {
  engine::events().listen(GlobalEvent::ON_EQUIP_MAX_LV_CHANGE,
                          {this, [this](const Value&) { onLimitChange(); }});
  engine::events().listen(GlobalEvent::ON_CURRENCY_CHANGE,
                          {this, [this](const Value& change) { onCurrencyChange(change); }});
}

void EquipDB::clear() {
  equipList_.clear();
  slotCnt_ = kNotYetKnown;
  equipDeployList_ = {};
  equip_max_lv_ = 0;
  equip_deploy_reddot_ = {};
}

// --- what the server says ---

void EquipDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::equip_list) readBag(data);
  if (command == Cmd::update_equip) readBagChange(data);
  // A change of items can alter what the player can pay for, but not which piece is better, so the
  // equip flag stays.
  if (command == Cmd::update_tool) {
    forget(&KnownRedDot::refine);
    forget(&KnownRedDot::god);
  }
  if (command == Cmd::equip_queue) {
    // The full list replaces everything. It has to be emptied first, because readPosition only
    // overwrites the slots that it is given.
    equipDeployList_ = {};
    equip_deploy_reddot_ = {};
    for (const Value& queue : data["equip_queue"].items()) readPosition(queue);
  }
  if (command == Cmd::update_equip_queue) readPosition(data);
}

void EquipDB::readBag(const Value& data) {
  const int slots = data["max_equip_num"].toInt<int>();
  // The count starts at kNotYetKnown, so the first bag gives no message: 100 is not above 999999.
  // A later rise from 100 to 110 does.
  if (slots > slotCnt_) Game->tipMsg(stringCfgCom.content("equip_slot_up_ok"));
  slotCnt_ = slots;
  equipList_.clear();
  for (const Value& piece : data["item_list"].items()) equipList_.push_back(read(piece));
  sortBag();
}

void EquipDB::readBagChange(const Value& data) {
  const auto remove = [this](const Value& piece) {
    std::erase_if(equipList_, [&](const EquipData& known) { return known.id == piece["id"].toInt(); });
  };
  for (const Value& piece : data["add_equip"].items()) {
    // Removing the id first makes an added piece replace its older state instead of standing in
    // the bag twice.
    remove(piece);
    equipList_.push_back(read(piece));
  }
  // Deletions come after additions, so an id that is named in both ends up gone.
  std::ranges::for_each(data["del_equip"].items(), remove);
  sortBag();
}

// Each change of the bag ends here: the best piece goes first, and only the equip flag is dropped,
// since the other two don't depend on the bag.
void EquipDB::sortBag() {
  std::ranges::sort(equipList_, std::greater(), rankOf);
  forget(&KnownRedDot::equip);
  Game->dispatchCustomEvent(GlobalEvent::EQUIP_UPDATE);
}

/// Slots that the server doesn't name keep their pieces.
void EquipDB::readPosition(const Value& queue) {
  const int position = queue["pos"].toInt<int>();
  if (!isPosition(position)) return engine::printError("No lineup has a position %d for equipment", position);
  EquipSet& worn = equipDeployList_[position - 1];
  for (const auto& [slot, piece] : fixEquipLstData(queue["equips"])) worn[slot] = piece;
  equip_deploy_reddot_[position - 1] = {};
}

// Each worn piece of the position whose tid is listed goes. All flags of the position are dropped,
// because all three are worked out from what is worn.
void EquipDB::handleEquipOff(int position, const std::vector<int>& tids) {
  if (!isPosition(position)) return;
  std::erase_if(equipDeployList_[position - 1],
                [&](const auto& worn) { return std::ranges::count(tids, worn.second.tid) > 0; });
  equip_deploy_reddot_[position - 1] = {};
}

void EquipDB::onLimitChange() {
  // The limit is kept as a copy and stays 0 until this event has come, and until then canRefine
  // finds nothing to refine.
  equip_max_lv_ = Game->slgCom->getParams().equip_limit;
  forget(&KnownRedDot::refine);
  Game->dispatchCustomEvent(GlobalEvent::EQUIP_UPDATE);
}

/// Of several currencies that change together the event names one.
void EquipDB::onCurrencyChange(const Value& change) {
  if (change["type"].toInt() != E_ROLE_ATTR_TYPE::ASSETS) return;
  forget(&KnownRedDot::refine);
  Game->dispatchCustomEvent(GlobalEvent::EQUIP_UPDATE);
}

// --- the bag ---

const EquipData* EquipDB::getEquipById(std::int64_t id) const {
  const auto found = std::ranges::find(equipList_, id, &EquipData::id);
  return found == equipList_.end() ? nullptr : &*found;
}

// A bag that holds more pieces than slots counts as full, not as negative.
int EquipDB::getSlotEmptyCnt() const { return std::max(0, slotCnt_ - getEquipCnt()); }

std::vector<int> EquipDB::getToolBuyItemId() {
  constexpr int kSlot = 2;
  std::vector<int> items;
  for (const ItemConfigRow& row : ItemConfig.getRows()) {
    if (row.type == E_TOOL_TYPE::SPECIAL && row.subtype == kSlot) items.push_back(static_cast<int>(row.tid));
  }
  return items;
}

bool EquipDB::canAddSlots() const {
  const std::vector<int> items = getToolBuyItemId();
  // Only the first of the fitting items is looked for. Until the bag has arrived, slotCnt_ is far
  // above the maximum and the answer is false.
  return slotCnt_ < getSlotMax() && !items.empty() && Game->toolDB->isHaveTool(items.front());
}

/// What has been found takes the place of what is worn, and gets its level: the next one must be better.
std::vector<std::int64_t> EquipDB::findBetterEquip(int position) const {
  EquipSet best = getDeployEquipListByIdx(position);
  std::map<int, int> levels;
  for (const auto& [slot, piece] : best) levels[slot] = piece.lv;
  for (const EquipData& piece : equipList_) {
    // An empty slot starts at level 0. With level 5 worn, a piece of level 8 from the bag is
    // chosen and raises the level to 8, after which one of level 6 is refused.
    int& level = levels[piece.pos];
    if (!checkEquipBetter(pieceIn(best, piece.pos), piece, level)) continue;
    level = std::max(level, piece.lv);
    best[piece.pos] = piece;
  }
  std::vector<std::int64_t> found;
  for (const auto& [slot, piece] : best) {
    // What still has the id 0 was worn from the start, so there is nothing to change in that slot.
    if (piece.id != 0) found.push_back(piece.id);
  }
  return found;
}

// --- what is worn ---

const EquipSet& EquipDB::getDeployEquipListByIdx(int position) const {
  // The result is a reference, so the empty set has to outlive the call.
  static const EquipSet kNothing;
  return isPosition(position) ? equipDeployList_[position - 1] : kNothing;
}

bool EquipDB::hasAny() const {
  return !equipList_.empty() ||
         std::ranges::any_of(equipDeployList_, [](const EquipSet& set) { return !set.empty(); });
}

EquipDB::Total EquipDB::getAllEquitedEquipTotalLv(std::optional<int> color) const {
  Total total;
  for (const EquipSet& set : equipDeployList_) {
    for (const auto& [slot, piece] : set) {
      if (color && piece.color != *color) continue;
      total.lv += piece.lv;
      total.step += piece.step;
    }
  }
  return total;
}

EquipSet EquipDB::getSuperGodEquip() {
  EquipSet best;
  for (const auto& [slot, piece] : EquipmentConfig.SuperGodEquip()) {
    best[static_cast<int>(slot)] =
        fixEquipData({.tid = static_cast<int>(piece.tid), .lv = static_cast<int>(piece.lv)});
  }
  return best;
}

// --- pieces ---

EquipData EquipDB::fixEquipData(EquipData piece) {
  const auto* row = EquipmentConfig.find(piece.tid);
  if (!row) return piece;
  piece.name = row->name;
  piece.color = static_cast<int>(row->color);
  piece.pos = static_cast<int>(row->pos);
  piece.step = static_cast<int>(row->step);
  piece.precious = row->precious != 0;
  piece.base_attr = row->base_attr;
  piece.refine_percent = row->per_attr;
  piece.refine_attr = calcRefinedAttrs(piece.tid, piece.lv);
  // The total starts as a copy of the base attributes, to which those from refining are added, so
  // both parts stay available on their own.
  piece.total_attr = piece.base_attr;
  addTriples(piece.total_attr, piece.refine_attr);
  piece.basepower = powerOf(piece.base_attr);
  piece.power = powerOf(piece.total_attr);
  return piece;
}

EquipSet EquipDB::fixEquipLstData(const Value& pieces) {
  EquipSet set;
  for (const Value& one : pieces.items()) {
    EquipData piece = read(one);
    // The id 0 marks a piece as worn, which checkEquipBetter and findBetterEquip rely on.
    piece.id = 0;
    if (piece.pos == 0) engine::printError("Equipment %d can't be worn", piece.tid);
    if (piece.pos > 0) set[piece.pos] = std::move(piece);
  }
  return set;
}

bool EquipDB::checkEquipBetter(const EquipData* worn, const EquipData& other, std::optional<int> level) {
  if (other.pos == 0) return false;  // no table knows it, so that nobody can wear it
  if (!worn) return true;
  if (worn->pos != other.pos) return false;
  const int compared = level.value_or(worn->lv);
  // The higher refining level wins outright, whatever the quality. The scores below matter only
  // when the other piece isn't refined further than the level compared at.
  if (compared < other.lv) return true;
  // What has just been chosen from the bag only gives way to what is refined at least as far.
  if (other.lv < worn->lv && worn->id != 0) return false;
  // Both pieces are rated at the same level. At level 4, a base power of 100 with a percent of 500
  // gives 100 * 12000 = 1200000 and beats 110 with 100, which gives 110 * 10400 = 1144000. A tie
  // keeps the worn piece.
  const auto scoreOf = [compared](const EquipData& piece) {
    return piece.basepower * (10000 + compared * piece.refine_percent);
  };
  return scoreOf(*worn) < scoreOf(other);
}

std::vector<Triple> EquipDB::getRefineCost(int slot, int level) {
  // The row of a level holds the cost of reaching it, so going from level 3 to 4 reads the row of
  // 4.
  const auto* row = EquipmentLvConfig.find(rowKey(slot, 1000, level + 1));
  return row ? row->refine_cost : std::vector<Triple>();
}

std::vector<Triple> EquipDB::calcEquipLstDecomposeAward(const std::vector<EquipData>& pieces) {
  std::vector<Triple> award;
  for (const EquipData& piece : pieces) addTriples(award, remainsOfEquipment(piece.tid, piece.lv));
  return award;
}

// --- divine equipment ---

int EquipDB::getGodTarget(const EquipData* worn, int otherwise) {
  // An empty slot aims at step 1. Otherwise the table recommends a tid, and its step is the
  // target.
  if (!worn) return 1;
  const std::int64_t recommended = EquipmentConfig.god_recommend(worn->tid);
  return recommended > 0 ? static_cast<int>(EquipmentConfig.step(recommended)) : otherwise;
}

bool EquipDB::isGodReady(const EquipData* worn, int slot, int otherwise) {
  const int step = worn ? worn->getGodStep() : 0;
  const int target = getGodTarget(worn, otherwise);
  // With the default of 0 for otherwise, a piece without a recommendation has the target 0, and no
  // step from 0 up lies below that. The tid is tested because a step may have no piece for the
  // slot.
  return step < target && EquipmentConfig.GodEquipTid(target, slot) > 0 &&
         calcGodUpgradeCost(step, target, slot) <=
             Game->toolDB->getToolNum(EquipmentConfigTable::GodEquipItemId);
}

// --- what waits for the player ---

void EquipDB::forget(std::optional<bool> KnownRedDot::*flag) {
  // The pointer to member picks one flag, which is then emptied for all positions and worked out
  // again at the next question.
  for (KnownRedDot& known : equip_deploy_reddot_) known.*flag = {};
}

EquipRedDot EquipDB::getDeployRedDot(int position) const {
  if (!isPosition(position)) return {};
  const EquipSet& worn = getDeployEquipListByIdx(position);
  KnownRedDot& known = equip_deploy_reddot_[position - 1];
  // An empty optional means not worked out yet, while a stored false is a valid answer and isn't
  // calculated again.
  if (!known.equip) known.equip = hasBetterEquip(worn);
  if (!known.refine) known.refine = canRefine(worn);
  if (!known.god) known.god = canMakeGod(worn);
  return {.equip = *known.equip, .refine = *known.refine, .god = *known.god};
}

bool EquipDB::hasBetterEquip(const EquipSet& worn) const {
  return std::ranges::any_of(
      equipList_, [&](const EquipData& piece) { return checkEquipBetter(pieceIn(worn, piece.pos), piece); });
}

bool EquipDB::canRefine(const EquipSet& worn) const {
  return std::ranges::any_of(worn, [this](const auto& entry) {
    const EquipData& piece = entry.second;
    const std::vector<Triple> cost = getRefineCost(piece.pos, piece.lv);
    return piece.lv < equip_max_lv_ && !cost.empty() && Game->checkConditionList(cost);
  });
}

bool EquipDB::canMakeGod(const EquipSet& worn) {
  for (int slot = 1; slot <= E_EQUIP_POS_TYPE::Max; ++slot) {
    if (isGodReady(pieceIn(worn, slot), slot)) return true;
  }
  return false;
}

bool EquipDB::calcEquipAllRed() const {
  if (!Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::ATTENDANT_EQUIP)) return false;
  // The first position that isn't open ends the walk, so later ones are not looked at.
  for (int position = 1; isPosition(position) && Game->deployDB->checkThisPosOpen(position); ++position) {
    if (getDeployRedDot(position).any()) return true;
  }
  return false;
}

bool EquipDB::checkEquipToolRedDot() const { return getSlotEmptyCnt() == 0 || canAddSlots(); }
