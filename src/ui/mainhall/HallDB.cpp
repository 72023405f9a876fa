/*
 * Stores the players of each shared scene and the player's own place as the server reports them.
 * numberOf makes one key out of scene and type, and both reading and looking up depend on it.
 */
#include "ui/mainhall/HallDB.h"

#include "engine/core/Value.h"

using engine::Value;

namespace {

HallPlace readPlace(const Value& place) {
  // Without a direction it's 1, the same as in a fresh HallPlace.
  return {{static_cast<float>(place[0].toInt<int>()), static_cast<float>(place[1].toInt<int>())},
          place[2].toInt<int>(1)};
}

}  // namespace

/// Unsigned, as ids may be of any size.
std::int64_t HallDB::numberOf(std::int64_t scene, int type) {
  // Scene 12 with type 3 gives 123. A product that is too large wraps around, where a signed one
  // would be undefined.
  return static_cast<std::int64_t>(static_cast<std::uint64_t>(scene) * 10 + static_cast<std::uint64_t>(type));
}

const std::vector<HallPlayer>* HallDB::getPlayerList(std::int64_t scene, int type) const {
  const auto found = players_.find(numberOf(scene, type));
  return found == players_.end() ? nullptr : &found->second;
}

void HallDB::readPlayers(const Value& push) {
  // The number is used as it comes, so it has to be in the form of numberOf already. A scene not
  // seen before gets its list here.
  std::vector<HallPlayer>& players = players_[push["scene"].toInt()];
  // Each push carries the full list of its scene, so nobody from the last one stays.
  players.clear();
  for (const Value& player : push["info"].items()) {
    players.push_back({.id = player["id"].toInt(),
                       .dh = player["dh"].toInt<int>(),
                       .nick = player["nick"].toText(),
                       .sex = player["sex"].toInt<int>(),
                       .title = player["title"].toInt<int>(),
                       .state = player["state"].toInt<int>(),
                       .place = readPlace(player["pos"])});
  }
}

void HallDB::readMyPlace(const Value& push) { myPlace_ = readPlace(push["pos"]); }
