/*
 * Opens a small modal window with two buttons, one calling openSmeltView and the other
 * openTaskView. GameCom::showSelectView makes the window and adds it to the scene, and the screen
 * entry goes through that same method. The window keeps no state of its own.
 */
#include <memory>

#include "GameClass.h"
#include "data/GameCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/smelt/SmeltCom.h"
#include "ui/task/TaskCom.h"

namespace {

/// A short way to the furnace and to the tasks.
class SelectView : public UIer {
 public:
  SelectView() : UIer("SelectView") {
    loadFullCsb("ui/common/SelectView.csb");
    bindWidgetList(*root_, {
                               {"panel/btnSmelt", {this, [] { Game->smeltCom->openSmeltView(); }}},
                               {"panel/btnTask", {this, [] { Game->taskCom->openTaskView(); }}},
                           });
    setViewType(ViewType::modal);
  }
};

}  // namespace

static const ScreenEntry selectViewEntry("ui.smelt.SelectView", "SelectView",
                                         [] { Game->tinyCom->showSelectView(); });

void GameCom::showSelectView() { std::make_shared<SelectView>()->addToScene(); }
