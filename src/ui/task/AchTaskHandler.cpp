/*
 * Runs the achievement panel with its points, its rank and its list of tasks. The constructor
 * binds the buttons and starts listening for ranks, while init requests the rank and fills the
 * list and the points. The rank's text is written only when the update arrives, not by init
 * itself.
 */
#include "ui/task/AchTaskHandler.h"

#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/WidgetList.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "ui/task/TaskRows.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

// The panel is kept by reference, so it has to outlive every call that draws into it.
AchTaskHandler::AchTaskHandler(engine::Node& panel) : panel_(panel) {
  bindWidgetList(panel, {
                            {"panPoints/btn1", {this, [] { Game->taskCom->openAchRewardView(); }}},
                            {"panPoints/btn2", {this, [] { Game->rankCom->openRankUI(E_RANK_TYPE::ACH); }}},
                        });
  const auto showRank = [this](const engine::Value&) {
    const std::int64_t rank = Game->rankDB->getMyRank(E_RANK_TYPE::ACH);
    // A rank of 0 means that the player isn't ranked.
    write(panel_, {{"panPoints/txtRank", rank == 0 ? stringCfgCom.content("task_ach_unranked")
                                                   : stringCfgCom.contentfmt("task_ach_rank", rank)}});
  };
  // Registered in the constructor and thus before the request in init, so its answer finds a
  // listener.
  engine::events().listen(GlobalEvent::ON_RANK_UPDATE, {this, showRank});
}

void AchTaskHandler::init() {
  Game->rankCom->reqRank(E_RANK_TYPE::ACH);
  std::vector<TaskRecord> tasks = listAchievements(TaskType::Achieve);
  // Descending in both parts: state and id of (2, 10), (1, 30), (2, 20) come out as (2, 20), (2,
  // 10), (1, 30).
  std::ranges::stable_sort(tasks, std::greater<>(),
                           [](const TaskRecord& task) { return std::pair(task.state, task.id); });
  // An empty list brings only a tip. The rest still runs, so the list and the points are brought
  // up to date.
  if (tasks.empty()) Game->tipMsg(stringCfgCom.content("task_none"));
  const auto show = [](Widget& cell, const TaskRecord& task) {
    TaskRow row = rowOfAchievement(task);
    row.go = wayOutTo(task);
    showTaskRow(cell, row);
    // The button carries the same id that setGuide uses as the key of the row.
    get<Widget>(cell, "btn2_").setExData(guideKey, task.id);
  };
  showList(get<engine::ScrollView>(panel_, "scv"), get<Widget>(panel_, "row"), tasks, {this, show})
      .setGuide(&TaskRecord::id);
  showPoints();
}

void AchTaskHandler::showPoints() {
  Game->componentRender->renderLoadingBar(
      get<Widget>(panel_, "panPoints/bar"),
      {.nCurNum = Game->taskCom->getAchPoint(), .nMaxNum = Game->taskCom->getCurStageAch()});
  // Counts from the same levels that the reward screen behind this button reads its states from.
  showBadge(get<Widget>(panel_, "panPoints/btn1/panRed"), Game->taskDB->levels.getRedNum());
}
