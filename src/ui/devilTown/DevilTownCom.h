#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/devilTown/DevilTownDB.h"

/// The devil town: halls of stages that are fought one after another on one pool of HP. Whoever comes through
/// may turn cards for extra awards.
class DevilTownCom : public BaseCom {
 public:
  DevilTownCom();
  void clear() override { db_.clear(); }

  DevilTownDB& getDB() { return db_; }

  // --- requests; the callbacks also hear of a refusal ---
  void c2sGetDupData(Done done = {}) { request(Cmd::devil_state, {0}, std::move(done)); }
  /// Begins a run through a hall.
  void c2sSelectBarrier(int hall, Done done = {}) { request(Cmd::devil_enter, {hall}, std::move(done)); }
  /// The helpers are companions lent by the player's league.
  void c2sChallenge(int stage, bool isSkipped, const engine::Value::List& helpers = {}, Done done = {});
  /// Turns the card at this place, from 1, or for 0 all that are left.
  void c2sGetExtraAward(int card, Done done = {}) { request(Cmd::devil_turn, {card}, std::move(done)); }
  void c2sWipeOut(int hall, Done done = {}) { request(Cmd::devil_sweep, {hall}, std::move(done)); }
  void c2sGiveUp(Done done = {}) { request(Cmd::devil_end, {0}, std::move(done)); }

  // --- the halls ---
  static constexpr int kTrainingHall = 100;
  /// What a further run through a hall costs, one of those that are left today.
  static const Triple kChallenge;
  /// Those that the player may look at: all that are open to him, and the next one.
  static std::vector<int> getOpenedDupLst();
  static bool isReached(int hall);
  /// The one that he has entered last.
  static int getLastEliDupId();
  static void setLastEliDupId(int hall);

  // --- the run ---
  /// The first hall while there is no run.
  int getEliDupId() const;
  int getDupId() const { return db_.getDupData().dup_id; }
  bool isPassDup(int stage) const;
  /// Whether the player spares himself the fights in a hall that he has cleared.
  bool isPassFight() const;
  static void setPassFight(bool passes);
  /// Ends the run and shows what it has brought, with these words.
  void endRun(const std::string& text);

  /// How many challenges are left.
  std::int64_t getRedNum() const;

  // --- screens ---
  /// The halls, or the run that is under way.
  void openDevilTownView();
  void openDevilDetailView();
  void openWipeOutView(int hall);
  /// Nothing while no free card waits. The home view asks for them: they are won in battles.
  void openExtraAwardView();
  void clearAward() { db_.clearExtraAwards(); }

 private:
  DevilTownDB db_;
};
