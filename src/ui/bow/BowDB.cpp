/*
 * Keeps what the server tells about the arenas and answers questions on it. Data enters through
 * onProtocol, where the read helpers turn a reply into records without touching the members; a new
 * list replaces the former one. Storing battle records also raises the marks for new records and
 * lost defences, while the mark for new goods is raised by a separate check of the shop. The
 * remaining counts and hints are worked out on demand from the player, lineup and system data.
 */
#include "ui/bow/BowDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BowSeasonConfig.h"
#include "config/BowSectionConfig.h"
#include "config/BowSsDailyAwardsConfig.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "config/SystemParamConfig.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "data/tables/Steps.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/deploy/DeployDB.h"
#include "ui/lingshan/LingShanCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

static const GameModule bowDBModule("ui.bow.BowDB", &GameClass::bowDB);

namespace {

// Gives null when no bracket covers the place, so callers have to test the result.
const BowSsDailyAwardsConfigRow* findBracket(int place) {
  return bracketOf(BowSsDailyAwardsConfig.getRows(), &BowSsDailyAwardsConfigRow::rank_name, place);
}

BowData readSeason(const Value& data) {
  BowData season{.id = data["season_type"].toInt<int>(1),
                 .season_num = data["season_num"].toInt<int>(1),
                 .start_time = data["season_begin"].toReal(),
                 .end_time = data["season_end"].toReal(),
                 .power = data["bow_fightforce"].toInt(),
                 .win_combat_times = data["wins"].toInt(2)};
  season.all_combat_times = season.win_combat_times + data["losts"].toInt(1);
  return season;
}

MatchData readMatch(const Value& data) {
  return {.is_monster = data["is_monster"] == 1,
          .nick = data["nick"].toText(),
          .dh = data["dh"].toInt<int>(1),
          .force = data["force"].toInt(),
          .dust = data["dust"].toInt<int>(),
          .skin_id = data["skin_id"].toInt<int>(),
          .wins = data["wins"].toInt(),
          .losts = data["losts"].toInt(),
          .score = data["score"].toInt(),
          .lineup = data};
}

BowRecord::Side readSide(const Value& player, const Value& companions, const Value& rank) {
  BowRecord::Side side{.name = player["attend_name"].toText(),
                       .dh = rank.toInt<int>(),
                       .force = player["force"].toInt(),
                       .player_id = player["attend_id"].toInt()};
  for (const Value& each : companions.items()) {
    side.att_tid_list.push_back({each["atd_tid"].toInt<int>(), each["breach"].toInt<int>()});
  }
  return side;
}

BowRecord readRecord(const Value& record) {
  const Value& battle = record["battle_data"];
  const bool hasAttackerWon = battle["result"] == 1;
  // Only battle type 2 belongs to the rank arena; any other value, or none, counts as the ladder.
  BowRecord read{.a_player = readSide(battle["a_bat_info"], battle["a_atd_info"], record["a_dh"]),
                 .b_player = readSide(battle["b_bat_info"], battle["b_atd_info"], record["b_dh"]),
                 .time = record["battle_time"].toReal(),
                 .battle_id = battle["id"].toInt(),
                 .battle_type = record["battle_type"].toInt(1) == 2 ? Arena::ranks : Arena::ladder,
                 .old_rank = record["a_old_rank"].toInt(),
                 .new_rank = record["a_new_rank"].toInt()};
  // The player has won if he attacked and the attacker won, or if he did not attack and the
  // attacker lost. Comparing the two flags covers both: as defender against a beaten attacker,
  // false == false gives true.
  read.isWin = Game->playerDB->isPlayerSelf(read.a_player.player_id) == hasAttackerWon;
  return read;
}

BowSsData readPlace(const Value& record) {
  BowSsData place{.rank = record["rank"].toInt<int>(),
                  .player_id = record["player_id"].toInt(),
                  .dh = record["dh"].toInt<int>(1),
                  .player_name = record["nick"].toText(),
                  .power = record["ss_power"].toInt(),
                  .bust = record["bust"].toInt<int>(),
                  .skin_id = record["skin_id"].toInt<int>(),
                  .slogan = record["slogan"].toText(),
                  .slogan_id = record["slogan_id"].toInt<int>()};
  // A player id of 0 marks a place held by a monster, whose details come from the bracket's
  // dungeon. Real players, and places outside the brackets, keep what the record says.
  const auto* const bracket = place.player_id == 0 ? findBracket(place.rank) : nullptr;
  if (!bracket) return place;
  // The order matters: the bracket leads to the dungeon, the dungeon to the monster and the power,
  // and the monster to name and bust.
  place.dup_id = static_cast<int>(bracket->def_dungeon);
  place.monster_id = static_cast<int>(DungeonConfig.monster_id(place.dup_id));
  place.power = DungeonConfig.commend_power(place.dup_id);
  place.player_name = MonsterConfig.name(place.monster_id);
  // atoi takes the leading digits of the animation's name, so "1203_a" would give 1203, and a name
  // without them gives 0. An unknown monster leaves the record's bust.
  if (const auto* monster = MonsterConfig.find(place.monster_id)) {
    place.bust = std::atoi(monster->spine_ani.c_str());
  }
  return place;
}

}  // namespace

// Resetting the marks also forgets the newest record and the highest goods count, so the next data
// can raise them again. The time of the last lost defence is in LocalDB and survives.
void BowDB::clear() {
  season_ = {};
  lastRank_ = {};
  match_.reset();
  records_.clear();
  list_.clear();
  place_ = 0;
  other_ = {};
  sloganId_ = 1;
  sloganWords_.clear();
  reds_ = {};
}

void BowDB::onProtocol(int command, const Value& data) {
  switch (command) {
    case Cmd::ladder_season:
      season_ = readSeason(data);
      break;
    case Cmd::ladder_grade:
      lastRank_ = {data["score"].toInt(), boxStateOf(data["award_info"])};
      break;
    case Cmd::ladder_award:
      // Set without looking at the reply's data; BowCom asks for the grade right after, and that
      // reply overwrites this state.
      lastRank_.award_info = BoxState::Got;
      break;
    case Cmd::ladder_match:
      match_ = readMatch(data);
      break;
    case Cmd::arena_battles:
      initBowRecord(data);
      break;
    case Cmd::arena_places:
      initBowSsList(data);
      break;
    case Cmd::my_slogan:
      sloganId_ = data["id"].toInt<int>(1);
      sloganWords_ = data["words"].toText();
      break;
    case Cmd::arena_opponent:
      other_ = data["opp_bat_info"];
      break;
    default:
      break;
  }
}

// --- the ladder ---

int BowDB::getGrade(std::int64_t score) {
  // The last row whose threshold is reached wins, so the rows must be sorted by rising score. With
  // thresholds 0, 100 and 200 for grades 1 to 3, a score of 150 gives 2. A score below all of them
  // gives 1.
  int grade = 1;
  for (const BowSectionConfigRow& row : BowSectionConfig.getRows()) {
    if (row.score <= score) grade = static_cast<int>(row.id);
  }
  return grade;
}

double BowDB::getAttendantFac(int companion) const {
  const auto* season = BowSeasonConfig.find(season_.id);
  const bool isFavoured = season && std::ranges::count(season->attends_list, companion) > 0;
  // The multiplier is kept in ten-thousandths, so 12000 becomes 1.2. Companions that are not
  // favoured, and an unknown season, get the neutral factor 1.
  return isFavoured ? static_cast<double>(season->effect_multi) / 10000 : 1;
}

// --- the rank arena ---

void BowDB::initBowSsList(const Value& data) {
  list_.clear();
  for (const Value& record : data["ss_opp_info"].items()) list_.push_back(readPlace(record));
  place_ = data["my_rank"].toInt<int>();
}

std::string BowDB::getBowSsRankStr() const {
  // Place 3000 is the last one shown as a number; 0 and 3001 both get the text instead.
  constexpr int kLast = 3000;
  return place_ == 0 || place_ > kLast ? stringCfgCom.content("bow_ss_tips_2") : std::to_string(place_);
}

std::vector<Triple> BowDB::getRankAward() const {
  const auto* const bracket = findBracket(place_);
  return bracket ? bracket->drop_show : std::vector<Triple>();
}

bool BowDB::isBowssWipeOpen(int place) const {
  constexpr int kSweep = 1037;
  // A larger number is a lower place, so only opponents below the player can be swept: from 120
  // that is 121 and on, but not 120 itself.
  return place > place_ && Game->gameSystemCom->checkSystemOpenBySysId(kSweep);
}

bool BowDB::checkCanUseWipe() {
  // The parameter holds the building level first and the VIP level second, and reaching either is
  // enough. A failed check also shows the tip, so this is not a silent query.
  const Value needs = SystemParamConfig.value(185);
  const int castle = needs[0].toInt<int>();
  const int vip = needs[1].toInt<int>();
  const bool canUse = Game->ccBuildingCom->checkBuildingLv(E_BUILDING_TYPE::DONGFU, castle) ||
                      Game->playerDB->getVip() >= vip;
  if (!canUse) Game->tipMsg(stringCfgCom.contentfmt("bow_wipe_tips", castle, vip));
  return canUse;
}

// --- battles ---

void BowDB::initBowRecord(const Value& data) {
  records_.clear();
  // Collects the latest ladder battle in which the player defended and the record's new_rank is
  // negative. It stays 0 if there is none, which recordBowDefLoseTime ignores.
  double lost = 0;
  for (const Value& record : data["battle_rec_list"].items()) {
    records_.push_back(readRecord(record));
    const BowRecord& each = records_.back();
    const bool hasLost = each.battle_type == Arena::ladder && each.new_rank < 0 &&
                         Game->playerDB->isPlayerSelf(each.b_player.player_id);
    if (hasLost) lost = std::max(lost, each.time);
  }
  noteNewRecords();
  recordBowDefLoseTime(lost);
}

std::vector<BowRecord> BowDB::getBowRecord(Arena arena) const {
  std::vector<BowRecord> records;
  std::ranges::copy_if(records_, std::back_inserter(records),
                       [arena](const BowRecord& record) { return record.battle_type == arena; });
  // Newest first; battles with equal times keep the order in which they were received.
  std::ranges::stable_sort(records, std::greater(), &BowRecord::time);
  return records;
}

// --- what waits for the player ---

std::int64_t BowDB::getBowRedNum() {
  return Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::BOW) ? Game->playerDB->getBowLeftTimes() : 0;
}

std::int64_t BowDB::getBowSsRedNum() {
  const bool isOpen = Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::BOW_SS);
  return isOpen ? Game->playerDB->getBowSsLeftTimes() : 0;
}

std::int64_t BowDB::getBowTotalLeftTimes() {
  return getBowRedNum() + getBowSsRedNum() + Game->lingshanCom->GetRedNum();
}

bool BowDB::checkDeployTotalRed(int system) {
  if (!Game->gameSystemCom->checkSystemOpen(system)) return false;
  const DeployDB& lineups = *Game->deployDB;
  // Any system other than the ladder is checked against the rank arena's defence lineup.
  const DeployList& lineup = lineups.getDeployListByType(
      system == E_SYSTEM_TYPE::BOW ? E_DEPLOY_TYPE::BOW : E_DEPLOY_TYPE::BOW_SS_DEF);
  const auto stand = std::ranges::count_if(lineup.pos, [](int companion) { return companion != 0; });
  // Free room only counts if there is a companion to fill it. With 6 open positions and 4
  // companions, 3 standing raise the mark and 4 do not.
  if (stand < std::min(lineups.getOpenPosNum(), Game->attendantDB->getAttendantNum())) return true;
  return std::ranges::any_of(Game->talismanDB->getTailsmanList(), [&](const TalismanData& talisman) {
    // Talisman positions count from 1. A position of 0 wraps round to a huge index, which the size
    // test then turns away.
    const auto slot = static_cast<std::size_t>(talisman.pos) - 1;
    return slot < lineup.talisman_list.size() && lineup.talisman_list[slot] == 0 &&
           lineups.checkThisTalismanPosOpen(talisman.pos);
  });
}

void BowDB::noteNewRecords() {
  for (const BowRecord& record : records_) {
    // The newest time moves up during the loop, so records timed 5, 9 and 7 leave it at 9, and the
    // same list received again raises nothing.
    if (record.battle_type != Arena::ranks || record.time <= reds_.newestRecord) continue;
    reds_.newestRecord = record.time;
    reds_.hasNewRecord = true;
  }
}

void BowDB::checkBowSsShopRed() {
  const int goods = Game->shopDB->getShopCanBuyNumByPage(E_SHOP_TYPE::BOW);
  // The highest count is kept and never lowered here. After 5 goods, a drop to 2 and a return to 5
  // raise no mark, but 6 does.
  if (goods <= reds_.mostGoods) return;
  reds_.mostGoods = goods;
  reds_.hasNewGoods = true;
}

void BowDB::recordBowDefLoseTime(double time) {
  constexpr const char* kSeen = "bowDefLoseTime";
  const auto seconds = static_cast<std::int64_t>(time);
  // Times are compared in whole seconds, with the fraction cut off. A loss no later than the
  // stored one has been reported before.
  if (seconds == 0 || Game->localDB->getIntForKey(kSeen) >= seconds) return;
  Game->localDB->setIntForKey(kSeen, seconds);
  // Set before the notification, so that listeners already read the new state.
  reds_.hasLost = true;
  Game->notify("updateBowDefLose");
}

void BowDB::resetBowDefLoseRed() {
  // The stored time stays, so the same loss cannot raise the mark again; only a later one can.
  reds_.hasLost = false;
  Game->notify("updateBowDefLose");
}
