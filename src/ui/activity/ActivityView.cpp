/*
 * Holds the two screens of activities, which share one view class and differ by a constant Kind,
 * and the ActivityCom methods that open them. An opener asks for the list of activities, and its
 * callback builds the view. The view picks a tab, lets activity_pages::open fill the page, and
 * redraws tabs and badges on later replies. The page itself is replaced only in choose. The tables
 * near the end pair names with calls that open a screen, or the screen at one of its tabs.
 */
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/ActivityConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/activity/DailySignCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "util/SdkUtil.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;

namespace {

/// What differs between the two screens of activities.
struct Kind {
  const char* screen;
  const char* layout;
  // Called anew at each redraw of the tabs, since activities can begin or end while the screen is
  // open.
  std::vector<int> (ActivityCom::*list)() const;
  const char* whenEmpty;  // a text of the language file
  GoalPlace place;
};
constexpr Kind kActivities{"ActivityView", "ui/activity/activityView.csb", &ActivityCom::getActIds,
                           "act_no_act", GoalPlace::Activities};
constexpr Kind kWelfare{"WelfareView", "ui/activity/welfareView.csb", &ActivityCom::getWelfareIds,
                        "act_no_welfare", GoalPlace::Welfare};

/// Activities on tabs, whose tags are their ids, and the page of the chosen one.
class ActivityView : public UIer {
 public:
  ActivityView(const Kind& kind, int activity);

 private:
  std::vector<int> list() const { return (Game->actCom->*kind_.list)(); }
  void showTabs();
  void showBadges();
  void choose(int activity);
  void turnBy(int tabs);

  // Only a reference, so the Kind must outlive the view, as the two constants above do.
  const Kind& kind_;
  engine::ListView& strip_;
  RadioDecorator& tabs_;
  // 0 until the first choose, which therefore doesn't return early.
  int activity_ = 0;  // whose page shows
};

// Needs at least one activity in the list, since `*first` is read without a check; both openers
// test for that just before.
ActivityView::ActivityView(const Kind& kind, int activity)
    : UIer(kind.screen, Game->actCom),
      kind_(kind),
      strip_(get<engine::ListView>(loadFullCsb(kind.layout), "panMain/lvTabs")),
      tabs_(RadioDecorator::decorate(
          strip_, {.callback = {this, [this](CheckBox& tab, bool) { choose(tab.getTag()); }}})) {
  bindWidgetList(*root_, {{"panMain/btnL", {this, [this] { turnBy(-1); }}},
                          {"panMain/btnR", {this, [this] { turnBy(1); }}}});
  redrawOn({
      {{Cmd::act_list, Cmd::act_update}, [this] { showTabs(); }},
      {{Cmd::daily_sign, GlobalEvent::NOTIFY_HUD}, [this] { showBadges(); }},
  });
  const std::vector<int> activities = list();
  const auto waits = [](int id) { return Game->actCom->getDB().getUnGotNum(id) > 0; };
  // Three choices in turn: the activity asked for, the first where something waits, the first of
  // all.
  auto first = std::ranges::find(activities, activity);
  if (first == activities.end()) first = std::ranges::find_if(activities, waits);
  if (first == activities.end()) first = activities.begin();
  // Has to come before showTabs, which would otherwise find no chosen activity among the tabs and
  // open the first one's page.
  choose(*first);
  showTabs();
  // Comes last, because the strip has its tabs only after showTabs.
  strip_.scrollToItem(static_cast<std::size_t>(first - activities.begin()), 0);
}

void ActivityView::showTabs() {
  const std::vector<int> activities = list();
  // The last activity may end while the screen is open; then the screen says so and closes.
  if (activities.empty()) {
    Game->tipMsg(stringCfgCom.content(kind_.whenEmpty));
    return onClose();
  }
  const auto fill = [](CheckBox& tab, int activity, std::size_t) {
    tab.setTag(activity);
    setTitleString(tab, ActivityConfig.name(activity));
    fitIconSize(get<engine::ImageView>(tab, "imgIcon"), ActivityConfig.icon(activity));
  };
  tabs_.updateRadioItems(activities, {this, fill}, get<CheckBox>(*root_, "panMain/itemAct"));
  // The chosen activity has ended in the meantime, so the first one takes over. Otherwise the page
  // stays untouched and only the tabs are redone.
  const bool isOver = std::ranges::count(activities, activity_) == 0;
  if (isOver) choose(activities.front());
  // The tabs may now stand for other activities than before, so the mark is set again by id.
  tabs_.setRadioSelected(activity_, false);
  showBadges();
}

void ActivityView::showBadges() {
  const ActivityDB& items = Game->actCom->getDB();
  for (CheckBox* const tab : tabs_.getRadioChildren()) {
    const int activity = tab->getTag();
    const bool isUnread = activity == E_ACT_ID::MORNING_MARKET && !items.isRead(activity);
    // An unread page counts as at least one, not as one more: 0 waiting becomes 1, but 3 stays 3.
    const std::int64_t waiting = std::max<std::int64_t>(items.getUnGotNum(activity), isUnread);
    Widget& badge = get<Widget>(*tab, "panRed");
    // The activities screen shows only whether something waits; the welfare screen passes the
    // number on.
    if (kind_.place == GoalPlace::Activities) {
      showDot(badge, waiting > 0);
    } else {
      showBadge(badge, waiting);
    }
  }
}

/// Who has opened it needs no reminder any more.
void ActivityView::choose(int activity) {
  // Keeps the page, and what the player has done on it, when the tab is already the chosen one.
  if (activity == activity_) return;
  activity_ = activity;
  engine::Node& place = get<Widget>(*root_, "panMain/panPage");
  // The pages share one place, so the old one has to go before the next fills it.
  place.removeAllChildren();
  activity_pages::open(place, activity, kind_.place);

  ActivityDB& items = Game->actCom->getDB();
  // Only these two are judged by whether they have been read: the notice in getUnGotNum, the
  // morning market in showBadges.
  const bool isMarked = activity == E_ACT_ID::NOTICE || activity == E_ACT_ID::MORNING_MARKET;
  if (isMarked && !items.isRead(activity)) Game->actCom->c2sRead(activity);
  // The check keeps the event from going out when there is no reminder to end.
  if (items.getActCheckRed(activity)) items.setActChecked(activity);
}

/// From the first tab that shows.
void ActivityView::turnBy(int tabs) {
  const auto& items = strip_.getItems();
  // The width of the first tab is needed below, so an empty strip has nowhere to turn.
  if (items.empty()) return;
  const float pitch = items.front()->getContentWidth() + strip_.getItemsMargin();
  // Rounds to the nearest tab: with tabs 180 wide and a margin of 20 the pitch is 200, an offset
  // of 390 gives 2, and one turn to the right goes to 3. This takes all tabs to be equally wide.
  const int first = static_cast<int>(std::lround(strip_.getOffset().x / pitch));
  const int last = static_cast<int>(items.size()) - 1;
  // Stops at both ends instead of going round.
  strip_.scrollToItem(static_cast<std::size_t>(std::clamp(first + tabs, 0, last)));
}

}  // namespace

static const ScreenEntry activityViewEntries[] = {
    {"ui.activity.ActivityView", "ActivityView", [] { Game->actCom->openActView(); }},
    {"ui.activity.WelfareView", "WelfareView", [] { Game->actCom->openWelfareView(); }},
};
// These pages have no screen of their own, so each opens the screen that has its tab. If the
// activity isn't on, the view falls back to another tab.
static const ScreenEntry activityViewPages[] = {
    {"ui.activity.GoalPage", "GoalPage", [] { Game->actCom->openActView(E_ACT_ID::MORNING_MARKET); }},
    {"ui.activity.FundPage", "FundPage", [] { Game->actCom->openActView(E_ACT_ID::FUND); }},
    {"ui.activity.InvestmentActUI", "InvestmentActUI",
     [] { Game->actCom->openActView(E_ACT_ID::INVESTMENT); }},
    {"ui.activity.CornucopiaPage", "CornucopiaPage", [] { Game->actCom->openActView(10006); }},
    {"ui.activity.SeriesRcg", "SeriesRcg", [] { Game->actCom->openActView(223); }},
    {"ui.activity.InvitationPage", "InvitationPage",
     [] { Game->actCom->openWelfareView(E_ACT_ID::LETTERS); }},
    {"ui.activity.MealPage", "MealPage", [] { Game->actCom->openWelfareView(E_ACT_ID::MEALS); }},
    {"ui.activity.MonthlySignPage", "MonthlySignPage",
     [] { Game->actCom->openWelfareView(E_ACT_ID::DAILY_SIGN); }},
    {"ui.activity.GiftCodePage", "GiftCodePage", [] { Game->actCom->openWelfareView(E_ACT_ID::GIFT_CODE); }},
};

void ActivityCom::openActView(int activity) {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::ACTIVITY)) return;
  // Tested on what is already known, which saves the requests when nothing is on.
  if (getActIds().empty()) return Game->tipMsg(stringCfgCom.content("act_no_act"));
  reqToGetInvestmentData();
  c2s_activity_info(opening([this, activity] {
    // Tested again, because the reply may have removed the last activity and the view can't be
    // built from an empty list.
    if (getActIds().empty()) return Game->tipMsg(stringCfgCom.content("act_no_act"));
    c2sGetJuData();
    // Waits for the fresh list, as it only asks when the player takes part in the fund.
    c2sGetFund();
    std::make_shared<ActivityView>(kActivities, activity)->addToScene();
  }));
}

void ActivityCom::openWelfareView(int activity) {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::WELFARE)) return;
  if (getWelfareIds().empty()) return Game->tipMsg(stringCfgCom.content("act_no_welfare"));
  sdk_util::checkBindPhone();
  // The view needn't wait for this: it redraws its badges when Cmd::daily_sign comes in.
  Game->dailySignCom->reqDailySignInfo();
  c2s_activity_info(opening([this, activity] {
    // As in openActView, the new list may be empty although the old one wasn't.
    if (getWelfareIds().empty()) return Game->tipMsg(stringCfgCom.content("act_no_welfare"));
    std::make_shared<ActivityView>(kWelfare, activity)->addToScene();
  }));
}
