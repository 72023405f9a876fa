#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/EquipData.h"

namespace engine {
class Node;
}

/// Equipment: requests, what refining takes, and screens. Positions are those of lineups, from 1 to 5.
class EquipCom : public BaseCom {
 public:
  EquipCom();

  // --- requests; pushes tell what has changed ---
  void reqEquipInfo() { request(Cmd::equip_list, {0}); }
  void reqEquipDeployInfo() { request(Cmd::equip_queue, {0}); }
  /// Puts pieces of the bag on.
  void reqWear(int position, const std::vector<std::int64_t>& ids);
  /// Takes off pieces, named by their `tid`.
  void reqOff(int position, const std::vector<int>& tids);
  /// Refines what is worn: each `tid` stands there once for every level.
  void reqRefine(int position, const std::vector<int>& tids);
  /// Refines a piece of the bag.
  void reqRefineOne(std::int64_t id) { request(Cmd::equip_refine_one, {id}); }
  /// Makes a divine piece, or raises the one that is worn; `current` is 0 when there is none.
  void reqUpstep(int position, int current, int target) {
    request(Cmd::equip_upstep, {position, current, target});
  }
  void reqDecompose(const std::vector<std::int64_t>& ids);

  // --- refining ---
  struct RefinePlan {
    std::vector<int> tids;     // what the player can pay for, the cheapest levels first
    std::vector<Triple> cost;  // of all levels
  };
  /// So many levels for each piece that is worn at a position, as far as the blacksmith allows.
  static RefinePlan calcRefineCostByIdx(int position, int levels);
  struct RefineLimit {
    bool canRefine = false;
    bool isAtTop = false;  // nobody can refine it further
    std::string tip = {};  // why not
  };
  static RefineLimit checkAndGetDHLimitTips(int level);
  /// For the piece with the lowest level.
  static RefineLimit checkLstAndGetDHLimitTips(const EquipSet& worn);
  static std::string getPosName(int slot);

  // --- screens ---
  /// What the positions wear, as a page of another screen: the player's own things, or those of somebody
  /// else, by position, which he can only look at.
  void openCCEquipDeployUI(engine::Node& page, int position = 1,
                           const std::optional<std::map<int, EquipSet>>& others = {});
  /// The bag of equipment, as a page of the bag.
  void openEquipToolUI(engine::Node& page);
  /// Position 0 is for what nobody wears. Read-only it has no buttons.
  void openEquipDetailUI(const EquipData& piece, int position = 0, bool isReadOnly = true);
  /// Chooses a piece for a slot.
  void openEquipUseUI(int position, int slot);
  void openEquipRefineAllUI(int position);
  void openEquipRefineUI(const EquipData& piece, int position = 0);
  void openEquipGodUpgradePnl(int position);
  /// Takes pieces apart, but warns of those that some position could use.
  void openEquipDescomposeUI(const std::vector<EquipData>& pieces);
  void openEquipDescomposeTipsUI(const std::vector<EquipData>& pieces);

 private:
  void onTakenOff(const Reply& reply);
};
