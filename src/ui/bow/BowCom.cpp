#include "ui/bow/BowCom.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"
#include "ui/shop/ShopCom.h"

using engine::Value;

static const GameModule gameModule("ui.bow.BowCom", &GameClass::bowCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::BOW_LIST, {.openFor = [](int argument) {
                                       Game->bowCom->openBowListUI(argument);
                                     }});

BowCom::BowCom() {
  const Step apply = applyTo(&GameClass::bowDB);
  const auto tellRefusal = [](const Reply& reply) {
    if (isRefused(reply.data)) Game->notify(reply.command);
  };
  commands({
      {26001, {apply, callback()}},
      {26002, {apply, [this] { reqToGetBowRank(); }}},
      {26004, {[] { Game->bowDB->clearMatchData(); }}},
      {26020, {apply, [] { Game->bowDB->checkBowSsShopRed(); }, callback()}},
      {26021, {apply, callback()}},
      {26022, {callback()}},
      {26023, {apply, callback()}},
      {26024, {always(tellRefusal)}},
      {26025, {unlessRefused(callback())}},
      {26026, {callback()}},
  });
  pushes({
      // What the ladder's shop sells follows the grade.
      {26000, {apply, [] { Game->shopCom->reqShopData(); }}},
      {kMatch, {apply}},
      {26005, {apply}},
  });
}

void BowCom::reqToGetBowSsOtherData(std::int64_t player, const engine::Callback& done) {
  request(26023, {player}, accepted([done] { done(); }));
}

/// The first talisman goes apart from the others.
void BowCom::reqToSimulateBowSsBattle(std::int64_t player, const std::vector<int>& companions,
                                      const std::vector<std::int64_t>& talismans,
                                      const engine::Callback& done) {
  const auto rest = talismans.empty() ? talismans.begin() : talismans.begin() + 1;
  const Value::List own(companions.begin(), companions.end());
  const Value::List first(talismans.begin(), rest);
  const Value::List others(rest, talismans.end());
  request(26025, {own.size(), own, first.size(), first, others.size(), others, player},
          accepted([done] { done(); }));
}

void BowCom::buyTimes(int goods) {
  const auto ask = [](const ShopOffer& offer) {
    return stringCfgCom.contentfmt("bow_tips_6", offer.left, offer.limit, offer.price, offer.count);
  };
  Game->shopCom->openBuyModelView(goods, 1, {this, ask});
}
