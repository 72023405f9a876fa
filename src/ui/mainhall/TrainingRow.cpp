/*
 * Fills a row with a companion's card, his level against the current cap and his experience
 * against what the level asks for.
 */
#include "ui/mainhall/TrainingRow.h"

#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/CompanionCard.h"

using engine::formatText;
using engine::get;
using engine::Widget;

bool showTrainee(Widget& row, const AttendantData& companion) {
  const int cap = getCurMaxLevelLimit().level;
  const std::int64_t whole = getAttendantLevelExp(companion.level);
  // Both must hold: at the cap he still learns until that level's experience is whole. Below the
  // cap, 500 of 500 also fills the bar, but the answer is false.
  const bool isFull = companion.level >= cap && companion.exp >= whole;
  // A level that asks for no experience counts as whole, which also avoids a division by zero.
  const double share = whole > 0 ? static_cast<double>(companion.exp) / static_cast<double>(whole) : 1;
  showCompanionCard(get<Widget>(row, "card"), companion, {.isMarked = false});
  get<engine::LoadingBar>(row, "bar").setPercent(static_cast<float>(isFull ? 100 : share * 100));
  write(row, {{"txtName", companion.name},
              {"txtLv", formatText("%d/%d", companion.level, cap)},
              {"bar/txt",
               isFull ? stringCfgCom.content("slg_jlt_full") : formatText("%d/%d", companion.exp, whole)}});
  return isFull;
}
