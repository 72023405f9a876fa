#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "Module.h"
#include "types/AttrType.h"

struct AttrData;

/// How much the player has of each currency, an `E_CURRENCY_ATTR`. The player's record hands on what the
/// server sends.
class CurrencyDB : public Module {
 public:
  void clear() override;

  /// Takes a new amount and lets the player see and hear the change. The source is an `E_SOURCE`, 0 for none.
  void updateCurrency(int kind, std::int64_t amount, int source);

  /// Of `GOLD_AND_DIAMOND` the sum of both.
  std::int64_t getCurrencyValueByType(int kind) const;
  /// Whether it can be paid. Diamonds stand in for gold.
  bool isEnough(int kind, double amount) const;
  /// How the currency shows, with this amount or all that is held, in its short form.
  AttrData getCurrencyDataByType(int kind, std::optional<double> amount = {}) const;

  std::int64_t getGold() const { return getCurrencyValueByType(E_CURRENCY_ATTR::GOLD); }
  std::int64_t getDiamond() const { return getCurrencyValueByType(E_CURRENCY_ATTR::DIAMOND); }
  std::int64_t getGoldAndDiamond() const { return getGold() + getDiamond(); }
  std::int64_t getSilver() const { return getCurrencyValueByType(E_CURRENCY_ATTR::SILVER); }
  std::int64_t getSeyen() const { return getCurrencyValueByType(E_CURRENCY_ATTR::SEYEN); }
  std::int64_t getAchieve() const { return getCurrencyValueByType(E_CURRENCY_ATTR::ACHIEVE); }
  std::int64_t getSpiritStone() const { return getCurrencyValueByType(E_CURRENCY_ATTR::SPIRIT_STONE); }
  std::int64_t getFireSpirit() const { return getCurrencyValueByType(E_CURRENCY_ATTR::FIRE_SPIRIT); }
  std::int64_t getLeaf() const { return getCurrencyValueByType(E_CURRENCY_ATTR::LEAF); }
  std::int64_t getFetter() const { return getCurrencyValueByType(E_CURRENCY_ATTR::FETTER); }
  std::int64_t getBowSsScore() const { return getCurrencyValueByType(E_CURRENCY_ATTR::BOW_SS_SCORE); }
  std::int64_t getXingChen() const { return getCurrencyValueByType(E_CURRENCY_ATTR::TALISMAN_XINCHEN); }
  std::int64_t getSpiritCrystal() const { return getCurrencyValueByType(E_CURRENCY_ATTR::SPIRIT_CRYSTAL); }
  /// The score at the arena's last grading, not the amount held.
  std::int64_t getBowScore() const;

  /// The silver gained since the main HUD last let it fly to its place.
  std::int64_t getCurrencyQueue() const { return gainedSilver_; }
  void clearCurrencyQueue() { gainedSilver_ = 0; }

 private:
  void announceChange(int kind, std::int64_t amount, std::int64_t before);

  std::map<std::string, std::int64_t> amounts_;
  std::int64_t gainedSilver_ = 0;
  bool isChangePending_ = false;
};
