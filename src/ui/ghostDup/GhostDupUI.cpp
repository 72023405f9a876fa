/*
 * The entry to the tower, from which a run is begun or another attempt bought. The attempts are
 * drawn again on changes of the player's attributes and on onSecondEvent, the red dot on news of
 * the run. A tap on btnGo leads either to the shop's offer or, after a question, to the request
 * that begins the run; the screen itself changes no data and leaves it to GhostDupCom to open what
 * follows.
 */
#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Badge.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/Actor.h"
#include "ui/common/Attempts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/rank/RankCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// Before the ghost tower: how often the player may still set out, and what it has for him.
class GhostDupUI : public UIer {
 public:
  GhostDupUI();

 private:
  void onSecondEvent() override { showTimes(); }
  void showTimes() { showAttempts(*panTimes_, E_ROLE_RECOVER_ATTR::GHOST_DUP_TIMES); }
  void go();
  static void buyAttempt();

  GhostDupCom& com_ = *Game->ghostDupCom;
  std::shared_ptr<Widget> panTimes_;
  std::shared_ptr<Widget> panRed_;
};

GhostDupUI::GhostDupUI() : UIer("GhostDupUI", Game->ghostDupCom) {
  constexpr float kScale = 0.34F;
  loadFullCsb("ui/ghostDup/ghostDupUI.csb");
  std::shared_ptr<Widget> panRole;
  bindWidgetList(
      *root_,
      {
          {"panRole", panRole},
          {"btnRule", {this, [] { common_util::openComContentUI(stringCfgCom.content("ghost_dup_tips")); }}},
          {"panWays/btnRank", {this, [] { Game->rankCom->openRankUI(E_RANK_TYPE::GHOST_DUP); }}},
          {"panWays/btnShop", {this, [] { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
          {"panWays/btnAward", {this, [this] { com_.openGhostDupFirstPassAwardUI(); }}},
          {"panWays/btnAward/panRed", panRed_},
          {"panFoot/panTimes", panTimes_},
          {"panFoot/panTimes/panRow/btnAdd", {this, [] { buyAttempt(); }}},
          {"panFoot/btnGo", {this, [this] { go(); }}},
      });
  // The figure is added here once and not in a redraw, where each update would add another.
  panRole->addChild(
      std::make_shared<Actor>(PlayerDB::getMoveFigureSpine(), Actor::Params{.ani = "idle", .scale = kScale}));
  redrawOn({
      {{Cmd::ghost_run}, [this] { showDot(*panRed_, Game->ghostDupDB->checkHaveCanGetFirstPassAward()); }},
      {{Cmd::update_player_attr}, [this] { showTimes(); }},
  });
  scheduleUpdate();
}

void GhostDupUI::go() {
  // Without attempts the tap offers to buy one and ends there; the player has to tap again to set
  // out. The 1 in the question below is the attempt that a run costs.
  if (Game->playerDB->getGhostDupLeftTimes() <= 0) return buyAttempt();
  com_.ask(this, {.text = [] { return stringCfgCom.contentfmt("dup_common_challenge_confirm", 1); },
                  .send = [this] { com_.reqToGetStart(); },
                  .command = Cmd::ghost_begin});
}

void GhostDupUI::buyAttempt() {
  constexpr int kAttempt = 989;
  // Static and without captures, with the GhostDupCom as owner of the callback, so the question
  // does not depend on this screen. The text takes its price, amount and remaining purchases from
  // the offer it is handed.
  const auto ask = [](const ShopOffer& offer) {
    return stringCfgCom.contentfmt("ghost_dup_buy_left_times_tips", offer.price, offer.count, offer.left);
  };
  Game->shopCom->openBuyModelView(kAttempt, 1, {Game->ghostDupCom, ask});
}

}  // namespace

static const ScreenEntry ghostDupUIEntry("ui.ghostDup.GhostDupUI", "GhostDupUI",
                                         [] { Game->ghostDupCom->openGhostDupUI(); });

void GhostDupCom::openGhostDupUI() {
  // Counterpart of openGhostDupDetailUI: the run's screen goes before the entry comes. The
  // settlement also gets here when it is left.
  closeView("GhostDupDetailUI");
  std::make_shared<GhostDupUI>()->addToScene();
}
