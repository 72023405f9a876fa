/*
 * Fills a panel with a team's power, soldiers, fighters, talismans and halo, leaving out the
 * talismans or the halo where the panel has no widget for them.
 */
#include "ui/slg/slgWarReport/ReportTeam.h"

#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "ui/deploy/EnemyPlaces.h"
#include "ui/deploy/HaloRow.h"
#include "util/common_util/Numbers.h"

using engine::find;
using engine::get;
using engine::Widget;

void showReportTeam(Widget& panel, const EnemyLineup& team) {
  write(panel, {{"labPower", common_util::unitConvert(team.power.value_or(0))},
                {"labSoldier", common_util::unitConvert(team.soldier_num)}});
  const auto places = engine::family<Widget>(panel, "place");
  // The places set the count: with 5 places and 3 fighters, the last two get a blank Fighter,
  // which overwrites what they showed before.
  for (std::size_t i = 0; i < places.size(); ++i) {
    showFighter(*places[i], i < team.fighters.size() ? team.fighters[i] : EnemyLineup::Fighter());
  }
  if (auto* const talismans = find<Widget>(panel, "panTalismans")) {
    talismans->setVisible(!team.talismans.empty());
    for (const EnemyLineup::Talisman& each : team.talismans) {
      // The slot follows from the talisman's own pos, not from its order in the list: pos 2 goes
      // to itemTalisman_2.
      showTalismanOf(get<Widget>(*talismans, engine::formatText("itemTalisman_%d", each.talisman.pos)), each);
    }
  }
  if (auto* const halo = find<Widget>(panel, "panHalo")) {
    halo->setVisible(team.halo.has_value());
    if (team.halo) HaloRow(*halo).show(*team.halo);
  }
}
