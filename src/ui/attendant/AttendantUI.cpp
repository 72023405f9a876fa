/*
 * Runs the screen with three tabs and the marks on them. The radio buttons report a chosen tab to
 * `choosePage`, which shows one container, fills it the first time, and asks `AttendantCom` to
 * refresh. Apart from that, `showBadges` is bound to news about companions, the atlas, tools and
 * the player. The containers belong to the layout, and their content is made by `AttendantCom`.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/wards/TavernDB.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// The player's companions, the atlas and the lineups that the game recommends, each on a page of its own. A
/// page is made when it is first chosen, and keeps what has been chosen on it.
class AttendantUI : public UIer {
 public:
  explicit AttendantUI(int page);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void choosePage(int page);
  void showBadges();

  // Filled by `bindWidgetList` in the constructor; `choosePage` and `showBadges` use them without
  // a check, so neither may run before that.
  std::shared_ptr<Widget> panTabs_;
  std::shared_ptr<Widget> panBaseInfo_;
  std::shared_ptr<Widget> panAtlas_;
  std::shared_ptr<Widget> panRecommend_;
};

AttendantUI::AttendantUI(int page) : UIer("attendantUI", Game->attendantCom) {
  loadFullCsb("ui/attendant/attendantUI.csb");
  const auto showTips = [] { common_util::openComContentUI(stringCfgCom.content("attendant_ui_tips")); };
  bindWidgetList(*root_, {
                             {"panMain/panTabs", panTabs_},
                             {"panMain/panBaseInfo", panBaseInfo_},
                             {"panMain/panAtlas", panAtlas_},
                             {"panMain/panRecommend", panRecommend_},
                             {"panMain/btnTips", {this, showTips}},
                         });
  // The tag of a tab is its page number, so the tags in the layout have to agree with `ROSTER`,
  // `ATLAS` and `LINEUPS` of `AttendantCom`.
  const auto choose = [this](engine::CheckBox& tab, bool) { choosePage(tab.getTag()); };
  // The callback is handed over before a tab is selected, so that the first page can be opened
  // through `choosePage` like any later one.
  RadioDecorator::decorate(*panTabs_, {.callback = {this, choose}}).setRadioSelected(page);
  redrawOn({{{Cmd::companion_list, Cmd::tavern, Cmd::update_tool, Cmd::update_player_attr,
              GlobalEvent::ON_ATTENDANT_DETAIL_UI_CLOSE},
             [this] { showBadges(); }}});
}

void AttendantUI::choosePage(int page) {
  // Visibility is set first because `isNew` relies on it: only the page just chosen can be
  // visible, so at most one is filled below.
  panBaseInfo_->setVisible(page == AttendantCom::ROSTER);
  panAtlas_->setVisible(page == AttendantCom::ATLAS);
  panRecommend_->setVisible(page == AttendantCom::LINEUPS);
  AttendantCom& com = *Game->attendantCom;
  // A container without children hasn't been filled yet. Coming back to a page finds its children
  // there, so it isn't made twice.
  const auto isNew = [](const Widget& place) { return place.isVisible() && place.getChildren().empty(); };
  if (isNew(*panBaseInfo_)) com.openRosterPage(*panBaseInfo_);
  if (isNew(*panAtlas_)) com.openAtlasPage(*panAtlas_);
  if (isNew(*panRecommend_)) com.openLineupsPage(*panRecommend_);
  com.refreshView();  // what waits on a page comes to its front
}

void AttendantUI::showBadges() {
  const TavernDB& atlas = *Game->tavernDB;
  // The roster gets a mere dot, as its check only says yes or no; the atlas gets a number.
  showDot(get<Widget>(*panTabs_, "cbRoster/badge"), checkAttendantPageRed());
  // All single entries together count as 1, while each combination counts for itself: with singles
  // waiting and 3 combinations, the badge says 4.
  showBadge(get<Widget>(*panTabs_, "cbAtlas/badge"),
            (atlas.getAllSingleAtlasCanGetNum() ? 1 : 0) + atlas.getCombiUngetNum());
}

/// The companions' button may have lost its mark meanwhile.
void AttendantUI::destroy(const engine::Callback& afterClose) {
  // The notice goes out before the base class closes the screen, and is left out if the screen is
  // dirty already.
  if (!isDirty()) Game->notify("on_close_attendantUI");
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry attendantUIEntry("ui.attendant.attendantUI", "attendantUI",
                                          [] { Game->attendantCom->openAttendantUI(); });

void AttendantCom::addRoster(int page) { std::make_shared<AttendantUI>(page)->addToScene(); }
