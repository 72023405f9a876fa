/*
 * Lists the prayers with their gain and price, and sends the one the player confirms.
 * `showPrayers` fetches the list anew at each redraw and `showPrayer` fills a cell from it, going
 * by the player's PRAY mark and VIP level. A click runs `choose`, which asks for confirmation
 * before the request goes out. The window closes right after sending and doesn't wait for the
 * reply.
 */
#include "GameClass.h"
#include "config/ColorConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/SystemFuncType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// The lowest VIP level that may take the last prayer of the list: 3 is refused, 4 passes.
constexpr int kVipOfLast = 4;

/// Kinds of incense. The player burns one a day, which gives him days of cultivation.
class PrayUI : public UIer {
 public:
  PrayUI();

 private:
  void showPrayers();
  void showPrayer(Widget& cell, const PlayerCom::Prayer& prayer, bool isLast);
  void choose(const PlayerCom::Prayer& prayer, bool isLast);
};

PrayUI::PrayUI() : UIer("prayUI", Game->playerCom) {
  loadCsb("ui/role/prayUI.csb");
  setViewType(ViewType::partScr);
  // The cells depend on the PRAY mark as well as on the prayers, so a change of the marks has to
  // redraw them too.
  redrawOn({{{Cmd::pray, Cmd::red_values}, [this] { showPrayers(); }}});
}

void PrayUI::showPrayers() {
  const auto prayers = Game->playerCom->getPrayListData();
  // `back()` must not be called on an empty list. The 0 used then is compared with nothing, as
  // there are no cells.
  const int last = prayers.empty() ? 0 : prayers.back().id;
  const auto show = [this, last](Widget& cell, const PlayerCom::Prayer& prayer) {
    showPrayer(cell, prayer, prayer.id == last);
  };
  showList(get<engine::ScrollView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/panItem"), prayers,
           {this, show});
}

// A cell has three states. Without the PRAY mark it shows `imgPray` and hides the button, tip and
// price. With the mark but too low a VIP level, the last cell shows tip and button without a
// price. Otherwise it shows the button, and the price if there is one. So at VIP 3 the last cell
// has the tip, and at VIP 4 its price.
void PrayUI::showPrayer(Widget& cell, const PlayerCom::Prayer& prayer, bool isLast) {
  const bool canPray = Game->playerDB->isNotify(E_PLAYER_RED_TYPE::PRAY);
  const bool needsVip = isLast && Game->playerDB->getVip() < kVipOfLast;
  const bool showsPrice = canPray && !needsVip && !prayer.assets.empty();
  write(cell, {{"row/labName", prayer.name},
               {"row/labCount", stringCfgCom.contentfmt("pray_gain", DhRank::getDHDay(prayer.dh))}});
  // The colour is looked up by the prayer's id, with white for an id that has none.
  changeColor(get<engine::Text>(cell, "row/labName"), ColorConfig.color(prayer.id).value_or(WHITE),
              ColorMode::C2);
  get<engine::ImageView>(cell, "row/img").loadTexture(prayer.icon);
  get<Widget>(cell, "row/panCost").setVisible(showsPrice);
  if (showsPrice) {
    // `showsPrice` guarantees that there is a first asset. The cell shows this one alone, while
    // `choose` hands over the whole list as the cost.
    const Triple& price = prayer.assets.front();
    const AttrData cost = Game->currencyDB->getCurrencyDataByType(price.id, price.amount);
    get<engine::ImageView>(cell, "row/panCost/imgCost").loadTexture(cost.icon);
    write(cell, {{"row/panCost/labValue", cost.num}});
  }
  get<Widget>(cell, "row/labTips").setVisible(canPray && needsVip);
  get<Widget>(cell, "row/imgPray").setVisible(!canPray);
  Widget& button = get<Widget>(cell, "row/btnGet");
  button.setVisible(canPray);
  // Captures the prayer by value: the list is a local of `showPrayers` and is gone by the time of
  // a click.
  bindClickFunc(button, {this, [this, prayer, isLast] { choose(prayer, isLast); }});
}

// The button stays visible when the VIP level is too low, so the refusal happens here, by the
// level at the time of the click.
void PrayUI::choose(const PlayerCom::Prayer& prayer, bool isLast) {
  if (isLast && Game->playerDB->getVip() < kVipOfLast) {
    return Game->tipMsg(stringCfgCom.content("wards_tips"));
  }
  // The functions keep their own copies of the prayer or its id, so they don't depend on the cell
  // that was clicked or on a later redraw.
  Game->playerCom->ask(this, {.text = [prayer] { return stringCfgCom.contentfmt("pray_tips", prayer.name); },
                              .cost = [prayer] { return prayer.assets; },
                              .send =
                                  [this, id = prayer.id] {
                                    Game->playerCom->reqToPray(id);
                                    destroy();
                                  }});
}

}  // namespace

static const ScreenEntry prayUIEntry("ui.role.prayUI", "prayUI", [] { Game->playerCom->openPrayUI(); });

void PlayerCom::openPrayUI() {
  // The window is built inside the callback, so nothing is loaded unless the check calls it. The
  // screen entry above goes through this method and meets the same check.
  Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::PRAY,
                                              {this, [] { std::make_shared<PrayUI>()->addToScene(); }});
}
