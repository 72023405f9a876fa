// Pages of the championship that show what their layouts hold until a server tells of its rounds.

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "ui/championShip/CCChampionCom.h"
#include "ui/common/CaveAwards.h"
#include "ui/common/RankAwards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

namespace {

// A screen that only loads its layout. The bets, the fight and the sign-up list use it as it
// stands and differ in name, layout and view type; the rounds derive from it to bind their
// buttons.
class ChampionPage : public UIer {
 public:
  ChampionPage(const char* name, const char* layout, ViewType type = ViewType::fullScr)
      : UIer(name, Game->championCom) {
    setViewType(type);
    loadFullCsb(layout);
  }
};

/// The rounds, with the ways to what goes with them.
class CCChampionMatch : public ChampionPage {
 public:
  CCChampionMatch() : ChampionPage("CCChampionMatch", "ui/championShip/CCChampionMatch.csb") {
    bindWidgetList(*root_,
                   {
                       {"panMain/panFoot/btnAward", {this, [] { Game->championCom->openAwardPanel(); }}},
                       {"panMain/panFoot/btnRule", {this, [] { Game->championCom->openRulePanel(); }}},
                       {"panMain/panFoot/btnBet", {this, [] { Game->championCom->openBetPanel(); }}},
                   });
  }
};

// The second string of an entry is the name its screen is built with, for the awards the one set
// in openAwardPanel, so the two have to change together.
const ScreenEntry championPagesEntries[] = {
    {"ui.championShip.CCChampionMatch", "CCChampionMatch", [] { Game->championCom->openMatchPanel(); }},
    {"ui.championShip.CCChampionBet", "CCChampionBet", [] { Game->championCom->openBetPanel(); }},
    {"ui.championShip.CCChampionFight", "CCChampionFight", [] { Game->championCom->openFightPanel(); }},
    {"ui.championShip.CCChampionSignList", "CCChampionSignList",
     [] { Game->championCom->openSignListPanel(); }},
    {"ui.championShip.CCChampionRankAward", "CCChampionRankAward",
     [] { Game->championCom->openAwardPanel(); }},
};

}  // namespace

void CCChampionCom::openMatchPanel() { std::make_shared<CCChampionMatch>()->addToScene(); }

void CCChampionCom::openBetPanel() {
  // The bets share the layout of the fight and differ from it by name only, so a change to that
  // layout shows on both screens.
  std::make_shared<ChampionPage>("CCChampionBet", "ui/championShip/CCChampionFight.csb")->addToScene();
}

void CCChampionCom::openFightPanel() {
  std::make_shared<ChampionPage>("CCChampionFight", "ui/championShip/CCChampionFight.csb")->addToScene();
}

void CCChampionCom::openSignListPanel() {
  // Modal, unlike the other pages here built on ChampionPage, which keep its full-screen default.
  std::make_shared<ChampionPage>("CCChampionSignList", "ui/championShip/CCChampionSignList.csb",
                                 ViewType::modal)
      ->addToScene();
}

void CCChampionCom::openAwardPanel() {
  // The awards of the first cave's defenders serve as the base, taken for rank 0. Name, owner and
  // title are then replaced so that the screen belongs to the championship.
  RankAwards awards = awardsOfCave(kSample, 0);
  awards.screen = "CCChampionRankAward";
  awards.owner = this;
  awards.title = stringCfgCom.content("chp_awards");
  // The old standing is the argument of the new one: it is read and wrapped in the bow_my_rank
  // text before the assignment overwrites it.
  awards.standing = stringCfgCom.contentfmt("bow_my_rank", awards.standing);
  openRankAwards(awards);
}
