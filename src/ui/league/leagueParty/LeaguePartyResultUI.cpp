/*
 * Shows what the banquet has brought the player and how long he was there. The constructor does
 * all the work from the result it is given: it splits the awards, fills both lists, hides the
 * empty ones and then fits the dialog. Nothing is bound to commands, so the screen doesn't change
 * afterwards.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/common/DialogSheet.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// What the banquet has brought the player: things in rows, amounts above them.
class LeaguePartyResultUI : public UIer {
 public:
  explicit LeaguePartyResultUI(const PartyResult& result)
      : UIer("LeaguePartyResultUI", Game->leaguePartyCom) {
    Widget& panel = get<Widget>(loadFullCsb("ui/league/leaguePartyResultUI.csb"), "panMain");
    setViewType(ViewType::partScr);
    std::vector<Triple> items;
    std::vector<Triple> amounts;
    // Only awards of the type `TOOL` go to the grid; currencies and attributes go to the amounts.
    // Both keep the order in which they came.
    for (const Triple& award : result.award)
      (award.type == E_ROLE_ATTR_TYPE::TOOL ? items : amounts).push_back(award);
    Widget& column = get<Widget>(panel, "panColumn");
    write(column, {{"txtDesc", stringCfgCom.contentfmt("league_tips_1", TimeEx::getChTime(result.time))}});
    showRewards(get<engine::ListView>(column, "lvAmounts"), get<Widget>(panel, "amount"), amounts);
    // With four in a row, five things make one full row and one with a single cell.
    showList(get<engine::ScrollView>(column, "panItems/scvItems"), get<Widget>(panel, "item"), items,
             {this, [](Widget& cell, const Triple& item) { addToolAttr(get<Widget>(cell, "cell"), item); }},
             {.perRow = 4});
    // A part without awards is hidden, so no empty frame is left.
    get<Widget>(column, "lvAmounts").setVisible(!amounts.empty());
    get<Widget>(column, "panItems").setVisible(!items.empty());
    // Comes last, when the text, the lists and their visibility have settled what the dialog has
    // to hold.
    fitDialog(panel);
  }
};

const ScreenEntry leaguePartyResultUIEntry("ui.league.leagueParty.LeaguePartyResultUI", "LeaguePartyResultUI",
                                           [] {
                                             // Sample awards for opening the screen by its entry:
                                             // two amounts and five things, so that both parts
                                             // show. The time of 1530 seconds is 25 minutes and 30
                                             // seconds.
                                             const std::vector<Triple> award{
                                                 {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN, 375'000},
                                                 {E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE, 50},
                                                 tools(10003, 4),
                                                 tools(10013, 2),
                                                 tools(13001, 3),
                                                 tools(10148, 1),
                                                 tools(10112, 1)};
                                             Game->leaguePartyCom->openLeaguePartyResultUI({award, 1530});
                                           });

}  // namespace

// The constructor reads the result only while it runs, so the caller needn't keep it.
void LeaguePartyCom::openLeaguePartyResultUI(const PartyResult& result) {
  std::make_shared<LeaguePartyResultUI>(result)->addToScene();
}
