#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "engine/core/Value.h"

/// The month or the week card, by its `E_PRODUCT_TYPE`.
struct CardRecord {
  static constexpr int kNotBought = 3;

  int type = 0;
  double time = -1;  // when it ends, by the server's clock; -1 for never bought
  int state = kNotBought;
};

/// What the player has topped up. It belongs to `RechargeCom`.
class RechargeDB {
 public:
  void clear() { *this = {}; }
  void onProtocol(int command, const engine::Value& data);

  CardRecord getDataByType(int type) const;
  bool isRecharged(int product) const { return __rcged.contains(product); }

  /// In yuan, and the awards for it that have been taken.
  std::int64_t getTotalRcg() const { return __totalRcg; }
  bool hasAward(int award) const { return __gotAwardLst.contains(award); }
  void addAward(int award) { __gotAwardLst.insert(award); }

  /// Whether the gift of a VIP level has been bought.
  bool hasGot(int vip) const { return __gotGiftLst.contains(vip); }
  void addGotGiftId(int vip) { __gotGiftLst.insert(vip); }

  /// Whether the server lets players top up, and exchange.
  bool rcgEnabled() const { return __rcgEnabled; }
  bool dhEnabled() const { return __dhEnabled; }

  /// The lottery of those who top up: how often he has, and what he has won.
  std::int64_t getRemain() const { return __remain; }
  const std::vector<int>& getLotteryAwards() const { return __awardLst; }

 private:
  std::vector<CardRecord> __rcgLst;
  std::set<int> __rcged;  // products
  std::int64_t __totalRcg = 0;
  std::set<int> __gotAwardLst;
  std::set<int> __gotGiftLst;
  bool __rcgEnabled = true;
  bool __dhEnabled = true;
  std::int64_t __remain = 0;
  std::vector<int> __awardLst;
};
