/*
 * Fills one list row from a TaskRow. Whether the lock text is empty is settled first, and the
 * state then picks the button, the claim button or the finished mark.
 */
#include "ui/common/TaskRow.h"

#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "ui/common/RewardStrip.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"

using engine::get;
using engine::Widget;

void showTaskRow(Widget& cell, const TaskRow& row) {
  const bool isOpen = row.lock.empty();
  bindWidgetList(cell, {{"btn2", row.go}, {"btn2_", row.claim}});
  fitIconSize(get<engine::ImageView>(cell, "imgIcon"), row.icon);
  write(cell, {{"txt1", row.title}, {"txtPan/txt3", isOpen ? row.progress : ""}, {"notOpen", row.lock}});
  showRewardStrip(get<Widget>(cell, "panAward"), row.award);

  Widget& go = get<Widget>(cell, "btn2");
  // The lock outranks the state: a locked row in CanSubmit shows btn2, disabled, and neither btn2_
  // nor got.
  go.setVisible(row.state == TaskState::Got || !isOpen);
  changeEnabled(go, isOpen);
  get<Widget>(cell, "btn2_").setVisible(row.state == TaskState::CanSubmit && isOpen);
  get<Widget>(cell, "got").setVisible(row.state == TaskState::Finish && isOpen);
}
