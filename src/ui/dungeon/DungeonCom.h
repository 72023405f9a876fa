#pragma once

#include <optional>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/dungeon/DungeonDB.h"
#include "ui/dungeon/StageGate.h"

/// The main dungeon, whose stages open most features of the game, and the hard one.
class DungeonCom : public BaseCom {
 public:
  DungeonCom();
  void clear() override;

  DungeonDB& getDB() { return db_; }
  /// The last main stage that the player has beaten, 0 for none; 1 before the server has told.
  int getMaxPassDupId() const { return db_.getBeatId(); }
  bool isPassDup(int stage) const { return stage <= getMaxPassDupId(); }
  /// Whether a main stage can be fought yet.
  StageGate getGate(int stage) const { return checkStage(stage, stage <= getMaxPassDupId() + 1); }
  std::string getLimitStr(int stage) const { return getGate(stage).reason; }

  // --- requests; the callbacks also hear of a refusal ---
  void reqGetDungeonData(Done done = {}) { request(Cmd::dup_info, {0}, std::move(done)); }
  /// Settles a beaten stage once more, at once. Without a stage the last one.
  void reqQuickFight(int stage = 0, Done done = {});
  /// Fights a main stage, by default the next one. The helpers are companions lent by the player's league.
  void reqChallenge(int stage = 0, const engine::Value::List& helpers = {}, Done done = {});
  void c2sGetRewardData(Done done = {}) { request(Cmd::dup_idle, {0}, std::move(done)); }
  void c2sDrawOfflineReward(Done done = {}) { request(Cmd::dup_idle_award, {0}, std::move(done)); }

  /// The protagonist puts on another skin.
  void c2sPomeliSkinUpdate(int skin);

  // --- hard stages ---
  void c2sGetHardDupInfo(Done done = {}) { request(Cmd::hard_list, {0}, std::move(done)); }
  void c2sChallengeHardDup(int stage, bool isSkipped, const engine::Value::List& helpers = {});
  void c2sWipeOut(int stage, Done done = {}) { request(Cmd::hard_sweep, {stage}, std::move(done)); }
  /// The hard stage that was fought last, 0 for none.
  int getDefaultHardDupId() const;
  /// Attempts left today, and how many there are a day.
  int getRemainTimes(int stage) const;
  int getTotalTimes(int stage) const;
  /// Offers to fill the attempts of a stage up again, and then goes on.
  void buyHardAttempts(int stage, const engine::Callback& then = {});

  // --- the same for stages of any dungeon ---
  /// Whether the stage can be swept, and how often today.
  bool bCanWipeOut(int stage) const;
  int getCmRemainTimes(int stage) const;
  /// Offers more attempts, and then goes on.
  void buyAttempts(int stage, const engine::Callback& then = {});

  // --- marks ---
  /// Whether something waits for the player behind the dungeon's button.
  int getRedNum() const;
  /// The protagonist has a new skin, or can get one.
  static bool hasSkinNews();
  /// An item activates the second skin, which the player doesn't have yet.
  static bool canActivateSkin();
  static constexpr int kSkinItem = 15402;
  /// Something new stands behind the tab of the main or the hard dungeon.
  bool getNormalRed() const { return normal_red_; }
  bool getHardRed() const { return hard_red_; }
  void setNormalRed(bool isShown);
  void setHardRed(bool isShown);
  /// The stage that has just been won, whose screen may close once the battle has been left; -1 for none.
  int getDupIdFinishClose() const { return dupIdFinishClose_; }
  void setDupIdFinishClose(int stage) { dupIdFinishClose_ = stage; }

  /// The activity that rewards how far the player has come.
  static constexpr int kAwardActivity = 207;

  // --- screens ---
  enum Kind { Main = 1, Hard = 2 };
  void openDungeonView(Kind kind = Main, int stage = 0, const engine::Callback& opened = {});
  /// The player wants to fight the stage.
  void openChallenge(int stage);
  void openYonchuangView();
  void openQuickFightView();
  /// Shows gains, {type, tid, num} in `awards` or `info`.
  void openQuickSettleView(const engine::Value& record);
  /// Takes what has gathered while the player was away.
  void openSettleView();
  /// Becomes a part of the main dungeon's screen. Without a stage the furthest open one is chosen.
  void openHardDungeon(engine::Node& parent, int stage = 0);
  /// Sweeps a hard or a daily stage; the player may collect something there.
  void openWipeOutView(int stage, const Triple& wanted = {});
  /// The player's strengths and weaknesses, or on page 2 where he gets what he needs.
  void openPowerManualView(int page = 1);
  /// How others have fought there, and what they say. The kind names the stage's dungeon.
  enum StrategyKind { MainDup, DevilTown, HardDup, DailyDup, GhostTower, MonsterTower, MonsterTower2 };
  void openStrategyView(int kind, int stage);
  /// The skills of a lineup, round by round: a list of {at_id, skill_id}.
  void openStrategyPreview(const engine::Value& queue);
  void openPomeliSkinView();

 private:
  void onData(const engine::Value& record);
  void onChallenged(const Reply& reply);
  void onLimitUpdate();

  /// The furthest stages that are open.
  struct OpenStages {
    int hard;
    int normal;
  };
  OpenStages findOpenStages() const;

  DungeonDB db_;
  std::optional<OpenStages> openStages_;
  bool normal_red_ = false;
  bool hard_red_ = false;
  int dupIdFinishClose_ = -1;
};
