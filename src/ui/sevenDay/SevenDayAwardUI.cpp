/*
 * Shows the point awards of the present round: a bar with a mark for each award, and a list of
 * rows with their state. Opening goes through `openSevenDayAwardUI`, which requests the event's
 * data and makes the screen in the callback. Marks are placed once, in the constructor, while bar
 * and rows are redrawn on `seven_days`. A claim only sends a request; the row changes when the
 * data comes in anew.
 */
#include <optional>
#include <string>

#include "GameClass.h"
#include "config/ActivitySevenAwardConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/GoalRow.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/sevenDay/SevenDayCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// What the player's points in the event of the first days have earned him.
class SevenDayAwardUI : public UIer {
 public:
  SevenDayAwardUI() : UIer("SevenDayAwardUI", Game->sevenDayCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/sevenDay/sevenDayAwardUI.csb");
    addMarks();
    redrawOn({{{Cmd::seven_days}, [this] {
                 // The marks were placed for the round at opening and are not moved later, so
                 // another round, or none, closes the screen instead of redrawing it.
                 if (SevenDayDB::getActFlag() != round_) return destroy();
                 show();
               }}});
  }

 private:
  void addMarks() {
    Widget& line = get<Widget>(*root_, "panMain/panLine");
    Widget& model = get<Widget>(line, "mark");
    for (const int award : SevenDayDB::getActAwardIds()) {
      const std::int64_t score = ActivitySevenAwardConfig.score(award);
      const auto mark = engine::copyOf(model);
      const float share = static_cast<float>(score) / static_cast<float>(SevenDayDB::getMaxPoint());
      mark->setPosition({share * line.getContentWidth() - mark->getContentWidth() / 2, 26});
      write(*mark, {{"txt", std::to_string(score)}});
      line.addChild(mark);
    }
  }

  void show() {
    const SevenDayDB& event = Game->sevenDayCom->getDB();
    const auto points = static_cast<float>(event.getSevenDayPoint());
    get<engine::LoadingBar>(*root_, "panMain/panLine/bar")
        .setPercent(100 * points / static_cast<float>(std::max<std::int64_t>(SevenDayDB::getMaxPoint(), 1)));
    showList<int>(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/panPointItem"),
                  SevenDayDB::getActAwardIds(), {this, showAward});
  }

  static void showAward(Widget& cell, int award) {
    using enum GoalRow::Foot;
    const SevenDayDB& event = Game->sevenDayCom->getDB();
    const std::int64_t score = ActivitySevenAwardConfig.score(award);
    const bool isReached = score <= event.getSevenDayPoint();
    const bool isTaken = event.checkSevenDayAwardIsGot(award);
    const auto claim = [award] { Game->sevenDayCom->reqToGetSevenDayPointAward(award); };
    showGoalRow(cell, {.title = stringCfgCom.contentfmt("seven_score", score),
                       .progress = engine::formatText("%d/%d", event.getSevenDayPoint(), score),
                       .isReached = isReached,
                       .award = ActivitySevenAwardConfig.award(award),
                       .foot = isTaken     ? Taken
                               : isReached ? Claim
                                           : Nothing,
                       .claim = {Game->sevenDayCom, claim}});
  }

  const std::optional<std::int64_t> round_ = SevenDayDB::getActFlag();
};

}  // namespace

static const ScreenEntry sevenDayAwardUIEntry("ui.sevenDay.SevenDayAwardUI", "SevenDayAwardUI",
                                              [] { Game->sevenDayCom->openSevenDayAwardUI(); });

void SevenDayCom::openSevenDayAwardUI() {
  reqToSevenDayData(opening([] { std::make_shared<SevenDayAwardUI>()->addToScene(); }));
}
