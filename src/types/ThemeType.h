#pragma once

/// Games that the server opens for some days.
namespace E_THEME_ACTIVITY {
enum Type { BUBBLE = 1, FISHING = 2 };
}  // namespace E_THEME_ACTIVITY

/// The themed rankings: each kind has one of players and one of leagues.
namespace E_THEME_RANKING {
enum Kind { BUBBLE = 1, FISHING = 2, BOSS = 3 };
enum Tab { PERSONAL = 1, LEAGUE = 2 };

/// Its key in `RankConfig`.
constexpr int typeOf(int kind, int tab) {
  constexpr int kFirst = 10;
  return kind < BUBBLE || kind > BOSS ? kFirst : kFirst + 2 * (kind - 1) + (tab - 1);
}
constexpr bool isOfLeagues(int type) { return type % 2 == 1; }
}  // namespace E_THEME_RANKING
