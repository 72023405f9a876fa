#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "Module.h"
#include "config/EquipmentConfig.h"
#include "engine/core/Value.h"
#include "types/EquipData.h"

/// What the player could do for the equipment of a position.
struct EquipRedDot {
  bool equip = false;   // wear something better
  bool refine = false;  // refine a piece
  bool god = false;     // make a divine piece, or raise one

  bool any() const { return equip || refine || god; }
};

/// The equipment that the player has: what he wears and the bag of all other pieces. It is worn by the
/// positions of lineups, from 1 to 5, so that it serves whoever stands there.
class EquipDB : public Module {
 public:
  EquipDB();
  void clear() override;
  void onProtocol(int command, const engine::Value& data);
  /// The server has taken off these pieces, named by their `tid`.
  void handleEquipOff(int position, const std::vector<int>& tids);

  // --- the bag, the best first ---
  const std::vector<EquipData>& getEquipLst() const { return equipList_; }
  /// Null when it has gone.
  const EquipData* getEquipById(std::int64_t id) const;
  int getEquipCnt() const { return static_cast<int>(equipList_.size()); }
  int getSlotCnt() const { return slotCnt_; }
  static int getSlotMax() { return 300; }
  int getSlotEmptyCnt() const;
  /// The items that make it larger.
  static std::vector<int> getToolBuyItemId();
  /// Whether the player can make it larger now.
  bool canAddSlots() const;

  /// The pieces that a position should wear instead of its own, at most one for each slot.
  std::vector<std::int64_t> findBetterEquip(int position) const;

  // --- what is worn ---
  /// Empty for a position that there isn't.
  const EquipSet& getDeployEquipListByIdx(int position) const;
  /// Whether the player has a piece, worn or not.
  bool hasAny() const;
  /// Sums over all positions, of one quality or of all.
  struct Total {
    std::int64_t lv = 0;
    std::int64_t step = 0;
  };
  Total getAllEquitedEquipTotalLv(std::optional<int> color = {}) const;
  /// The highest level that the blacksmith can refine to now.
  int getCurrEquipLevelLimit() const { return equip_max_lv_; }
  /// The best set that there is, which nobody needs to own.
  static EquipSet getSuperGodEquip();

  // --- pieces ---
  /// Adds what follows from the tables.
  static EquipData fixEquipData(EquipData piece);
  /// What somebody wears at a position, from a list of the server's.
  static EquipSet fixEquipLstData(const engine::Value& pieces);
  /// Whether the player should wear another piece in place of this one, which may be null. Pieces in the same
  /// slot are compared at the level of the one that is worn, or at a given one.
  static bool checkEquipBetter(const EquipData* worn, const EquipData& other, std::optional<int> level = {});
  /// What the next level costs; nothing after the last one.
  static std::vector<Triple> getRefineCost(int slot, int level);
  /// The step of the divine piece that should take the place of this one, which may be null; `otherwise`
  /// where the table names none.
  static int getGodTarget(const EquipData* worn, int otherwise = 0);
  /// Whether the player has the material for it.
  static bool isGodReady(const EquipData* worn, int slot, int otherwise = 0);
  /// What the player gets back for pieces that he has taken apart.
  static std::vector<Triple> calcEquipLstDecomposeAward(const std::vector<EquipData>& pieces);

  // --- what waits for the player ---
  EquipRedDot getDeployRedDot(int position) const;
  /// Whether anything waits at a position that is open.
  bool calcEquipAllRed() const;
  /// Whether the bag is full or can be made larger.
  bool checkEquipToolRedDot() const;

 private:
  /// Each is worked out when somebody asks, and kept until something that it depends on has changed.
  struct KnownRedDot {
    std::optional<bool> equip;
    std::optional<bool> refine;
    std::optional<bool> god;
  };
  void readBag(const engine::Value& data);
  void readBagChange(const engine::Value& data);
  void sortBag();
  void readPosition(const engine::Value& queue);
  void onLimitChange();
  void onCurrencyChange(const engine::Value& change);

  void forget(std::optional<bool> KnownRedDot::*flag);
  bool hasBetterEquip(const EquipSet& worn) const;
  bool canRefine(const EquipSet& worn) const;
  static bool canMakeGod(const EquipSet& worn);

  static constexpr int kNotYetKnown = 999999;
  std::vector<EquipData> equipList_;
  int slotCnt_ = kNotYetKnown;
  std::array<EquipSet, EquipmentConfigTable::MaxDeployPos> equipDeployList_;
  int equip_max_lv_ = 0;
  mutable std::array<KnownRedDot, EquipmentConfigTable::MaxDeployPos> equip_deploy_reddot_;
};
