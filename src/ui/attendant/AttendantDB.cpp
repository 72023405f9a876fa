/*
 * Keeps the player's companions and skins as the server reports them, and answers questions about
 * their number, levels and skins. `onProtocol` hands each message to its reader; a list of
 * companions is parsed into new records, while smaller news goes through `change`, which swaps in
 * an altered copy. The same record pointers stand in a map by id and in a sorted list, and both
 * must change together. The entries at the top let conditions and rewards use these sums and
 * records.
 */
#include "ui/attendant/AttendantDB.h"

#include <algorithm>
#include <tuple>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/AttrCom.h"
#include "data/TripleKind.h"
#include "engine/core/Value.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

static const GameModule attendantDBModule("ui.attendant.AttendantDB", &GameClass::attendantDB);

namespace {

/// So many companions, and one at least.
bool areThere(const Triple& condition, int count) { return count >= std::max(condition.amount, 1.0); }

bool isMet(const Triple& condition) {
  const AttendantDB& attendants = *Game->attendantDB;
  switch (condition.type) {
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL:
      return condition.amount <= static_cast<double>(attendants.calAttTotalLevel());
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR:
      return condition.amount <= static_cast<double>(attendants.calAttTotalStar());
    case E_ROLE_ATTR_TYPE::ATTENDANT_TUPO:
      // `areThere` asks for one at least, so an amount of 0 still fails while no companion has got
      // this far.
      return areThere(condition, attendants.calAttBreakCount(condition.id));
    default:
      return areThere(condition, attendants.calAttLevelCount(condition.id));
  }
}

void showTip(const Triple&, const std::string& tip) { Game->tipMsg(tip); }

// Defined before the entries that use it, since such objects in one source file are initialised in
// the order they stand in.
const TripleKind total{.isEnough = isMet, .whenShort = showTip};
const TripleEntry levelsEntry(E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL, total);
const TripleEntry starsEntry(E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR, total);
const TripleEntry breakthroughsEntry(E_ROLE_ATTR_TYPE::ATTENDANT_TUPO, total);
const TripleEntry levelCountsEntry(E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT, total);

/// A companion as a reward.
void show(const Triple& triple, AttrData& data) {
  const AttendantPtr companion = getAttendantInitDataByTid(triple.id);
  data.name = companion->name;
  data.icon = companion->icon;
  data.quality_icon = companion->quality_icon;
  data.name_color = getAttendantNameColor(companion->quality);
}

void describe(const Triple& triple) {
  openOrObtain(*Game->attendantDB->getAttendantWithBaseInfoIfNotGot(triple.id));
}

const TripleEntry companionsEntry(E_ROLE_ATTR_TYPE::ATTENDANT, {.describe = describe, .show = show});

}  // namespace

// --- what the server says ---

void AttendantDB::clear() {
  companions_.clear();
  roster_.clear();
  skins_.clear();
  isBatchUpgrade_ = false;
  // Assigns an empty value to the lineups' part of this object alone, so the members above need
  // their own resets.
  static_cast<RecommendedLineups&>(*this) = {};
}

void AttendantDB::onProtocol(int command, const Value& data) {
  switch (command) {
    case Cmd::companion_list:
      return readRoster(data);
    case Cmd::companion_skins:
    case Cmd::new_skins:
      // Skins are only added here, until `clear`; a set makes it harmless when the server names
      // one twice.
      for (const Value& skin : data["skin_list"].items()) skins_.insert(skin.toInt<int>());
      return;
    case Cmd::activate_pellet:
    case Cmd::wash_pellet:
      return readPellet(data);
    case Cmd::fill_soldiers:
      for (const Value& entry : data["att_soldier_info"].items()) {
        change(entry["id"].toInt<int>(),
               [&entry](AttendantData& companion) { companion.soldier_num = entry["soldier_num"].toInt(); });
      }
      return;
    case Cmd::companion_spirit:
      return readSpirit(data);
    case Cmd::companion_exp:
      for (const Value& entry : data["changed_list"].items()) readExperience(entry);
      return;
    default:
      return;
  }
}

/// An id of 0 says that these are all; otherwise they join those that are there.
void AttendantDB::readRoster(const Value& data) {
  if (data["id"] == 0) companions_.clear();
  for (const Value& item : data["atts"].items()) {
    const AttendantPtr companion = parseAttendantData(item);
    companions_[companion->id] = companion;
    Game->playerDB->updateAvatarRedData(companion->id);
  }
  // The list is rebuilt from the map, since new records may have replaced old ones under the same
  // id.
  sortRoster();
  Game->slgCom->updateDeployRedStatus();
}

void AttendantDB::readPellet(const Value& reply) {
  const int hole = reply["pellet_id"].toInt<int>();
  change(reply["attendant_id"].toInt<int>(), [&](AttendantData& companion) {
    companion.pellet[hole] = parsePellet(hole, reply);
    companion.pellet_attr = parsePelletAttr(reply["pellet_attr"]);
    // Reckoned last, from the pellets with the new one already among them.
    companion.pellTotalScore = reCalcAttPellTotalScore(companion.pellet);
  });
}

void AttendantDB::readSpirit(const Value& data) {
  change(data["id"].toInt<int>(), [&](AttendantData& companion) {
    companion.spirit = data["spirit"].toInt<int>();
    companion.spirit_last_recover = data["last_recover"].toReal();
  });
}

void AttendantDB::readExperience(const Value& entry) {
  change(entry["id"].toInt<int>(), [&](AttendantData& companion) {
    companion.totalExp = entry["exp"].toInt();
    // Needs the new total, so that is stored first.
    companion.exp = getCurExp(companion.level, *companion.totalExp);
  });
}

// Whoever still holds the old pointer keeps an unaltered record, because the change is made to a
// copy. The list isn't sorted again: the changes made through here touch soldiers, pellets, spirit
// and experience, none of which the order reads. A change to power, level or star would need
// `sortRoster`.
template <class Change>
void AttendantDB::change(int tid, Change change) {
  const auto found = companions_.find(tid);
  if (found == companions_.end()) return;
  auto changed = std::make_shared<AttendantData>(*found->second);
  change(*changed);
  // Finds the old record in the list by comparing pointers, so it must run before the map's entry
  // is overwritten.
  std::ranges::replace(roster_, found->second, AttendantPtr(changed));
  found->second = std::move(changed);
}

void AttendantDB::sortRoster() {
  roster_.clear();
  for (const auto& [tid, companion] : companions_) roster_.push_back(companion);
  // Larger values come first, compared from left to right: of two with equal `myDispath`, one with
  // power 500 and level 10 precedes one with 400 and 90. Ids are unique, so no tie remains.
  std::ranges::sort(roster_, std::greater(), [](const AttendantPtr& companion) {
    return std::tuple(companion->myDispath, companion->power, companion->level, companion->star,
                      companion->id);
  });
}

// --- any companion ---

AttendantPtr AttendantDB::getAttendantDataByTid(int tid) const {
  const auto found = companions_.find(tid);
  return found == companions_.end() ? getAttendantInitDataByTid(tid) : found->second;
}

AttendantPtr AttendantDB::getAttendantWithBaseInfoIfNotGot(int tid) const {
  const auto* row = BaseAttendantConfig.find(tid);
  // Without a row there are no starting values to read, so the plain initial record is given.
  if (isHaveAttendant(tid) || !row) return getAttendantDataByTid(tid);
  return getAttendantInitDataByTid(tid, static_cast<int>(row->base_lv), static_cast<int>(row->star),
                                   static_cast<int>(row->base_breach));
}

// --- sums over the player's companions ---

std::int64_t AttendantDB::calAttTotalLevel() const {
  std::int64_t sum = 0;
  for (const AttendantPtr& companion : roster_) sum += companion->level;
  return sum;
}

std::int64_t AttendantDB::calAttTotalStar() const {
  std::int64_t sum = 0;
  for (const AttendantPtr& companion : roster_) sum += companion->star;
  return sum;
}

int AttendantDB::calAttBreakCount(int breach) const {
  return static_cast<int>(std::ranges::count_if(
      roster_, [breach](const AttendantPtr& companion) { return companion->breach >= breach; }));
}

int AttendantDB::calAttLevelCount(int level) const {
  return static_cast<int>(std::ranges::count_if(
      roster_, [level](const AttendantPtr& companion) { return companion->level >= level; }));
}

// --- skins ---

std::vector<int> AttendantDB::getSkinList(int tid) {
  const auto* row = BaseAttendantConfig.find(tid);
  if (!row) return {};
  // A default skin of 7 and a list of 8 and 9 give 7, 8, 9.
  std::vector<int> skins{static_cast<int>(row->default_skin)};
  for (const std::int64_t skin : row->skin_list) skins.push_back(static_cast<int>(skin));
  return skins;
}

bool AttendantDB::isOwnThisSkin(int tid, int skin) const {
  // The default skin counts as owned even when the server hasn't listed it.
  return skins_.contains(skin) || BaseAttendantConfig.default_skin(tid) == skin;
}

bool AttendantDB::isDefaultSkin(int skin) {
  return std::ranges::any_of(BaseAttendantConfig.getRows(),
                             [skin](const BaseAttendantConfigRow& row) { return row.default_skin == skin; });
}
