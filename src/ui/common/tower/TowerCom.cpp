/*
 * Sends a tower's requests under the command numbers held in its Tower record, and passes the
 * state push on to the TowerDB that a subclass supplies through getDB(). Sweeping and buying go
 * through shared screens, which get callbacks that read the current numbers or send the requests.
 */
#include "ui/common/tower/TowerCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/common/SweepScreen.h"
#include "ui/common/tower/Tower.h"
#include "ui/common/tower/TowerDB.h"
#include "ui/shop/ShopCom.h"

using engine::Value;

TowerCom::TowerCom(const Tower& tower) : tower_(tower) {
  // getDB() is pure virtual here, so it may be called only once a push arrives, not while this
  // constructor runs.
  const auto apply = [this](const Reply& push) { getDB().onProtocol(push.command, push.data); };
  const auto tellHud = [] { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "tower"); };
  pushes({{tower.state, {apply, tellHud}}});
  commands({{tower.sweep, {callback()}}});
}

void TowerCom::reqState(const engine::Callback& done) {
  const auto goOn = [done](const Value& reply) {
    if (!isRefused(reply)) done();
  };
  request(tower_.state, {0}, {this, goOn});
}

void TowerCom::reqSweep(int floor, Done done) { request(tower_.sweep, {floor}, std::move(done)); }

void TowerCom::reqBattle(int floor, const Value::List& helpers) {
  // The length goes before the list: floor 7 with two helpers is sent as 7, 2 and the two entries.
  request(tower_.battle, {floor, helpers.size(), helpers});
}

void TowerCom::buyTimes() {
  const auto ask = [](const ShopOffer& offer) {
    return stringCfgCom.contentfmt("monster_buy_wipe_times_tips", offer.price, offer.count, offer.vip,
                                   offer.left, offer.limit);
  };
  Game->shopCom->openBuyModelView(tower_.sweepsForSale, 1, {this, ask});
}

// The awards are read once, as the screen opens, whereas getLeft asks the database at each call
// and so follows new pushes.
void TowerCom::openSweeps(int floor) {
  const auto sweep = [this, floor](const SweepRun::Answer& answer) { reqSweep(floor, answer); };
  openSweepScreen({
      .screen = tower_.sweeping,
      .owner = this,
      .title = stringCfgCom.contentfmt("monster_wipe_out_tips_2", floor),
      .awards = getDB().getFloor(floor).sweepAward,
      .costs = {tools(kSweepTicket)},
      .getLeft = {this, [this] { return getDB().getSweepTimes(); }},
      .leftChangesOn = tower_.state,
      .aDay = Tower::kSweeps,
      .offersAll = true,
      .buyMore = {this, [this] { buyTimes(); }},
      .suspense = 0.6,
      .sweep = {this, sweep},
  });
}
