/*
 * Shows how much the player owns of the currency a shop takes, and leads to that shop on a tap. A
 * table assigns each shop its currency; an object attached to the widget draws icon and amount,
 * then listens for changes and rewrites the amount. The tap goes through the system table, which
 * is searched for the entry that opens this very shop.
 */
#include "ui/shop/ShopPurse.h"

#include <algorithm>

#include "GameClass.h"
#include "config/GameSystemConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "engine/Engine.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/ShopType.h"
#include "types/Triple.h"
#include "ui/common/SystemButton.h"
#include "ui/common/WidgetLooks.h"
#include "util/common_util/Numbers.h"

using engine::Value;
using engine::Widget;

namespace {

struct ShopCurrency {
  int shop;
  Triple thing;
};
// The first entry also serves shops that aren't listed, so the common shop must stay in front.
const ShopCurrency kCurrencies[] = {
    {E_SHOP_TYPE::COMMON_SHOP, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER}},
    {E_SHOP_TYPE::RANDOM, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT}},
    {E_SHOP_TYPE::RANDOM_TAL, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::TALISMAN_XINCHEN}},
    {E_SHOP_TYPE::BOW, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SPIRIT_STONE}},
    {E_SHOP_TYPE::DEVILTOWN, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT}},
    {E_SHOP_TYPE::LEAGUE, {E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE}},
    {E_SHOP_TYPE::LUNDAO, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SPIRIT_CRYSTAL}},
    {E_SHOP_TYPE::BALLON, {E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::BALLON_SCORE}},
    {E_SHOP_TYPE::FISH_TRAVEL, {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::LEAF}},
    {E_SHOP_TYPE::FISHING, {E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::FISHING_SCORE}},
};

/// The system that leads to a shop by itself.
int wayTo(int shop) {
  // The type alone isn't enough, as each such system opens one shop, named by its page. The first
  // match is taken, and 0 stands for none.
  const auto leadsThere = [shop](const GameSystemConfigRow& row) {
    return row.type == E_SYSTEM_TYPE::COM_SHOP && row.page == shop;
  };
  const auto& systems = GameSystemConfig.getRows();
  const auto found = std::ranges::find_if(systems, leadsThere);
  return found == systems.end() ? 0 : static_cast<int>(found->id);
}

/// Shows what the player has whenever that changes.
class ShopPurse : public engine::Object {
 public:
  // The icon is set once, as the currency never changes; only the amount is written again later.
  ShopPurse(engine::Node& purse, const Triple& currency) : purse_(purse), currency_(currency) {
    fitIconSize(engine::get<engine::ImageView>(purse, "imgIcon"), Game->attrCom->getIcon(currency));
    engine::events().listen(GlobalEvent::ON_CURRENCY_CHANGE, {this, [this](const Value&) { show(); }});
    // Notices come for many commands, so only the one for the player's attributes causes a new
    // look at the amount.
    const auto onNotice = [this](const Value& command) {
      if (command == Value(Cmd::update_player_attr)) show();
    };
    engine::events().listen(GlobalEvent::ON_NOTICE, {this, onNotice});
    // Events only report changes, so the first amount has to be written here.
    show();
  }

 private:
  void show() {
    write(purse_, {{"labNum", common_util::unitConvert(Game->getNum(currency_.type, currency_.id))}});
  }

  engine::Node& purse_;
  Triple currency_;
};

}  // namespace

// The reference points into a table that lives as long as the program, so callers may keep it.
const Triple& currencyOf(int shop) {
  const auto found = std::ranges::find(kCurrencies, shop, &ShopCurrency::shop);
  return found == std::end(kCurrencies) ? kCurrencies[0].thing : found->thing;
}

void bindShopPurse(Widget& purse, int shop) {
  // The widget itself becomes the constructor's first argument; only the currency is passed here.
  purse.attach<ShopPurse>(currencyOf(shop));
  bindSystem(purse, Jump{wayTo(shop)});
}
