#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Kept.h"
#include "server/world/Plots.h"
#include "types/SlgType.h"

namespace server {

class World;

/// A site of the contest.
struct Cave {
  int id = 0;  // a row of `WorldFairyLandConfig`
  int pos = 0;
  int level = 1;
  std::int64_t left = 0;
  std::int64_t total = 0;
  int league = 0;       // that holds it
  bool isOpen = false;  // whether it's fought over now
};
KEPT(Cave, id, pos, level, left, total, league, isOpen)

struct GroundBook {
  Plots plots;
};
KEPT(GroundBook, plots)

struct CaveBook {
  std::map<int, Cave> all;  // by their numbers
};
KEPT(CaveBook, all)

/// Something that will grow on a block, in place of what is gone.
struct Sprout {
  int block = 0;
  bool isMine = false;
  double time = 0;

  bool operator==(const Sprout&) const = default;
};
KEPT(Sprout, block, isMine, time)
struct Sprouts {
  std::vector<Sprout> all;
};
KEPT(Sprouts, all)

/// What grows on the map. Each block is filled when somebody first looks there, always with the same things.
class Ground : public engine::Object {
 public:
  explicit Ground(World& world) : world_(world) {}
  /// Plans what will go and what will grow.
  void start();

  const Plot& plotOf(int block) { return fill(block); }

  // --- null for nothing ---
  Mine* findMine(int pos);
  Monster* findMonster(int pos);
  /// By any of its tiles.
  Cave* findCave(int pos);
  /// By their numbers.
  std::map<int, Cave>& caves();

  /// Whether something can settle there.
  bool isFree(int pos);
  /// By chance one of the tiles with room around this one, further away when there is none; 0 on a full map.
  int findFree(const SlgGrid& middle, int distance);
  /// Anywhere in an area but in the map's corners.
  int findFreeIn(int area);

  // --- changes, of which those hear who look there ---
  /// What has an end leaves then.
  void place(int pos, const Monster& monster);
  void place(int pos, const Mine& mine);
  /// A slain monster dies before the eyes of those who look. Another one comes after a while.
  void removeMonster(int pos, bool isSlain);
  void removeMine(int pos);
  void tellMonster(int pos);
  void hurt(Cave& cave, std::int64_t points);

  /// The nearest tile around the player's castle whose monster or mine fits; 0 for none.
  int findNearest(int pos, const std::function<bool(const Mine&)>& fits);
  int findNearest(int pos, const std::function<bool(const Monster&)>& fits);

 private:
  GroundBook& book() const;
  Plot& fill(int block);
  /// Whether a mine or a monster stands there.
  bool isGrown(int pos) const;
  void placeCaves();
  /// Whether it's free, and nothing stands so near that pictures would cover each other.
  bool hasRoom(int pos);
  /// The tiles with room in a square, by its lowest tile.
  std::vector<int> listRoom(const SlgGrid& corner, int edge);
  void planEnd(int pos, double end);
  void leave(int pos, double end);
  void growAgain(int block, bool isMine);
  void grow(const Sprout& sprout);

  World& world_;
  bool hasPlacedCaves_ = false;
};

engine::Value describe(int pos, const Mine& mine);
engine::Value describe(int pos, const Monster& monster);
engine::Value describe(const Cave& cave);

}  // namespace server
