#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
struct FriendData;

/// The shards that the player and his friends wish for today, on a panel of the friends screen.
class FriendWishes : public engine::Object {
 public:
  explicit FriendWishes(engine::Node& panel);
  void show();

 private:
  void showList();
  void showOwn(engine::Widget& row);
  void showOther(engine::Widget& row, const FriendData& player);
  void showCounts();
  void collect();
  void share(int channel);
  void unfoldMenu(bool isOpen);

  engine::Node& panel_;
  bool isMenuOpen_ = false;  // in which he chooses whom to tell of his wish
};
