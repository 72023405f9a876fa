/*
 * Turns a player's changing holdings into sums for each currency. book() compares what he has now
 * with what he had at the last call and puts the difference on the given system, so it must run
 * before he turns to something else. closeDay() hands out the day's sums and leaves the totals
 * alone.
 */
#include "walk/Ledger.h"

#include <utility>

#include "server/Player.h"
#include "types/AttrType.h"

namespace {

/// The key is that of its row in `AttrTransConfig`. Diamonds stand in for gold, so both are one.
struct Currency {
  int key;
  int type;
  int id;
};
constexpr Currency kCurrencies[] = {
    {1000, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD},
    {1000, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND},
    {1001, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER},
    {1002, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN},
    {1004, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SPIRIT_STONE},
    {1006, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT},
    {1007, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::LEAF},
    {1012, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::TALISMAN_XINCHEN},
    {1013, E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SPIRIT_CRYSTAL},
    {11000, E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE},
    {11003, E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::BALLON_SCORE},
    {11004, E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::FISHING_SCORE},
    {20001, E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::SPRING},
    {20002, E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::LEAF},
    {20003, E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::GRASS},
    {20004, E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::CRYSTAL},
};

}  // namespace

void Ledger::book(int system) {
  std::map<int, std::int64_t> now;
  // Rows with one key add up: 300 gold and 20 diamonds count as 320 under 1000.
  for (const Currency& each : kCurrencies) now[each.key] += player_.has(each.type, each.id);
  for (const auto& [currency, amount] : now) {
    // The first call finds held_ empty and books all he owns as earned. Later only the net shows:
    // 50 gained and 80 spent are 30 spent.
    const std::int64_t difference = amount - std::exchange(held_[currency], amount);
    if (difference == 0) continue;
    today_[currency].add(difference);
    total_[currency][system].add(difference);
  }
}

Ledger::Sums Ledger::closeDay() { return std::exchange(today_, {}); }
