/*
 * Keeps a view for each player who looks at the map, with the blocks he sees and the marches he
 * was told of, and pushes changes to those concerned. look() replaces the blocks and answers with
 * what stands there, and tell(), tellLine() and endLine() then choose their readers from the
 * views. A march's id enters a view when its line is sent, and leaves it when endLine() reports
 * the end or when the whole view is erased.
 */
#include "server/world/Watch.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "lib/protocol/Commands.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

// Walks the straight way in as many steps as its longer side has tiles. From (0, 0) to (4, 2)
// these are (0, 0), (1, 0), (2, 1), (3, 1) and (4, 2). At least one step is taken, so that a march
// that ends where it starts doesn't divide by zero.
bool passes(const March& march, const std::set<int>& blocks) {
  const SlgGrid start = convertKeyToGrid(march.from);
  const SlgGrid end = convertKeyToGrid(march.to);
  const int steps = std::max({std::abs(end.x - start.x), std::abs(end.y - start.y), 1});
  for (int i = 0; i <= steps; ++i) {
    const int x = start.x + (end.x - start.x) * i / steps;
    const int y = start.y + (end.y - start.y) * i / steps;
    if (blocks.contains(converGridToBigGrid(x, y))) return true;
  }
  return false;
}

/// The line's picture: his own, that of his league, or another one.
int lineTypeFor(const Player& reader, const Player& marching) {
  if (&reader == &marching) return 0;
  // League 0 is no league, so two players without one get 2 and not 1.
  return reader.league != 0 && reader.league == marching.league ? 1 : 2;
}

Value describeFor(const Player& reader, const Marches& marches, const March& march) {
  Value line = marches.describe(march);
  line.set("line_type", lineTypeFor(reader, marches.ownerOf(march)));
  return line;
}

/// A frame holds no more: what doesn't fit into the answer goes ahead of it, in frames of its own.
class Answer {
 public:
  explicit Answer(const Player& reader) : reader_(reader) {}

  // All lists share the room of one answer. With 450 castles, two frames of 200 go ahead and 50
  // stay, which leaves room for 150. If 180 caves follow, they all go in one frame, and the answer
  // holds an empty list under their name.
  void add(const char* name, int push, const Value::List& records) {
    auto next = records.begin();
    while (records.end() - next > room_) {
      const auto end = next + std::min(kMost, records.end() - next);
      reader_.push(push, Value::record({{name, Value::List(next, end)}}));
      next = end;
    }
    room_ -= records.end() - next;
    answer_.set(name, Value::List(next, records.end()));
  }
  const Value& get() const { return answer_; }

 private:
  static constexpr std::ptrdiff_t kMost = 200;

  const Player& reader_;
  std::ptrdiff_t room_ = kMost;
  Value answer_ = Value::record({{"code", 0}});
};

}  // namespace

Value Watch::look(Player& player, const Value& blocks) {
  std::set<int> wanted;
  for (const Value& block : blocks.items()) {
    // Each entry is a tile's key, from which its block is found. Tiles off the map are dropped,
    // and the set swallows blocks named twice.
    const SlgGrid tile = convertKeyToGrid(block.toInt<int>());
    if (isSlgGrid(tile.x, tile.y)) wanted.insert(converGridToBigGrid(tile.x, tile.y));
  }
  if (wanted.empty()) {
    // This forgets the lines he was told of as well, so a later look lists them again.
    views_.erase(&player);
    return Value::record({{"code", 0}});
  }
  // An earlier view keeps its lines and only changes its blocks. He therefore gets just the new
  // marches, and still hears the end of those he knew.
  View& view = views_[&player];
  view.blocks = std::move(wanted);

  Value::List mines;
  Value::List monsters;
  Value::List gatherers;
  Value::List castles;
  Value::List caves;
  for (const int block : view.blocks) {
    const Plot& plot = world_.ground.plotOf(block);
    for (const auto& [pos, monster] : plot.monsters) monsters.push_back(describe(pos, monster));
    for (const auto& [pos, mine] : plot.mines) {
      mines.push_back(describe(pos, mine));
      if (const auto gatherer = world_.marches.findGatherer(pos)) {
        gatherers.push_back(world_.marches.describeGatherer(*gatherer));
      }
    }
    for (Player* owner : world_.castles.ownersIn(block)) castles.push_back(world_.castles.describe(*owner));
  }
  // Caves aren't taken from the plots but from one table for the whole map, so they are picked out
  // by block.
  for (const auto& [id, cave] : world_.ground.caves()) {
    if (view.blocks.contains(converGridKeyToBigGrid(cave.pos))) caves.push_back(describe(cave));
  }
  Answer answer(player);
  // Castles come first and so have the first claim on the answer's room.
  answer.add("castle_info", Cmd::world_castles, castles);
  answer.add("fairy_land_info", Cmd::world_caves, caves);
  answer.add("mine_info", Cmd::world_mines, mines);
  answer.add("monster_info", Cmd::world_monsters, monsters);
  answer.add("collect_info", Cmd::world_collects, gatherers);
  answer.add("line_info", Cmd::world_lines, listLines(player, view).items());
  return answer.get();
}

/// Those that he hasn't heard of yet.
Value Watch::listLines(Player& player, View& view) {
  Value::List lines;
  for (const auto& [id, march] : world_.marches.all()) {
    if (view.lines.contains(id) || !passes(march, view.blocks)) continue;
    // Noted at once, so that the next look doesn't send the line again.
    view.lines.insert(id);
    lines.push_back(describeFor(player, world_.marches, march));
  }
  return lines;
}

void Watch::tell(int pos, int command, const Value& message) const {
  const int block = converGridKeyToBigGrid(pos);
  for (const auto& [player, view] : views_) {
    if (view.blocks.contains(block)) player->push(command, message);
  }
}

void Watch::tellLine(const March& march) {
  for (auto& [player, view] : views_) {
    // Whoever knows the march is told again even if it no longer crosses his blocks, as his
    // picture of it would otherwise be out of date.
    if (!view.lines.contains(march.id) && !passes(march, view.blocks)) continue;
    view.lines.insert(march.id);
    player->push(Cmd::world_lines,
                 Value::record({{"line_info", Value::list({describeFor(*player, world_.marches, march)})}}));
  }
}

void Watch::endLine(const March& march, bool isFight) {
  for (auto& [player, view] : views_) {
    // Nothing erased means he was never told of this march, so he needn't hear of its end.
    if (view.lines.erase(march.id) == 0) continue;
    player->push(Cmd::world_lines,
                 Value::record({{isFight ? "bat_del_line" : "del_line", Value::list({march.id})}}));
  }
}

std::set<int> Watch::watched() const {
  std::set<int> all;
  for (const auto& [player, view] : views_) {
    // A view may outlast its player's session; without this check it would keep its blocks
    // watched.
    if (player->session) all.insert(view.blocks.begin(), view.blocks.end());
  }
  return all;
}

}  // namespace server
