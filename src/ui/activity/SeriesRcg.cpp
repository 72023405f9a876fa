/*
 * Lists top-up rewards on two pages that the player switches with a row of choices. The tag of the
 * chosen box becomes page_, listPage filters the activity's entries by it, and showItems fills the
 * list and the badges. The same redraw runs when the server sends new activity data.
 */
#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/common/UIer.h"
#include "ui/recharge/RechargeCom.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;

namespace {

/// Rewards for topping up, on two pages: today, and on days in a row. The choices' tags are the `sub_type`.
class SeriesRcg : public UIer {
 public:
  explicit SeriesRcg(int activity) : UIer("SeriesRcg", Game->actCom), activity_(activity) {
    loadCsb("ui/activity/SeriesRcg.csb");
    showActHeader(get<Widget>(*root_, "header"), activity);
    const auto choose = [this](CheckBox& choice, bool) {
      page_ = choice.getTag();
      showItems();
    };
    choices_ = &RadioDecorator::decorate(get<Widget>(*root_, "panCb"), {.callback = {this, choose}});
    choices_->setRadioSelected(page_, false);
    redrawOn({{{Cmd::act_list, Cmd::act_update}, [this] { showItems(); }}});
  }

 private:
  // Works on its own copy of the entries, so removing those of the other page leaves the stored
  // data alone.
  std::vector<ActContent> listPage(int page) const {
    std::vector<ActContent> items = Game->actCom->getDB().getActData(activity_);
    std::erase_if(items, [page](const ActContent& item) {
      return ActivityContentConfig.sub_type(item.content_id) != page;
    });
    return items;
  }

  void showItems() {
    // Every choice gets its count of rewards ready to take, not just the open one, so the player
    // sees that something waits on the other page.
    for (CheckBox* const choice : choices_->getRadioChildren()) {
      showBadge(get<Widget>(*choice, "badge"),
                std::ranges::count(listPage(choice->getTag()), ActState::CanSubmit, &ActContent::state));
    }
    const auto fill = [this](Widget& cell, const ActContent& item) {
      cell.setTag(item.content_id);
      GoalRow row = goalRowOf(item);
      const std::int64_t days = ActivityCom::getTotalStep(item.content_id);
      // Progress can run past the goal and is capped for display: 9 days of 7 read (7/7).
      if (page_ == kInARow) row.progress = engine::formatText("(%s/%s)", std::min(item.progress, days), days);
      row.note = ActivityContentConfig.desc2(item.content_id);
      // Replaces the target that goalRowOf has set: from here the way always leads to the recharge
      // view.
      row.go = {Game->rcgCom, [] { Game->rcgCom->openRcgView(); }};
      showGoalRow(cell, row);
    };
    showList<ActContent>(get<engine::ScrollView>(*root_, "lv"), get<Widget>(*root_, "item"), listPage(page_),
                         {this, fill});
  }

  static constexpr int kInARow = 2;
  int activity_;
  // The page open at first. It has to match the tag of one of the choices, as the constructor
  // selects by it.
  int page_ = 1;
  RadioDecorator* choices_ = nullptr;
};

}  // namespace

void activity_pages::openSeries(engine::Node& place, int activity) {
  std::make_shared<SeriesRcg>(activity)->addToPage(place);
}
