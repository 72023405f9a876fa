#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "types/AttendantData.h"
#include "types/GhostDupType.h"
#include "types/LineupPlaces.h"
#include "types/TalismanData.h"

/// Who waits on a floor of the ghost tower.
struct GhostMonster {
  std::string name;
  std::string spine_ani;  // the path of its skeleton
};

/// What the next realm opens: floors up to this one, from a rank on.
struct GhostFloorBand {
  int last = 0;
  int dh = 0;
};

/// How far a run has come, and what lies behind the last floor if it has reached that.
struct GhostSettlement {
  int floor = 0;
  std::optional<GhostFloorBand> next;
};

/// The league's ghost tower: the run as the server last told it, whom it lends to the player, and what the
/// floors open. They count from 1.
class GhostDupDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- the run ---
  /// 0 while there is none.
  int getOriGhostDupID() const { return run_.floor; }
  int getCurGhostDupID() const { return std::max(run_.floor, 1); }
  int getCurGhostState() const { return run_.state; }  // an `E_GHOST_DUP_STATE`
  int getReviveTimes() const { return run_.revivals; }
  /// The last floor that is open to the player; 0 for none.
  int calculateNowOpenedMaxDupId() const;
  GhostMonster getCurMonsterData() const;

  /// What there is to say when it ends here.
  GhostSettlement getSettlement() const;

  // --- the best floor ever, and what it has brought ---
  int getMaxPassDupID() const { return run_.best; }
  bool checkFirstPassAwardGot(int floor) const { return run_.taken.contains(floor); }
  bool checkHaveCanGetFirstPassAward() const;
  static std::vector<int> getFirstPassCanGetList();
  /// Whether the player has come so far that he need not watch this floor's fight.
  bool checkThisDupCanShip(int floor) const;
  std::int64_t getRedNum() const;

  // --- whom it lends, and who of them stands in the lineup ---
  const std::vector<AttendantPtr>& getAttendantList() const { return companions_; }
  const std::vector<TalismanData>& getTalismanList() const { return talismans_; }
  std::array<int, 5> getCurDeployAttendantQueue() const { return run_.queue.pos; }
  /// By their types: these talismans have no ids.
  std::array<std::int64_t, 3> getCurDeployTalismanQueue() const { return run_.queue.talisman_list; }

  // --- the floors from which places of the lineup are open ---
  static int getDeployAttendantOpenId(int position);
  static int getDeployTalismanOpenId(int slot);
  /// Nothing when races never resonate there.
  static std::optional<int> getDeployHaloOpenId();

  /// The player as he climbs, with a lantern.
  static std::string getRoleSpinePath();

 private:
  std::optional<GhostFloorBand> getNextOpenMaxPassIdAndNeedDh() const;

  struct Run {
    int floor = 0;
    int state = E_GHOST_DUP_STATE::NORMAL;
    LineupPlaces queue;
    int last = 0;  // that it may reach; 0 when his rank decides
    int revivals = 0;
    int best = 0;
    std::set<int> taken;  // floors whose first award he has
  };
  Run run_;
  std::vector<AttendantPtr> companions_;
  std::vector<TalismanData> talismans_;
};
