#pragma once

#include <memory>

#include "plateform/battle/models/BattleReport.h"

class BattleActor;
class BattleSide;
class BattleView;
namespace engine {
class Node;
}

/// The talismans of both sides: they present themselves at the start, and the main one of each side floats in
/// its fury gauge.
class TalismanShow : public engine::Object {
 public:
  explicit TalismanShow(BattleView& view) : view_(view) {}

  void initPlayerTalisman();
  void initBatTalItemForShow();
  /// The talisman, in the middle of the parent.
  static std::shared_ptr<BattleActor> createTalSpine(const BattleTalisman& talisman, engine::Node& parent);

 private:
  void presentAll(const BattleSide& side);
  /// Shows itself at this place of `count`, and flies to where it stays; `slot` is that of the small ones.
  void present(const BattleSide& side, const BattleTalisman& talisman, int index, int count, int slot);

  BattleView& view_;
};
