/*
 * Shows two lists, companions and talismans, behind a pair of tabs. `openGhostAttendantUI`
 * requests the roster, which goes into `ghostDupDB`, and builds the screen on the answer; the
 * constructor then fills both lists from that store. Switching tabs only changes what is visible.
 * Nothing here redraws on later commands, so the data must be there before the screen is made.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Whom the ghost tower has lent to the player so far.
class GhostAttendantUI : public UIer {
 public:
  GhostAttendantUI();

 private:
  enum Tab { Companions = 1, Talismans = 2 };  // their tags
  void showTab(int tab);
  static void showTalismanCell(Widget& cell, const TalismanData& talisman);

  std::shared_ptr<engine::ScrollView> lvCompanions_;
  std::shared_ptr<engine::ScrollView> lvTalismans_;
};

GhostAttendantUI::GhostAttendantUI() : UIer("GhostAttendantUI", Game->ghostDupCom) {
  constexpr int kPerRow = 3;
  loadFullCsb("ui/ghostDup/ghostAttendantUI.csb");
  std::shared_ptr<Widget> companion;
  std::shared_ptr<Widget> talisman;
  std::shared_ptr<Widget> panTop;
  bindWidgetList(*root_, {
                             {"panMain/panTop", panTop},
                             {"panMain/lvCompanions", lvCompanions_},
                             {"panMain/lvTalismans", lvTalismans_},
                             {"panMain/companion", companion},
                             {"panMain/talisman", talisman},
                         });
  const auto& companions = Game->ghostDupDB->getAttendantList();
  // `companions` is a reference, but the capture copies the list, so a tap hands over the list as
  // it was when the screen opened.
  const auto showCompanion = [companions](Widget& cell, const AttendantPtr& record) {
    const auto open = [companions, tid = record->tid] {
      Game->attendantCom->openAttendantOtherDetailView(tid, companions);
    };
    showCompanionCard(get<Widget>(cell, "card"), *record,
                      {.line = getLevelStr(*record),
                       .isOther = true,
                       .isMarked = false,
                       .tap = {Game->attendantCom, open}});
  };
  // Seven companions would make rows of 3, 3 and 1.
  showList(*lvCompanions_, *companion, companions, {this, showCompanion}, {.perRow = kPerRow});
  showList(*lvTalismans_, *talisman, Game->ghostDupDB->getTalismanList(), {this, showTalismanCell},
           {.perRow = kPerRow});
  const auto choose = [this](engine::CheckBox& tab, bool isChosen) {
    // Only the tab being chosen counts; reacting to the other one would bring back the list just
    // left.
    if (isChosen) showTab(tab.getTag());
  };
  auto& tabs = RadioDecorator::decorate(*panTop, {.callback = {this, choose}});
  // Comes last, since `showTab` needs the lists to be bound. No other line of the constructor
  // picks a tab to begin with.
  tabs.setRadioSelected(Companions);
}

void GhostAttendantUI::showTab(int tab) {
  lvCompanions_->setVisible(tab == Companions);
  lvTalismans_->setVisible(tab == Talismans);
  // The text for an empty list belongs to the talismans; on the companions' tab it stays hidden
  // even if there are none.
  get<Widget>(*root_, "panMain/txtEmpty")
      .setVisible(tab == Talismans && Game->ghostDupDB->getTalismanList().empty());
}

void GhostAttendantUI::showTalismanCell(Widget& cell, const TalismanData& talisman) {
  showTalisman(get<Widget>(cell, "panShow"), talisman);
  write(cell, {{"panShow/labLevel",
                stringCfgCom.contentfmt("talisman_tips_11", talisman.level, talisman.max_level)}});
  // The talisman is copied into the tap, which comes later than this call, when the reference may
  // no longer hold.
  bindClickFunc(get<Widget>(cell, "panShow"),
                {Game->talismanCom, [talisman] { Game->talismanCom->openTalismanShareUI(talisman); }});
}

}  // namespace

static const ScreenEntry ghostAttendantUIEntry("ui.ghostDup.GhostAttendantUI", "GhostAttendantUI",
                                               [] { Game->ghostDupCom->openGhostAttendantUI(); });

void GhostDupCom::openGhostAttendantUI() {
  request(Cmd::ghost_roster, {0}, opening([] { std::make_shared<GhostAttendantUI>()->addToScene(); }));
}
