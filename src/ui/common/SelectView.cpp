/*
 * Shows a modal window with two buttons, one that opens the smelting view and one that opens the
 * tasks. The layout has to be loaded before `bindWidgetList` can find the buttons by their paths
 * below `_root`.
 */
#include "ui/common/SelectView.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/smelt/SmeltCom.h"
#include "ui/task/TaskCom.h"

static const ScreenEntry screenEntry("ui.common.SelectView", "SelectView",
                                     [] { Game->tinyCom->showSelectView(); });

SelectView::SelectView() : UIer("SelectView") {
  loadFullCsb("ui/common/SelectView.csb");
  bindWidgetList(*_root, {
                             {"panel/btnSmelt", {this, [] { Game->smeltCom->openSmeltView(); }}},
                             {"panel/btnTask", {this, [] { Game->taskCom->openTaskView(); }}},
                         });
  setViewType(ViewType::modal);
}
