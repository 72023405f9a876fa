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
  bool isRecharged(int product) const { return rcged_.contains(product); }

  /// In yuan, and the awards for it that have been taken.
  std::int64_t getTotalRcg() const { return totalRcg_; }
  bool hasAward(int award) const { return gotAwardLst_.contains(award); }
  void addAward(int award) { gotAwardLst_.insert(award); }

  /// Whether the gift of a VIP level has been bought.
  bool hasGot(int vip) const { return gotGiftLst_.contains(vip); }
  void addGotGiftId(int vip) { gotGiftLst_.insert(vip); }

  /// Whether the server lets players top up, and exchange.
  bool rcgEnabled() const { return rcgEnabled_; }
  bool dhEnabled() const { return dhEnabled_; }

  /// The lottery of those who top up: how often he has, and what he has won.
  std::int64_t getRemain() const { return remain_; }
  const std::vector<int>& getLotteryAwards() const { return awardLst_; }

 private:
  std::vector<CardRecord> rcgLst_;
  std::set<int> rcged_;  // products
  std::int64_t totalRcg_ = 0;
  std::set<int> gotAwardLst_;
  std::set<int> gotGiftLst_;
  bool rcgEnabled_ = true;
  bool dhEnabled_ = true;
  std::int64_t remain_ = 0;
  std::vector<int> awardLst_;
};
