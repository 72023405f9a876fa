/*
 * Builds the task window: four panels, each with a handler attached, and a row of tabs of which
 * one is chosen. The tag of the chosen tab becomes type_, and that decides which panel is visible
 * and which handler is initialised. Game events and server replies then refresh the page, the
 * badges or the chest slots. openTaskView requests the task data first and creates the window when
 * that request comes back.
 */
#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "types/TaskType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/slg/slgAward/CCSlgAwardBox.h"
#include "ui/task/AchTaskHandler.h"
#include "ui/task/DHTaskHandler.h"
#include "ui/task/DailyTaskHandler.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// The tasks, with a page for each kind. The tabs' tags are those kinds.
class TaskView : public UIer {
 public:
  explicit TaskView(int page);
  void notify(const Value& command, const Value& data) override;

 private:
  void showPage();
  void showBadges();

  RadioDecorator* tabs_ = nullptr;
  // Replaced in the constructor by the tag of the starting tab, so this default doesn't decide the
  // first page.
  int type_ = TaskType::Daily;
  DHTaskHandler* daoHang_ = nullptr;  // each belongs to its panel
  DailyTaskHandler* daily_ = nullptr;
  AchTaskHandler* achieve_ = nullptr;
  CCSlgAwardBox* chests_ = nullptr;
};

TaskView::TaskView(int page) : UIer("TaskView", Game->taskCom) {
  loadFullCsb("ui/task/taskView.csb");
  // The handlers have to be attached before redrawOn and the tabs are set up, since showPage and
  // the chest redraw use these pointers without a check.
  daoHang_ = &get<Widget>(*root_, "panMain/panDaoHang").attach<DHTaskHandler>();
  daily_ = &get<Widget>(*root_, "panMain/panDaily").attach<DailyTaskHandler>();
  achieve_ = &get<Widget>(*root_, "panMain/panAchieve").attach<AchTaskHandler>();
  chests_ = &get<Widget>(*root_, "panMain/panSlgAwardBox").attach<CCSlgAwardBox>();

  // Decides two things below: whether the first tab is visible, and which page opens when none in
  // particular is asked for.
  const bool hasDaoHang = Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::DAOHANGTASK);
  Widget& row = get<Widget>(*root_, "panMain/panTabs/panSelect");
  ::changeVisible(get<Widget>(row, "cb1"), hasDaoHang);
  const auto choose = [this](engine::CheckBox& tab, bool) {
    // type_ has to change before showPage, which reads it to pick the panel.
    type_ = tab.getTag();
    showPage();
  };
  tabs_ = &RadioDecorator::decorate(row, {.callback = {this, choose}});
  // Pages 0 and 1 both mean the default: tab 1 if DaoHang is open, else tab 2. So asking for page
  // 1 while that system is closed never selects the hidden tab. Pages from 2 on are taken as they
  // are and need a matching "cb" widget.
  if (page < 2) page = hasDaoHang ? 1 : 2;
  type_ = get<Widget>(row, "cb" + std::to_string(page)).getTag();
  tabs_->setRadioSelected("cb" + std::to_string(page), false);
  // The narrower entries keep the cost down: a change of the chest flag touches just the badges,
  // and a new chest list or player attribute just the slots.
  redrawOn({
      {{}, [this] { showPage(); }},
      {{GlobalEvent::SLG_AWARD_BOX_RED_CHANGE}, [this] { showBadges(); }},
      {{Cmd::chest_list, Cmd::update_player_attr}, [this] { chests_->showSlots(); }},
  });
}

void TaskView::showPage() {
  const struct {
    int type;
    const char* panel;
  } pages[] = {{TaskType::DaoHang, "panMain/panDaoHang"},
               {TaskType::Daily, "panMain/panDaily"},
               {TaskType::Achieve, "panMain/panAchieve"},
               {TaskType::SlgAward, "panMain/panSlgAwardBox"}};
  // A type that isn't in the table above would hide all four panels.
  for (const auto& [type, panel] : pages) get<Widget>(*root_, panel).setVisible(type == type_);
  // The handler is initialised each time its page is shown, so coming back to a tab starts it anew
  // from current data.
  if (type_ == TaskType::DaoHang) daoHang_->init();
  if (type_ == TaskType::Daily) daily_->init();
  if (type_ == TaskType::Achieve) achieve_->init();
  if (type_ == TaskType::SlgAward) chests_->init();
}

void TaskView::showBadges() {
  const TaskDB& tasks = *Game->taskDB;
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    const int type = tab->getTag();
    // For the chest tab this is 0, since TaskDB fills no group of that type; its badge comes from
    // the red flag alone and is 0 or 1. On the daily tab 2 tasks to submit and 1 activity box make
    // 3.
    int count = tasks.getCanSubmitNum(type);
    if (type == TaskType::Daily) count += tasks.boxes.getRedNum();
    if (type == TaskType::Achieve) count += tasks.levels.getRedNum();
    if (type == TaskType::SlgAward) count += tasks.getSlgAwardBoxRedFlag() ? 1 : 0;
    showBadge(get<Widget>(*tab, "badge"), count);
  }
}

void TaskView::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  // Runs whichever page is visible, which works because the DaoHang handler exists from the
  // constructor on.
  if (command == Value("get_dh_exp_award")) daoHang_->showGain();
}

}  // namespace

static const ScreenEntry taskViewEntry("ui.task.TaskView", "TaskView", [] { Game->taskCom->openTaskView(); });
// The numbers are those of the tabs "cb2" to "cb4", not task types; the constructor turns them
// into types through the tags.
static const ScreenEntry taskViewPages[] = {
    {"ui.task.TaskView.daily", "TaskView", [] { Game->taskCom->openTaskView(2); }},
    {"ui.task.TaskView.achieve", "TaskView", [] { Game->taskCom->openTaskView(3); }},
    {"ui.task.TaskView.chests", "TaskView", [] { Game->taskCom->openTaskView(4); }},
};

void TaskCom::openTaskView(int page) {
  // The page is captured by value because the window is made later, when the request is over. The
  // shared pointer is a temporary, so after this line the view lives only through what addToScene
  // keeps.
  const Done open = opening([page] { std::make_shared<TaskView>(page)->addToScene(); });
  // The tasks came with the login: a server that doesn't tell them once more needn't keep the player from
  // them.
  reqTaskData({this, [open](const Value&) { open(Value()); }});
}
