/*
 * Lists the levels of achievement points with their rewards: first those that can be taken, then
 * those not yet reached, then those taken. Each redraw joins the configured levels with their
 * states from the task database, sorts them and passes them to the list. A cell's button requests
 * the reward of its level and is enabled only while that can be taken.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/TaskAchAwardConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "ui/common/RewardStrip.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// What achievement points bring, level by level.
class AchRewardView : public UIer {
 public:
  AchRewardView() : UIer("AchRewardView", Game->taskCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/task/achieveReward.csb");
    redrawOn({{{}, [this] { initView(); }}});
  }

 private:
  // The comparison includes the state, so a level whose state has changed isn't equal to its
  // earlier record.
  struct Level {
    int id;
    BoxState state;
    std::int64_t score;
    bool operator==(const Level&) const = default;
  };

  void initView() {
    std::vector<Level> levels;
    for (const TaskAchAwardConfigRow& row : TaskAchAwardConfig.getRows()) {
      const int id = static_cast<int>(row.id);
      // A level for which the database has no state counts as not yet reached.
      levels.push_back({id, Game->taskDB->levels.getState(id).value_or(BoxState::CantGet), row.score});
    }
    const auto place = [](const Level& level) {
      constexpr BoxState kOrder[] = {BoxState::CanGet, BoxState::CantGet, BoxState::Got};
      // The place in kOrder sorts first, the score second: a level of 300 that can be taken comes
      // before an unreached one of 100 and a taken one of 50. A state missing from kOrder would
      // get place 3 and stand last.
      return std::pair(std::ranges::find(kOrder, level.state) - std::begin(kOrder), level.score);
    };
    std::ranges::sort(levels, {}, place);
    showList(get<engine::ScrollView>(*root_, "panel/lv"), get<Widget>(*root_, "panel/item"), levels,
             {this, [](Widget& cell, const Level& level) { showLevel(cell, level); }});
  }

  static void showLevel(Widget& cell, const Level& level) {
    const bool isTaken = level.state == BoxState::Got;
    // Only the id is captured, by value, because the levels are a local list of initView.
    bindWidgetList(cell, {{"btn", {&cell, [id = level.id] { Game->taskCom->reqGetAchRwd(id); }}}});
    write(cell, {{"panTxt/txtScore", std::to_string(level.score)}});
    showRewardStrip(get<Widget>(cell, "rewardPan"), TaskAchAwardConfig.award(level.id));
    get<Widget>(cell, "txtGot").setVisible(isTaken);
    // The button and the mark for a taken reward exclude each other; an unreached level keeps its
    // button, but disabled.
    get<Widget>(cell, "btn").setVisible(!isTaken);
    changeEnabled(get<Widget>(cell, "btn"), level.state == BoxState::CanGet);
  }
};

}  // namespace

static const ScreenEntry achRewardViewEntry("ui.task.AchRewardView", "AchRewardView",
                                            [] { Game->taskCom->openAchRewardView(); });

void TaskCom::openAchRewardView() { std::make_shared<AchRewardView>()->addToScene(); }
