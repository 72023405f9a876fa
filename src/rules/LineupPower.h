#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "types/FightAttrs.h"

struct AttendantData;

// How strong a lineup is. It fights with that, and the player reads the same number before.

/// All that counts in a lineup.
struct LineupParts {
  struct Member {
    const AttendantData* companion = nullptr;
    double factor = 1;    // by which this kind of battle raises it
    bool isLent = false;  // by another player; those resonate with nobody
  };
  struct Talisman {
    int tid = 0;
    int level = 0;
    int star = 1;
  };
  struct Soldiers {
    std::int64_t count = 0;  // those above what the members can lead stay at home
    std::int64_t grade = 1;
  };

  FightAttrs player;  // the player's own attributes
  std::vector<Member> members;
  std::vector<Talisman> talismans;
  FightAttrs equipment;              // of all positions, also the free ones
  std::map<int, int> technologies;   // their levels
  std::vector<int> combinations;     // keys of `AttCombineAtlasConfig` whose reward has been taken
  std::optional<Soldiers> soldiers;  // none for battles without them
  int resonances = 0;                // added to the keys of `BattleRestrainConfig`
};

struct LineupPower {
  FightAttrs attributes;
  FightAttrs chances;  // and the levels of what is dealt and suffered: they help in a fight beside the power
  std::int64_t power = 0;
  std::int64_t initiative = 0;
};
LineupPower calcLineupPower(const LineupParts& lineup);

/// The key of `BattleRestrainConfig` for companions who stand together: three of a race or more strengthen
/// each other.
int resonanceOf(const std::vector<int>& companions);

/// Whether a lineup of this kind, an `E_DEPLOY_TYPE` or that of a daily dungeon, takes soldiers along.
bool takesSoldiers(int lineup);
/// How many soldiers all of them can lead. A lineup that lacks some is weaker by as much.
std::int64_t calcSoldierNeed(const std::vector<LineupParts::Member>& members);

/// By how much a daily dungeon multiplies the player's own companions.
double calcDailyFactor(int dungeon);
