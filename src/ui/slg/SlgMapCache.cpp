/*
 * Keeps a copy of what stands on the listened map blocks, along with the marches and the help
 * lines between castles. Answers and pushes go through applyObjects, which removes and then puts
 * records; after that the layers get their notice and read them by tile. listened_ decides what is
 * kept: onListenGridChange drops what lies outside it, and put() refuses records from elsewhere.
 * Marches aren't bound to blocks. Large objects also enter covered_ and anchors_, two views of the
 * same tiles that must change together.
 */
#include "ui/slg/SlgMapCache.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/Engine.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

namespace {

// Finds a record in two steps, block and then tile. Null stands both for a block without records
// and for a tile without one, so a caller can't tell an empty tile from one that isn't listened
// to.
template <class Info>
const Info* findIn(const SlgBlocks<Info>& kind, int pos) {
  const auto block = kind.find(converGridKeyToBigGrid(pos));
  if (block == kind.end()) return nullptr;
  const auto found = block->second.find(pos);
  return found == block->second.end() ? nullptr : &found->second;
}

/// A tall band, as the map stands on its corner: through the tile from top to bottom, some tiles wide.
std::set<int> calcSyncViewList(const SlgGrid& middle, int halfWidth, int halfLength) {
  std::set<int> blocks;
  // Each step of d moves one tile along both axes, and e then spreads along x alone. With half
  // width 2 and half length 6 round (100, 100), the band runs from (92, 94) to (108, 106): 13 rows
  // of 5 tiles. The set keeps each block once.
  for (int d = -halfLength; d <= halfLength; ++d) {
    for (int e = -halfWidth; e <= halfWidth; ++e) {
      const int x = middle.x + d + e;
      const int y = middle.y + d;
      if (isSlgGrid(x, y)) blocks.insert(converGridToBigGrid(x, y));
    }
  }
  return blocks;
}

}  // namespace

SlgMapCache::SlgMapCache() {
  const Step apply = [this](const Reply& message) { applyObjects(message.data); };
  // The map's layers read what has changed.
  commands({{Cmd::world_blocks, {apply, notify(), callback()}}});
  pushes({
      {Cmd::world_monsters, {apply, notify()}},
      {Cmd::world_collects, {apply, notify()}},
      {Cmd::world_castles, {apply, notify()}},
      {Cmd::world_lines, {apply, notify()}},
      {Cmd::world_caves, {apply, notify()}},
      {Cmd::world_mines, {apply, notify()}},
      {Cmd::cave_damage, {[this](const Reply& push) { hurtCave(push.data); }}},
      {Cmd::help_lines,
       {[this](const Reply& push) {
          // This push carries the full list, so the old one goes first; help_line_changes below
          // adds and removes single lines.
          helped_.clear();
          helpers_.clear();
          for (const Value& line : push.data["info"].items()) addHelpLine(line);
        },
        notify(), [] { Game->notify(GlobalEvent::SLG_UPDATA_ALL_CASTLE); }}},
      {Cmd::help_line_changes,
       {[this](const Reply& push) {
          for (const Value& line : push.data["add_info"].items()) {
            addHelpLine(line);
            announceHelpLine(line);
          }
          for (const Value& line : push.data["del_info"].items()) {
            removeHelpLine(line);
            announceHelpLine(line);
          }
        },
        notify()}},
  });
  engine::events().listen(GlobalEvent::ON_LEAGUE_CHANGE, {this, [this](const Value&) { onLeagueChange(); }});
}

void SlgMapCache::clear() {
  clearData();
  helped_.clear();
  helpers_.clear();
}

void SlgMapCache::clearData() {
  // An empty list leaves no block listened to, so the records of all blocks and the covered tiles
  // go. Marches aren't sorted by block and need a clearing of their own.
  onListenGridChange({});
  lines_.clear();
}

// --- which blocks ---

void SlgMapCache::reqMapInfo(const std::vector<int>& blocks, Done done) {
  request(Cmd::world_blocks, {blocks.size(), Value::List(blocks.begin(), blocks.end())}, std::move(done));
}

void SlgMapCache::preReqMapInfo() {
  const std::set<int> around = calcSyncViewList(convertKeyToGrid(Game->slgCom->getSelfPos()), 2, 6);
  const std::vector<int> blocks(around.begin(), around.end());
  // put() drops records of blocks that aren't in listened_, so the blocks must be set before the
  // answer arrives; reqMapInfo itself doesn't set them.
  onListenGridChange(blocks);
  reqMapInfo(blocks);
}

void SlgMapCache::onListenGridChange(const std::vector<int>& blocks) {
  const std::set<int> before = std::exchange(listened_, {blocks.begin(), blocks.end()});
  for (const int block : before) {
    if (listened_.contains(block)) continue;
    mines_.erase(block);
    monsters_.erase(block);
    collects_.erase(block);
    castles_.erase(block);
    caves_.erase(block);
  }
  const auto isOutside = [this](const auto& entry) {
    return !listened_.contains(converGridKeyToBigGrid(entry.first));
  };
  // Goes first, as the next line asks covered_ which anchors are left. An object goes by the block
  // of its anchor, even where some of its tiles reach into a block that stays.
  std::erase_if(covered_, isOutside);
  std::erase_if(anchors_, [this](const auto& entry) { return !covered_.contains(entry.second); });
}

// --- what stands there ---

const MineInfo* SlgMapCache::getWorldMineData(int pos) const { return findIn(mines_, pos); }
const MonsterInfo* SlgMapCache::getWorldMonsterData(int pos) const { return findIn(monsters_, pos); }
const CollectInfo* SlgMapCache::getWorldColoectData(int pos) const { return findIn(collects_, pos); }
const CastleInfo* SlgMapCache::getWorldCastleData(int pos) const { return findIn(castles_, pos); }
const CaveInfo* SlgMapCache::getWorldCaveData(int pos) const { return findIn(caves_, pos); }

const LineInfo* SlgMapCache::getWorldLineData(std::int64_t id) const {
  const auto found = lines_.find(id);
  return found == lines_.end() ? nullptr : &found->second;
}

int SlgMapCache::checkActorBlock(int pos) const {
  const auto found = anchors_.find(pos);
  return found == anchors_.end() ? 0 : found->second;
}

const std::vector<int>& SlgMapCache::getActorBlockList(int anchor) const {
  static const std::vector<int> none;
  const auto found = covered_.find(anchor);
  return found == covered_.end() ? none : found->second;
}

/// The answer to `Cmd::world_blocks` and each push have their own lists of these; what goes, goes first.
void SlgMapCache::applyObjects(const Value& message) {
  remove(monsters_, message["bat_del_monster"]);
  remove(monsters_, message["del_monster"]);
  remove(collects_, message["del_collect"]);
  remove(castles_, message["del_castle"]);
  remove(mines_, message["del_mine"]);
  for (const char* list : {"bat_del_line", "del_line"}) {
    for (const Value& line : message[list].items()) lines_.erase(line.toInt());
  }

  for (const Value& record : message["mine_info"].items()) put(mines_, readMineInfo(record));
  for (const Value& record : message["monster_info"].items()) put(monsters_, readMonsterInfo(record));
  for (const Value& record : message["collect_info"].items()) put(collects_, readCollectInfo(record));
  for (const Value& record : message["castle_info"].items()) put(castles_, readCastleInfo(record));
  // No list above removes caves; they go when their block is no longer listened to.
  for (const Value& record : message["fairy_land_info"].items()) put(caves_, readCaveInfo(record));
  for (const Value& record : message["line_info"].items()) {
    const LineInfo line = readLineInfo(record);
    lines_[line.id] = line;
  }
}

/// A late answer still speaks of blocks that have been left. Nobody would tell when that changes.
template <class Info>
void SlgMapCache::put(SlgBlocks<Info>& kind, const Info& info) {
  const int block = converGridKeyToBigGrid(info.pos);
  if (!listened_.contains(block)) return;
  // Chosen at compile time: just the kinds whose records have an objSize enter the tables of
  // covered tiles.
  if constexpr (requires { info.objSize; }) cover(info.pos, info.objSize);
  kind[block][info.pos] = info;
}

template <class Info>
void SlgMapCache::remove(SlgBlocks<Info>& kind, const Value& tiles) {
  for (const Value& tile : tiles.items()) {
    const int pos = tile.toInt<int>();
    const auto block = kind.find(converGridKeyToBigGrid(pos));
    // covered_ is keyed by tile alone, not by kind. Where this kind held nothing on the tile,
    // uncover() must not run, or it could take away the tiles of an object of another kind.
    if (block == kind.end() || block->second.erase(pos) == 0) continue;
    if constexpr (requires(Info info) { info.objSize; }) uncover(pos);
  }
}

void SlgMapCache::cover(int anchor, int size) {
  // An object may be sent again with another size; its old tiles go first, so that none of them
  // stays behind.
  uncover(anchor);
  if (size <= 1) return;
  const SlgGrid corner = convertKeyToGrid(anchor);
  std::vector<int>& tiles = covered_[anchor];
  // The anchor is the corner with the greatest x and y. Size 3 at (10, 10) covers 8 to 10 on both
  // axes, nine tiles with the anchor itself among them.
  for (int x = corner.x - size + 1; x <= corner.x; ++x) {
    for (int y = corner.y - size + 1; y <= corner.y; ++y) {
      tiles.push_back(convetGridToKey(x, y));
      anchors_[tiles.back()] = anchor;
    }
  }
}

void SlgMapCache::uncover(int anchor) {
  const auto found = covered_.find(anchor);
  if (found == covered_.end()) return;
  for (const int tile : found->second) anchors_.erase(tile);
  covered_.erase(found);
}

void SlgMapCache::hurtCave(const Value& message) {
  const int pos = message["pos"].toInt<int>();
  const std::int64_t lost = message["value"].toInt();
  const CaveInfo* cave = getWorldCaveData(pos);
  if (!cave) return;
  // oldValue is read before the subtraction below. The full loss is told even where less was left:
  // with 50 left and 80 lost, change is -80 while the record stops at 0.
  Game->notify(GlobalEvent::SLG_CAVE_HP_CHANGE,
               Value::record({{"pos", pos}, {"oldValue", cave->left_hp}, {"change", -lost}}));
  CaveInfo& hurt = caves_[converGridKeyToBigGrid(pos)][pos];
  hurt.left_hp = std::max<std::int64_t>(hurt.left_hp - lost, 0);
}

// --- help lines ---

int SlgMapCache::getHelpDesPos(int castle) const {
  const auto found = helped_.find(castle);
  return found == helped_.end() ? 0 : found->second;
}

int SlgMapCache::getSelfPlayerHelpPos() const { return getHelpDesPos(Game->slgCom->getSelfPos()); }

int SlgMapCache::getHelpersCount(int castle) const {
  const auto found = helpers_.find(castle);
  return found == helpers_.end() ? 0 : static_cast<int>(found->second.size());
}

void SlgMapCache::addHelpLine(const Value& line) {
  const int helper = line["start_pos"].toInt<int>();
  const int helped = line["end_pos"].toInt<int>();
  helped_[helper] = helped;
  helpers_[helped].insert(helper);
}

void SlgMapCache::removeHelpLine(const Value& line) {
  const int helper = line["start_pos"].toInt<int>();
  helped_.erase(helper);
  const auto found = helpers_.find(line["end_pos"].toInt<int>());
  // The emptied set may stay: getHelpersCount gives 0 for it, as for a castle without an entry.
  if (found != helpers_.end()) found->second.erase(helper);
}

/// When the player himself helps, every castle of the league looks different.
void SlgMapCache::announceHelpLine(const Value& line) const {
  if (line["start_pos"].toInt<int>() == Game->slgCom->getSelfPos()) {
    return Game->notify(GlobalEvent::SLG_UPDATA_ALL_CASTLE);
  }
  Game->notify(GlobalEvent::SLG_UPDATE_CASTLE, line["start_pos"]);
  Game->notify(GlobalEvent::SLG_UPDATE_CASTLE, line["end_pos"]);
}

void SlgMapCache::onLeagueChange() {
  if (Game->playerDB->getLeagueID() == 0) {
    helped_.clear();
    helpers_.clear();
    Game->notify(GlobalEvent::SLG_DEL_ALL_LEAGUE_HELP);
  } else {
    // The old lines stay until the help_lines handler replaces them.
    reqLeagueHelpPosData();
  }
  Game->notify(GlobalEvent::SLG_UPDATA_ALL_CASTLE);
}
