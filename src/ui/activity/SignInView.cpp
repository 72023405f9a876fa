/*
 * Shows seven login days as cards, with the awards of the chosen day below them and a button to
 * take them. The member day_ links everything: choose sets it when activity data arrives, a tap on
 * a card changes it, showDays draws from it and take sends it to the server. The state of the days
 * is read afresh from the activity data at each redraw.
 */
#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "config/ActivityLoginConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"

using engine::get;
using engine::Widget;

namespace {

/// What the player gets on the first seven days on which he comes.
class SignInView : public UIer {
 public:
  SignInView() : UIer("SignInView", Game->actCom) {
    loadFullCsb("ui/activity/SignIn.csb");
    bindWidgetList(*root_, {{"panMain/btnConfirm", {this, [this] { take(); }}}});
    redrawOn({{{Cmd::act_list}, [this] {
                 // The choice comes first because showDays draws by it. New activity data thus
                 // replaces the day the player had picked by hand, and after a day is taken the
                 // view can move on to the next.
                 choose();
                 showDays();
               }}});
  }

 private:
  /// The first day that can be taken, or else the next one that comes.
  void choose() {
    const std::vector<ActContent> days = Game->actCom->getDB().get7DayLst();
    // All days are searched for one that can be taken before any day still to come is considered.
    // In these states Finish marks a taken day, while Got does not. If neither search finds one,
    // day_ keeps its value.
    for (const ActState::Type state : {ActState::CanSubmit, ActState::Got}) {
      const auto found = std::ranges::find(days, state, &ActContent::state);
      if (found == days.end()) continue;
      day_ = found->day;
      return;
    }
  }

  void showDays() {
    const std::vector<ActContent> days = Game->actCom->getDB().get7DayLst();
    const auto fill = [this](Widget& card, const ActContent& day) {
      write(card, {{"txtDay", stringCfgCom.contentfmt("act_day", day.day)}});
      fitIconSize(get<engine::ImageView>(card, "imgIcon"), ActivityLoginConfig.img_icon(day.day));
      fitIconSize(get<engine::ImageView>(card, "imgName"), ActivityLoginConfig.img_name(day.day));
      get<Widget>(card, "got").setVisible(day.state == ActState::Finish);
      get<Widget>(card, "board").setVisible(day.day == day_);
      showGlow(get<Widget>(card, "panAnim"), day);
      // Redraws all cards, since the frame must leave the old one, and skips choose, which would
      // undo the tap. The id is copied because the day is only a reference here.
      bindClickFunc(card, {this, [this, id = day.day] {
                             day_ = id;
                             showDays();
                           }});
    };
    fillPlaces(get<Widget>(*root_, "panMain/panDays"), "day", days, fill);

    write(*root_, {{"panMain/panAward/txtDay", stringCfgCom.contentfmt("act_day", day_)},
                   {"panMain/panAward/txtDesc", ActivityLoginConfig.desc(day_)}});
    showRewards(get<engine::ListView>(*root_, "panMain/panAward/lv3"),
                get<Widget>(*root_, "panMain/panAward/itemRwd"), ActivityLoginConfig.award(day_));
    // The chosen day may be absent from the list, for example when the list is empty, so the end
    // is tested before the state is read.
    const auto chosen = std::ranges::find(days, day_, &ActContent::day);
    changeEnabled(get<Widget>(*root_, "panMain/btnConfirm"),
                  chosen != days.end() && chosen->state == ActState::CanSubmit);
  }

  /// The great gifts shine until they are taken; two of them call a companion.
  static void showGlow(Widget& place, const ActContent& day) {
    // Days 2, 4, 5 and 7 glow until taken; of these, 2 and 7 play "animation", 4 and 5
    // "animation1". The effect is also called with false for the other days, so that a redraw can
    // switch it off.
    constexpr int kGreat[] = {2, 4, 5, 7};
    const bool isCompanion = day.day == 2 || day.day == 7;
    const bool isShown = day.state != ActState::Finish && std::ranges::count(kGreat, day.day) > 0;
    showEffect(place, "firstRcgView", isShown, {.ani = isCompanion ? "animation" : "animation1"});
  }

  // Sends the day without testing it; the button is enabled only for one that can be taken.
  void take() { Game->actCom->c2sGetSignInReward(day_); }

  // Day 1 stands until choose finds a better one.
  int day_ = 1;
};

}  // namespace

static const ScreenEntry signInViewEntry("ui.activity.SignInView", "SignInView",
                                         [] { Game->actCom->openSignInView(); });

void ActivityCom::openSignInView() { std::make_shared<SignInView>()->addToScene(); }
