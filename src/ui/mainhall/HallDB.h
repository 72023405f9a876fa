#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "types/CommType.h"

namespace engine {
class Value;
}

/// Where somebody stands in a scene that players share, and which way he looks.
struct HallPlace {
  engine::Vec2 position;
  int direction = 1;
};

/// A player in a scene that players share.
struct HallPlayer {
  std::int64_t id = 0;
  int dh = 0;  // his rank
  std::string nick;
  int sex = 0;
  int title = 0;
  int state = 0;
  HallPlace place;
};

/// Who is where in the scenes that players share.
class HallDB {
 public:
  /// The number of a scene: index × 10 + type, a `GAME_SCENE_TYPE`. A league's ground has its id as index.
  static std::int64_t numberOf(std::int64_t scene, int type);

  /// Everybody in a scene, by its index; nothing while the server hasn't told.
  const std::vector<HallPlayer>* getPlayerList(std::int64_t scene = 1,
                                               int type = GAME_SCENE_TYPE::League) const;
  /// Where the server has put the player. Whoever moves him there clears it.
  const std::optional<HallPlace>& getLastCachMypos() const { return myPlace_; }
  void cachMyPosData(std::optional<HallPlace> place) { myPlace_ = place; }

  void readPlayers(const engine::Value& push);
  void readMyPlace(const engine::Value& push);

 private:
  std::map<std::int64_t, std::vector<HallPlayer>> players_{{10 + GAME_SCENE_TYPE::League, {}}};
  std::optional<HallPlace> myPlace_;
};
