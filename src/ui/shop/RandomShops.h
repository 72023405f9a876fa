#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <vector>

#include "lib/DailyCount.h"
#include "types/Triple.h"

namespace engine {
class Value;
}

/// Something that the server has drawn for a random shop.
struct RandomShopGoodsData {
  int id = 0;
  bool isOnSale = true;
  int pos = 0;
  int tool_tid = 0;
  int count = 0;
  std::vector<Triple> price;
  int recommend_type = 0;
  bool needsOwner = false;  // chips of a talisman are only for those who have it

  bool operator==(const RandomShopGoodsData&) const = default;
};

/// The shops whose goods the server draws, and draws anew for the player: a common one and one for talismans.
class RandomShops {
 public:
  enum Kind { Common = 0, Talismans = 1 };

  /// Whether the shop has other goods than this device last heard of.
  bool read(const engine::Value& reply);

  /// By their places.
  const std::vector<RandomShopGoodsData>& getRandomShopList(int kind) { return shops_[kind].goods; }
  /// The grades of companions that the player wishes for, from 1.
  const std::set<int>& getRandomShopSelectList(int kind) { return shops_[kind].wishes; }
  void setRandomShopSelectList(int kind, const std::vector<int>& wishes);

  // --- how often he can have them drawn anew ---
  static int getRecoverTypeByRandomType(int kind);
  /// Free of charge, and when the next one comes.
  static std::int64_t getRandomShopNum(int kind);
  static std::int64_t getMostFree(int kind);
  static double getRandomShopTime(int kind);
  /// For a price: so many a day, of which so many have been used.
  static int getRandomShopVipPriv(int kind) { return kind == Common ? 2 : 3; }
  static std::int64_t getRandomShopMaxBuyNum(int kind);
  std::int64_t getRandomShopTodayUsedTime(int kind) { return shops_[kind].used.get(); }

 private:
  struct Shop {
    std::vector<RandomShopGoodsData> goods;
    std::set<int> wishes;
    DailyCount used;
  };
  std::map<int, Shop> shops_;
};
