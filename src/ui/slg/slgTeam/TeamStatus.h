#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "ui/slg/SlgAttacks.h"

/// Something that goes on around the player's teams.
struct TeamStatus {
  enum Kind {
    attack,        // somebody comes
    march,         // a team is out, or defends
    noDefence,     // nobody has been set to defend
    helpGiven,     // the defence stands in the castle of another
    helpReceived,  // another's team stands in this one
    idle,
  };
  Kind kind = idle;
  int team = 0;  // of his, that it concerns
  IncomingAttack enemy = {};
  LeagueHelper helper = {};

  /// An attack on the castle that the defence helps.
  bool isOnHelped() const { return kind == attack && enemy.id == SlgHelpTeamId; }
  /// An attack on the castle, which nobody defends.
  bool isUnmet() const;
};

/// In the order in which they matter.
std::vector<TeamStatus> listTeamStatus();

/// What a team does, an `SLG_TEAM_STATE`, with dots that grow.
std::string tellTeamState(int state);

/// What is told of it in words. What goes on has dots that grow.
struct StatusWords {
  struct Line {
    std::string icon;
    std::string text;
    std::optional<double> percent = {};  // how far it has come
  };
  std::string title;
  std::array<Line, 3> lines;
};
StatusWords describe(const TeamStatus& status);
