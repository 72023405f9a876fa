#pragma once

#include "ui/deploy/EnemyLineup.h"

namespace engine {
class Widget;
}

// Places of an enemy's lineup, `ui/deploy/spyPlace.xml` and `spyTalisman.xml`.

/// A companion, or a skill that a tap explains. Nobody shows in an empty place.
void showFighter(engine::Widget& place, const EnemyLineup::Fighter& fighter);
void showTalismanOf(engine::Widget& place, const EnemyLineup::Talisman& shown);
