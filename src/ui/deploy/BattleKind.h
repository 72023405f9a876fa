#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "types/DeployType.h"
#include "ui/deploy/EnemyLineup.h"
#include "ui/deploy/LineupRules.h"

/// A lineup that is ready to fight.
struct BattleOrder {
  DeployParams params;
  std::vector<int> companions;  // one for each position, 0 for none
  std::vector<std::int64_t> talismans;
  /// Whom others lend: records {att_id, player_id, pos}, as the server reads them.
  engine::Value::List assists;
  bool isSkipped = false;
};

/// What the lineup screen does for one kind of battle. A new kind is a row of the table in `BattleKind.cpp`;
/// what it leaves out is as for most.
struct BattleKind {
  // --- the lineup ---
  int lineup = E_DEPLOY_TYPE::ATTENDANT;
  std::function<int(const DeployParams&)> lineupOf = {};  // in place of it
  bool isTroop = false;                                   // it is that of a troop on the world map
  using Rules = std::unique_ptr<LineupRules>;
  Rules (*rules)(const DeployParams&) = [](const DeployParams& params) {
    return std::make_unique<LineupRules>(params);
  };
  bool hasSoldiers = false;
  bool hasAssists = false;  // companions of the league can join

  // --- the screen ---
  const char* title = "deploy_title";                              // a key of the language file
  const char* buttons = "panNormal";                               // its panel at the foot
  std::function<const char*(const DeployParams&)> buttonsOf = {};  // in place of it
  bool showsGains = true;                                          // what each change of the lineup brings
  std::function<void(const DeployParams&)> onClose = {};

  // --- the enemy, for who wants to see him first ---
  std::function<EnemyLineup(const DeployParams&)> enemy = [](const DeployParams& params) {
    return enemyOfStage(params.dup_id);
  };
  std::function<bool()> isEnemyKnown = [] { return true; };
  /// Another player is asked for before.
  std::function<void(std::int64_t player, const engine::Callback& done)> askForEnemy = {};

  // --- the battle ---
  /// After the server has stored the lineup.
  std::function<void(const BattleOrder&)> challenge = [](const BattleOrder&) {};
  /// In place of storing it: the lineup goes with the challenge. `done` closes the screen.
  std::function<void(const BattleOrder&, const engine::Callback& done)> fightAtOnce = {};
  bool remembersSkip = false;
};

/// Of a kind, an `E_BATTLE_TYPE`; that of the main dungeon for one that there isn't.
const BattleKind& battleKind(int battle);
