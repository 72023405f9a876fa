#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <vector>

#include "Module.h"
#include "types/AttendantData.h"
#include "ui/attendant/RecommendedLineups.h"

namespace engine {
class Value;
}

/// The companions that the player has, and the skins that they can wear. Beside it stand the rules that read
/// the records: how companions look (`AttendantLook.h`), grow (`AttendantGrowth.h`, `AttendantAttrs.h`,
/// `Pellets.h`), are listed (`AttendantLists.h`) and what waits with them for the player (`AttendantRed.h`).
class AttendantDB : public Module, public RecommendedLineups {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- the player's companions ---
  bool isHaveAttendant(int tid) const { return companions_.contains(tid); }
  int getAttendantNum() const { return static_cast<int>(roster_.size()); }
  /// The strongest first.
  const std::vector<AttendantPtr>& getAttendantsList() const { return roster_; }

  // --- any companion; never null ---
  /// One that the player doesn't have is on level 1, without breakthroughs.
  AttendantPtr getAttendantDataByTid(int tid) const;
  /// One that the player doesn't have is as players get it.
  AttendantPtr getAttendantWithBaseInfoIfNotGot(int tid) const;

  // --- sums over the player's companions ---
  std::int64_t calAttTotalLevel() const;
  std::int64_t calAttTotalStar() const;
  /// How many have this breakthrough or level, or a higher one.
  int calAttBreakCount(int breach) const;
  int calAttLevelCount(int level) const;

  // --- skins ---
  /// The one that comes with the companion first.
  static std::vector<int> getSkinList(int tid);
  bool isOwnThisSkin(int tid, int skin) const;
  /// Whether any companion comes with it.
  static bool isDefaultSkin(int skin);

  // --- whether the next level-up takes as many levels as it can, which guides ask for ---
  void setBatchUpgrade(bool isBatch) { isBatchUpgrade_ = isBatch; }
  bool getBatchUpgrade() const { return isBatchUpgrade_; }
  void clearBatchUpgrade() { isBatchUpgrade_ = false; }

 private:
  void readRoster(const engine::Value& data);
  void readPellet(const engine::Value& reply);
  void readSpirit(const engine::Value& data);
  void readExperience(const engine::Value& entry);
  /// Puts a changed copy in the place of the player's companion. Does nothing when he hasn't got it.
  template <class Change>
  void change(int tid, Change change);
  void sortRoster();

  std::map<int, AttendantPtr> companions_;
  std::vector<AttendantPtr> roster_;
  std::set<int> skins_;
  bool isBatchUpgrade_ = false;
};
