#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "types/TalismanData.h"
#include "types/Triple.h"

/// The talismans that the player has. The server sends all of them once and then every change.
class TalismanDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);
  /// The teams on the world map have changed.
  void updateTalismanDeployStatusByDeployData();

  // --- any talisman ---
  /// As the server describes it.
  TalismanData parseTalismanData(const engine::Value& record) const;
  static TalismanData parseTalismanData(int tid, int level = 0, int star = 1);
  /// The best that a type can become.
  static TalismanData parseMaxTalismanDataByTid(int tid);
  /// Deployed ones first, then by quality, level and id from the highest.
  static void sortTalismanList(std::vector<TalismanData>& talismans);
  static std::string getPosName(int pos);
  static engine::Color getTalismanNameColor(int quality = 1);

  // --- what a type gives with a level and a star ---
  static const std::vector<Triple>& getBaseAttrListByLevel(int tid, int level);
  static const std::vector<Triple>& getExAttrList(int tid, int star);
  /// For the whole lineup, in ten-thousandths.
  static const std::vector<Triple>& getTalismanTotalAttrFacList(int tid, int star);
  static std::int64_t getTalismanPower(int tid, int star, int level);

  // --- those of the player ---
  const std::vector<TalismanData>& getTailsmanList() const { return talismans_; }
  /// Null when it has gone.
  const TalismanData* getTailsmanDataById(std::int64_t id) const;
  /// Null when he has none.
  const TalismanData* getFirstOpendTalisman() const;
  /// The first that can still rise, by stars or by levels; null when none can.
  const TalismanData* findGrowing(bool byStar) const;
  bool existTidTalisman(int tid) const;
  /// How many he has room for.
  int getMaxNum() const { return room_; }

  // --- the strongest ---
  /// Of a kind, in his or in another list; null when there is none.
  const TalismanData* calaMaxPowerTalisman(int pos) const { return calaMaxPowerTalisman(pos, talismans_); }
  static const TalismanData* calaMaxPowerTalisman(int pos, const std::vector<TalismanData>& talismans);
  /// One for each slot that is open.
  std::vector<TalismanData> getMaxTalisman() const;
  std::int64_t getMaxTalismanTotalStar() const;
  std::int64_t getMaxTalismanTotalLv() const;

  // --- stars ---
  static bool checkIsCanUpgradeStar(const TalismanData& talisman);
  /// What the next star takes: copies of the same talisman first, and items.
  static std::vector<TalismanMaterial> getMaterialList(const TalismanData& talisman);
  static Triple getUpstarCost(const TalismanData& talisman);
  static bool checkCanUseAsMaterial(const TalismanData& candidate, const TalismanMaterial& material);

  // --- what waits for the player ---
  static bool checkUpgradeRed(const TalismanData& talisman);
  bool checkUpgradeStarRed(const TalismanData& talisman) const;
  bool checkTalismanRed(const TalismanData& talisman) const;
  bool getTalismanRed() const;
  /// Whether there are chips enough for a talisman, of a kind or of any.
  bool checkHasTalismanCanCombine(std::optional<int> pos = {}) const;
  bool checkTalismanAllRed() const { return getTalismanRed() || checkHasTalismanCanCombine(); }

 private:
  void replaceAll(const engine::Value& data);
  void addNew(const engine::Value& data);
  void update(const engine::Value& data);

  std::vector<TalismanData> talismans_;  // as they have come
  std::set<std::int64_t> deployed_;
  std::set<int> known_;  // the types that he has ever had
  int room_ = 0;
};
