/*
 * Joins each row's own awards with the league gifts of its product, once for the whole table at
 * the first request, and hands out references to the result.
 */
#include "config/ActivityContentConfig.h"

#include "config/RechargeConfig.h"
#include "data/tables/Index.h"
#include "types/AttrType.h"

const std::vector<Triple>& ActivityContentConfigTable::award(Key id) const {
  static const Index<Key, std::vector<Triple>> awards([] {
    return mapRows(ActivityContentConfig, [](const Row& row) {
      std::vector<Triple> award = row.award;
      // A row whose `recharge_id` finds no product keeps just its own awards.
      if (const RechargeConfigRow* product = RechargeConfig.find(row.recharge_id)) {
        for (const auto& [gift, count] : product->gift_id) {
          award.push_back({.type = E_ROLE_ATTR_TYPE::LEAGUE_GIFT,
                           .id = static_cast<int>(gift),
                           .amount = static_cast<double>(count)});
        }
      }
      return award;
    });
  });
  return awards[rowOf(id).id];
}
