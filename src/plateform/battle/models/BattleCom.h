#pragma once

#include <memory>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleComments.h"
#include "plateform/battle/models/BattleDB.h"
#include "plateform/battle/models/BattleRules.h"
#include "plateform/battle/models/SkillTimeline.h"
#include "util/Hold.h"

class BattleView;
class MainScene;
class SkillEditorCom;
class TurnReplay;
class Whereabouts;

/// Battles come and go through it. A feature only sends its challenge; the server pushes the whole battle,
/// which is shown in a scene above the present one until the player closes the result.
class BattleCom : public BaseCom {
 public:
  BattleCom();
  ~BattleCom() override;
  void clear() override;

  // --- for stories, guides and features ---
  /// The coming battle may be skipped at once.
  void outerAlwaysSkipBat(bool always) { rules_.outerAlwaysSkipBat(always); }
  /// The stage that the dungeon has challenged last, 0 for none.
  void setDungeonId(int stage) { dungeonId_ = stage; }
  int getDungeonId() const { return dungeonId_; }
  /// The coming battle doesn't start by itself: once the companions stand ready `onReady` is called.
  void outerPauseBat(bool paused, engine::Callback onReady = {});
  bool getOuterPauseBat() const { return isPaused_; }
  /// The held battle starts.
  void outerStartBat();
  /// Asks for a battle that the server has kept; it is shown like a new one.
  void reqToReviewBattle(std::int64_t battle);
  /// Lets these companions fight each other, for whoever works on battles. Without any it shows a fight of
  /// five against five in which everything happens.
  void queryTestBattle(const engine::Value::List& own = {}, const engine::Value::List& enemies = {});
  /// Shows a report of which the server knows nothing.
  void showBattle(const engine::Value& report) { onBattle(report, true); }
  /// Tests skills until the battle scene is left.
  void openSkillTest();
  void refreshIsOpenBarrage() { comments_.refreshIsOpenBarrage(); }

  // --- what the parts of a battle share ---
  BattleDB& getBattleDB() { return battle_; }
  BattleRules& getRules() { return rules_; }
  BattleComments& getComments() { return comments_; }
  /// Null, with a log line, when there is no timeline for the skill.
  const SkillTimeline* getSkillData(int skill);
  /// Null but while skills are tested.
  SkillEditorCom* getSkillEditor() const { return skillEditor_.get(); }
  /// The one of the present showing; null before it begins and once the battle has been left.
  TurnReplay* getReplay() const { return replay_.get(); }
  BattleView* getBattleView() const;
  void setBattleView(BattleView* view);

  // --- the course of a battle, step by step ---
  /// Opens the scene for the report that is loaded, in place of a battle scene that is open already.
  void EnterBattleScene();
  /// The scene stands, and all figures are there.
  void onBattleLoadingFinish();
  /// Side A's cards have taken their places.
  void onAfterAllBackHead();
  /// Skips the rest, or ends after so many seconds.
  void onGameFinish(double delay = 0.6);
  bool getIsGameFinish() const { return isFinished_; }

  // --- what the result screen's buttons do ---
  void doRePlay();
  /// Closes the battle; what follows happens in the scene below.
  void exitBat(const engine::Callback& afterwards = {});
  /// What a tap on a card, a talisman or a buff tells.
  void openDescUI(BattleDescType kind, int id, SideEnum::Type side);
  /// The comment lanes ask for the next one.
  void queryNextCommentDetail();
  /// With a toast, if the player has asked for it himself.
  void setIsOpenBarrage(bool open, bool showTip);

 private:
  friend class MainScene;
  /// Gives back whatever the battle has held. The scene calls it, whatever has ended it.
  void leaveBattle();

  void onBattle(const engine::Value& report, bool isStored);
  void trueBattlePlay();
  void startRounds();
  void showResult();
  static void openBattleResult();
  BattleComments::Show showComment();

  BattleDB battle_;
  BattleRules rules_{battle_};
  BattleComments comments_{battle_};
  SkillTimelines timelines_;
  std::unique_ptr<SkillEditorCom> skillEditor_;
  std::unique_ptr<TurnReplay> replay_;
  engine::Weak<BattleView> view_;
  engine::Weak<MainScene> scene_;

  std::shared_ptr<const Whereabouts> reviewedFrom_;  // where the player has asked for a kept battle
  int dungeonId_ = 0;
  bool isFinished_ = false;
  bool isPaused_ = false;
  engine::Callback onReady_;
  Hold messages_;  // toasts don't show
  Hold guides_;    // nor do guides
};
