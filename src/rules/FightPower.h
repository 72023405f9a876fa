#pragma once

#include <cstdint>
#include <vector>

#include "types/FightAttrs.h"
#include "types/Triple.h"

struct AttendantData;

// How strong players, companions and talismans are by the tables. The local server decides it so, and the
// client tells beforehand what an upgrade will bring.

/// The fight power that the attributes make.
std::int64_t calcFightPower(const FightAttrs& attributes);

/// That of a talisman, without what it adds to others.
std::int64_t calcTalismanPower(int tid, int star, int level);

/// An attribute in a list of the tables; 0 when it isn't there.
double amountOf(const std::vector<Triple>& triples, int attribute);
/// An attribute of a companion whose master has this rank. Its breakthrough, level, star and aptitude count,
/// and what its pellets give.
double calcAttendantAttr(const AttendantData& companion, int attribute, std::int64_t rank);
/// What the talents of the first breakthroughs add to an attribute.
double getBreachExValue(int tid, int breach, int attribute);
