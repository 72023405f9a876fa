/*
 * Sells supplies for the fight over one cave and shows what the player holds to pay for them.
 * openCaveSupply requests the list and builds the screen from the reply; later cave_supplies
 * messages are merged into supplies_ by notify and take. The rows draw from supplies_ joined with
 * the config row of the same id. A click runs buy, which hands SlgBaseCom::ask a set of callbacks
 * that look up the count and price when called.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/WorldFairyLandSupplyConfig.h"
#include "data/AttrCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgContest/Purse.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

constexpr int kSoldiers = 11;  // as an award

/// What strengthens the player in the fight over a cave. Each purchase is dearer than the one before.
class CCSlgSupply : public UIer {
 public:
  CCSlgSupply(int cave, const Value& supplies) : UIer("CCSlgSupply", Game->slgCom), cave_(cave) {
    loadFullCsb("ui/slg/slgContest/CCSlgSupply.csb");
    setViewType(ViewType::partScr);
    // Fills supplies_ before showSupplies is registered, since the rows are drawn from it alone.
    take(supplies);
    redrawOn({
        {{Cmd::cave_supplies}, [this] { showSupplies(); }},
        {{Cmd::soldiers, Cmd::update_player_attr, GlobalEvent::ON_CURRENCY_CHANGE}, [this] { showHeld(); }},
    });
  }

 private:
  struct Supply {
    int id;
    std::int64_t bought;
  };

  void notify(const Value& command, const Value& data) override {
    UIer::notify(command, data);
    // Messages about other caves also arrive under this command; taking them would overwrite the
    // counts of this one.
    if (command == Cmd::cave_supplies && data["id"].toInt() == cave_) take(data["supply_list"]);
  }
  // Merges by id and removes nothing, so known supplies keep their places in the list. Holding 1
  // bought 0 times and 2 bought 3 times, a list with 2 at 4 and 5 at 0 gives 1 at 0, 2 at 4, 5 at
  // 0.
  void take(const Value& list) {
    for (const Value& entry : list.items()) {
      const Supply now{entry["id"].toInt<int>(), entry["bought"].toInt()};
      const auto known = std::ranges::find(supplies_, now.id, &Supply::id);
      if (known == supplies_.end()) {
        supplies_.push_back(now);
      } else {
        *known = now;
      }
    }
  }

  void showHeld() {
    showPurse(*root_, {{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND},
                       {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD}});
    write(*root_, {{"panMain/labSoldiers",
                    stringCfgCom.contentfmt("slg_soldiers_held", Game->ccBuildingCom->getSoldierNum(),
                                            Game->slgCom->getParams().soldier_max)}});
  }
  void showSupplies() {
    showList<Supply>(
        get<engine::ScrollView>(*root_, "panMain/scvSupplies"), get<Widget>(*root_, "panMain/panItem"),
        supplies_,
        {this, [this](Widget& cell, const Supply& supply) { showSupply(get<Widget>(cell, "row"), supply); }});
  }

  // The price of the next purchase, with the count so far as index into the cost steps. Steps of
  // 10, 20, 30 give 10 at 0 bought, 30 at 2, and still 30 at 5, as the last step repeats. With
  // limit_type 0 the first step holds throughout. The check for an empty list also keeps size() -
  // 1 from wrapping around.
  static Triple priceOf(const WorldFairyLandSupplyConfigRow& row, std::int64_t bought) {
    if (row.cost.empty()) return {.amount = 0};
    const std::size_t step = row.limit_type == 0 ? 0 : static_cast<std::size_t>(bought);
    return row.cost[std::min(step, row.cost.size() - 1)];
  }
  void showSupply(Widget& cell, const Supply& supply);
  void buy(int id);

  const int cave_;
  std::vector<Supply> supplies_;
};

void CCSlgSupply::showSupply(Widget& cell, const Supply& supply) {
  const auto* const row = WorldFairyLandSupplyConfig.find(supply.id);
  if (!row) return;
  const std::int64_t left = std::max<std::int64_t>(row->limit_num - supply.bought, 0);
  // What the purchases so far add up to, for the description: an award of 500 bought 3 times gives
  // 500 / 100 * 3 = 15. Awards with fewer than two numbers give 0.
  const std::int64_t gain = row->award.size() > 1 ? row->award[1] / 100 * supply.bought : 0;
  const Triple price = priceOf(*row, supply.bought);
  get<engine::ImageView>(cell, "imgIcon").loadTexture(row->icon);
  initTinyIconAndTips(get<engine::ImageView>(cell, "imgCost"), price);
  write(cell, {{"labName", row->name}, {"labCost", std::to_string(static_cast<std::int64_t>(price.amount))}});
  changeString(get<Text>(cell, "labDesc"), engine::formatText(row->desc, gain));
  auto& limit = get<Text>(cell, "labLimit");
  limit.setVisible(row->limit_type != 0);
  limit.setString(
      stringCfgCom.contentfmt("slg_buy_supply" + std::to_string(row->limit_type), left, row->limit_num));
  setTextColor(limit, colorOfEnough(left > 0));
  // Captures the id by value, because the supply lives in a vector that take may reallocate.
  bindClickFunc(get<Widget>(cell, "btnBuy"), {this, [this, id = supply.id] { buy(id); }});
}

void CCSlgSupply::buy(int id) {
  // Needs an id with a config row. The button is bound in showSupply after that row was found,
  // which ensures it.
  const auto& row = *WorldFairyLandSupplyConfig.find(id);
  // Looks the entry up anew at each call, so a count that changed while the question stands is
  // used, and no reference into supplies_ can go stale. take never removes an id, so the entry is
  // still there.
  const auto bought = [this, id] { return std::ranges::find(supplies_, id, &Supply::id)->bought; };
  const auto check = [this, &row, bought] {
    if (!Game->slgCom->checkCaveInTimeOpen(cave_)) {
      Game->tipMsg(stringCfgCom.content("slg_cave_supply_over"));
      return false;
    }
    // Concerns awards of soldiers alone: at soldier_max or above they are refused even with
    // purchases left. When both reasons apply, the tip names the full army.
    const bool isFull = !row.award.empty() && row.award.front() == kSoldiers &&
                        Game->ccBuildingCom->getSoldierNum() >= Game->slgCom->getParams().soldier_max;
    if (bought() < row.limit_num && !isFull) return true;
    Game->tipMsg(stringCfgCom.content(isFull ? "slg_cave_supply_tip1" : "shop_no_time_left"));
    return false;
  };
  const auto text = [&row, bought] {
    const Triple price = priceOf(row, bought());
    return stringCfgCom.contentfmt("slg_cave_shop_buy", price.amount, Game->attrCom->getName(price),
                                   row.name);
  };
  Game->slgCom->ask(this, {.check = check,
                           .text = text,
                           .cost = [&row, bought] { return std::vector{priceOf(row, bought())}; },
                           .send = [cave = cave_, id] { Game->slgCom->reqCaveSupply(cave, id); },
                           .command = Cmd::buy_supply,
                           .silencedAs = "slg_cave_supply"});
}

}  // namespace

static const ScreenEntry ccSlgSupplyEntry("ui.slg.slgContest.CCSlgSupply", "CCSlgSupply",
                                          [] { Game->slgCom->openCaveSupply(1); });

void SlgBaseCom::openCaveSupply(int cave) {
  request(Cmd::cave_supplies, {cave}, opening([cave](const Value& reply) {
            std::make_shared<CCSlgSupply>(cave, reply["supply_list"])->addToScene();
          }));
}
