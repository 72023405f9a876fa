/*
 * Keeps the monsters, mines and caves of the world map. Monsters and mines live in one plot per
 * block, and lookups go through fill(), which makes a block up on the first look from numbers
 * seeded with its key. Placing and removing change the plot and then tell those who watch. When a
 * usual monster or mine goes, a sprout is kept that grows into a new one after a pause; when
 * another kind goes, its rare spot is forgotten. Caves follow from the tables, with their kept
 * state laid over them on first use. start() plans ends and growth again from kept data.
 */
#include "server/world/Ground.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "config/SlgWorldMapConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldFairyLandRoundConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Errands.h"
#include "server/World.h"
#include "server/fight/Lineup.h"

using engine::Value;

namespace server {
namespace {

/// Numbers that follow from a seed alone, so that a block is the same in every world.
class Seeded {
 public:
  // The seed is all the state there is, so two of these with the same seed give the same numbers
  // in the same order.
  explicit Seeded(int seed) : state_(static_cast<std::uint64_t>(seed)) {}

  /// From 0 up to the limit, which isn't reached.
  std::size_t below(std::size_t limit) {
    // The sums and products wrap around in 64 bits, which unsigned numbers are allowed to do. The
    // state moves on before each draw, so even seed 0 gives mixed numbers.
    state_ += 0x9e3779b97f4a7c15;
    std::uint64_t mixed = (state_ ^ (state_ >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    // The limit must not be 0, as this would divide by it. Callers check that their list isn't
    // empty first.
    return static_cast<std::size_t>((mixed ^ (mixed >> 31)) % limit);
  }

 private:
  std::uint64_t state_;
};

// Unlike `Seeded`, this draws from the engine's own source, so results differ from one time to the
// next. The limit has to be at least 1, since the range ends at one less.
std::size_t byChance(std::size_t limit) {
  return static_cast<std::size_t>(engine::randomSource().whole(0, static_cast<std::int64_t>(limit) - 1));
}

/// What usually grows in an area, and isn't there for a while only.
std::vector<int> usualMonsters(int area) {
  // The result may be empty for an area without rows, and both fill() and grow() have to cope with
  // that.
  std::vector<int> ids;
  for (const WorldMonsterConfigRow& row : WorldMonsterConfig.getRows()) {
    if (row.type == SLG_MON_TYPE::Nomarl && row.area == area) ids.push_back(static_cast<int>(row.id));
  }
  return ids;
}
std::vector<int> usualMines(int area) {
  std::vector<int> ids;
  for (const WorldMineConfigRow& row : WorldMineConfig.getRows()) {
    if (row.mine_type == SLG_MINE_TYPE::Nomarl && row.area == area) ids.push_back(static_cast<int>(row.id));
  }
  return ids;
}

/// The blocks at a distance from one, counted in blocks, as squares lie around it.
std::vector<int> ringAround(const SlgGrid& corner, int distance) {
  std::vector<int> blocks;
  for (int x = -distance; x <= distance; ++x) {
    // The first and last columns take every block, those between only their two ends. Distance 1
    // gives 3 + 2 + 3 = 8 blocks. At distance 0 the only column is also the last, so the step is 1
    // and the middle block comes out once; a step of 0 would never end.
    const int step = std::abs(x) == distance ? 1 : 2 * distance;
    for (int y = -distance; y <= distance; y += step) {
      const SlgGrid tile{corner.x + x * SlgBigGrid, corner.y + y * SlgBigGrid};
      // Blocks beyond the edge of the map are left out, so a ring may be shorter than its full
      // length or empty.
      if (isSlgGrid(tile.x, tile.y)) blocks.push_back(convetGridToKey(tile.x, tile.y));
    }
  }
  return blocks;
}

// Diagonal steps count as one, so all tiles at one distance form a square: from 10,10 to 13,11 it
// is 3.
int distanceOf(const SlgGrid& from, int pos) {
  const SlgGrid tile = convertKeyToGrid(pos);
  return std::max(std::abs(from.x - tile.x), std::abs(from.y - tile.y));
}

/// In a corner of the map, where hardly anything else is in view and players lose their way.
bool isInCorner(int x, int y) {
  constexpr int kReach = 20;
  constexpr int kMiddle = SlgMapGridCnt + 1;  // of the sum
  // The larger of the two equals the distance from the middle in x plus that in y, so the cut runs
  // diagonally. At the lowest corner it takes the tiles whose x and y add up to 20 or less; the
  // middles of the map's sides aren't touched.
  return std::max(std::abs(x + y - kMiddle), std::abs(x - y)) > SlgMapGridCnt - kReach;
}

/// The nearest of those that fit: `thingsOf` gives those of a block.
template <class ThingsOf, class Fits>
int findAround(int pos, const ThingsOf& thingsOf, const Fits& fits) {
  const SlgGrid middle = convertKeyToGrid(pos);
  const SlgGrid corner = convertKeyToGrid(converGridKeyToBigGrid(pos));
  // 0 stands for nothing found yet, and is also what the caller gets when nothing fits.
  int nearest = 0;
  for (int ring = 0; ring <= SlgMapGridCnt / SlgBigGrid; ++ring) {
    // Something in the last ring may be nearer than what was found in a corner of the one before.
    if (nearest != 0 && distanceOf(middle, nearest) < ring * SlgBigGrid) break;
    for (const int block : ringAround(corner, ring)) {
      for (const auto& [tile, thing] : thingsOf(block)) {
        // The distance is compared first, so `fits` is asked only about things that would win. Of
        // two at the same distance the one met first stays.
        const bool isNearer = nearest == 0 || distanceOf(middle, tile) < distanceOf(middle, nearest);
        if (isNearer && fits(thing)) nearest = tile;
      }
    }
  }
  return nearest;
}

}  // namespace

Value describe(int pos, const Mine& mine) { return Value::record({{"pos", pos}, {"npc_id", mine.npc}}); }

Value describe(int pos, const Monster& monster) {
  return Value::record(
      {{"pos", pos}, {"npc_id", monster.npc}, {"left_hp", static_cast<int>(monster.lost * 100)}});
}

Value describe(const Cave& cave) {
  return Value::record({{"pos", cave.pos},
                        {"npc_id", cave.id},
                        {"lv", cave.level},
                        {"left_hp", cave.left},
                        {"total_hp", cave.total}});
}

// --- what stands there ---

GroundBook& Ground::book() const { return world_.server.of<GroundBook>(); }

Plot& Ground::fill(int block) {
  // The entry is made before anything is drawn. listRoom() below calls fill() for this same block
  // again, and must find it there and return at once, or the two would call each other without
  // end. It also means that a block emptied later isn't filled anew; only sprouts bring something
  // back.
  const auto [entry, isNew] = book().plots.all.try_emplace(block);
  Plot& plot = entry->second;
  if (!isNew) return plot;

  // The last row and column stay free, so that nothing stands too close to what grows on the next block.
  std::vector<int> free = listRoom(convertKeyToGrid(block), SlgBigGrid - 1);
  // All draws for the block come from this one sequence. An added, dropped or moved draw changes
  // every later one, and with it what new blocks look like. The tiles drawn from also depend on
  // the castles and caves that stand there at that time.
  Seeded chance(block);
  const auto takeTile = [&] {
    const int tile = free[chance.below(free.size())];
    // Takes the tile and its neighbours, up to nine, out of the list, so that two things on a
    // block have at least one tile between them. The list must not be empty when this is called.
    std::erase_if(free, [tile](int other) { return distanceOf(convertKeyToGrid(tile), other) <= 1; });
    return tile;
  };
  const auto kindFrom = [&chance](const std::vector<int>& kinds) {
    return kinds[chance.below(kinds.size())];
  };
  const int area = calcGridAreaIdByKey(block);
  const std::vector<int> monsters = usualMonsters(area);
  const std::vector<int> mines = usualMines(area);
  // One or two monsters, fewer if the room runs out first.
  const std::size_t wanted = 1 + chance.below(2);
  while (plot.monsters.size() < wanted && !free.empty() && !monsters.empty()) {
    plot.monsters[takeTile()] = {.npc = kindFrom(monsters)};
  }
  // Four blocks in five get a mine. The chance is drawn last, only when there is room and a kind
  // to choose.
  if (!free.empty() && !mines.empty() && chance.below(5) > 0) {
    const int mine = kindFrom(mines);
    plot.mines[takeTile()] = {.npc = mine, .left = stockOf(mine)};
  }
  return plot;
}

// Looking fills the block if need be, so this can add to the book. The pointer leads into the kept
// plot: changes made through it last, and it must not be used once the mine has been removed.
Mine* Ground::findMine(int pos) {
  auto& mines = fill(converGridKeyToBigGrid(pos)).mines;
  const auto found = mines.find(pos);
  return found == mines.end() ? nullptr : &found->second;
}

Monster* Ground::findMonster(int pos) {
  auto& monsters = fill(converGridKeyToBigGrid(pos)).monsters;
  const auto found = monsters.find(pos);
  return found == monsters.end() ? nullptr : &found->second;
}

std::map<int, Cave>& Ground::caves() {
  if (!hasPlacedCaves_) placeCaves();
  return world_.server.of<CaveBook>().all;
}

/// How they stand is kept, and the rest follows from the tables.
void Ground::placeCaves() {
  std::map<int, Cave>& caves = world_.server.of<CaveBook>().all;
  // Caves whose row has left the table go first, so that the rest of the code can look up a row
  // for each number it finds here.
  std::erase_if(caves, [](const auto& entry) { return !WorldFairyLandConfig.find(entry.first); });
  for (const WorldFairyLandConfigRow& row : WorldFairyLandConfig.getRows()) {
    if (row.pos.size() != 2) continue;
    const int id = static_cast<int>(row.id);
    // A cave that is kept already holds on to its level, league and state of contest. Only the
    // place and the totals are taken from the tables again.
    const auto [entry, isNew] = caves.try_emplace(id);
    Cave& cave = entry->second;
    cave.id = id;
    cave.pos = convetGridToKey(static_cast<int>(row.pos[0]), static_cast<int>(row.pos[1]));
    cave.total = hpOf(WorldFairyLandRoundConfig.commend_power(id));
    // A new cave starts whole. A kept one keeps its damage, but can't have more left than a total
    // that has shrunk: 900 left of a new total of 800 becomes 800.
    cave.left = isNew ? cave.total : std::min(cave.left, cave.total);
  }
  // With no caves at all the flag stays down, and the next call of caves() tries again.
  hasPlacedCaves_ = !caves.empty();
}

Cave* Ground::findCave(int pos) {
  const SlgGrid tile = convertKeyToGrid(pos);
  for (auto& [id, cave] : caves()) {
    const SlgGrid anchor = convertKeyToGrid(cave.pos);
    const auto size = static_cast<int>(WorldFairyLandConfig.size(id));
    // The cave's position is its highest tile in both directions, and it reaches down from there.
    // With size 3 and an anchor at 10 it covers 8, 9 and 10.
    const auto covers = [size](int last, int at) { return at <= last && at > last - size; };
    if (covers(anchor.x, tile.x) && covers(anchor.y, tile.y)) return &cave;
  }
  return nullptr;
}

// --- room ---

bool Ground::isFree(int pos) {
  const SlgGrid tile = convertKeyToGrid(pos);
  // The bounds are checked before the tile is looked up in the map's table.
  if (!isSlgGrid(tile.x, tile.y) || SlgWorldMapConfig.getBlock(pos) != 0) return false;
  return !findCave(pos) && !world_.castles.ownerOf(pos) && !isGrown(pos);
}

// Reads the book without filling, so a block nobody has looked at counts as empty. listRoom()
// fills the blocks of its tiles beforehand for that reason, while isFree() alone doesn't.
bool Ground::isGrown(int pos) const {
  const auto plot = book().plots.all.find(converGridKeyToBigGrid(pos));
  return plot != book().plots.all.end() &&
         (plot->second.mines.contains(pos) || plot->second.monsters.contains(pos));
}

/// Castles and caves want more of it than all else.
bool Ground::hasRoom(int pos) {
  constexpr int kNearBuilding = 2;
  const SlgGrid tile = convertKeyToGrid(pos);
  if (!isFree(pos)) return false;
  for (int x = tile.x - kNearBuilding; x <= tile.x + kNearBuilding; ++x) {
    for (int y = tile.y - kNearBuilding; y <= tile.y + kNearBuilding; ++y) {
      // Looks at the 25 tiles around, this one included. Castles and caves keep others two tiles
      // away, monsters and mines only one.
      const int other = convetGridToKey(x, y);
      if (world_.castles.ownerOf(other) || findCave(other)) return false;
      if (distanceOf(tile, other) <= 1 && isGrown(other)) return false;
    }
  }
  return true;
}

std::vector<int> Ground::listRoom(const SlgGrid& corner, int edge) {
  std::vector<int> tiles;
  for (int x = corner.x; x < corner.x + edge; ++x) {
    for (int y = corner.y; y < corner.y + edge; ++y) {
      if (!isSlgGrid(x, y)) continue;
      // A square may lie across several blocks. Each has to be filled before its tiles are judged,
      // or something could be put where the block's own growth is still to appear.
      fill(converGridToBigGrid(x, y));
      if (hasRoom(convetGridToKey(x, y))) tiles.push_back(convetGridToKey(x, y));
    }
  }
  return tiles;
}

int Ground::findFree(const SlgGrid& middle, int distance) {
  // The distance doubles on each round, so a square of 11 tiles a side is followed by one of 21.
  // It has to start at 1 or more, because 0 doubled stays 0.
  for (; distance <= SlgMapGridCnt; distance *= 2) {
    const std::vector<int> free = listRoom({middle.x - distance, middle.y - distance}, 2 * distance + 1);
    if (!free.empty()) return free[byChance(free.size())];
  }
  return 0;
}

/// Areas are made of whole blocks. One after another is drawn, until there is room.
int Ground::findFreeIn(int area) {
  std::vector<SlgGrid> blocks;
  for (int x = 1; x <= SlgMapGridCnt; x += SlgBigGrid) {
    for (int y = 1; y <= SlgMapGridCnt; y += SlgBigGrid) {
      // A block's first tile tells its area, and its middle tells whether it lies in a corner.
      if (calcGridAreaId(x, y) == area && !isInCorner(x + SlgBigGrid / 2, y + SlgBigGrid / 2))
        blocks.push_back({x, y});
    }
  }
  while (!blocks.empty()) {
    // The drawn block is moved to the end, where it can be dropped cheaply if it has no room. So
    // each block is tried once at most, and the loop ends.
    std::swap(blocks[byChance(blocks.size())], blocks.back());
    const std::vector<int> free = listRoom(blocks.back(), SlgBigGrid);
    if (!free.empty()) return free[byChance(free.size())];
    blocks.pop_back();
  }
  return 0;
}

// --- changes ---

void Ground::start() {
  for (const auto& [block, plot] : book().plots.all) {
    for (const auto& [pos, mine] : plot.mines) planEnd(pos, mine.end);
    for (const auto& [pos, monster] : plot.monsters) planEnd(pos, monster.end);
  }
  planErrands<Sprouts>(world_.server, {this, [this](const Sprout& sprout) { grow(sprout); }});
}

void Ground::place(int pos, const Monster& monster) {
  // fill() comes first so that the block's own growth is there before something is added. Whatever
  // stood on the tile is overwritten without a message; callers choose the tile, as nothing is
  // checked here.
  fill(converGridKeyToBigGrid(pos)).monsters[pos] = monster;
  planEnd(pos, monster.end);
  tellMonster(pos);
}

void Ground::place(int pos, const Mine& mine) {
  fill(converGridKeyToBigGrid(pos)).mines[pos] = mine;
  planEnd(pos, mine.end);
  world_.watch.tell(pos, Cmd::world_mines,
                    Value::record({{"mine_info", Value::list({describe(pos, mine)})}}));
}

void Ground::tellMonster(int pos) {
  const Monster* monster = findMonster(pos);
  if (!monster) return;
  world_.watch.tell(pos, Cmd::world_monsters,
                    Value::record({{"monster_info", Value::list({describe(pos, *monster)})}}));
}

void Ground::removeMonster(int pos, bool isSlain) {
  const Monster* monster = findMonster(pos);
  if (!monster) return;
  // The kind is read before the erasure below, after which the pointer leads nowhere.
  const bool isUsual = WorldMonsterConfig.type(monster->npc) == SLG_MON_TYPE::Nomarl;
  const int block = converGridKeyToBigGrid(pos);
  fill(block).monsters.erase(pos);
  world_.watch.tell(pos, Cmd::world_monsters,
                    Value::record({{isSlain ? "bat_del_monster" : "del_monster", Value::list({pos})}}));
  // Only what usually grows comes back by itself. Anything else merely gives up its spot in
  // `rareSpots`.
  isUsual ? growAgain(block, false) : world_.rareSpots.forget(pos);
}

void Ground::removeMine(int pos) {
  const Mine* mine = findMine(pos);
  if (!mine) return;
  const bool isUsual = WorldMineConfig.mine_type(mine->npc) == SLG_MINE_TYPE::Nomarl;
  const int block = converGridKeyToBigGrid(pos);
  fill(block).mines.erase(pos);
  world_.watch.tell(pos, Cmd::world_mines, Value::record({{"del_mine", Value::list({pos})}}));
  isUsual ? growAgain(block, true) : world_.rareSpots.forget(pos);
}

void Ground::planEnd(int pos, double end) {
  // The end travels along as a mark of which thing was meant. Something placed on the same tile
  // later has another end, and leave() passes it over. An end of 0 means that it stays.
  if (end > 0) world_.agenda.at(end, {this, [this, pos, end] { leave(pos, end); }});
}

/// Unless it is gone already. Whoever gathers there may go on.
void Ground::leave(int pos, double end) {
  // A mine that is spared here goes when the gatherer packs up, as Marches::packUp() checks its
  // end again.
  if (world_.marches.findGatherer(pos)) return;
  if (const Monster* monster = findMonster(pos); monster && monster->end == end) removeMonster(pos, false);
  if (const Mine* mine = findMine(pos); mine && mine->end == end) removeMine(pos);
}

void Ground::growAgain(int block, bool isMine) {
  constexpr double kPause = 300;
  // The sprout is kept with its time, five minutes from now, so that start() can plan it again.
  addErrand<Sprouts>(world_.server, {block, isMine, world_.agenda.now() + kPause},
                     {this, [this](const Sprout& sprout) { grow(sprout); }});
}

void Ground::grow(const Sprout& sprout) {
  const auto& [block, isMine, time] = sprout;
  const int area = calcGridAreaIdByKey(block);
  const std::vector<int> kinds = isMine ? usualMines(area) : usualMonsters(area);
  const SlgGrid corner = convertKeyToGrid(block);
  // The search starts around the block's middle and widens when there is no room, so the new one
  // may stand on a neighbouring block. Its kind still follows from the area of the block that lost
  // one.
  const int pos = findFree({corner.x + SlgBigGrid / 2, corner.y + SlgBigGrid / 2}, SlgBigGrid / 2);
  // Without a kind or a tile nothing grows, and the sprout isn't planned again.
  if (kinds.empty() || pos == 0) return;
  const int npc = kinds[byChance(kinds.size())];
  isMine ? place(pos, Mine{.npc = npc, .left = stockOf(npc)}) : place(pos, Monster{.npc = npc});
}

void Ground::hurt(Cave& cave, std::int64_t points) {
  // What is left stops at 0, while the message carries the full blow: 80 points against 50 left
  // are told as 80.
  cave.left = std::max<std::int64_t>(cave.left - points, 0);
  world_.watch.tell(cave.pos, Cmd::cave_damage, Value::record({{"pos", cave.pos}, {"value", points}}));
}

// --- search ---

int Ground::findNearest(int pos, const std::function<bool(const Mine&)>& fits) {
  return findAround(
      pos, [this](int block) -> const auto& { return fill(block).mines; }, fits);
}

int Ground::findNearest(int pos, const std::function<bool(const Monster&)>& fits) {
  return findAround(
      pos, [this](int block) -> const auto& { return fill(block).monsters; }, fits);
}

}  // namespace server
