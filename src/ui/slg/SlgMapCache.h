#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/slg/WorldRecords.h"

/// Records of one kind: by block, and there by tile.
template <class Info>
using SlgBlocks = std::map<int, std::map<int, Info>>;

/// What the client knows of the world map: all that stands on the blocks that it has asked for, and who helps
/// whom. The server tells of every change there. Screens hear of each message by its command, and find the
/// records here; a pointer holds for the length of a call.
class SlgMapCache : public BaseCom {
 public:
  SlgMapCache();
  void clear() override;

  // --- which blocks ---
  /// From now on these, by the keys of their first tiles; with none the server falls silent.
  void reqMapInfo(const std::vector<int>& blocks, Done done = {});
  /// Asks for those around the player's castle, before there is a screen that knows better.
  void preReqMapInfo();
  /// Forgets what lies outside these blocks.
  void onListenGridChange(const std::vector<int>& blocks);
  const std::set<int>& getListenGrid() const { return listened_; }
  /// Forgets everything but the help lines.
  void clearData();

  // --- what stands on a tile; null for nothing. Large objects are found by the tile that names them ---
  const MineInfo* getWorldMineData(int pos) const;
  const MonsterInfo* getWorldMonsterData(int pos) const;
  const CollectInfo* getWorldColoectData(int pos) const;
  const CastleInfo* getWorldCastleData(int pos) const;
  const CaveInfo* getWorldCaveData(int pos) const;
  /// Whom a march meets there.
  const MonsterInfo* getAttackPosData(int pos) const { return getWorldMonsterData(pos); }
  const SlgBlocks<CastleInfo>& getAllWorldCastleData() const { return castles_; }
  const SlgBlocks<CaveInfo>& getAllCaveData() const { return caves_; }

  /// The tile that names the large object which covers this one; 0 for none.
  int checkActorBlock(int pos) const;
  /// All tiles of a large object, by the one that names it; none for a small one.
  const std::vector<int>& getActorBlockList(int anchor) const;

  // --- marches, on the whole map ---
  const std::map<std::int64_t, LineInfo>& getAllWorldLineData() const { return lines_; }
  const LineInfo* getWorldLineData(std::int64_t id) const;

  // --- castles that help each other, by their tiles ---
  void reqLeagueHelpPosData() { request(Cmd::help_lines, {0}); }
  /// From those that help to those that are helped.
  const std::map<int, int>& getAllHelpPosData() const { return helped_; }
  /// Whom this castle helps; 0 for nobody.
  int getHelpDesPos(int castle) const;
  int getSelfPlayerHelpPos() const;
  int getHelpersCount(int castle) const;

 private:
  void applyObjects(const engine::Value& message);
  void hurtCave(const engine::Value& message);
  template <class Info>
  void put(SlgBlocks<Info>& kind, const Info& info);
  template <class Info>
  void remove(SlgBlocks<Info>& kind, const engine::Value& tiles);
  void cover(int anchor, int size);
  void uncover(int anchor);

  void addHelpLine(const engine::Value& line);
  void removeHelpLine(const engine::Value& line);
  void announceHelpLine(const engine::Value& line) const;
  void onLeagueChange();

  std::set<int> listened_;
  SlgBlocks<MineInfo> mines_;
  SlgBlocks<MonsterInfo> monsters_;
  SlgBlocks<CollectInfo> collects_;
  SlgBlocks<CastleInfo> castles_;
  SlgBlocks<CaveInfo> caves_;
  std::map<std::int64_t, LineInfo> lines_;
  std::map<int, int> anchors_;               // of large objects, by each tile that they cover
  std::map<int, std::vector<int>> covered_;  // the tiles of an anchor
  std::map<int, int> helped_;
  std::map<int, std::set<int>> helpers_;  // the same, by those that are helped
};
