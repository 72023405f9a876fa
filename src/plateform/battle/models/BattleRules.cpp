/*
 * Decides whether the current battle may be skipped and how fast it may play. Flags that the start
 * and the end of a battle set are asked first; after them come the kind of dungeon, the player's
 * progress and his VIP level. The report has to be in the `BattleDB` before `onNewBattle` runs,
 * since that reads it. One of the two starting methods must run for each battle, because
 * `onFinish` leaves skipping and speeding up open.
 */
#include "plateform/battle/models/BattleRules.h"

#include <cmath>

#include "BuildSettings.h"
#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/GameSystemConfig.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "plateform/battle/models/BattleDB.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

namespace {

/// Toasts of a battle get through the silence that it keeps.
void tell(const std::string& text) {
  constexpr double kLong = 2.5;
  Game->tipMsg(text, kLong, {}, true);
}

// The player's id is part of the key, so players who share a device keep their own speeds.
std::string getSpeedKey() { return "LOC_BattleSpeed_" + Game->playerDB->getPlayerUid().print(); }

}  // namespace

void BattleRules::clear() {
  isFast_ = false;
  alwaysSkip_ = false;
  outerAlwaysSkip_ = false;
  alwaysSpeedUp_ = false;
}

void BattleRules::onNewBattle() {
  // The story's wish is taken over here, so it has to be set before the battle starts. It holds
  // until `onFinish` drops it.
  alwaysSkip_ = outerAlwaysSkip_;
  alwaysSpeedUp_ = false;
  isFast_ = false;
  if (!battle_.getReport().isQuick) return;
  // The request means different things: the first two kinds may be skipped, the next two show only
  // their result, and others ignore it.
  switch (battle_.getDungeonType()) {
    case BatDungeonType::HARD_DUNGEON:
    case BatDungeonType::DAILY_DUNGEON:
      alwaysSkip_ = true;
      break;
    case BatDungeonType::ELITE:
    case BatDungeonType::GHOST:
      isFast_ = true;
      break;
    default:
      break;
  }
}

void BattleRules::onStoredBattle() {
  alwaysSkip_ = true;
  alwaysSpeedUp_ = true;
  isFast_ = false;
}

void BattleRules::onFinish() {
  outerAlwaysSkip_ = false;
  alwaysSkip_ = true;
  alwaysSpeedUp_ = true;
}

// --- skipping ---

bool BattleRules::checkCanTiaoguo(bool showTip) const {
  const int scene = battle_.getReport().scene_id;
  const int type = battle_.getDungeonType();
  // A battle that belongs to no dungeon has nothing to hold the player back, so it counts as free.
  if (alwaysSkip_ || DebugCfg.DUP_PASS || scene == BatSceneID::DFT || type == BatDungeonType::DFT)
    return true;
  if (type == BatDungeonType::HARD_DUNGEON && Game->dungeonCom->getDB().isPassHardDup(scene)) return true;
  // From here on the answer is no, and what follows only picks the text of the toast.
  if (!showTip) return false;
  const bool isRepeated = type == BatDungeonType::HARD_DUNGEON || type == BatDungeonType::DAILY_DUNGEON;
  tell(stringCfgCom.content(type == BatDungeonType::MAIN_LINE ? "bat_main_line_cannot_tiaoguo"
                            : isRepeated                      ? "bat_eliteAfterPass_can_tiaoguo"
                                                              : "dups_cannot_tiaoguo"));
  return false;
}

double BattleRules::getSkipCoolDownTime() const {
  constexpr double kLong = 99;
  const int type = battle_.getDungeonType();
  const bool isWatched = type == BatDungeonType::MAIN_LINE || type == BatDungeonType::HARD_DUNGEON ||
                         type == BatDungeonType::ELITE;
  // Asks without a tip, so no toast comes up. A hard dungeon that was passed before gives 0, a new
  // one 99.
  return isWatched && !checkCanTiaoguo() ? kLong : 0;
}

// --- speed ---

double BattleRules::getCurrentSpeed() {
  constexpr double kNoise = 1e-6;
  // The small addition makes up for binary fractions: 0.29 * 100 is just under 29 and would be cut
  // to 0.28 without it. The result can be compared with the constants of `BattleSpeed`.
  return std::floor(engine::director().getTimeScale() * 100 + kNoise) / 100;
}

bool BattleRules::checkCanSpeedUp(double speed, bool showTip) {
  const bool isThree = speed == BattleSpeed::SpeedThree;
  if (alwaysSpeedUp_) return true;
  // `SpeedOri` is refused here too, unless the flag above has let everything through.
  if (!isThree && speed != BattleSpeed::SpeedUp) return false;
  const auto* system = GameSystemConfig.find(isThree ? 42 : 41);
  // No row or no condition means that the speed is open to everyone.
  if (!system || system->condition.empty()) return true;
  const int stage = static_cast<int>(system->condition.front().amount);
  const int vip = isThree ? 5 : 1;
  // Either way is enough. With a condition of stage 30, having passed 30 opens the speed, and so
  // does VIP 1 for double or VIP 5 for triple speed.
  if (stage <= Game->dungeonCom->getMaxPassDupId() || Game->playerDB->getVip() >= vip) return true;
  if (!showTip) return false;
  // The flag flips only when a tip is wanted: the first refusal shows it, the second is silent,
  // the third shows it again.
  if (isThree) isSpeedThreeTipShown_ = !isSpeedThreeTipShown_;
  if (isThree && !isSpeedThreeTipShown_) return false;
  const auto* dungeon = DungeonConfig.find(stage);
  tell(stringCfgCom.contentfmt(isThree ? "bat_speedThree_tip" : "bat_speedup_tip",
                               dungeon ? dungeon->name : std::string()));
  return false;
}

double BattleRules::getStoredSpeed() {
  return Value(Game->localDB->getUsrValue(getSpeedKey()).value_or("")).toNumber().toReal();
}

void BattleRules::storeSpeed(double speed) const {
  // While everything is allowed, a choice of 3 isn't kept, as it might not be allowed in the next
  // battle, but 1.2 is.
  if (!alwaysSpeedUp_ || speed == BattleSpeed::SpeedOri) Game->localDB->insertUsrValue(getSpeedKey(), speed);
}
