#pragma once

#include <cstdint>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/deploy/DeployDB.h"

/// The lineups: requests and screens. Whatever is fought, its feature opens the lineup screen, which starts
/// the battle; `BattleKind.h` tells how the kinds of battle differ.
class DeployCom : public BaseCom {
 public:
  DeployCom();

  // --- the callbacks of these also hear of a refusal ---
  /// The lineup of a kind, an `E_DEPLOY_TYPE`.
  void reqDeployTroopsData(int kind = E_DEPLOY_TYPE::ATTENDANT, Done done = {}) {
    request(Cmd::lineup, {0, kind}, std::move(done));
  }
  /// A troop on the world map, counted from 1.
  void reqSLGDeployTroopsData(int troop, Done done = {}) {
    request(Cmd::lineup, {1, troop}, std::move(done));
  }
  /// Fills the troop with soldiers.
  void reqSLGAddSoldiers(int troop, Done done = {}) { request(Cmd::fill_soldiers, {troop}, std::move(done)); }
  /// Two places of troops change what they hold.
  void reqSlgChangeAttendantPos(int from, int to, int fromPosition, int toPosition, Done done = {}) {
    request(Cmd::move_between_troops, {from, fromPosition, to, toPosition}, std::move(done));
  }
  void reqSlgChangeTalismanPos(int from, int to, int slot, Done done = {});
  void reqNormalDupSoliderNum(Done done = {}) { request(Cmd::lineup_soldiers, {0}, std::move(done)); }

  // --- saving; the callback only hears of success ---
  void reqToDeployTroops(int kind, const std::vector<int>& companions,
                         const std::vector<std::int64_t>& talismans, Done saved = {}) {
    save({false, kind}, companions, talismans, std::move(saved));
  }
  void reqToDeploySLGTroops(int troop, const std::vector<int>& companions,
                            const std::vector<std::int64_t>& talismans, Done saved = {}) {
    save({true, troop}, companions, talismans, std::move(saved));
  }

  // --- screens ---
  static int getDeployTypeByBattleType(int battle, const DeployParams& params);
  /// Where the player sets his lineup and starts the battle.
  void openDeployUI(DeployParams params);
  /// Whom he will meet there.
  void openSpyUI(const DeployParams& params);
  /// What so many companions of a race do together.
  void openHaloUI(int race, int count, const DeployParams& params = {});
  /// Which companion he lends to his league.
  void openDispathAttendUI();

 private:
  void showDeployUI(const DeployParams& params);
  void showSpyUI(const DeployParams& params);
  void save(const DeployDB::Key& key, const std::vector<int>& companions,
            const std::vector<std::int64_t>& talismans, Done saved);
};
