#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "rules/LineupPower.h"
#include "types/AttendantData.h"
#include "types/TalismanData.h"
#include "ui/deploy/BattleKind.h"
#include "ui/deploy/DeployDB.h"

struct LeagueHelpData;

namespace E_DEPLOY_ATT_FILTER {
enum Type {
  ALL = 0,
  ATK = 1,
  MATK = 2,
  DEFENSE = 3,
  CONTROL = 4,
  ASSIST = 5,  // those that others lend
};
}  // namespace E_DEPLOY_ATT_FILTER

/// The lineup that the player is editing, with all that he can choose from. Others see the changes at once;
/// those that he hasn't saved are undone in the end. Positions and slots are counted from 1, and 0 stands for
/// none. A talisman is known by its id, or by its type where it has no id.
class DelegateDeploy {
 public:
  explicit DelegateDeploy(const DeployParams& params);
  ~DelegateDeploy();
  DelegateDeploy(const DelegateDeploy&) = delete;
  DelegateDeploy& operator=(const DelegateDeploy&) = delete;

  const BattleKind& kind() const { return kind_; }
  const LineupRules& rules() const { return *rules_; }

  // --- whom and what the player can choose from ---
  /// Asks for it anew. Whom others don't lend any more leaves the lineup.
  void initList();
  /// Filters are `E_DEPLOY_ATT_FILTER`, and kinds of talismans, 0 for all.
  std::vector<LeagueHelpData> getAttendantListByType(int filter) const;
  std::vector<TalismanData> getTalismanByType(int filter) const;
  /// The record of somebody in the lineup; null for nobody.
  AttendantPtr getAttendantDataById(int companion) const;
  /// One that the player doesn't have counts as the best that its type can become.
  TalismanData getTalismanDataById(std::int64_t talisman) const;
  static std::int64_t keyOf(const TalismanData& talisman) {
    return talisman.id != 0 ? talisman.id : talisman.tid;
  }

  // --- companions in the lineup ---
  const std::array<int, 5>& getDeployAttendantList() const { return lineup_->pos; }
  /// Without those that others lend; the rest close up.
  std::vector<int> getMyDeployList() const;
  /// Those that others lend, as the server reads them.
  engine::Value::List getHelpDeployList() const;
  int getDeployedAttLen() const;
  /// The position of just this one, be it the player's own or lent; 0 when it isn't in the lineup.
  int checkIsSelect(const LeagueHelpData& candidate) const;
  bool checkHastAttInDeploy(int companion) const;
  /// Who lends it; 0 when it is the player's own.
  std::int64_t checkDeloyAttIsHelp(int companion) const;
  /// The first free position that is open.
  int getFreePosition() const;

  /// Why the candidate can't be put into the first free position, or in the place of who stands at one: a key
  /// of the language file; null when he can.
  const char* findObstacle(const LeagueHelpData& candidate) const;
  const char* findObstacle(const LeagueHelpData& candidate, int position) const;
  void setAttendantDeploy(const LeagueHelpData& candidate, int position);
  void swapAttendants(int position, int other);
  /// The others close up.
  void onCancelSelectDeploy(int companion);

  // --- talismans in the lineup ---
  const std::array<std::int64_t, 3>& getDeployTalismanList() const { return lineup_->talisman_list; }
  bool checkIsSelectTalisman(std::int64_t talisman) const;
  bool checkThisTalismanPosIsOccupy(int slot) const;
  void setTalismanDeploy(std::int64_t talisman, int slot);
  void onCancelTalismanSelect(std::int64_t talisman);

  /// The strongest companions and talismans that there are, in all places that are open.
  void onBtnMaxClicked();

  // --- what the player could still do ---
  bool checkDeployAttendantRed() const;
  bool checkDeployTalismanRed() const;
  bool checkAssisRed() const;

  // --- soldiers, without whom the lineup is weak ---
  std::int64_t getSoldierNum() const { return soldiers_; }
  std::int64_t calcSoldierTotalNeed() const;
  bool isSoldierEnough() const { return calcSoldierTotalNeed() <= soldiers_; }
  /// Takes as many as are missing, and gives how many; 0, and a way to more, when the city has too few.
  std::int64_t addSoldier();

  // --- whether the fight is skipped: as the last time ---
  bool isDefaultSkip() const;
  void setSkip(bool skips) const;

  // --- attributes and power (DelegateDeployAttrs.cpp) ---
  /// HP, attack, defence and magic defence of all together.
  FightAttrs getTotalDeployAttrList() const;
  std::int64_t getDeployPower() const;
  /// That of the lineup as it was before he began to edit it.
  std::int64_t getStoredPower() const { return storedPower_; }
  std::int64_t getUpperhandValue() const;
  /// How they have changed since the last time.
  FightAttrs takeAttrChanges();
  RaceCounts getHaloList() const { return DeployDB::getHaloList(getMyDeployList()); }

 private:
  /// They hold for the length of a call.
  std::vector<LineupParts::Member> getMembers() const;
  LineupPower calcPower() const;

  bool isHelpUsedUp(const LeagueHelpData& candidate) const;
  bool isSecondHelp(const LeagueHelpData& candidate, int position) const;
  void put(int companion, int position);
  void limitSoldiers();
  std::string getSkipKey() const;

  const DeployParams params_;
  const BattleKind& kind_;
  const std::unique_ptr<LineupRules> rules_;
  std::map<int, AttendantPtr> companions_;
  std::vector<AttendantPtr> order_;  // of the companions in lists
  std::vector<TalismanData> talismans_;
  std::shared_ptr<DeployList> lineup_;
  const DeployList stored_;              // as the server knows it
  std::map<int, std::int64_t> assists_;  // who lends a companion of the lineup
  std::int64_t soldiers_ = 0;
  FightAttrs lastAttrs_;
  std::int64_t storedPower_ = 0;
};
