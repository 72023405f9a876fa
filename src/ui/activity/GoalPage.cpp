/*
 * Lists the items of an activity that haven't run out. showItems() fills the list when the
 * activity data or the VIP level changes, and onSecondEvent() renews the times of the cells in
 * between. The cell's tag joins the two: it holds the content id, by which the item is looked up
 * anew each second, so no pointer to it is kept.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/common/UIer.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// An activity with a row for each of its items.
class GoalPage : public UIer {
 public:
  GoalPage(int activity, GoalPlace place)
      : UIer("GoalPage", Game->actCom), activity_(activity), place_(place) {
    loadCsb("ui/activity/goalPage.csb");
    showActHeader(get<Widget>(*root_, "header"), activity_);
    redrawOn({{{Cmd::act_list, Cmd::act_update, Cmd::act_award, GlobalEvent::ON_ROLE_VIP_UPGRADE},
               [this] { showItems(); }}});
    scheduleUpdate();
  }

 private:
  engine::ScrollView& list() const { return get<engine::ScrollView>(*root_, "lv"); }

  void showItems() {
    std::vector<ActContent> items = Game->actCom->getDB().getActData(activity_);
    std::erase_if(items,
                  [now = TimeUtil->getCurTimeStamp()](const ActContent& item) { return !item.isAlive(now); });
    const auto fill = [this](Widget& cell, const ActContent& item) {
      cell.setTag(item.content_id);
      showGoalRow(cell, goalRowOf(item, place_));
    };
    showList<ActContent>(list(), get<Widget>(*root_, "item"), std::move(items), {this, fill});
  }

  /// Rows leave when their time has run out.
  void onSecondEvent() override {
    showActTime(get<Widget>(*root_, "header"), activity_);
    const auto window = CellWindow::of(list());
    if (!window) return;
    const double now = TimeUtil->getCurTimeStamp();
    for (Widget* const cell : window->getItems()) {
      const ActContent* const item = Game->actCom->getDB().getActContent(cell->getTag());
      // The item may have left the data while its cell still stands. One without an end has no
      // time to renew.
      if (!item || item->expire_time == 0) continue;
      // showItems() fills the list anew while this loop walks its cells, so the loop has to end
      // here. The other rows get their times from showGoalRow().
      if (!item->isAlive(now)) return showItems();
      // Taken from the row and not from expire_time, as goalRowOf() leaves it 0 for finished items
      // and on the welfare screen, and then no time shows.
      showGoalTime(*cell, goalRowOf(*item, place_).endsAt);
    }
  }

  int activity_;
  GoalPlace place_;
};

}  // namespace

void activity_pages::openGoals(engine::Node& place, int activity, GoalPlace kind) {
  std::make_shared<GoalPage>(activity, kind)->addToPage(place);
}
