/*
 * Shows the privileges of the player's VIP level and offers one unbought gift at a time. Each gift
 * bought or list of gifts received runs show again, which takes the next one from RechargeCom, so
 * the screen works down through the levels and closes itself after the last.
 */
#include "BuildSettings.h"
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/recharge/VipPanel.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Widget;

namespace {

/// What the player's new VIP level allows, with the gifts that he hasn't bought yet, from the highest.
class LvUpView : public UIer {
 public:
  LvUpView() : UIer("LvUpView", Game->rcgCom) {
    setViewType(ViewType::modal);
    loadFullCsb("ui/recharge/lvUpTips.csb");
    redrawOn({{{Cmd::vip_award, Cmd::vip_log, GlobalEvent::ON_GET_PLAYER_DATA}, [this] { show(); }}});
  }

 private:
  void show() {
    const auto gifts = Game->rcgCom->getNotGotIds();
    // Buying the last gift ends up here, as does a list from the server that already has them all.
    if (gifts.empty()) return destroy();
    const int vip = Game->playerDB->getVip();
    showVipGrade(get<Widget>(*root_, "panel/panTop"));
    write(*root_, {{"panel/txtGrade", stringCfgCom.contentfmt("vip_allows", vip)}});
    showPrivileges(get<engine::ScrollView>(*root_, "panel/lvContent"), get<Widget>(*root_, "panel/line"),
                   vip);
    // The list runs downwards, so its front is the highest level. At VIP 3 with gift 3 bought, the
    // gift of level 2 comes next, though the privileges above are still those of level 3.
    showVipGift(get<Widget>(*root_, "panel/panReward"), get<Widget>(*root_, "item"), gifts.front());
  }
};

}  // namespace

static const ScreenEntry lvUpViewEntry("ui.recharge.LvUpView", "LvUpView",
                                       [] { Game->rcgCom->openLvUpView(); });

void RechargeCom::openLvUpView() {
  // With no gift left there would be nothing to offer, and show would close the screen at once.
  if (Build.SHOW_RCG && !getNotGotIds().empty()) std::make_shared<LvUpView>()->addToScene();
}
