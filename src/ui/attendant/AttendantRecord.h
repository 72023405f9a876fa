#pragma once

#include <cstdint>

#include "types/AttendantData.h"

namespace engine {
class Value;
}

// How records of companions are made. What the server leaves out stands in the tables. No record is null.

/// As the server describes a companion, be it the player's or another's.
AttendantPtr parseAttendantData(const engine::Value& item);
/// As the tables have it, at this point of its way.
AttendantPtr getAttendantInitDataByTid(int tid, int level = 1, int star = 0, int breach = 0);

// --- parts of a record that change by themselves ---
/// What of all its experience counts towards the next level.
std::int64_t getCurExp(int level, std::int64_t total);
/// What lies in this hole.
Pellet parsePellet(int hole, const engine::Value& entry);
int reCalcAttPellTotalScore(const std::map<int, Pellet>& pellets);
/// The last one of a kind counts. Without any, each attribute is 0.
FightAttrs parsePelletAttr(const engine::Value& entries);
