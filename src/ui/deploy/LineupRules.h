#pragma once

#include <memory>
#include <string>
#include <vector>

#include "types/AttendantData.h"
#include "types/DeployType.h"
#include "types/Triple.h"

struct DeployList;
struct TalismanData;

/// From whom a lineup is chosen, where they can stand, and what they are worth there. These are the usual
/// rules; kinds of battle with others have a class of their own.
class LineupRules {
 public:
  explicit LineupRules(const DeployParams& params) : params_(params) {}
  virtual ~LineupRules() = default;

  // --- what the player has for it ---
  virtual std::vector<AttendantPtr> getCompanions() const;
  virtual std::vector<TalismanData> getTalismans() const;
  /// The lineup as it is now.
  virtual std::shared_ptr<DeployList> getLineup() const;
  /// Companions that aren't allowed show all the same; a tap on them tells the reason.
  virtual bool isAllowed(int /*companion*/) const { return true; }
  virtual std::string getWarning() const { return {}; }
  /// The strongest first, for lineups that are filled by themselves.
  std::vector<int> rankCompanions() const;

  // --- open places, and what the others wait for ---
  virtual bool isPositionOpen(int position) const;
  virtual std::string getPositionCondition(int position) const;
  virtual bool isSlotOpen(int slot) const;
  virtual std::string getSlotCondition(int slot) const;
  virtual bool showsSlots() const;
  virtual bool showsHalo() const;

  // --- what counts besides ---
  /// By how much a companion's attributes are multiplied.
  virtual double getFactor(int /*companion*/) const { return 1; }
  /// The attributes of what is worn at a position.
  virtual std::vector<Triple> getEquipment(int position) const;
  /// The badge of a companion that does better here, a child of its card; empty for none.
  virtual std::string getBonusBadge(int /*companion*/) const { return {}; }

  /// Whether the fight can be skipped for a ticket.
  virtual bool canSkip() const { return false; }

 protected:
  const DeployParams params_;
};

/// Most daily dungeons favour some companions, and some let nobody else in from the second difficulty on.
class DailyRules : public LineupRules {
 public:
  using LineupRules::LineupRules;
  std::vector<AttendantPtr> getCompanions() const override;
  bool isAllowed(int companion) const override;
  std::string getWarning() const override;
  double getFactor(int companion) const override;
  std::string getBonusBadge(int companion) const override;

 private:
  bool isRestricted() const;
  bool isFavoured(int companion) const;
};

/// Each season of the ladder favours some companions.
class LadderRules : public LineupRules {
 public:
  using LineupRules::LineupRules;
  double getFactor(int companion) const override;
  std::string getBonusBadge(int companion) const override;
};

/// Companions and talismans serve in one troop at a time.
class TroopRules : public LineupRules {
 public:
  using LineupRules::LineupRules;
  std::vector<AttendantPtr> getCompanions() const override;
  std::vector<TalismanData> getTalismans() const override;
  std::shared_ptr<DeployList> getLineup() const override;

 private:
  std::vector<DeployList> getOtherTroops() const;
};

/// The league's ghost tower lends its own companions and talismans, and opens places floor by floor.
class GhostTowerRules : public LineupRules {
 public:
  using LineupRules::LineupRules;
  std::vector<AttendantPtr> getCompanions() const override;
  std::vector<TalismanData> getTalismans() const override;
  std::shared_ptr<DeployList> getLineup() const override;
  bool isPositionOpen(int position) const override;
  std::string getPositionCondition(int position) const override;
  bool isSlotOpen(int slot) const override;
  std::string getSlotCondition(int slot) const override;
  bool showsSlots() const override { return true; }
  bool showsHalo() const override;
  std::vector<Triple> getEquipment(int position) const override;
  bool canSkip() const override;
};
