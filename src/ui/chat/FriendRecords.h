#pragma once

#include <vector>

#include "engine/core/Object.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
struct InteractRecord;

/// What the player and others have done with each other, on a panel of another screen.
class FriendRecords : public engine::Object {
 public:
  explicit FriendRecords(engine::Node& panel);
  void show(const std::vector<InteractRecord>& records);

 private:
  void showRecord(engine::Widget& row, const InteractRecord& record);

  engine::Node& panel_;
};
