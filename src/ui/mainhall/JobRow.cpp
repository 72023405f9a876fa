/*
 * Shows the state of one upgrade job, for any kind of queue in ccBuildingCom. showJob switches a
 * row between hidden, waiting and running, getTimeOfJob gives the text for the time left, and
 * showHurryButton labels the button that speeds the job up. Nothing is stored here, so callers
 * must call again to show progress.
 */
#include "ui/mainhall/JobRow.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/HallBuildingType.h"
#include "ui/common/Clicks.h"
#include "ui/mainhall/CCBuildingCom.h"

using engine::get;
using engine::Widget;

void showJob(Widget& row, int kind, int id) {
  const UpgradeQueue& queue = Game->ccBuildingCom->getQueue(kind);
  const int state = queue.getState(id);
  auto& bar = get<engine::LoadingBar>(row, "bar");
  // An idle job hides the whole row, and its texts are left as they were.
  row.setVisible(state != E_BUILDING_STATE::IDLE);
  bar.setVisible(state == E_BUILDING_STATE::PROCESSING);
  get<Widget>(row, "txtWaiting").setVisible(state == E_BUILDING_STATE::WAITING);
  if (state == E_BUILDING_STATE::WAITING) {
    const int place = queue.getWaitingIndex(id);
    write(row, {{"txtWaiting", stringCfgCom.contentfmt("slg_building_upgrade11", place)}});
  } else if (state == E_BUILDING_STATE::PROCESSING) {
    const UpgradeQueue::Time time = queue.getTime(id);
    // With 200 seconds in total and 50 left the bar stands at 75. A total of 0 counts as done and
    // avoids the division.
    bar.setPercent(time.total > 0 ? static_cast<float>((time.total - time.left) / time.total * 100) : 100);
    write(bar, {{"txt", getTimeOfJob(kind, id)}});
  }
}

std::string getTimeOfJob(int kind, int id) {
  const double left = Game->ccBuildingCom->getQueue(kind).getTime(id).left;
  // A time of 0 or below gives the finish text instead of a clock.
  return left > 0 ? TimeEx::Get24FormatStr(left) : stringCfgCom.content("slg_building_upgrade_finish");
}

void showHurryButton(Widget& button, int kind, int id) {
  const UpgradeQueue& queue = Game->ccBuildingCom->getQueue(kind);
  const char* title = "slg_building_upgrade5";
  if (queue.isFreeToComplete(id)) title = "slg_building_upgrade_free";
  // Checked last so that it wins: a job without time left is called finished even if it could also
  // be completed for free.
  if (queue.getTime(id).left <= 0) title = "slg_building_upgrade_finish";
  setTitleString(button, stringCfgCom.content(title));
  changeEnabled(button, true);
  // Kind and id are copied into the click function, which runs long after this call has returned.
  bindClickFunc(button, {Game->ccBuildingCom, [=] { Game->ccBuildingCom->hurryUpgrade(kind, id); }});
}
