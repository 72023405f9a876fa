/*
 * Tells at the end of a run how far it came, the player's rank and what lies beyond the last
 * floor. All of it is handed over at construction, so later news of the run does not alter the
 * screen. Leaving it opens the entry to the tower, which in turn closes the run's screen.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Widget;

namespace {

/// How far a run has come. Who leaves it stands before the tower again.
class GhostSettleAccounts : public UIer {
 public:
  GhostSettleAccounts(int rank, const GhostSettlement& settlement)
      : UIer("GhostSettleAccounts", Game->ghostDupCom) {
    setViewType(ViewType::modal);
    loadFullCsb("ui/ghostDup/ghostSettleAccounts.csb");
    bindWidgetList(*root_, {{"panMain/btnClose", {this, [this] { leave(); }}}});
    // A rank of 0 means that the player is not among the ranked and is written as >100.
    write(*root_, {{"panMain/txtFloor", std::to_string(settlement.floor)},
                   {"panMain/txtRank", rank == 0 ? ">100" : std::to_string(rank)},
                   {"panMain/txtNext", tellNext(settlement)}});
  }

 private:
  static std::string tellNext(const GhostSettlement& settlement) {
    if (!settlement.next) return {};
    const auto [last, dh] = *settlement.next;
    // The next band can already be open to the player when his rank rose during a run whose end
    // was fixed. With a band up to 40 from 9100, he is told to go on at 9100 and which rank he
    // needs below that.
    if (dh <= Game->playerDB->getCurDHId()) return stringCfgCom.contentfmt("ghost_dup_continue_desc", last);
    return stringCfgCom.contentfmt("ghost_dup_open_desc", Game->playerDB->getDHName(dh), last);
  }

  /// The entry comes in below it first.
  void leave() {
    constexpr double kUntilEntry = 0.5;
    // The screen stays for another half second; a second tap in that time would open the entry
    // twice.
    if (std::exchange(isLeaving_, true)) return;
    Game->ghostDupCom->openGhostDupUI();
    doSthDelay({this, [this] { destroy(); }}, kUntilEntry);
  }

  bool isLeaving_ = false;
};

}  // namespace

static const ScreenEntry ghostSettleAccountsEntry("ui.ghostDup.GhostSettleAccounts", "GhostSettleAccounts",
                                                  [] {
                                                    // Builds the screen directly with fixed numbers,
                                                    // because it needs a rank and a settlement that an
                                                    // entry without arguments cannot supply.
                                                    std::make_shared<GhostSettleAccounts>(
                                                        12, GhostSettlement{.floor = 30,
                                                                            .next = GhostFloorBand{40, 9100}})
                                                        ->addToScene(UIZorder::Dialog);
                                                  });

void GhostDupCom::openGhostSettleAccounts(int rank, const GhostSettlement& settlement) {
  // The settlement already on show stays, and the numbers of a second call are dropped.
  if (isOpen("GhostSettleAccounts")) return;
  std::make_shared<GhostSettleAccounts>(rank, settlement)->addToScene(UIZorder::Dialog);
}
