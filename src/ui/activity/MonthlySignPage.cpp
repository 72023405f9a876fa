/*
 * Shows the days of the month as a grid of cells, five in a row, each with its award and its
 * state. The data and the signing itself belong to DailySignCom: a tap hands it the day's id, and
 * the daily_sign command brings the page back to showDays.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityPages.h"
#include "ui/activity/DailySignCom.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/UIer.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The days of a month with what each brings.
class MonthlySignPage : public UIer {
 public:
  explicit MonthlySignPage(int activity) : UIer("MonthlySignPage", Game->dailySignCom) {
    loadCsb("ui/activity/monthlySign.csb");
    showActHeader(get<Widget>(*root_, "header"), activity);
    redrawOn({{{Cmd::daily_sign}, [this] { showDays(); }}});
  }

 private:
  void showDays() {
    constexpr std::size_t kInView = 15;
    const auto fill = [](Widget& cell, const DailySignCom::Day& day) {
      write(cell, {{"txtDay", stringCfgCom.contentfmt("act_sign_day", day.id)}});
      addToolAttr(get<Widget>(cell, "panItem_"), day.award);
      for (const auto state :
           {E_DAILY_SIGN_STATE::GOT, E_DAILY_SIGN_STATE::GET_AGAIN, E_DAILY_SIGN_STATE::GET_ONE}) {
        // The number in the widget's name is the value of the state, so changing the enum would
        // break the link to the layout. A day in none of these three states shows no such panel.
        get<Widget>(cell, engine::formatText("panState%d", int{state})).setVisible(day.state == state);
      }
      const bool isToday = day.id == Game->dailySignCom->getCurSignDay();
      get<Widget>(cell, "panToday").setVisible(isToday);
      Widget& touch = get<Widget>(cell, "panTouch");
      touch.setVisible(isToday && day.state != E_DAILY_SIGN_STATE::GOT);
      // Only the id is copied, because the day is a reference handed to this call. The ground of
      // every cell gets the same callback, so taps on other days reach onSignGetClicked too.
      const engine::Callback sign{Game->dailySignCom,
                                  [id = day.id] { Game->dailySignCom->onSignGetClicked(id); }};
      bindClickFunc(touch, sign);
      bindClickFunc(get<Widget>(cell, "panGround"), sign);
    };
    auto& list =
        showList<DailySignCom::Day>(get<engine::ScrollView>(*root_, "lv"), get<Widget>(*root_, "panItem"),
                                    Game->dailySignCom->getDataList(), {this, fill}, {.perRow = 5});
    const auto today = static_cast<std::size_t>(Game->dailySignCom->getCurSignDay());
    // Three rows of five are taken to be in view, so day 15 needs no jump, while day 16 jumps to
    // index 15. Only the first showing jumps; later redraws leave the list where the player has
    // scrolled it.
    if (!hasShown_ && today > kInView) list.jumpToItem(today - 1, 0.5F);
    hasShown_ = true;
  }

  bool hasShown_ = false;
};

}  // namespace

void activity_pages::openMonthlySign(engine::Node& place, int activity) {
  std::make_shared<MonthlySignPage>(activity)->addToPage(place);
}
