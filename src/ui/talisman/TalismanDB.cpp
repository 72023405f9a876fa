/*
 * Keeps the player's talismans and answers questions about them and about talisman types. Server
 * data enters through onProtocol: a list replaces everything, new talismans are appended, and an
 * update deletes and overwrites; parseTalismanData joins each record with the config tables. After
 * a list or an update the deploy marks are worked out again from DeployDB, and the red marks build
 * on them. Pointers found by id lead into talismans_, so they hold only until that list changes.
 */
#include "ui/talisman/TalismanDB.h"

#include <algorithm>
#include <tuple>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "config/ColorConfig.h"
#include "config/ItemConfig.h"
#include "config/TalismanAttrConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "config/TalismanStarConfig.h"
#include "data/AttrCom.h"
#include "data/AttrHelper.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "lib/protocol/Commands.h"
#include "rules/FightPower.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/RowKey.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/deploy/DeployDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Colors.h"

using engine::Value;

static const GameModule talismanDBModule("ui.talisman.TalismanDB", &GameClass::talismanDB);

namespace {

/// Their frames stand in `AttrTransConfig`, like the quality of what isn't an item.
void show(const Triple& triple, AttrData& data) {
  data.num.clear();
  data.name = BaseTalismanConfig.name(triple.id);
  const auto* row = BaseTalismanConfig.find(triple.id);
  // For an unknown type the icon and the colour stay as the caller had them.
  if (!row) return;
  data.icon = ItemConfig.icon(row->item_id);
  data.name_color = ColorConfig.color(triple.type * 10 + row->quality).value_or(WHITE);
}

void describe(const Triple& triple) {
  // In a triple of this kind the amount isn't a quantity but the number of stars.
  Game->talismanCom->openTalismanShareUI(triple.id, triple.level, Value(triple.amount).toInt<int>());
}

const TripleEntry talismanKindEntry(E_ROLE_ATTR_TYPE::TALISMAN, {.describe = describe, .show = show});

// The key of TalismanStarConfig, which goes by kind and star and not by type: pos 2 with 7 stars
// gives (2 - 1) * 100 + 7 = 107. It needs pos to be filled in.
std::int64_t starKeyOf(const TalismanData& talisman) { return (talisman.pos - 1) * 100 + talisman.star; }

std::int64_t getToolNum(int tid) { return Game->toolDB->getToolNum(tid); }

void tellHud() { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "talisman"); }

}  // namespace

// --- what the server says ---

void TalismanDB::clear() {
  talismans_.clear();
  deployed_.clear();
  known_.clear();
  room_ = 0;
}

void TalismanDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::talisman_list) replaceAll(data);
  if (command == Cmd::new_talismans) addNew(data);
  if (command == Cmd::update_talismans) update(data);
  // Comes after the data has changed, so that whoever listens sees the new state.
  tellHud();
}

void TalismanDB::replaceAll(const Value& data) {
  clear();
  for (const Value& talisman : data["tals"].items()) talismans_.push_back(parseTalismanData(talisman));
  // Kept apart from the talismans themselves: addNew presents a type only if it isn't in here.
  for (const Value& tid : data["owned_tids"].items()) known_.insert(tid.toInt<int>());
  room_ = data["tal_max_num"].toInt<int>();
  // clear has emptied deployed_, so the records above were parsed as not deployed. The marks can
  // be set only now that the list is complete.
  updateTalismanDeployStatusByDeployData();
}

/// The first one of a type is presented to the player, wherever it has come from.
void TalismanDB::addNew(const Value& data) {
  const int source = data["source"].toInt<int>();
  for (const Value& record : data["tals"].items()) {
    const TalismanData talisman = parseTalismanData(record);
    // Goes into the list before any screen opens, so that a lookup by id finds it there.
    talismans_.push_back(talisman);
    // The insertion itself tells whether the type was missing: of three new talismans of one
    // unknown type, only the first passes.
    if (known_.insert(talisman.tid).second) {
      Game->attendantDB->addAttendantRecommendSatisfy(0, talisman.tid);
      Game->talismanCom->openGetNewTalismanUI(talisman);
    }
    // Silences the gain message alone; a first talisman of its type has been presented by now.
    if (AttrCom::isInSheildTipsList(source)) continue;
    const std::string color = common_util::colorToString(getTalismanNameColor(talisman.quality));
    Game->attrCom->tellGain(source, stringCfgCom.contentfmt("talisman_gain_tips", color, talisman.name, 1));
  }
}

void TalismanDB::update(const Value& data) {
  // Deletions go first, so an id that stands in both lists ends up present, with the new record.
  for (const Value& id : data["del_ids"].items()) {
    std::erase_if(talismans_, [&](const TalismanData& talisman) { return talisman.id == id.toInt(); });
    // DeployDB has to let go of it before the marks are worked out from its teams below.
    Game->deployDB->forgetTalisman(id.toInt());
  }
  for (const Value& record : data["tals"].items()) {
    const TalismanData talisman = parseTalismanData(record);
    const auto found = std::ranges::find(talismans_, talisman.id, &TalismanData::id);
    // An id that isn't known yet is simply added, without the presentation or the gain message of
    // addNew. A known one is overwritten where it stands.
    if (found == talismans_.end()) {
      talismans_.push_back(talisman);
    } else {
      *found = talisman;
    }
  }
  updateTalismanDeployStatusByDeployData();
}

void TalismanDB::updateTalismanDeployStatusByDeployData() {
  const SlgBaseCom& map = *Game->slgCom;
  deployed_.clear();
  for (int team = 1; team <= map.getMaxTeamNum(); ++team) {
    // Teams count from 1, and this one is left out: a talisman that stands only there doesn't get
    // is_deploy.
    if (team == map.getDefTeamId()) continue;
    for (const std::int64_t id : Game->deployDB->getDeploySLGList(team).talisman_list) {
      // A team may name an id that the list doesn't hold; it is passed over.
      if (getTailsmanDataById(id)) deployed_.insert(id);
    }
  }
  // Sets every mark anew, so that a talisman that has left its team loses it.
  for (TalismanData& talisman : talismans_) talisman.is_deploy = deployed_.contains(talisman.id);
  Game->slgCom->updateDeployRedStatus();
}

// --- any talisman ---

TalismanData TalismanDB::parseTalismanData(const Value& record) const {
  constexpr int kFirstStar = BaseTalismanConfigTable::MinStarLv;
  // The other overload fills in what type, level and star decide; the lines below add what belongs
  // to this one talisman. A record without a star counts as one of the lowest star.
  TalismanData talisman = parseTalismanData(record["tid"].toInt<int>(), record["level"].toInt<int>(),
                                            record["star"].toInt<int>(kFirstStar));
  talisman.id = record["id"].toInt();
  talisman.exp = record["exp"].toInt();
  talisman.is_lock = record["is_lock"].toInt() != 0;
  talisman.is_deploy = deployed_.contains(talisman.id);
  return talisman;
}

/// Links that players send name any numbers.
TalismanData TalismanDB::parseTalismanData(int tid, int level, int star) {
  using Table = BaseTalismanConfigTable;
  // Limited before anything is looked up, because the star becomes part of row keys. A level above
  // the maximum counts as the maximum, and one below 0 as 0.
  level = std::clamp(level, 0, int{Table::MaxStrengLv});
  star = std::clamp(star, int{Table::MinStarLv}, int{Table::MaxStartLv});
  TalismanData talisman{.tid = tid, .level = level, .star = star};
  // showTalisman picks the frame from E_COLOR_ICON by this number, so it is at least 1 even for an
  // unknown type, which returns early with no name or power.
  talisman.color = 1;
  const auto* row = BaseTalismanConfig.find(tid);
  if (!row) return talisman;
  talisman.name = row->name;
  talisman.pos = static_cast<int>(row->pos);
  talisman.quality = static_cast<int>(row->quality);
  talisman.color = std::max(static_cast<int>(row->color), 1);
  talisman.is_master = static_cast<int>(row->is_master);
  // starKeyOf reads pos and star, so pos must be set before this line.
  talisman.max_level = static_cast<int>(TalismanStarConfig.max_streng(starKeyOf(talisman)));
  talisman.skill = static_cast<int>(TalismanExAttrConfig.skill_id(rowKey(tid, 1000, star)));
  talisman.power = getTalismanPower(tid, star, level);
  talisman.chip_id = static_cast<int>(row->chip_id);
  // At least 1, so that the chip bar doesn't get a maximum of 0 for a type without a recipe.
  talisman.need_chip_num = std::max<std::int64_t>(TalismanCombineMap[talisman.chip_id].count, 1);
  return talisman;
}

TalismanData TalismanDB::parseMaxTalismanDataByTid(int tid) {
  return parseTalismanData(tid, BaseTalismanConfig.MaxStrengLv, BaseTalismanConfig.MaxStartLv);
}

void TalismanDB::sortTalismanList(std::vector<TalismanData>& talismans) {
  // Greatest first, compared field by field: a deployed talisman of quality 2 comes before an
  // undeployed one of quality 5. The id settles ties, which keeps the order the same from one call
  // to the next.
  std::ranges::sort(talismans, std::ranges::greater(), [](const TalismanData& talisman) {
    return std::tuple(talisman.is_deploy, talisman.quality, talisman.level, talisman.id);
  });
}

std::string TalismanDB::getPosName(int pos) {
  return stringCfgCom.content("talisman_pos_" + std::to_string(pos));
}

engine::Color TalismanDB::getTalismanNameColor(int quality) {
  // Kind and quality share one key, with the quality as its last digit, so a quality of 10 would
  // run into the next kind. White stands in where the table has no colour.
  return ColorConfig.color(E_TYPE_FOR_COLOR::ATTENDANT * 10 + quality).value_or(WHITE);
}

// --- what a type gives ---

const std::vector<Triple>& TalismanDB::getBaseAttrListByLevel(int tid, int level) {
  // Static, because the function returns a reference that has to outlive the call when no row is
  // found.
  static const std::vector<Triple> none;
  const auto* row = TalismanAttrConfig.find(rowKey(tid, 1000, level));
  return row ? row->attr_list : none;
}

const std::vector<Triple>& TalismanDB::getExAttrList(int tid, int star) {
  return TalismanExAttrConfig.ex_attr(rowKey(tid, 1000, star));
}

const std::vector<Triple>& TalismanDB::getTalismanTotalAttrFacList(int tid, int star) {
  return TalismanExAttrConfig.ex_attr_percent(rowKey(tid, 1000, star));
}

std::int64_t TalismanDB::getTalismanPower(int tid, int star, int level) {
  return calcTalismanPower(tid, star, level);
}

// --- those of the player ---

const TalismanData* TalismanDB::getTailsmanDataById(std::int64_t id) const {
  const auto found = std::ranges::find(talismans_, id, &TalismanData::id);
  return found == talismans_.end() ? nullptr : &*found;
}

const TalismanData* TalismanDB::getFirstOpendTalisman() const {
  // Sorts a copy to leave talismans_ in its order. The winner is then looked up by id, as a
  // pointer into the copy would be dead on return.
  std::vector<TalismanData> sorted = talismans_;
  sortTalismanList(sorted);
  return sorted.empty() ? nullptr : getTailsmanDataById(sorted.front().id);
}

const TalismanData* TalismanDB::findGrowing(bool byStar) const {
  std::vector<TalismanData> sorted = talismans_;
  sortTalismanList(sorted);
  const auto found = std::ranges::find_if(sorted, [byStar](const TalismanData& talisman) {
    // max_level belongs to the present star, so a talisman at that limit is passed over for levels
    // until it gains a star.
    return byStar ? talisman.star < BaseTalismanConfig.MaxStartLv : talisman.level < talisman.max_level;
  });
  return found == sorted.end() ? nullptr : getTailsmanDataById(found->id);
}

bool TalismanDB::existTidTalisman(int tid) const {
  return std::ranges::find(talismans_, tid, &TalismanData::tid) != talismans_.end();
}

// --- the strongest ---

const TalismanData* TalismanDB::calaMaxPowerTalisman(int pos, const std::vector<TalismanData>& talismans) {
  // Null if there is none of the kind. With equal power the earlier one stays, and the pointer
  // leads into the caller's list, which has to live on.
  const TalismanData* strongest = nullptr;
  for (const TalismanData& talisman : talismans) {
    if (talisman.pos == pos && (!strongest || talisman.power > strongest->power)) strongest = &talisman;
  }
  return strongest;
}

std::vector<TalismanData> TalismanDB::getMaxTalisman() const {
  std::vector<TalismanData> chosen;
  for (const int pos : {ETalismanPos::Main, ETalismanPos::Sub, ETalismanPos::Assist}) {
    const TalismanData* strongest = calaMaxPowerTalisman(pos);
    // At most one for each kind, so the result may be empty. A kind whose place isn't open is left
    // out, however strong its talismans are.
    if (strongest && Game->deployDB->checkThisTalismanPosOpen(pos)) chosen.push_back(*strongest);
  }
  return chosen;
}

std::int64_t TalismanDB::getMaxTalismanTotalStar() const {
  // Adds the stars of the strongest by power, which needn't be the ones with the most stars.
  std::int64_t sum = 0;
  for (const TalismanData& talisman : getMaxTalisman()) sum += talisman.star;
  return sum;
}

std::int64_t TalismanDB::getMaxTalismanTotalLv() const {
  std::int64_t sum = 0;
  for (const TalismanData& talisman : getMaxTalisman()) sum += talisman.level;
  return sum;
}

// --- stars ---

bool TalismanDB::checkIsCanUpgradeStar(const TalismanData& talisman) {
  // A star needs the full level of the present star first. At the highest star the answer is no,
  // whatever the level.
  return talisman.star < BaseTalismanConfig.MaxStartLv && talisman.level >= talisman.max_level;
}

std::vector<TalismanMaterial> TalismanDB::getMaterialList(const TalismanData& talisman) {
  constexpr int kAnyOfTheKind = 1;
  std::vector<TalismanMaterial> materials;
  // Here a cost's id is the star that the material must have. Type 1, id 3 and amount 2 ask for
  // two talismans of the same pos with 3 stars and any tid, which 0 stands for; other types ask
  // for copies of the talisman itself.
  for (const Triple& cost : TalismanStarConfig.star_cost(starKeyOf(talisman))) {
    materials.push_back({.tid = cost.type == kAnyOfTheKind ? 0 : talisman.tid,
                         .pos = talisman.pos,
                         .star = cost.id,
                         .count = static_cast<std::size_t>(cost.amount)});
  }
  return materials;
}

Triple TalismanDB::getUpstarCost(const TalismanData& talisman) {
  const std::vector<Triple>& costs = TalismanStarConfig.star_base_cost(starKeyOf(talisman));
  // Only the first cost counts. Without one the result is an amount of 0, so callers can compare
  // without a special case.
  return costs.empty() ? Triple{E_ROLE_ATTR_TYPE::TOOL, BaseTalismanConfig.UpstarItemId, 0} : costs.front();
}

bool TalismanDB::checkCanUseAsMaterial(const TalismanData& candidate, const TalismanMaterial& material) {
  return candidate.star == material.star && candidate.pos == material.pos &&
         (material.tid == 0 || candidate.tid == material.tid) && candidate.isFree();
}

// --- what waits for the player ---

/// Dust is of no use where a star has to come first, which has its own mark.
bool TalismanDB::checkUpgradeRed(const TalismanData& talisman) {
  return talisman.is_deploy && talisman.level < talisman.max_level &&
         getToolNum(BaseTalismanConfig.LevelUpItemId) > 0;
}

bool TalismanDB::checkUpgradeStarRed(const TalismanData& talisman) const {
  if (!checkIsCanUpgradeStar(talisman)) return false;
  const Triple cost = getUpstarCost(talisman);
  // Exactly the amount is enough. The count is converted because the amount may have a fraction.
  if (static_cast<double>(getToolNum(cost.id)) < cost.amount) return false;
  // Starts with the talisman itself, which could otherwise pass as its own copy. Each one counted
  // joins it, so none serves two materials: a need for two copies and one of the kind takes three
  // different talismans.
  std::set<std::int64_t> used{talisman.id};
  return std::ranges::all_of(getMaterialList(talisman), [&](const TalismanMaterial& material) {
    std::size_t found = 0;
    for (const TalismanData& candidate : talismans_) {
      // Tested before a candidate is taken, so that no more than needed are used up and the rest
      // stay for the next material.
      if (found == material.count) break;
      if (checkCanUseAsMaterial(candidate, material) && used.insert(candidate.id).second) ++found;
    }
    return found == material.count;
  });
}

bool TalismanDB::checkTalismanRed(const TalismanData& talisman) const {
  // checkUpgradeStarRed doesn't look at is_deploy itself, so this test is what keeps undeployed
  // talismans from being marked for a star.
  return talisman.id != 0 && talisman.is_deploy &&
         (checkUpgradeRed(talisman) || checkUpgradeStarRed(talisman));
}

bool TalismanDB::getTalismanRed() const {
  return std::ranges::any_of(talismans_,
                             [this](const TalismanData& talisman) { return checkTalismanRed(talisman); });
}

bool TalismanDB::checkHasTalismanCanCombine(std::optional<int> pos) const {
  return std::ranges::any_of(*TalismanCombineMap, [pos](const auto& entry) {
    const auto& [chip, combine] = entry;
    // Without a pos every kind is looked at. Chips for a single talisman are enough, and the first
    // recipe that fits ends the search.
    return (!pos || combine.pos == *pos) && getToolNum(static_cast<int>(chip)) >= combine.count;
  });
}
