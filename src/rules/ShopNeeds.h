#pragma once

#include <cstdint>
#include <functional>
#include <optional>

struct ShopConfigRow;

/// Something that goods ask of who buys them, such as a VIP level.
struct ShopNeed {
  enum Kind { LadderRank, LadderGrade, Hall, Level, Vip, Realm, LeagueLevel, ArenaPlace, CaveLevel };
  Kind kind;
  std::int64_t value;
};

/// How far a player has come in that: of a hall its id once he has beaten it, of the arena his place; 0 for
/// neither.
using ShopProgress = std::function<std::int64_t(const ShopNeed& need)>;

/// The first need that he doesn't meet, in the order in which he is told.
std::optional<ShopNeed> findUnmet(const ShopConfigRow& goods, const ShopProgress& progress);
