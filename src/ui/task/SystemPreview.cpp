/*
 * Presents the main task in front as the system named in its config row, with its progress and
 * rewards. It is drawn once, on construction, from getFrontMainTask(); the id given to the
 * constructor serves the two buttons. Either button closes the window before it acts.
 */
#include "GameClass.h"
#include "config/TaskMainConfig.h"
#include "data/GameSystemCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/task/TaskCom.h"

using engine::get;
using engine::Widget;

namespace {

/// The main task, as the system that it will open.
class SystemPreview : public UIer {
 public:
  explicit SystemPreview(int task) : UIer("SystemPreview", Game->taskCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/task/SystemPreview.csb");
    // The window doesn't wait for the answer. The id is captured by value and the request belongs
    // to the controller, so neither needs the window any more.
    const auto submit = [this, task] {
      destroy();
      Game->taskCom->reqSubmitTask(TaskType::Main, task);
    };
    const auto go = [this, task] {
      destroy();
      Game->taskCom->Goto(TaskType::Main, task);
    };
    // The layout has to be loaded first, as the buttons are looked up by path under root_.
    bindWidgetList(*root_, {{"panMain/btnGet", {this, submit}}, {"panMain/btnGoto", {this, go}}});
    initView();
  }

 private:
  void initView() {
    const auto task = Game->taskCom->getFrontMainTask();
    const auto* row = task ? TaskMainConfig.find(task->id) : nullptr;
    if (!row) return;
    const GameSystemData system = Game->gameSystemCom->getGameSystemData(static_cast<int>(row->system_ID));
    fitIconSize(get<engine::ImageView>(*root_, "panMain/sysIcon"), system.icon);
    // The goal is the last entry of value: {5, 20} with progress 7 reads "(7/20)". An empty list
    // gives 0.
    write(*root_, {{"panMain/sysName", system.name},
                   {"panMain/txtDesc", row->desc},
                   {"panMain/txtTask", row->name},
                   {"panMain/txtPgs", engine::formatText("(%d/%d)", task->progress,
                                                         row->value.empty() ? 0 : row->value.back())}});
    // Exactly one of the two buttons is visible: taking the reward for a task that can be
    // submitted, going there for any other state.
    const bool isDone = task->state == TaskState::CanSubmit;
    get<Widget>(*root_, "panMain/btnGoto").setVisible(!isDone);
    get<Widget>(*root_, "panMain/btnGet").setVisible(isDone);
    showRewards(get<engine::ListView>(*root_, "panMain/lv"), get<Widget>(*root_, "item"), row->award);
  }
};

}  // namespace

static const ScreenEntry systemPreviewEntry("ui.task.SystemPreview", "SystemPreview",
                                            [] { Game->taskCom->openSystemPreview(100010, TaskType::Main); });

// The type is ignored, and the window treats the id as that of a main task.
void TaskCom::openSystemPreview(int task, int /*type*/) {
  std::make_shared<SystemPreview>(task)->addToScene();
}
