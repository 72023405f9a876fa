/*
 * Runs the daily dungeons: sends challenges, sweeps and purchases, and stores the pushed state in
 * db_ before it announces the change by an event. Difficulties are turned into stages and back
 * through DailyDungeonConfig, and the gates compare them with the thru_num of the dungeon. The
 * last part counts what waits for the player, per family, per card of the entry page and in total.
 */
#include "ui/dailyDungeon/DailyDungeonCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DailyDungeonConfig.h"
#include "config/DungeonConfig.h"
#include "config/PveEntryConfig.h"
#include "config/ShopConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/core/Format.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/BuyAttempts.h"
#include "ui/dungeon/StageGate.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

static const GameModule dailyDungeonComModule("ui.dailyDungeon.DailyDungeonCom", &GameClass::ddCom);
// The lambdas reach for Game only when they are called. The table itself is built during static
// initialisation, when Game->ddCom need not exist yet.
static const SystemEntry dailyDungeonComSystems[] = {
    {E_SYSTEM_TYPE::LIUDAO,
     {.open = [](int) { Game->ddCom->openLiudao(); },
      .waiting = [] { return Game->ddCom->getLiudaoRedNum(); },
      .waitingChangesOn = {GlobalEvent::on_daily_dungeon_update}}},
    {E_SYSTEM_TYPE::SANJIE,
     {.open = [](int) { Game->ddCom->openSanjie(); },
      .waiting = [] { return Game->ddCom->getSanjieRedNum(); },
      .waitingChangesOn = {GlobalEvent::on_daily_dungeon_update}}},
};

DailyDungeonCom::DailyDungeonCom() {
  // Takes the dungeon and the difficulty from what was sent, so it does not depend on what the
  // answer contains.
  const auto remember = [](const Reply& reply) {
    setCurSelectId(reply.sent["id"].toInt<int>(), reply.sent["difficulty"].toInt<int>());
  };
  // Listed after the database steps in both pushes, because listeners of the event read their
  // counts from db_.
  const auto tell = [] { Game->dispatchCustomEvent(GlobalEvent::on_daily_dungeon_update); };
  commands({
      {Cmd::daily_challenge, {always(remember), callback()}},
      {Cmd::daily_sweep, {always(remember), callback()}},
  });
  pushes({
      {Cmd::daily_list,
       {[this](const Reply& push) {
          db_.setDupLst(push.data["daily_dup_info"]);
          db_.setTmrLst(push.data["dup_ids_tmr"]);
        },
        tell}},
      {Cmd::daily_update, {[this](const Reply& push) { db_.updateData(push.data["daily_dup"]); }, tell}},
  });
}

std::vector<int> DailyDungeonCom::getIds(Family family) {
  std::vector<int> ids;
  for (const auto& dungeon : DailyDungeonConfig.getRows()) {
    if (dungeon.type == family) ids.push_back(static_cast<int>(dungeon.id));
  }
  return ids;
}

void DailyDungeonCom::c2sChallenge(int dungeon, int difficulty, bool isSkipped, const Value::List& helpers,
                                   Done done) {
  // The first field is the reverse of isSkipped: 1 for a battle that is not skipped, 0 for one
  // that is. The length of the helpers goes before their list.
  request(Cmd::daily_challenge, {isSkipped ? 0 : 1, dungeon, difficulty, helpers.size(), helpers},
          std::move(done));
}

// --- difficulties ---

int DailyDungeonCom::getStage(int dungeon, int difficulty) {
  const auto& stages = DailyDungeonConfig.dup_id_list(dungeon);
  // Difficulty 3 gives index 2. Difficulty 0 wraps round to the largest unsigned value, so the
  // single comparison below turns away numbers that are too low as well as too high, and both give
  // stage 0.
  const auto index = static_cast<std::size_t>(difficulty) - 1;
  return index < stages.size() ? static_cast<int>(stages[index]) : 0;
}

StageGate DailyDungeonCom::getGate(int dungeon, int difficulty) const {
  // With a thru_num of 3, difficulties 1 to 4 meet this condition and 5 does not: the next one
  // after those passed can be tried.
  return checkStage(getStage(dungeon, difficulty), difficulty <= db_.getDup(dungeon).thru_num + 1);
}

bool DailyDungeonCom::isOpen(int dungeon, int difficulty) const {
  return getGate(dungeon, difficulty).isOpen();
}

static std::string keyOfDifficulty(int dungeon) {
  // The player's id is part of the key, so accounts on the same device each keep their own choice.
  return engine::formatText("dailyDungeon%s%s", dungeon, Game->playerDB->getPlayerUid());
}

int DailyDungeonCom::getCurSelectId(int dungeon) {
  const int last = static_cast<int>(Game->localDB->getIntForKey(keyOfDifficulty(dungeon), 1));
  // A remembered difficulty may have no stage in the table; the choice then falls back to 1, which
  // is also the default when nothing is stored.
  return getStage(dungeon, last) == 0 ? 1 : last;
}

void DailyDungeonCom::setCurSelectId(int dungeon, int difficulty) {
  Game->localDB->setIntForKey(keyOfDifficulty(dungeon), difficulty);
}

bool DailyDungeonCom::isPassDup(int stage) const {
  const int dungeon = static_cast<int>(DungeonConfig.belong(stage));
  const auto& stages = DailyDungeonConfig.dup_id_list(dungeon);
  const auto place = std::ranges::find(stages, stage) - stages.begin();
  // With a thru_num of 3 the stages at places 0, 1 and 2 are passed. A stage that is not in the
  // list gets the list's size as its place; the limit by that size keeps it from counting as
  // passed even if thru_num is larger.
  return place < std::min<std::ptrdiff_t>(db_.getDup(dungeon).thru_num, std::ssize(stages));
}

int DailyDungeonCom::getRemainTimesByDupId(int stage) const {
  return db_.getDup(static_cast<int>(DungeonConfig.belong(stage))).left_time;
}

void DailyDungeonCom::openBuyLiudaoTimes(int dungeon, const engine::Callback& then) {
  constexpr int kPrices = 996;
  const auto ask = [](std::int64_t allowed, std::int64_t left, const Triple& price) {
    return stringCfgCom.contentfmt("vip_buy_times_tips", Game->playerDB->getVip(), left, allowed,
                                   price.amount, Game->attrCom->getName(price));
  };
  // Goes on only when the purchase was accepted; a refusal ends here.
  const auto goOn = [then](const Value& reply) {
    if (!isRefused(reply)) then();
  };
  // The number bought and the purchase itself are handed over as functions, so the count is read
  // from db_ when it is asked for, and the request is sent only when buy is called.
  offerAttempt({.privilege = 6,
                .id = 1,
                .bought = [this, dungeon] { return db_.getDup(dungeon).buy_time; },
                .prices = ShopConfig.discount_price(kPrices),
                .ask = {this, ask},
                .buy = {this, [this, dungeon, goOn] {
                          c2sAddTimes(dungeon, {this, goOn});
                        }}});
}

// --- what waits for the player ---

std::int64_t DailyDungeonCom::countLeft(int system, Family family) const {
  // A closed system counts as 0, even if its dungeons have attempts left.
  if (!Game->gameSystemCom->isOpenBySystemId(system)) return 0;
  std::int64_t left = 0;
  for (const DailyDupInfo& dungeon : db_.getDupLst()) {
    // The list holds the dungeons of both families, so each is looked up in the table. Two of this
    // family with 2 and 3 attempts and one of the other with 4 give 5.
    if (DailyDungeonConfig.type(dungeon.id) == family) left += dungeon.left_time;
  }
  return left;
}

std::int64_t DailyDungeonCom::getLiudaoRedNum() const { return countLeft(E_SYSTEM_ID::LIU_DAO, Races); }
std::int64_t DailyDungeonCom::getSanjieRedNum() const { return countLeft(E_SYSTEM_ID::SAN_JIE, Traits); }

std::int64_t DailyDungeonCom::getRedNumById(int entry) {
  // These two cards are answered from the world map's data and must be caught before the lookup of
  // a system below.
  if (entry == kRareMonsters) return std::ssize(Game->slgCom->getSpecialInfo().spec_monster);
  if (entry == kRareMines) return std::ssize(Game->slgCom->getSpecialInfo().spec_mine);
  const int system = static_cast<int>(PveEntryConfig.System_id(entry));
  const SystemKind& kind = systemKind(Game->gameSystemCom->getGameSystemData(system).m_type);
  // A kind of system need not have a function for waiting things; its card then shows 0. For the
  // two systems registered above, this leads back to getLiudaoRedNum() and getSanjieRedNum().
  return kind.waiting ? kind.waiting() : 0;
}

std::int64_t DailyDungeonCom::getRedTotal() {
  constexpr std::int64_t kMost = 99;
  std::int64_t total = 0;
  for (const std::int64_t entry : PveEntryConfig.getIds()) total += getRedNumById(static_cast<int>(entry));
  // The limit applies to the finished sum: cards with 60 and 70 give 99, while a single card's
  // number is not cut.
  return std::min(total, kMost);
}
