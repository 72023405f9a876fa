#include "GameClass.h"
#include "config/TaskCoreConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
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
    bindWidgetList(*_root, {
                               {"panMain/btnGet", {this, [this] { submit(); }}},
                               {"panMain/btnGoTo", {this, [this] { go(); }}},
                           });
    redrawOn({{{21002}, [this] { updatePanel(); }}});
  }

 private:
  void updatePanel() {
    const auto task = Game->taskDB->getCurrTaskCoreData();
    const auto* row = task ? TaskCoreConfig.find(task->id) : nullptr;
    if (!row) return destroy();
    const bool isDone = task->state == TaskState::CanSubmit;
    get<Widget>(*_root, "panMain/btnGet").setVisible(isDone);
    get<Widget>(*_root, "panMain/btnGoTo").setVisible(!isDone);
    get<engine::Text>(*_root, "panMain/panBody/labTitle")
        .setRichText(stringCfgCom.contentfmt(
            "task_core_fmt", row->name, common_util::colorToString(colorOfEnough(isDone)),
            unitConvert(task->progress), unitConvert(row->value.empty() ? 0 : row->value.back())));
    write(*_root, {{"panMain/panBody/labDesc", row->desc}});
    showRewards(get<engine::ListView>(*_root, "panMain/panBody/lv"), get<Widget>(*_root, "panItem"),
                row->award);
  }

  void submit() {
    const auto task = Game->taskDB->getCurrTaskCoreData();
    if (!task || task->state != TaskState::CanSubmit) return;
    Game->taskCom->reqSubmitTask(TaskType::Core, task->id,
                                 {this, [this](const engine::Value&) { destroy(); }});
  }

  void go() {
    const auto task = Game->taskDB->getCurrTaskCoreData();
    destroy();
    if (task) Game->taskCom->Goto(task->type, task->id);
  }
};

}  // namespace

static const ScreenEntry screenEntry("ui.task.CCTaskCoreUI", "CCTaskCoreUI",
                                     [] { Game->taskCom->openTaskCoreView(); });

void TaskCom::openTaskCoreView() { std::make_shared<CCTaskCoreUI>()->addToScene(); }
