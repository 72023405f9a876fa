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
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "ui/task/TaskRows.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kBoard = 6;  // the leaderboard of achievements

}  // namespace

AchTaskHandler::AchTaskHandler(engine::Node& panel) : panel_(panel) {
  bindWidgetList(panel, {
                            {"panPoints/btn1", {this, [] { Game->taskCom->openAchRewardView(); }}},
                            {"panPoints/btn2", {this, [] { Game->rankCom->openRankUI(kBoard); }}},
                        });
  const auto showRank = [this](const engine::Value&) {
    write(panel_, {{"panPoints/txtRank",
                    stringCfgCom.contentfmt("task_ach_rank", Game->rankCom->getMyRank(kBoard))}});
  };
  engine::events().listen(GlobalEvent::ON_RANK_UPDATE, {this, showRank});
}

void AchTaskHandler::init() {
  Game->rankCom->reqRank(kBoard);
  std::vector<TaskRecord> tasks = listAchievements(TaskType::Achieve);
  std::ranges::stable_sort(tasks, std::greater<>(),
                           [](const TaskRecord& task) { return std::pair(task.state, task.id); });
  if (tasks.empty()) Game->tipMsg(stringCfgCom.content("task_none"));
  const auto show = [](Widget& cell, const TaskRecord& task) {
    TaskRow row = rowOfAchievement(task);
    row.go = wayOutTo(task);
    showTaskRow(cell, row);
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
  showBadge(get<Widget>(panel_, "panPoints/btn1/panRed"), Game->taskDB->levels.getRedNum());
}
