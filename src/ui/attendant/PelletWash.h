#pragma once

#include <memory>
#include <vector>

#include "engine/core/Handler.h"
#include "types/AttendantData.h"

namespace engine {
class Button;
class CheckBox;
class Widget;
}  // namespace engine

/// What the player has chosen for washing pellets, and what it costs him: the panel "panPelleWash" of the
/// pellet page.
class PelletWash : public engine::Object {
 public:
  /// A high wash costs gold in place of items, and brings better pellets.
  PelletWash(engine::Widget& panel, const engine::Handler<void(bool isHigh)>& wash);

  /// Another pellet is to be washed, after one of the quality `before`; 0 stands for none.
  void aim(int quality, int before = 0);
  void showCosts(const AttendantData& companion, int hole);
  std::vector<Triple> getCost(const AttendantData& companion, int hole, bool isHigh) const;

  /// Never makes a pellet worse.
  bool isSafe() const;
  /// Goes on until the pellet is as good as the target.
  bool isOneKey() const;
  int getTarget() const { return target_; }

 private:
  void setTarget(int quality);
  void toggleTargets();

  engine::Widget& panel_;
  std::shared_ptr<engine::CheckBox> cbSafe_;
  std::shared_ptr<engine::CheckBox> cbOneKeyWash_;
  std::shared_ptr<engine::Widget> panOnKeyWash_;
  std::shared_ptr<engine::Button> btnCurSelectWash_;
  std::shared_ptr<engine::Widget> panSelectWash_;
  int target_ = 4;
};
