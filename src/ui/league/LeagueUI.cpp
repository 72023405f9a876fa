/*
 * Offers a player without a league the ways into one: founding it, looking through the list or
 * answering invitations. The buttons only open other screens through `leagueCom`; the screen
 * itself just keeps the badge with the number of invitations up to date. That number is read from
 * `leagueDB` each time, for the badge as well as for choosing the list to open.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "lib/protocol/Commands.h"
#include "types/SpineScale.h"
#include "ui/common/Actor.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"

using engine::get;
using engine::Widget;

namespace {

/// Where those without a league found one, look for one or answer invitations.
class LeagueUI : public UIer {
 public:
  LeagueUI();

 private:
  static std::size_t countInvitations() { return Game->leagueDB->getLeagueInviteList().size(); }
  static void openInvitations();
};

LeagueUI::LeagueUI() : UIer("LeagueUI", Game->leagueCom) {
  Widget& root = loadFullCsb("ui/league/leagueUI.csb");
  bindWidgetList(*root_, {
                             {"btnCreate", {this, [] { Game->leagueCom->openLeagueCreateUI(); }}},
                             {"panWays/btnInvite", {this, [] { openInvitations(); }}},
                             {"panWays/btnRank", {this, [] { Game->leagueCom->openLeagueListUI(); }}},
                         });
  get<Widget>(root, "panFigure").addChild(Actor::create("102", {.ani = "idle", .scale = SpineScale::other}));
  get<Widget>(root, "bubble").attach<BubbleComp>(360.0F).setText(stringCfgCom.content("leagueui_tips"));
  // The badge is bound to the answer to an invitation too, since that can change the number while
  // this screen is open.
  redrawOn({{{Cmd::my_league, Cmd::league_answer_invitation, Cmd::my_league_items}, [this] {
               showBadge(get<Widget>(*root_, "panWays/btnInvite/badge"),
                         static_cast<std::int64_t>(countInvitations()));
             }}});
}

void LeagueUI::openInvitations() {
  // With at least one invitation waiting the list opens at the invitations, with none at the
  // leagues.
  Game->leagueCom->openLeagueListUI(countInvitations() > 0 ? LeagueCom::Invitations : LeagueCom::Leagues);
}

}  // namespace

static const ScreenEntry leagueUIEntry("ui.league.LeagueUI", "LeagueUI",
                                       [] { Game->leagueCom->openLeagueUI(); });

void LeagueCom::openLeagueUI() { std::make_shared<LeagueUI>()->addToScene(); }
