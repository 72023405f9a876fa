/*
 * Lists the companions for one training place and sends off the one that the player picks. The
 * constructor loads the layout, binds the list and the item that its cells are made from, and
 * registers showCompanions for two commands. A click in a cell passes slot_ and the companion's
 * tid to ccJuLingTaiCom, then closes the view. CCJuLingTaiCom::openSelectAttView is the way in.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "lib/protocol/Commands.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "ui/mainhall/TrainingRow.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Chooses who trains in a free place.
class CCJuLingTaiSelectView : public UIer {
 public:
  explicit CCJuLingTaiSelectView(int slot);

 private:
  void showCompanions();

  const int slot_;
  std::shared_ptr<engine::ScrollView> listView_;
  std::shared_ptr<Widget> attItem_;
};

CCJuLingTaiSelectView::CCJuLingTaiSelectView(int slot)
    : UIer("CCJuLingTaiSelectView", Game->ccJuLingTaiCom), slot_(slot) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCJuLingTaiSelectView.csb");
  bindWidgetList(*root_, {{"panMain/listView", listView_}, {"panMain/attItem", attItem_}});
  redrawOn({{{Cmd::companion_list, Cmd::convergers}, [this] { showCompanions(); }}});
}

void CCJuLingTaiSelectView::showCompanions() {
  const auto fill = [this](Widget& cell, const AttendantPtr& companion) {
    // Besides filling the cell, showTrainee decides about the button: where it returns true, the
    // companion can't be chosen.
    const bool isFull = showTrainee(cell, *companion);
    auto& button = get<Widget>(cell, "btnSelect");
    changeEnabled(button, !isFull);
    // The tid is copied because the reference to the companion ends with this call, while the
    // click comes later.
    const auto choose = [this, tid = companion->tid] {
      Game->ccJuLingTaiCom->reqSelectToTrain(slot_, tid);
      destroy();
    };
    bindClickFunc(button, {this, choose});
  };
  showList(*listView_, *attItem_, Game->ccJuLingTaiCom->getSortedAttList(), {this, fill});
}

}  // namespace

// Opened by its name the screen gets no slot, so it takes place 1.
static const ScreenEntry ccJuLingTaiSelectViewEntry("ui.mainhall.CCJuLingTaiSelectView",
                                                    "CCJuLingTaiSelectView",
                                                    [] { Game->ccJuLingTaiCom->openSelectAttView(1); });

void CCJuLingTaiCom::openSelectAttView(int slot) {
  std::make_shared<CCJuLingTaiSelectView>(slot)->addToScene();
}
