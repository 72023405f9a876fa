#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "types/FightAttrs.h"
#include "types/Triple.h"

/// What lies in a hole of a companion's pellet pages.
struct Pellet {
  int id = 0;  // of the hole
  int quality = 0;
  int percent = 0;  // of the most that the hole gives

  bool operator==(const Pellet&) const = default;
};

/// A companion. Its template, a key of `BaseAttendantConfig`, is its id: a player has one of each at most.
struct AttendantData {
  int id = 0;
  int tid = 0;  // the same
  int level = 1;
  std::int64_t exp = 0;                  // within the level
  std::optional<std::int64_t> totalExp;  // over all levels
  int breach = 0;
  int star = 0;
  int sub_star = 0;
  int skill = 0;
  int skin_id = 0;
  int apti = 0;  // with what it has gained, `ex_apti`
  int ex_apti = 0;
  std::int64_t power = 0;

  FightAttrs base_attr;          // as it fights
  FightAttrs apti_attr;          // how it grows
  FightAttrs pellet_attr;        // what its pellets give
  std::map<int, Pellet> pellet;  // by hole; they fill the holes from 1 on without a gap
  int pellTotalScore = 0;
  int pellet_type = 0;

  std::string name;
  int race = 0;  // an `E_ATTENDANT_RACE`
  int type = 0;  // an `E_ATTENDENT_TYPE`
  int quality = 1;
  int rarity = 0;
  std::string icon;
  std::string icon2;
  std::string quality_icon;

  int chip_id = 0;  // 0 for none
  std::int64_t need_chip_num = 0;
  bool can_recruit = false;
  std::vector<Triple> recruit_cost;

  int spirit = 0;                  // at that time; `spiritOf` says how much it is by now
  double spirit_last_recover = 0;  // a server time in seconds
  std::int64_t soldier_num = 0;
  std::int64_t max_soldier_num = 0;

  bool myDispath = false;  // lent to the league; such a companion comes first in lists
};

/// Records never change: news of a companion bring another record, and whoever holds the old one keeps it.
using AttendantPtr = std::shared_ptr<const AttendantData>;
