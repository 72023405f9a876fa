#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Handler.h"
#include "ui/common/DragLayer.h"

class DelegateDeploy;
struct LeagueHelpData;
struct TalismanData;
namespace engine {
class Widget;
}

/// The cards of the lineup screen: those that stand in the lineup, and those that can be chosen for it. A tap
/// puts one in or takes it out. One that is dragged to a place that isn't free takes it over.
class DeployCards : public engine::Object {
 public:
  /// `onChange` is called after each change of the lineup.
  DeployCards(engine::Widget& panel, DelegateDeploy& lineup, engine::Callback onChange);

  /// All cards show skills in place of who has them.
  bool showsSkills() const { return showsSkills_; }
  void setShowsSkills(bool shows) { showsSkills_ = shows; }

  // --- the lineup ---
  void showPositions();
  void showSlots();

  // --- the lists ---
  void showCandidate(engine::Widget& cell, const LeagueHelpData& candidate);
  /// Guides point at those whom a tap puts in, never at one whom it would take out.
  engine::Value guideOf(const LeagueHelpData& candidate) const;
  void showCandidate(engine::Widget& cell, const TalismanData& talisman);

 private:
  void showPosition(engine::Widget& cell, int position);
  void showSlot(engine::Widget& cell, int slot);
  void showFace(engine::Widget& card, const LeagueHelpData& companion, bool isDark);
  void showFace(engine::Widget& card, const TalismanData& talisman, bool isDark);
  void showBadge(engine::Widget& card, int companion);
  void showLender(engine::Widget& cell, const LeagueHelpData& candidate);

  // --- taps ---
  static void bindTap(engine::Widget& card, const engine::Callback& tap,
                      const engine::Callback& touchBegan = {});
  static void describeSkill(int skill);
  void tap(const LeagueHelpData& candidate);
  void tap(const TalismanData& talisman);
  void takeOut(int companion);
  void takeOutTalisman(std::int64_t talisman);

  // --- drags ---
  engine::Callback dragOf(engine::Widget& card, const LeagueHelpData& companion, bool isPlaced);
  engine::Callback dragOf(engine::Widget& card, const TalismanData& talisman);
  void drop(const LeagueHelpData& companion, bool isPlaced, engine::Vec2 place);
  void drop(const TalismanData& talisman, engine::Vec2 place);

  engine::Widget& panel_;
  DelegateDeploy& lineup_;
  const engine::Callback onChange_;
  std::vector<engine::Widget*> positions_;
  std::vector<engine::Widget*> slots_;
  std::shared_ptr<DragLayer> drag_ = std::make_shared<DragLayer>();
  bool showsSkills_ = false;
};
