/*
 * Presents the contents of one top-up award, with a button to pay and a button to take it. The
 * constructor fills in what stays the same, and showButtons follows ON_RCG_SUCCESS, which
 * RechargeCom sends after its data has changed. Both buttons lead to goOn, which asks RechargeCom
 * afresh whether an award can be taken instead of relying on which button was tapped.
 */
#include <vector>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/RechargeAwardConfig.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Widget;

namespace {

/// What the first top-up brings: leads to it, and hands it out once there has been one.
class FirstRcg3 : public UIer {
 public:
  FirstRcg3();

 private:
  void onExit() override;
  void showCompanion(const std::vector<Triple>& awards);
  void showButtons();
  void goOn();

  int sound_;
};

FirstRcg3::FirstRcg3()
    : UIer("FirstRcg3", Game->rcgCom), sound_(common_util::playSoundByConfig("firstrecharge")) {
  constexpr int kFirstAward = 1;
  loadFullCsb("ui/recharge/FirstRcg3.csb");
  setViewType(ViewType::partScr);
  setDark(false);  // its layout has a shade
  const engine::Callback onTap{this, [this] { goOn(); }};
  bindWidgetList(*root_, {{"panMain/btnRcg", onTap}, {"panMain/btnGet", onTap}});
  const std::vector<Triple>& awards = RechargeAwardConfig.award(kFirstAward);
  showRewards(get<engine::ListView>(*root_, "panMain/lv"), get<Widget>(*root_, "item"), awards);
  showCompanion(awards);
  redrawOn({{{GlobalEvent::ON_RCG_SUCCESS}, [this] { showButtons(); }}});
}

void FirstRcg3::onExit() {
  // The handle was kept from the constructor for this: the sound ends with the screen instead of
  // playing on.
  common_util::stopEffect(sound_);
  UIer::onExit();
}

/// One of the things calls him.
void FirstRcg3::showCompanion(const std::vector<Triple>& awards) {
  for (const Triple& award : awards) {
    // 0 means no companion. Awards of other types get it without a lookup, as their ids aren't
    // tool ids.
    const int companion = award.type == E_ROLE_ATTR_TYPE::TOOL ? ToolDB::getItemToAttendantId(award.id) : 0;
    if (companion == 0) continue;
    showCompanionFigure(get<Widget>(*root_, "panMain/panScene/panFigure"), companion,
                        static_cast<int>(BaseAttendantConfig.default_skin(companion)), FigureScale::reveal);
  }
}

void FirstRcg3::showButtons() {
  // The first payment hides btnRcg, and btnGet stays for as long as some award is within reach and
  // not taken.
  get<Widget>(*root_, "panMain/btnRcg").setVisible(Game->rcgCom->getDB().getTotalRcg() == 0);
  get<Widget>(*root_, "panMain/btnGet").setVisible(Game->rcgCom->getCanGetAwardId().has_value());
}

void FirstRcg3::goOn() {
  const auto award = Game->rcgCom->getCanGetAwardId();
  if (!award) return Game->rcgCom->openRcgView();
  // The id is in a local variable, so nothing of the screen is needed once it is destroyed. If
  // more awards are due, RechargeCom::onAwardTaken asks for them after the reply.
  destroy();
  Game->rcgCom->c2sGetAward(*award);
}

}  // namespace

static const ScreenEntry firstRcg3Entry("ui.recharge.FirstRcg3", "FirstRcg3",
                                        [] { Game->rcgCom->openFirstRcgView(); });

void RechargeCom::openFirstRcgView() {
  if (!isOpenFrcg()) return Game->tipMsg("已经完成过首充");
  // Opening counts as having looked, which takes the reminder out of getRedNum. It has to come
  // before the event below, on which the system entry's number is read again.
  setFRcgRed(false);
  Game->dispatchCustomEvent(GlobalEvent::ON_RCG_SUCCESS);
  std::make_shared<FirstRcg3>()->addToScene();
}
