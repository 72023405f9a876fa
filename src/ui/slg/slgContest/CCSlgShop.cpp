/*
 * Sells the goods of one cave, and decides for each cell whether the player may buy, may just
 * look, or is shut out. That depends on the player's own record for the cave and on the league
 * holding it, so news about caves redraws the goods as well as news about the shop. The currencies
 * held are a separate part with its own triggers. Opening sends no request here; the goods come
 * from shopDB.
 */
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/shop/GoodsCell.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgContest/CaveFacts.h"
#include "ui/slg/slgContest/Purse.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// What a cave sells to those who have taken it.
class CCSlgShop : public UIer {
 public:
  explicit CCSlgShop(int cave) : UIer("CCSlgShop", Game->slgCom), cave_(cave) {
    loadFullCsb("ui/slg/slgContest/CCSlgShop.csb");
    setViewType(ViewType::partScr);
    redrawOn({
        {{Cmd::shop_goods, Cmd::contest_caves, Cmd::my_caves}, [this] { showGoods(); }},
        {{Cmd::update_player_attr, Cmd::my_league_items, GlobalEvent::ON_CURRENCY_CHANGE},
         [this] { showHeld(); }},
    });
  }

 private:
  void showHeld() {
    showPurse(*root_, {{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND},
                       {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD},
                       {E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE}});
  }

  /// They keep their places, also when they are sold out.
  void showGoods() {
    std::vector<ShopGoodsData> goods = Game->shopDB->getShopListByPage(E_SHOP_TYPE::SLG_CAVE_SHOP + cave_);
    // Sorts by order, then by id: (2, 5), (1, 9), (1, 3) become (1, 3), (1, 9), (2, 5). The id
    // settles ties, which this sort may otherwise leave in any order.
    std::ranges::sort(goods, {},
                      [](const ShopGoodsData& each) { return std::pair(each.row->order, each.row->id); });
    showList<ShopGoodsData>(
        get<engine::ScrollView>(*root_, "panMain/scvGoods"), get<Widget>(*root_, "panMain/panItem"), goods,
        {this, [this](Widget& cell, const ShopGoodsData& each) { showItem(cell, each); }});
  }

  /// Also those who hold it now see the prices, without having been there.
  void showItem(Widget& cell, const ShopGoodsData& goods) {
    // Comes first, so that the changes below have the last word on the labels and the button.
    decorateShopItem(cell, goods);
    const auto* mine = Game->slgCom->getCaveMyCaveInfo(cave_);
    const std::int64_t league = Game->slgCom->getCave(cave_).league_id;
    const int place = mine ? mine->last_conqueror_id : 0;
    // A place above 0 opens the shop as long as some league holds the cave: place 3 may buy under
    // league 7, but not under league 0. Place 0 is shut out unless the player's own league holds
    // the cave. Without a record the shop is closed, whatever the league.
    const bool isClosed = !mine || place < 0 || league == 0 || (place == 0 && !isOwnLeague(league));
    Widget& buy = get<Widget>(cell, "btnBuy");
    if (isClosed) {
      get<Widget>(cell, "labTips").setVisible(false);
      get<Widget>(cell, "labCondition").setVisible(true);
      write(cell, {{"labCondition", stringCfgCom.content("slg_open_shop3")}});
      changeEnabled(buy, false);
    } else if (place == 0) {
      // Reached with place 0 in the holding league: the button stays clickable but answers with a
      // tip in place of a purchase.
      bindClickFunc(buy, {this, [] { Game->tipMsg(stringCfgCom.content("slg_open_shop2")); }});
    }
  }

  const int cave_;
};

}  // namespace

static const ScreenEntry ccSlgShopEntry("ui.slg.slgContest.CCSlgShop", "CCSlgShop",
                                        [] { Game->slgCom->openCaveShop(1); });

void SlgBaseCom::openCaveShop(int cave) { std::make_shared<CCSlgShop>(cave)->addToScene(); }
