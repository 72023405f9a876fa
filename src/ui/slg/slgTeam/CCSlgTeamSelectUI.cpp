/*
 * Opens the choice of a team for an action on the world map and gives the chosen team number to
 * the caller's handler. The team editor fills the page and reports the choice, and the handler's
 * answer decides whether the screen goes away. SlgBaseCom::openSlgTeamSelectView is the way in;
 * for the kind Def it goes to the deploy screen instead.
 */
#include "GameClass.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgTeam/CitySoldiers.h"
#include "ui/slg/slgTeam/TeamPages.h"

using engine::Widget;

namespace {

/// Lets the player choose the team that sets out, and closes once that is done.
class CCSlgTeamSelectUI : public UIer {
 public:
  CCSlgTeamSelectUI(const engine::Handler<bool(int team)>& confirm, int target);

 private:
  std::shared_ptr<Widget> panSoldiers_;
  std::shared_ptr<Widget> panPage_;
};

CCSlgTeamSelectUI::CCSlgTeamSelectUI(const engine::Handler<bool(int team)>& confirm, int target)
    : UIer("CCSlgTeamSelectUI", Game->slgCom) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/slg/slgTeam/CCSlgTeamSelectUI.csb");
  bindWidgetList(*root_, {{"panMain/panSoldiers", panSoldiers_}, {"panMain/panPage", panPage_}});
  // When confirm answers false the screen stays, so the player can choose again. The handler is
  // captured by copy, because the constructor's reference is gone by the time of the choice.
  const auto choose = [this, confirm](int team) {
    if (confirm(team)) destroy();
  };
  openTeamEditor(*panPage_, {.target = target, .choose = {this, choose}});
  redrawOn({{{Cmd::fill_soldiers, Cmd::soldiers, GlobalEvent::ON_SOLDIER_MAX_CHANGE},
             [this] { showCitySoldiers(*panSoldiers_); }}});
}

}  // namespace

/// For the nearest monster: it shows a march without a target panel.
static void openTeamSelectSample() {
  SlgBaseCom& world = *Game->slgCom;
  const auto pick = [&world](const engine::Value& found) {
    // The position is taken out of the reply now, since the choice comes later and must not lean
    // on a reply that may be gone.
    const auto send = [&world, pos = found["pos"].toInt<int>()](int team) {
      world.reqWar(pos, team);
      return true;
    };
    world.openSlgTeamSelectView(SLG_TEAM_DEPLOY_TYPE::Atk, {&world, send});
  };
  world.reqWorldSearch(SLG_UNIT_TYPE::Monster, 1, 1, {&world, pick});
}
static const ScreenEntry ccSlgTeamSelectUIEntry("ui.slg.slgTeam.CCSlgTeamSelectUI", "CCSlgTeamSelectUI",
                                                openTeamSelectSample);

void SlgBaseCom::openSlgTeamSelectView(int kind, const engine::Handler<bool(int team)>& confirm, int target) {
  // Def uses neither confirm nor target: there is just the one team of getDefTeamId(), and it
  // opens only if checkDefTeamOpen() allows it.
  if (kind != SLG_TEAM_DEPLOY_TYPE::Def) {
    std::make_shared<CCSlgTeamSelectUI>(confirm, target)->addToScene();
  } else if (checkDefTeamOpen()) {
    Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::SLG_TROOP, .troop_id = getDefTeamId()});
  }
}
