#pragma once

#include "engine/core/Object.h"

class BattleDB;

/// How much of a battle the player has to watch, and how fast it may play.
class BattleRules : public engine::Object {
 public:
  explicit BattleRules(const BattleDB& battle) : battle_(battle) {}
  /// Back to the starting values.
  void clear();

  /// A battle has just been fought, or an old one is watched, which may be skipped and sped up freely.
  void onNewBattle();
  void onStoredBattle();
  /// From now on it may be skipped, also when it is shown again.
  void onFinish();

  // --- skipping ---
  /// Only the result is shown.
  bool getIsFastBat() const { return isFast_; }
  void setIsFastBat(bool fast) { isFast_ = fast; }
  bool getAlwaysSkipBat() const { return alwaysSkip_; }
  void setAlwaysSkipBat(bool always) { alwaysSkip_ = always; }
  /// The next battle may be skipped, as a story asks for it.
  void outerAlwaysSkipBat(bool always) { outerAlwaysSkip_ = always; }
  /// Whether the player may skip the battle now. A refusal tells why, if it is shown.
  bool checkCanTiaoguo(bool showTip = false) const;
  /// For how many real seconds the player has to watch at least.
  double getSkipCoolDownTime() const;

  // --- speed ---
  static double getCurrentSpeed();
  /// Whether the player may choose the speed, one of `BattleSpeed`.
  bool checkCanSpeedUp(double speed, bool showTip = false);
  /// The refusal of triple speed shows every other time.
  bool getSpeedThreeTipShowed() const { return isSpeedThreeTipShown_; }
  /// The speed that the player chose last, 0 for none. What he chooses for an old battle isn't kept.
  static double getStoredSpeed();
  void storeSpeed(double speed) const;

 private:
  const BattleDB& battle_;
  bool isFast_ = false;
  bool alwaysSkip_ = false;
  bool outerAlwaysSkip_ = false;
  bool alwaysSpeedUp_ = false;
  bool isSpeedThreeTipShown_ = false;
};
