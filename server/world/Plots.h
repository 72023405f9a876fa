#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "server/Kept.h"

namespace server {

struct Mine {
  int npc = 0;            // a row of `WorldMineConfig`
  std::int64_t left = 0;  // what can still be gathered
  double end = 0;         // when a precious one disappears, unless somebody gathers there; 0 for never

  bool operator==(const Mine&) const = default;
};
KEPT(Mine, npc, left, end)

struct Monster {
  int npc = 0;      // a row of `WorldMonsterConfig`
  double lost = 0;  // the share of its strength that hunters have taken
  double end = 0;   // when it leaves; 0 for never

  bool operator==(const Monster&) const = default;
};
KEPT(Monster, npc, lost, end)

/// How much there is in a new mine.
std::int64_t stockOf(int mine);

/// What stands on a block, by its tiles.
struct Plot {
  std::map<int, Mine> mines;
  std::map<int, Monster> monsters;
};

/// By their blocks. There are thousands of things on the map, and hardly any that somebody has touched: of
/// all others only the tile and the kind are kept.
struct Plots {
  struct Short {
    std::vector<int> blocks;
    std::vector<int> newMines;  // a tile, then its mine, and so on
    std::vector<int> newMonsters;
    std::map<int, Mine> mines;
    std::map<int, Monster> monsters;
  };

  std::map<int, Plot> all;

  Plots() = default;
  /// What has left the tables meanwhile is gone.
  explicit Plots(const Short& kept);
  Short shorten() const;
};
KEPT(Plots::Short, blocks, newMines, newMonsters, mines, monsters)

}  // namespace server

namespace msgpack {
MSGPACK_API_VERSION_NAMESPACE(MSGPACK_DEFAULT_API_NS) {
  namespace adaptor {

  template <>
  struct pack<server::Plots> {
    template <class Stream>
    packer<Stream>& operator()(packer<Stream>& out, const server::Plots& plots) const {
      return out.pack(plots.shorten());
    }
  };
  template <>
  struct convert<server::Plots> {
    const msgpack::object& operator()(const msgpack::object& in, server::Plots& plots) const {
      plots = server::Plots(in.as<server::Plots::Short>());
      return in;
    }
  };

  }  // namespace adaptor
}
}  // namespace msgpack
