#pragma once

#include <vector>

#include "engine/core/Object.h"

namespace engine {
class Widget;
}
struct SlgTeam;

/// The player's teams on the world map, one above another: who leads them, and where they are.
class TeamList : public engine::Object {
 public:
  explicit TeamList(engine::Widget& panel);

  /// Which are shown, and how. Over the home view there is only room for those that are out or attacked.
  void updateTeamInfo(bool isAtHome);
  /// Once a second: where they are by now.
  void updateTeamTime();

 private:
  /// Its place in the list.
  engine::Widget& rowOf(int team) const { return *rows_[static_cast<std::size_t>(team - 1)]; }
  static void showLeader(engine::Widget& row, int team);
  static void showState(engine::Widget& row, const SlgTeam& team);

  std::vector<engine::Widget*> rows_;
};
