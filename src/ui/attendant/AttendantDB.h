#pragma once

#include <map>
#include <set>
#include <vector>

#include "Module.h"
#include "types/AttendantData.h"

namespace engine {
class Value;
}

/// The companions that the player has, and the skins that they can wear. Beside it stand the rules that read these
/// records: how companions look (`AttendantLook.h`), grow (`AttendantGrowth.h`, `AttendantAttrs.h`, `Pellets.h`),
/// are listed (`AttendantLists.h`) and ask for the player (`AttendantRed.h`).
class AttendantDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- records; never null ---
  /// As the server describes a companion, be it the player's or another's.
  static AttendantPtr parseAttendantData(const engine::Value& item);
  /// Of a companion that the player doesn't have, as the tables say: on level 1, without breakthroughs.
  AttendantPtr getAttendantDataByTid(int tid) const;
  /// The player's companion, or one as players get it.
  AttendantPtr getAttendantWithBaseInfoIfNotGot(int tid) const;
  static AttendantPtr getAttendantInitDataByTid(int tid, int level, int star, int breach);

  // --- the player's companions ---
  bool isHaveAttendant(int tid) const { return companions_.contains(tid); }
  int getAttendantNum() const { return static_cast<int>(roster_.size()); }
  /// The strongest first.
  const std::vector<AttendantPtr>& getAttendantsList() const { return roster_; }

  // --- spirit, which comes back by itself ---
  struct Spirit {
    int points = 0;
    double left = 0;  // seconds to the next point, 0 when it is full
  };
  static Spirit spiritOf(const AttendantData& companion);

  // --- skins ---
  /// The one that comes with the companion first.
  static std::vector<int> getSkinList(int tid);
  bool isOwnThisSkin(int tid, int skin) const;
  static bool isDefaultSkin(int skin);

  // --- whether the next level-up takes as many levels as it can, which a guide asks for ---
  void setBatchUpgrade(bool isBatch) { isBatchUpgrade_ = isBatch; }
  bool getBatchUpgrade() const { return isBatchUpgrade_; }
  void clearBatchUpgrade() { isBatchUpgrade_ = false; }

 private:
  void readRoster(const engine::Value& data);
  void readSkins(const engine::Value& data);
  void readPellet(const engine::Value& data);
  void readSpirit(const engine::Value& data);
  void readExperience(const engine::Value& data);
  /// Puts a changed copy in the place of the player's companion; does nothing when he has none.
  template <class Change>
  void change(int tid, Change change);
  void sortRoster();

  std::map<int, AttendantPtr> companions_;
  std::vector<AttendantPtr> roster_;
  std::set<int> skins_;
  bool isBatchUpgrade_ = false;
};
