/*
 * Sends the arenas' requests and settles, command by command, what follows a reply or a push. The
 * constructor fills both tables, and the request methods rely on them. Where data is to be stored,
 * the step into BowDB is listed ahead of the callback, so a waiting screen finds the new values
 * there.
 */
#include "ui/bow/BowCom.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"
#include "ui/shop/ShopCom.h"

using engine::Value;

static const GameModule bowComModule("ui.bow.BowCom", &GameClass::bowCom);
static const SystemEntry bowComSystem(E_SYSTEM_TYPE::BOW_LIST, {.openFor = [](int argument) {
                                        Game->bowCom->openBowListUI(argument);
                                      }});

BowCom::BowCom() {
  const Step apply = applyTo(&GameClass::bowDB);
  // Passes on only refusals, under the command's own name, so it has to be wrapped to run on
  // refused replies too.
  const auto tellRefusal = [](const Reply& reply) {
    if (isRefused(reply.data)) Game->notify(reply.command);
  };
  // A claimed ladder award is first marked as got in BowDB, then the grade is asked for again,
  // which brings the server's own state.
  commands({
      {Cmd::ladder_grade, {apply, callback()}},
      {Cmd::ladder_award, {apply, [this] { reqToGetBowRank(); }}},
      {Cmd::ladder_fight, {[] { Game->bowDB->clearMatchData(); }}},
      {Cmd::arena_places, {apply, [] { Game->bowDB->checkBowSsShopRed(); }, callback()}},
      {Cmd::my_slogan, {apply, callback()}},
      {Cmd::set_slogan, {callback()}},
      {Cmd::arena_opponent, {apply, callback()}},
      {Cmd::arena_fight, {always(tellRefusal)}},
      {Cmd::arena_practice, {unlessRefused(callback())}},
      {Cmd::arena_sweep, {callback()}},
  });
  pushes({
      // What the ladder's shop sells follows the grade.
      {Cmd::ladder_season, {apply, [] { Game->shopCom->reqShopData(); }}},
      {Cmd::ladder_match, {apply}},
      {Cmd::arena_battles, {apply}},
  });
}

void BowCom::reqToGetBowSsOtherData(std::int64_t player, const engine::Callback& done) {
  request(Cmd::arena_opponent, {player}, accepted([done] { done(); }));
}

/// The first talisman goes apart from the others.
void BowCom::reqToSimulateBowSsBattle(std::int64_t player, const std::vector<int>& companions,
                                      const std::vector<std::int64_t>& talismans,
                                      const engine::Callback& done) {
  // Stays at the beginning for an empty list, where a step forward would pass the end. Talismans
  // {7, 8, 9} give first {7} and others {8, 9}; in the request each list follows its own length.
  const auto rest = talismans.empty() ? talismans.begin() : talismans.begin() + 1;
  const Value::List own(companions.begin(), companions.end());
  const Value::List first(talismans.begin(), rest);
  const Value::List others(rest, talismans.end());
  request(Cmd::arena_practice, {own.size(), own, first.size(), first, others.size(), others, player},
          accepted([done] { done(); }));
}

void BowCom::buyTimes(int goods) {
  const auto ask = [](const ShopOffer& offer) {
    return stringCfgCom.contentfmt("bow_tips_6", offer.left, offer.limit, offer.price, offer.count);
  };
  Game->shopCom->openBuyModelView(goods, 1, {this, ask});
}
