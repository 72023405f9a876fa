/*
 * Ranks the guests of the banquet by the heat they have raised, with the player's own row shown
 * apart from the list as well. The screen is built once the party data it asked for has come, and
 * it draws itself again with each move or new data. `getPartyRankList` does the sorting;
 * `showRank` fills the list's cells and the own row alike.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

void showRank(Widget& cell, const PartyMemberData& guest, std::size_t place) {
  // The texts lie in the cell's first child, so the list's row and `own` both need that child in
  // the layout. `place` counts from 0: index 4 is shown as rank 5.
  Widget& row = *std::static_pointer_cast<Widget>(cell.getChildren().front());
  write(row, {{"txtRank", std::to_string(place + 1)},
              {"txtName", guest.name},
              {"txtTimes", stringCfgCom.contentfmt("league_party_rank_rounds", guest.times)},
              {"txtHeat", stringCfgCom.contentfmt("league_party_rank_heat", guest.heat)}});
  changeColor(get<engine::Text>(row, "txtName"), PlayerDB::getDHNameColor(guest.dh, true));
}

/// Who has warmed the banquet most.
class LeaguePartyRankUI : public UIer {
 public:
  LeaguePartyRankUI() : UIer("LeaguePartyRankUI", Game->leaguePartyCom) {
    loadFullCsb("ui/league/leaguePartyRankUI.csb");
    bindWidgetList(*root_, {{"panMain/scvRanks", scvRanks_}, {"panMain/row", row_}, {"panMain/own", own_}});
    redrawOn({{{Cmd::league_party_move, Cmd::league_party}, [this] { showRanks(); }}});
  }

 private:
  void showRanks() {
    const std::vector<PartyMemberData> ranks = Game->leaguePartyDB->getPartyRankList();
    showList(*scvRanks_, *row_, ranks,
             {this, [](Widget& cell, const PartyMemberData& guest, std::size_t place) {
                showRank(cell, guest, place);
              }});
    // The result is used without a test for the end, which relies on `getPartyRankList` putting
    // the player into every list. His distance from the beginning is his place.
    const auto own = std::ranges::find_if(
        ranks, [](const PartyMemberData& guest) { return Game->playerDB->isPlayerSelf(guest.player_id); });
    showRank(*own_, *own, static_cast<std::size_t>(own - ranks.begin()));
  }

  std::shared_ptr<engine::ScrollView> scvRanks_;
  std::shared_ptr<Widget> row_;
  std::shared_ptr<Widget> own_;
};

const ScreenEntry leaguePartyRankUIEntry("ui.league.leagueParty.LeaguePartyRankUI", "LeaguePartyRankUI",
                                         [] { Game->leaguePartyCom->openLeaguePartyRankUI(); });

}  // namespace

// The request comes first, since the screen reads only what the store holds.
void LeaguePartyCom::openLeaguePartyRankUI() {
  reqToGetPartyData(opening([] { std::make_shared<LeaguePartyRankUI>()->addToScene(); }));
}
