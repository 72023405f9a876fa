#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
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

  std::shared_ptr<Widget> _panTabs;
  std::shared_ptr<Widget> _panBaseInfo;
  std::shared_ptr<Widget> _panAtlas;
  std::shared_ptr<Widget> _panRecommend;
};

AttendantUI::AttendantUI(int page) : UIer("attendantUI", Game->attendantCom) {
  loadFullCsb("ui/attendant/attendantUI.csb");
  const auto showTips = [] { common_util::openComContentUI(stringCfgCom.content("attendant_ui_tips")); };
  bindWidgetList(*_root, {
                             {"panMain/panTabs", _panTabs},
                             {"panMain/panBaseInfo", _panBaseInfo},
                             {"panMain/panAtlas", _panAtlas},
                             {"panMain/panRecommend", _panRecommend},
                             {"panMain/btnTips", {this, showTips}},
                         });
  const auto choose = [this](engine::CheckBox& tab, bool) { choosePage(tab.getTag()); };
  RadioDecorator::decorate(*_panTabs, {.callback = {this, choose}}).setRadioSelected(page);
  redrawOn(
      {{{18000, 20100, 13004, 11001, GlobalEvent::ON_ATTENDANT_DETAIL_UI_CLOSE}, [this] { showBadges(); }}});
}

void AttendantUI::choosePage(int page) {
  _panBaseInfo->setVisible(page == AttendantCom::ROSTER);
  _panAtlas->setVisible(page == AttendantCom::ATLAS);
  _panRecommend->setVisible(page == AttendantCom::LINEUPS);
  AttendantCom& com = *Game->attendantCom;
  const auto isNew = [](const Widget& place) { return place.isVisible() && place.getChildren().empty(); };
  if (isNew(*_panBaseInfo)) com.openRosterPage(*_panBaseInfo);
  if (isNew(*_panAtlas)) com.openAtlasPage(*_panAtlas);
  if (isNew(*_panRecommend)) com.openLineupsPage(*_panRecommend);
  com.refreshView();  // what waits on a page comes to its front
}

void AttendantUI::showBadges() {
  const TavernDB& atlas = *Game->tavernDB;
  showDot(get<Widget>(*_panTabs, "cbRoster/badge"), checkAttendantPageRed());
  showBadge(get<Widget>(*_panTabs, "cbAtlas/badge"),
            (atlas.getAllSingleAtlasCanGetNum() ? 1 : 0) + atlas.getCombiUngetNum());
}

/// The companions' button may have lost its mark meanwhile.
void AttendantUI::destroy(const engine::Callback& afterClose) {
  if (!isDirty()) Game->notify("on_close_attendantUI");
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry screenEntry("ui.attendant.attendantUI", "attendantUI",
                                     [] { Game->attendantCom->openAttendantUI(); });

void AttendantCom::addRoster(int page) { std::make_shared<AttendantUI>(page)->addToScene(); }
