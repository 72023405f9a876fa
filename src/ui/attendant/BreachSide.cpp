/*
 * Works out a companion at another breach and writes one into a column of a comparison. The two
 * are used together: a screen passes the present record for one side and the result of
 * `foretellBreach` for the other.
 */
#include "ui/attendant/BreachSide.h"

#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "rules/CompanionGrowth.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/AttendantLook.h"

AttendantData foretellBreach(const AttendantData& companion, int breach) {
  // Works on a copy, so the caller's record stays as it is.
  AttendantData after = companion;
  after.breach = breach;
  after.name = getAttendantName(after.tid, breach);
  after.quality = getAttendantQuality(after.tid, breach);
  // `after.breach` must be set by now, since the values are worked out from `after`. Only
  // attributes already in the map are renewed; other derived fields, such as `power` and
  // `max_soldier_num`, keep their old values.
  for (auto& [attribute, amount] : after.base_attr) amount = getCulBaseAttrValue(after, attribute);
  return after;
}

void showBreachSide(engine::Widget& side, const AttendantData& companion) {
  const auto attribute = [&companion](int which) {
    return engine::formatText("%d", valueOf(companion.base_attr, which));
  };
  // "panLevel" shows the level limit at this breach, not the level that the companion has.
  write(side, {{"labName", companion.name},
               {"panLevel/lab", std::to_string(getLevelLimit(companion.tid, companion.breach))},
               {"panAtk/lab", attribute(E_FIGHT_ATTR::ATK)},
               {"panHP/lab", attribute(E_FIGHT_ATTR::HP)},
               {"panDefense/lab", attribute(E_FIGHT_ATTR::DEF)},
               {"panCrit/lab", attribute(E_FIGHT_ATTR::MDF)}});
  changeColor(engine::get<engine::Text>(side, "labName"), getAttendantNameColor(companion.quality),
              ColorMode::C2);
}
