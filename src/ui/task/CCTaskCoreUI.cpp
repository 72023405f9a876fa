/*
 * Draws the core task that the player is at and lets them take its reward or go to where it is
 * done. The constructor ties the two buttons to submit() and go() and names updatePanel() as the
 * redraw for update_task. No handler keeps the task: each asks the task store again, so a push
 * between two taps can't leave an old one in use.
 */
#include "GameClass.h"
#include "config/TaskCoreConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Colors.h"
#include "util/common_util/Numbers.h"

using common_util::unitConvert;
using engine::get;
using engine::Widget;

namespace {

/// The core task that the player is at. It goes when there is none any more.
class CCTaskCoreUI : public UIer {
 public:
  CCTaskCoreUI() : UIer("CCTaskCoreUI") {
    setViewType(ViewType::partScr);
    loadCsb("ui/task/CCTaskCoreUI.csb");
    bindWidgetList(*root_, {
                               {"panMain/btnGet", {this, [this] { submit(); }}},
                               {"panMain/btnGoTo", {this, [this] { go(); }}},
                           });
    redrawOn({{{Cmd::update_task}, [this] { updatePanel(); }}});
  }

 private:
  void updatePanel() {
    const auto task = Game->taskDB->getCurrTaskCoreData();
    const auto* row = task ? TaskCoreConfig.find(task->id) : nullptr;
    // An id without a config row closes the window just as a missing task does; below this line
    // both pointers can be used.
    if (!row) return destroy();
    const bool isDone = task->state == TaskState::CanSubmit;
    get<Widget>(*root_, "panMain/btnGet").setVisible(isDone);
    get<Widget>(*root_, "panMain/btnGoTo").setVisible(!isDone);
    // The goal is the last entry of value, or 0 for an empty list, where back() must not be
    // called. With value {3, 10} and progress 4, the numbers passed on are 4 and 10.
    get<engine::Text>(*root_, "panMain/panBody/labTitle")
        .setRichText(stringCfgCom.contentfmt(
            "task_core_fmt", row->name, common_util::colorToString(colorOfEnough(isDone)),
            unitConvert(task->progress), unitConvert(row->value.empty() ? 0 : row->value.back())));
    write(*root_, {{"panMain/panBody/labDesc", row->desc}});
    showRewards(get<engine::ListView>(*root_, "panMain/panBody/lv"), get<Widget>(*root_, "panItem"),
                row->award);
  }

  void submit() {
    const auto task = Game->taskDB->getCurrTaskCoreData();
    if (!task || task->state != TaskState::CanSubmit) return;
    // The callback runs only on success, so a refused request leaves the window open.
    Game->taskCom->reqSubmitTask(TaskType::Core, task->id,
                                 {this, [this](const engine::Value&) { destroy(); }});
  }

  void go() {
    // The window closes even if no task is left; only the jump depends on one.
    const auto task = Game->taskDB->getCurrTaskCoreData();
    destroy();
    if (task) Game->taskCom->Goto(task->type, task->id);
  }
};

}  // namespace

static const ScreenEntry ccTaskCoreUIEntry("ui.task.CCTaskCoreUI", "CCTaskCoreUI",
                                           [] { Game->taskCom->openTaskCoreView(); });

void TaskCom::openTaskCoreView() { std::make_shared<CCTaskCoreUI>()->addToScene(); }
