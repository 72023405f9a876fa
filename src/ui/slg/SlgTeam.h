#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "rules/Marches.h"
#include "types/SlgType.h"
#include "ui/slg/WorldUnit.h"

/// On its way, out or back. The times are server time stamps.
struct TeamMarch {
  double start_time = 0;
  double end_time = 0;
  WorldUnit opp_info;  // where it goes, or has been
};

/// Stays somewhere: gathers at a mine, or holds a cave.
struct TeamStay : Gathering {
  int pos = 0;
  WorldUnit opp_info;
};

/// One of the player's teams on the world map, or one of his league that helps him.
struct SlgTeam {
  int id = 0;
  int state = SLG_TEAM_STATE::Invalid;  // while the server has told of none
  std::string name;
  std::int64_t power = 0;
  std::int64_t soldier_num = 0;
  std::int64_t max_soldier = 0;
  std::vector<int> att_queue;  // companions by their templates, in the lineup's order
  std::optional<TeamMarch> line_state;
  std::optional<TeamStay> collect_state;

  // --- where it is now; kept current by `SlgBaseCom` ---
  TimeProgress progress;
  std::int64_t nCurCollectRes = 0;
  std::int64_t nTotalCollectRes = 0;
  void calcurTime(double now);
  void calCurCollectRes(double now);

  /// Whether its lineup may be changed now.
  bool isEditable() const;
  bool checkAttendentInTeam(int companion) const;

  // --- tiles; 0 for none ---
  int getTeamAckPos() const;
  int getTeamCollectPos() const;
  int getTeamLocationPos() const;
};

/// Gives it a name when the server has none.
SlgTeam readSlgTeam(const engine::Value& record);
