#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "types/AttendantData.h"
#include "types/DeployType.h"
#include "types/LineupPlaces.h"

/// A lineup; its talismans are known by their ids.
struct DeployList : LineupPlaces {
  int m_type = 0;           // an `E_DEPLOY_TYPE`, or the troop
  std::int64_t power = 0;   // as the server has worked it out, and so are the next two
  std::int64_t uphand = 0;  // the initiative
  engine::Value attr;
};

/// Companions of each race, an `E_ATTENDANT_RACE`. The first entry isn't 0 when no race resonates.
using RaceCounts = std::array<int, 5>;

/// What companions of one race do together.
struct HaloData {
  int num = 0;  // of companions that it takes
  std::string title;
  std::string desc;
};

/// The lineups of the player, as the server has sent them, and the rules that all lineups share. Places are
/// counted from 1.
class DeployDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- lineups; an empty one where the server has sent none ---
  const DeployList& getDeployListByType(int type) const { return find({false, type}); }
  /// Of a troop on the world map.
  const DeployList& getDeploySLGList(int troop) const { return find({true, troop}); }
  bool checkIsInDeploy(int companion, int type = E_DEPLOY_TYPE::ATTENDANT) const;
  bool checkTalismanIsInDeploy(std::int64_t talisman, int type = E_DEPLOY_TYPE::ATTENDANT) const;

  /// Names a lineup among all others.
  struct Key {
    bool isTroop = false;
    int type = 0;
    auto operator<=>(const Key&) const = default;
  };
  /// The record itself, for the screen that edits it; a new one that isn't kept here where there is none.
  std::shared_ptr<DeployList> share(const Key& key) const;
  /// The server has accepted these places.
  void replace(const Key& key, const std::vector<int>& companions,
               const std::vector<std::int64_t>& talismans);
  /// The player has it no more.
  void forgetTalisman(std::int64_t talisman);

  // --- which places are open; the ghost tower has its own rule ---
  bool checkThisPosOpen(int position) const;
  int getOpenPosNum() const;
  static std::string getSlgPosOpenCondStr(int position);
  bool checkThisTalismanPosOpen(int slot = 1) const;
  std::string getTalismanConditionStr(int slot = 1) const;

  // --- races that resonate ---
  static RaceCounts getHaloList(const std::vector<int>& companions);
  static std::string getHaloIcon(int race, int count);
  static std::string getHaloTitleStr(int race);
  /// In the first monster tower they are stronger.
  static std::vector<HaloData> getHaloDataList(int race, const DeployParams& params = {});

  // --- power ---
  static std::int64_t getAttendBaseDeloyPower(const AttendantData& companion);
  static std::int64_t getPowerByAttrLst(const std::vector<std::vector<Triple>>& lists);

  // --- until the logout ---
  void setSkipList(int battle, bool skips) { skips_[battle] = skips; }
  bool getIsSkip(int battle) const;
  /// Soldiers that the main lineup carries.
  void setNormalDupSoldierNum(std::int64_t count) { soldiers_ = count; }
  std::int64_t getNormalDupSoldierNum() const { return soldiers_; }

 private:
  const DeployList& find(const Key& key) const;
  void initDeployList(const engine::Value& data);
  /// Others have marks that follow from the lineups.
  static void tellOthers(const Key& key);

  std::map<Key, std::shared_ptr<DeployList>> lineups_;
  std::map<int, bool> skips_;
  std::int64_t soldiers_ = 0;
};
