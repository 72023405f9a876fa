/*
 * Lists the floors that have a first award and lets the player collect it. The floors come from
 * the config table, what is reached or taken from GhostDupDB. A claim changes nothing here by
 * itself: it goes to the server, and the list is drawn again when news of the run arrives. The
 * screen is therefore opened only through a request for that data.
 */
#include "GameClass.h"
#include "config/GhostDupConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/rank/RankCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// What certain floors of the ghost tower bring the first time that they are beaten.
class GhostFirstPassAwardUI : public UIer {
 public:
  GhostFirstPassAwardUI();

 private:
  void show();
  void showRow(Widget& row, int floor);

  GhostDupCom& com_ = *Game->ghostDupCom;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> row_;
};

GhostFirstPassAwardUI::GhostFirstPassAwardUI() : UIer("GhostFirstPassAwardUI", Game->ghostDupCom) {
  loadFullCsb("ui/ghostDup/ghostFirstPassAwardUI.csb");
  bindWidgetList(*root_,
                 {
                     {"panMain/lv", lv_},
                     {"panMain/row", row_},
                     {"panMain/btnRank", {this, [] { Game->rankCom->openRankUI(E_RANK_TYPE::GHOST_DUP); }}},
                 });
  redrawOn({{{Cmd::ghost_run}, [this] { show(); }}});
}

void GhostFirstPassAwardUI::show() {
  // The whole list is built again each time, so a row has to set every part that depends on its
  // floor.
  showList(*lv_, *row_, GhostDupDB::getFirstPassCanGetList(),
           {this, [this](Widget& row, int floor) { showRow(row, floor); }});
}

void GhostFirstPassAwardUI::showRow(Widget& row, int floor) {
  const GhostDupDB& db = *Game->ghostDupDB;
  // Exactly one of three parts shows. With a best floor of 12, floor 10 shows the button, or
  // imgGot once it is taken, and floor 15 shows txtFar. Taken goes before reached, so a collected
  // award never offers its button again.
  const bool isTaken = db.checkFirstPassAwardGot(floor);
  const bool isReached = floor <= db.getMaxPassDupID();
  write(row, {{"txtTitle", stringCfgCom.contentfmt("ghost_floor", floor)}});
  get<engine::ImageView>(row, "imgIcon")
      .loadTexture(engine::formatText("gameres/icon/goods/%d.png", GhostDupConfig.award_icon(floor)));
  fillPlaces(row, "item", GhostDupConfig.first_thru(floor),
             [](Widget& cell, const Triple& award) { addToolAttr(cell, award); });
  get<Widget>(row, "txtFar").setVisible(!isTaken && !isReached);
  get<Widget>(row, "imgGot").setVisible(isTaken);
  auto& button = get<Widget>(row, "btnGet");
  button.setVisible(!isTaken && isReached);
  // The floor is captured by value, as the handler runs long after this call has returned. No
  // callback goes with the request, since the row follows the news of the run.
  bindClickFunc(button, {this, [this, floor] { com_.reqToGetFirstPassAward(floor); }});
}

}  // namespace

static const ScreenEntry ghostFirstPassAwardUIEntry("ui.ghostDup.GhostFirstPassAwardUI",
                                                    "GhostFirstPassAwardUI", [] {
                                                      Game->ghostDupCom->openGhostDupFirstPassAwardUI();
                                                    });

void GhostDupCom::openGhostDupFirstPassAwardUI() {
  // Asks for the run first, so that the rows start from the server's present state and not from an
  // older one.
  reqToGetGhostDupData(opening([] { std::make_shared<GhostFirstPassAwardUI>()->addToScene(); }));
}
