#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/dailyDungeon/DailyDungeonDB.h"

struct StageGate;

/// The daily dungeons, each with ten difficulties and a few challenges a day, and the page from which all
/// fights against the computer are entered.
class DailyDungeonCom : public BaseCom {
 public:
  /// Those that admit one race, and those whose monsters have a trait.
  enum Family { Races = 1, Traits = 2 };

  DailyDungeonCom();
  void clear() override { db_.clear(); }

  DailyDungeonDB& getDB() { return db_; }
  /// The dungeons of a family, open or not, by their ids.
  static std::vector<int> getIds(Family family);

  // --- requests; the callbacks also hear of a refusal ---
  void c2sGetDailyDungeonData(Done done = {}) { request(Cmd::daily_list, {0}, std::move(done)); }
  /// Difficulties count from 1. The helpers are companions lent by the player's league.
  void c2sChallenge(int dungeon, int difficulty, bool isSkipped, const engine::Value::List& helpers = {},
                    Done done = {});
  void c2sAddTimes(int dungeon, Done done = {}) { request(Cmd::daily_buy, {dungeon}, std::move(done)); }
  void c2sWipeOut(int dungeon, int difficulty, Done done = {}) {
    request(Cmd::daily_sweep, {dungeon, difficulty}, std::move(done));
  }

  // --- difficulties ---
  /// The stage of a difficulty; 0 when there is none.
  static int getStage(int dungeon, int difficulty);
  /// Whether it can be fought yet.
  StageGate getGate(int dungeon, int difficulty) const;
  bool isOpen(int dungeon, int difficulty) const;
  /// The one that was fought or swept last.
  static int getCurSelectId(int dungeon);
  static void setCurSelectId(int dungeon, int difficulty);

  // --- the same by the stage ---
  bool isPassDup(int stage) const;
  int getRemainTimesByDupId(int stage) const;

  /// Offers another challenge of today, and then goes on.
  void openBuyLiudaoTimes(int dungeon, const engine::Callback& then = {});

  // --- what waits for the player ---
  std::int64_t getLiudaoRedNum() const;
  std::int64_t getSanjieRedNum() const;
  /// Cards of the entry page that tell of the world map. All others lead to the screen of their system.
  static constexpr int kRareMonsters = 11;
  static constexpr int kRareMines = 12;
  /// Behind a card of the entry page, a row of `PveEntryConfig`, and behind all of them.
  static std::int64_t getRedNumById(int entry);
  static std::int64_t getRedTotal();

  // --- screens ---
  void openEntry();
  void openLiudao() { openFamily(Races); }
  void openSanjie() { openFamily(Traits); }

 private:
  std::int64_t countLeft(int system, Family family) const;
  void openFamily(Family family);

  DailyDungeonDB db_;
};
