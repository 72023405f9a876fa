/*
 * Builds the screen of the world's areas: the list of them and, for the chosen one, its buffs,
 * tasks and total award. Everything is drawn from area_, the config and the task data; choosing an
 * area sets area_ and runs showAll, and so do the task and award messages given to redrawOn. The
 * award buttons only send requests, and the screen changes when such a message comes in.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/TaskWorldAreaConfig.h"
#include "config/WorldAreaConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The areas of the world: what each gives those who live there, and what has to be done before the next one
/// lets the player in.
class CCSlgAreaTask : public UIer {
 public:
  explicit CCSlgAreaTask(int area);

 private:
  void showAll();
  void showAreas();
  void showArea(Widget& cell, const WorldAreaConfigRow& area);
  void showDetail();
  void showTask(Widget& cell, int task);
  void showTotalAward(const WorldAreaConfigRow& area);

  int area_;
};

CCSlgAreaTask::CCSlgAreaTask(int area) : UIer("CCSlgAreaTask", Game->taskCom), area_(area) {
  loadFullCsb("ui/slg/slgAreaTask/CCSlgAreaTask.csb");
  // area_ is read at the click, so one binding serves whichever area is chosen then.
  const auto takeAll = [this] { Game->taskCom->reqSlgWorldAreaTotalAward(area_); };
  bindWidgetList(*root_, {{"panMain/panDetail/panTotal/btnGet", {this, takeAll}}});
  redrawOn(
      {{{GlobalEvent::SLG_WORLD_AREA_TASK_RED_CHANGE, Cmd::task_list, Cmd::update_task, Cmd::area_awards},
        [this] { showAll(); }}});
}

void CCSlgAreaTask::showAll() {
  showAreas();
  showDetail();
}

// --- the areas ---

void CCSlgAreaTask::showAreas() {
  std::vector<const WorldAreaConfigRow*> areas;
  for (const WorldAreaConfigRow& area : WorldAreaConfig.getRows()) areas.push_back(&area);
  const auto show = [this](Widget& cell, const WorldAreaConfigRow* area) {
    showArea(get<Widget>(cell, "row"), *area);
  };
  showList(get<engine::ScrollView>(*root_, "panMain/scvAreas"), get<Widget>(*root_, "panMain/panArea"), areas,
           {this, show});
}

void CCSlgAreaTask::showArea(Widget& cell, const WorldAreaConfigRow& area) {
  constexpr engine::Color kInk{0x2B, 0x23, 0x20};
  constexpr engine::Color kPaper{0xF3, 0xE7, 0xCF};
  const int id = static_cast<int>(area.id);
  write(cell, {{"txt", area.desc}});
  get<Widget>(cell, "select").setVisible(id == area_);
  setTextColor(get<engine::Text>(cell, "txt"), id == area_ ? kPaper : kInk);
  get<Widget>(cell, "panOwn").setVisible(id == Game->slgCom->getSelfAreaId());
  // The special area shows tips in place of tasks, so no red mark is looked up for it.
  get<Widget>(cell, "panRed").setVisible(id != SpeicialAreaId && Game->taskDB->checkSlgWorldAreaRedFlag(id));
  // The whole list is redrawn too, since the mark has to leave the cell chosen before.
  const auto choose = [this, id] {
    area_ = id;
    showAll();
  };
  bindClickFunc(cell, {this, choose});
}

// --- one of them ---

void CCSlgAreaTask::showDetail() {
  const auto* const area = WorldAreaConfig.find(area_);
  Widget& detail = get<Widget>(*root_, "panMain/panDetail");
  // Three cases: a known area shows its details, the special one the tips, and an id without a row
  // neither. The return below also keeps a null area from being read.
  detail.setVisible(area && area_ != SpeicialAreaId);
  get<Widget>(*root_, "panMain/panTips").setVisible(area_ == SpeicialAreaId);
  if (!detail.isVisible()) return;
  write(detail, {{"panHead/panName/labName", area->sName}});
  get<engine::ImageView>(detail, "panHead/imgArea")
      .loadTexture(engine::formatText("gameres/slg/%s.png", area->icon));
  int number = 0;
  // The number counts the lines, so the second buff takes its name from slg_area_buff2. It is a
  // local captured by reference, so fillPlaces has to call back before this method returns. Values
  // come in hundredths and the division drops the rest: 1550 is shown as 15.
  fillPlaces(detail, "panBuff/buff", area->area_buff, [&number](Widget& line, std::int64_t hundredths) {
    const std::string name = "slg_area_buff" + std::to_string(++number);
    write(line, {{"txt1", stringCfgCom.content(name)},
                 {"txt2", stringCfgCom.contentfmt("slg_area_buffValue", hundredths / 100)}});
  });
  const std::vector<int> tasks(area->tasks.begin(), area->tasks.end());
  showList(get<engine::ScrollView>(detail, "scvTasks"), get<Widget>(detail, "panTask"), tasks,
           {this, [this](Widget& cell, int task) { showTask(get<Widget>(cell, "row"), task); }});
  showTotalAward(*area);
}

void CCSlgAreaTask::showTask(Widget& cell, int task) {
  const auto* const row = TaskWorldAreaConfig.find(task);
  if (!row) return;
  const auto state = Game->taskDB->getTaskStatus(TaskType::WorldArea, task);
  // CanSubmit is done with the award still to be taken, Finish is done with. Of btnGoto, btnGet
  // and imgGot just one shows in any state.
  const bool isDone = state == TaskState::CanSubmit || state == TaskState::Finish;
  auto& label = get<engine::Text>(cell, "labTask");
  // The goal is the last entry of value: {3, 50} gives 50, an empty list 0.
  label.setString(stringCfgCom.contentfmt("slg_area_taskTips", row->name,
                                          Game->taskDB->getTaskProgress(TaskType::WorldArea, task),
                                          row->value.empty() ? 0 : row->value.back()));
  setTextColor(label, colorOfEnough(isDone));
  fillPlaces(cell, "award", row->award, [](Widget& place, const Triple& award) {
    initTinyIconAndTips(get<engine::ImageView>(place, "imgRes"), award);
    write(place, {{"lanResCount", common_util::unitConvert(award.amount)}});
  });
  get<Widget>(cell, "btnGoto").setVisible(!isDone);
  get<Widget>(cell, "btnGet").setVisible(state == TaskState::CanSubmit);
  get<Widget>(cell, "imgGot").setVisible(state == TaskState::Finish);
  const int system = row->Goto.empty() ? 0 : static_cast<int>(row->Goto.front());
  // system and task are copied into the handlers, which run after this method's locals are gone.
  bindWidgetList(cell,
                 {
                     {"btnGoto", {this, [system] { Game->gameSystemCom->gotoById(system); }}},
                     {"btnGet", {this, [task] { Game->taskCom->reqSubmitTask(TaskType::WorldArea, task); }}},
                 });
}

/// Once all its tasks are done.
void CCSlgAreaTask::showTotalAward(const WorldAreaConfigRow& area) {
  Widget& panel = get<Widget>(*root_, "panMain/panDetail/panTotal");
  // The state is asked by area_ while the awards come from the row, so the row passed in must be
  // that of area_, as showDetail ensures.
  const auto state = Game->taskDB->getSlgWorldAreaState(area_);
  showRewards(get<engine::ListView>(panel, "lvAward"), get<Widget>(panel, "itemAward"), area.all_awards);
  get<Widget>(panel, "btnGet").setVisible(state != TaskState::Finish);
  // Until the award can be taken the button shows but is disabled; it gives way to imgGot at
  // Finish.
  changeEnabled(get<Widget>(panel, "btnGet"), state == TaskState::CanSubmit);
  get<Widget>(panel, "imgGot").setVisible(state == TaskState::Finish);
}

}  // namespace

// Opened through this entry, the screen starts on area 2, not on the player's own.
static const ScreenEntry ccSlgAreaTaskEntry("ui.slg.slgAreaTask.CCSlgAreaTask", "CCSlgAreaTask",
                                            [] { Game->taskCom->openWorldAreaTaskUI(2); });

void TaskCom::openWorldAreaTaskUI(int area) {
  // An area of 0 stands for the one the player lives in. The pointer made here is a temporary, so
  // it is addToScene that has to keep the screen alive.
  std::make_shared<CCSlgAreaTask>(area != 0 ? area : Game->slgCom->getSelfAreaId())->addToScene();
}
