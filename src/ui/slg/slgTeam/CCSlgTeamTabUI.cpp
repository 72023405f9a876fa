/*
 * Frames the player's teams with two tabs, the page they choose and the city's soldiers. A chosen
 * tab goes through openPage, which puts either the team editor or the status list into panPage_,
 * so one page is there at a time. SlgBaseCom::openSlgTeamMainView is the way in and says which tab
 * comes first.
 */
#include "GameClass.h"
#include "engine/widgets/CheckBox.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgTeam/CitySoldiers.h"
#include "ui/slg/slgTeam/TeamPages.h"

using engine::Widget;

namespace {

/// The player's teams on the world map: one page for their lineups, one for what they do.
class CCSlgTeamTabUI : public UIer {
 public:
  explicit CCSlgTeamTabUI(int tab);

 private:
  void openPage(int tab);

  std::shared_ptr<Widget> panSoldiers_;
  std::shared_ptr<Widget> panTabs_;
  std::shared_ptr<Widget> panPage_;
};

CCSlgTeamTabUI::CCSlgTeamTabUI(int tab) : UIer("CCSlgTeamTabUI", Game->slgCom) {
  loadFullCsb("ui/slg/slgTeam/CCSlgTeamTabUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/panSoldiers", panSoldiers_},
                             {"panMain/panTabs", panTabs_},
                             {"panMain/panPage", panPage_},
                         });
  // The tag of a tab's check box serves as the page number, so the tags in the layout must agree
  // with the tab values of SlgBaseCom.
  const auto choose = [this](engine::CheckBox& chosen, bool) { openPage(chosen.getTag()); };
  // Comes after the widgets are bound, because a choice leads to openPage, which needs panPage_.
  RadioDecorator::decorate(*panTabs_, {.callback = {this, choose}}).setRadioSelected(tab);
  redrawOn({{{Cmd::fill_soldiers, Cmd::soldiers, GlobalEvent::ON_SOLDIER_MAX_CHANGE},
             [this] { showCitySoldiers(*panSoldiers_); }}});
}

void CCSlgTeamTabUI::openPage(int tab) {
  // Without this the new page would lie on top of the old one. Any tab but EDIT opens the status
  // list.
  panPage_->removeAllChildren();
  tab == SlgBaseCom::EDIT ? openTeamEditor(*panPage_) : openTeamStatus(*panPage_);
}

}  // namespace

static const ScreenEntry ccSlgTeamTabUIEntry("ui.slg.slgTeam.CCSlgTeamTabUI", "CCSlgTeamTabUI",
                                             [] { Game->slgCom->openSlgTeamMainView(); });

void SlgBaseCom::openSlgTeamMainView(int tab) { std::make_shared<CCSlgTeamTabUI>(tab)->addToScene(); }
