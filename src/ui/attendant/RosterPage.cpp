/*
 * Shows the companions as a grid of cards, three to a row, as a page inside a host. The
 * constructor loads the layout, binds its widgets and names the events that call showCompanions,
 * which fills the whole list again from getAttendantUIShowList.
 */
#include "GameClass.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/component/RecordList.h"

using engine::Widget;

namespace {

/// The player's companions, and those that he has chips of.
class RosterPage : public UIer {
 public:
  RosterPage();

 private:
  void showCompanions();

  std::shared_ptr<engine::ScrollView> scvCompanions_;
  std::shared_ptr<Widget> companion_;
  std::shared_ptr<Widget> txtEmpty_;
};

RosterPage::RosterPage() : UIer("RosterPage", Game->attendantCom) {
  loadFullCsb("ui/attendant/rosterPage.csb");
  bindWidgetList(*root_, {
                             {"scvCompanions", scvCompanions_},
                             {"companion", companion_},
                             {"txtEmpty", txtEmpty_},
                         });
  // Besides the list of companions, changes of items and of the player's attributes redraw the
  // page, and so does closing the detail view.
  redrawOn({{{Cmd::companion_list, Cmd::tavern, Cmd::update_tool, Cmd::update_player_attr,
              GlobalEvent::ON_ATTENDANT_DETAIL_UI_CLOSE},
             [this] { showCompanions(); }}});
}

void RosterPage::showCompanions() {
  const auto fill = [](Widget& cell, const AttendantPtr& companion) {
    showCompanionCard(engine::get<Widget>(cell, "card"), *companion,
                      {.line = getAtlasAttrStr(companion->tid)});
  };
  // companion_ serves as the pattern for the cells, and txtEmpty_ is handed over as the hint for
  // the list.
  showList(*scvCompanions_, *companion_, getAttendantUIShowList(), {this, fill},
           {.perRow = 3, .hint = txtEmpty_.get()});
}

}  // namespace

// By name the page opens through the companion screen with its roster tab, since the page itself
// needs a host to lie in.
static const ScreenEntry rosterPageEntry("ui.attendant.RosterPage", "RosterPage",
                                         [] { Game->attendantCom->openAttendantUI(AttendantCom::ROSTER); });

void AttendantCom::openRosterPage(engine::Node& host) { std::make_shared<RosterPage>()->addToPage(host); }
