#include "GameClass.h"
#include "engine/widgets/CheckBox.h"
#include "framework/RadioDecorator.h"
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

  std::shared_ptr<Widget> _panSoldiers;
  std::shared_ptr<Widget> _panTabs;
  std::shared_ptr<Widget> _panPage;
};

CCSlgTeamTabUI::CCSlgTeamTabUI(int tab) : UIer("CCSlgTeamTabUI", Game->slgCom) {
  loadFullCsb("ui/slg/slgTeam/CCSlgTeamTabUI.csb");
  bindWidgetList(*_root, {
                             {"panMain/panSoldiers", _panSoldiers},
                             {"panMain/panTabs", _panTabs},
                             {"panMain/panPage", _panPage},
                         });
  const auto choose = [this](engine::CheckBox& chosen, bool) { openPage(chosen.getTag()); };
  RadioDecorator::decorate(*_panTabs, {.callback = {this, choose}}).setRadioSelected(tab);
  redrawOn(
      {{{18020, 31006, GlobalEvent::ON_SOLDIER_MAX_CHANGE}, [this] { showCitySoldiers(*_panSoldiers); }}});
}

void CCSlgTeamTabUI::openPage(int tab) {
  _panPage->removeAllChildren();
  tab == SlgBaseCom::EDIT ? openTeamEditor(*_panPage) : openTeamStatus(*_panPage);
}

}  // namespace

static const ScreenEntry screenEntry("ui.slg.slgTeam.CCSlgTeamTabUI", "CCSlgTeamTabUI",
                                     [] { Game->slgCom->openSlgTeamMainView(); });

void SlgBaseCom::openSlgTeamMainView(int tab) { std::make_shared<CCSlgTeamTabUI>(tab)->addToScene(); }
