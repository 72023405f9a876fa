#pragma once

namespace engine {
class Widget;
}
struct EnemyLineup;

/// A team in a report, by those of these children that the widget has:
///
///     labPower, labSoldier     in short
///     place1 to place5         its companions, or the skills of monsters: `ui/slg/slgWarReport/place.xml`
///     panTalismans             "itemTalisman_1" and so on, as in `ui/deploy/spyUI.xml`
///     panHalo                  for `HaloRow`
void showReportTeam(engine::Widget& panel, const EnemyLineup& team);
