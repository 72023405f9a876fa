#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "plateform/battle/models/BattleReport.h"

/// The battle that is being shown: its report, and how HP, fury and the line of attackers stand by now.
class BattleDB : public engine::Object {
 public:
  /// Starts anew with a report as the server sent it.
  void setReport(const engine::Value& received);
  /// Starts anew with the same report.
  void regetReport() { setReport(engine::Value(received_)); }
  /// Starts with the last report that this client has kept in a file, for developers.
  void readReportFile();
  void clear() { *this = BattleDB(); }

  // --- the report ---
  const BattleReport& getReport() const { return report_; }
  const BattleTeam& getTeam(SideEnum::Type side) const { return report_.getTeam(side); }
  bool checkEnemyIsBoss() const { return isBoss_; }
  /// The column `type` of the scene's dungeon, 0 for none.
  int getDungeonType() const;
  BatRolePlay getMyRolePlay() const;
  /// Some companion of side A is made for attacking.
  bool checkHasAtkAttendant() const;
  /// The skills whose cards a boss shows in place of companions.
  const std::vector<int>& getEnemyBossSkillList() const;
  /// How many head cards a side has, 5 at most.
  int getHeadNum(SideEnum::Type side) const;
  /// The skeletons of all figures that take part, each once.
  std::vector<std::string> getAllAtdSpine() const;

  // --- HP and fury by now; neither falls below 0, and healing may lift HP beyond its maximum ---
  /// Also for the HP that a buff takes or gives. Tells by the events HP and CRIT.
  void onDamage(const BattleDamage& damage);
  std::int64_t getCurHP(SideEnum::Type side) const { return stateOf(side).hp; }
  void setCurHP(SideEnum::Type side, std::int64_t hp);
  /// 100 is full.
  double getHPPercent(SideEnum::Type side) const;
  void setCurFury(SideEnum::Type side, std::int64_t fury);
  /// 1 is full, and the most.
  double getFuryPercent(SideEnum::Type side) const;

  // --- who steps forward next: the attackers of all rounds, in their order ---
  /// Takes side B's next one; null when all have had their turn.
  const BattleAttendant* getNextEnemy();
  /// Takes side A's next one. Later it is the companion after the previous one, in turn; 0 for nobody.
  int getNextOutAAtdInfo(std::optional<int> previous = {});

 private:
  struct SideState {
    std::int64_t hp = 0;
    std::int64_t fury = 0;
    std::deque<const BattleAttendant*> next;
  };
  SideState& stateOf(SideEnum::Type side) { return side == SideEnum::ENEMY ? enemy_ : me_; }
  const SideState& stateOf(SideEnum::Type side) const { return side == SideEnum::ENEMY ? enemy_ : me_; }
  void lineUp();

  engine::Value received_;
  BattleReport report_;
  bool isBoss_ = false;
  SideState me_;
  SideState enemy_;
};
