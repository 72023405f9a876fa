/*
 * Shows the day's tasks as rows and the reward boxes along a score bar, and takes a box when it is
 * tapped. showBoxes() puts the config id of each box into its tag, by which stateOf() and tapBox()
 * find it again in the task store. A box that can be taken plays its opening first, and the
 * request follows a second later.
 */
#include "ui/task/DailyTaskHandler.h"

#include <string>

#include "GameClass.h"
#include "config/TaskActiveAwardConfig.h"
#include "config/TaskDailyConfig.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/RewardMarks.h"
#include "framework/Texts.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/Spine.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "ui/task/TaskRows.h"
#include "util/common_util/Nodes.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// Both the holder inside the box and the animation added to it bear this name, hence the doubled
// path in tapBox().
constexpr const char* kEffect = "__effect";
constexpr int kFirstBoxGuide = 20000;

const char* animationOf(BoxState state) {
  if (state == BoxState::CanGet) return "animation1";
  return state == BoxState::Got ? "animation3" : "animation";
}

BoxState stateOf(const Widget& box) {
  // A box that the store has no state for counts as one that can't be taken.
  return Game->taskDB->boxes.getState(box.getTag()).value_or(BoxState::CantGet);
}

}  // namespace

DailyTaskHandler::DailyTaskHandler(engine::Node& panel)
    : panel_(panel),
      boxes_(RewardMarks::decorate(
          get<engine::LoadingBar>(panel, "panScore/bar"),
          std::static_pointer_cast<Widget>(get<Widget>(panel, "box").shared_from_this()),
          {this, [this](Widget& box) { tapBox(box); }}, {this, [this](Widget& box) { tapBox(box); }})) {}

void DailyTaskHandler::init() {
  showBoxes();
  const std::vector<DailyTask> tasks = listDailyTasks();
  if (tasks.empty()) Game->tipMsg(stringCfgCom.content("task_none"));
  const auto show = [](Widget& cell, const DailyTask& daily, std::size_t index) {
    showTaskRow(cell, rowOf(daily));
    write(cell, {{"txt3_", stringCfgCom.contentfmt("task_score", TaskDailyConfig.score(daily.task.id))}});
    // The row and its button carry the same number, counted from 1.
    cell.setExData(guideKey, index + 1);
    get<Widget>(cell, "btn2_").setExData(guideKey, index + 1);
  };
  const Widget& model = get<Widget>(panel_, "row");
  showList(get<engine::ScrollView>(panel_, "scv"), get<Widget>(panel_, "row"), tasks, {this, show},
           {.cell = model.getContentSize()});
}

void DailyTaskHandler::showBoxes() {
  const int score = Game->taskDB->getCurAct();
  // init() can run again, and without this the boxes would be added to the old ones.
  boxes_.removeAllRewards();
  int place = 0;
  for (const TaskActiveAwardConfigRow& row : TaskActiveAwardConfig.getRows()) {
    // The place is a share of the total of 100: a score of 40 stands at 0.4. The casts prevent
    // integer division, which would give 0.
    Widget* const box =
        boxes_.addRewardItem(static_cast<float>(row.score) / static_cast<float>(TaskCom::getTotalAct()));
    // A missing box uses up no number, because place grows only below; the names stay consecutive.
    if (!box) continue;
    box->setTag(static_cast<int>(row.id));
    box->setName("reward" + std::to_string(++place));
    get<Widget>(*box, "guide").setExData(guideKey, kFirstBoxGuide + place);
    write(*box, {{"txt", std::to_string(row.score)}});
    const auto casket = Spine::create("task_box", {.ani = animationOf(stateOf(*box))});
    if (!casket) continue;
    casket->setName(kEffect);
    get<Widget>(*box, kEffect).addChild(casket);
    casket->fixParentCenterPos();
  }
  write(panel_, {{"panScore/txtScore", std::to_string(score)}});
  // The score can serve as the percentage unscaled because getTotalAct() is 100.
  get<engine::LoadingBar>(panel_, "panScore/bar").setPercent(static_cast<float>(score));
}

/// One that can't be taken shows what it holds.
void DailyTaskHandler::tapBox(Widget& box) {
  constexpr double kOpening = 1;
  const int id = box.getTag();
  if (stateOf(box) != BoxState::CanGet) return Game->taskCom->openActRewardView(id);
  // Tested after the state, so other boxes can still show what they hold while one opens. The flag
  // covers the whole page: a second box that could be taken is ignored for that second.
  if (isOpening_) return;
  isOpening_ = true;
  if (auto* const casket = engine::find<Spine>(box, "__effect/__effect")) {
    casket->playAnimationOnce("animation2");
  }
  panel_.doSthDelay({this, [this] { isOpening_ = false; }}, kOpening);
  // Also for who has left meanwhile. Who is still there can't ask for it again before the answer.
  const auto take = [id, shown = engine::Weak(&box)] {
    // The id is copied because the box may be gone by then; the weak reference is then empty and
    // the request goes out directly.
    const auto ask = [id] { Game->taskCom->reqGetBox(id); };
    shown ? TapRequest::click(*shown.get(), {Game->taskCom, ask}) : ask();
  };
  common_util::doSthDelay(kOpening, {Game->taskCom, take});
}
