#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "types/Triple.h"

class BaseCom;

/// What the ranks of a bracket earn.
struct RankAward {
  std::vector<std::int64_t> ranks;  // as tables write them: {3}, {4,10} or {101,0}
  std::string name;
  int quality = 1;   // gives the name its colour
  std::string icon;  // a path
  std::vector<Triple> rewards;
};

/// Those of a table, by the columns that all tables of rankings have.
template <class Table>
std::vector<RankAward> rankAwardsOf(const Table& table) {
  std::vector<RankAward> awards;
  for (const auto& row : table.getRows()) {
    awards.push_back({.ranks = row.rank_name,
                      .name = row.award_name,
                      .quality = static_cast<int>(row.quality),
                      .icon = table.award_icon(row.id),
                      .rewards = row.award});
  }
  return awards;
}

/// Nothing for a rank that earns nothing.
std::optional<std::size_t> findRankAward(const std::vector<RankAward>& awards, std::int64_t rank);

/// A screen with the awards of a ranking, and where the player stands.
struct RankAwards {
  std::string screen;        // its class name
  BaseCom* owner = nullptr;  // the controller that it belongs to
  std::string title;
  std::vector<RankAward> awards;
  std::optional<std::size_t> own = {};  // which one would be the player's
  std::string standing = {};            // his rank in words, and what he has got it for
  std::string score = {};
  engine::Callback openBoard = {};  // the ranking itself
};
void openRankAwards(const RankAwards& awards);
/// The same where the player's place may change meanwhile: it is asked for with each news of one.
void openRankAwards(const engine::Handler<RankAwards()>& describe);
