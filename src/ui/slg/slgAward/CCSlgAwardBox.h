#pragma once

#include <map>
#include <memory>

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class DragLayer;
class Spine;
struct ChestSlot;

/// The player's cultivation chests in their slots: a page of the task screen.
class CCSlgAwardBox : public engine::Object {
 public:
  explicit CCSlgAwardBox(engine::Node& panel);
  void init();
  void showSlots();

 private:
  engine::Widget& slotPanel(int slot) const;
  void showSlot(int slot);
  void showChest(int slot, const ChestSlot& chest);
  void tap(int slot);
  std::shared_ptr<engine::Node> copyChest(int slot) const;
  void drop(int slot, engine::Vec2 place);

  engine::Node& panel_;
  std::shared_ptr<DragLayer> drag_;
  std::map<int, std::shared_ptr<Spine>> caskets_;
};
