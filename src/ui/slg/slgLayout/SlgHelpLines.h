#pragma once

#include <map>
#include <memory>
#include <utility>

namespace engine {
class Node;
}

/// Who of the league helps whom: a line from castle to castle, and a mark below both. Each lasts until it has
/// been taken back as often as it was shown.
class SlgHelpLines {
 public:
  explicit SlgHelpLines(engine::Node& node) : node_(node) {}

  /// From the castle that helps to the one that is helped, by their tiles.
  void show(int start, int end);
  void hide(int start, int end);
  void hideAll();
  /// Shows these and no others.
  void reset(const std::map<int, int>& lines);

 private:
  struct Shown {
    std::shared_ptr<engine::Node> node;
    int count = 0;
  };
  template <class Key>
  static void hide(std::map<Key, Shown>& shown, const Key& key);

  engine::Node& node_;
  std::map<std::pair<int, int>, Shown> lines_;
  std::map<int, Shown> marks_;
};
