#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "server/Companions.h"
#include "server/Player.h"

namespace server {

// What players have reached and done, as tasks and activities ask for it.

std::int64_t stageOf(const Player& player);
std::int64_t powerOf(const Player& player);
std::int64_t friendsOf(const Player& player);
std::int64_t pelletsOf(Player& player);
/// Those of this level at least.
std::int64_t talismansOf(Player& player, int level);
/// How many of a talisman's places he can fill.
std::int64_t talismanPlacesOf(Player& player);
/// The sum of what he has learned in one of the two arts.
std::int64_t learnedOf(Player& player, bool isSecond);

template <class Count>
std::int64_t sumOfCompanions(Player& player, Count count) {
  std::int64_t sum = 0;
  for (const auto& [tid, companion] : player.of<Companions>().owned) sum += count(companion);
  return sum;
}

/// What an `event` of the tables counts: how much the player has of it, or how often he has done it since he
/// began. Before the target the values say what is meant. Nothing for what no feature counts yet.
std::optional<std::int64_t> countOf(Player& player, std::int64_t event,
                                    const std::vector<std::int64_t>& values);

}  // namespace server
