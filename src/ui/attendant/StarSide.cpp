/*
 * Fills one side of the star screens with a companion's name, star and growth. The growth comes
 * from the caller, so that a side can show a star other than the present one.
 */
#include "ui/attendant/StarSide.h"

#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttrPanel.h"

FightAttrs getGrowthAtStar(const AttendantData& companion, int star) {
  FightAttrs growth;
  // Only the keys are used: the stored amounts belong to the present state, so each one is looked
  // up again for the given star.
  for (const auto& [attribute, amount] : companion.apti_attr) {
    growth[attribute] = getAptiAttrValueByStar(companion.tid, attribute, star);
  }
  return growth;
}

void showStarSide(engine::Widget& side, const AttendantData& companion, const FightAttrs& growth) {
  write(side, {{"labName", companion.name},
               {"labStar", stringCfgCom.contentfmt("attendant_star", companion.star)}});
  changeColor(engine::get<engine::Text>(side, "labName"), getAttendantNameColor(companion.quality),
              ColorMode::C2);
  showAttrPanel(side, growth);
}
