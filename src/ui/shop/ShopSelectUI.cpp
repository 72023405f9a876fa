/*
 * Lets the player tick which grades of companions he wishes for in a random shop, and sends the
 * choice to the server. The options come from a system parameter, one panel each, and a wish is
 * the number of its panel from 1. Drawing and confirming both count the panels, so they have to
 * count alike. The screen closes once the server has accepted.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Which grades of companions the player wishes to find in a random shop. Each opens with a realm.
class ShopSelectUI : public UIer {
 public:
  explicit ShopSelectUI(int kind) : UIer("CCShopSelectUI", Game->shopCom), kind_(kind) {
    loadFullCsb("ui/shop/CCShopSelectUI.csb");
    setViewType(ViewType::modal);
    bindWidgetList(*root_, {{"panMain/btnOK", {this, [this] { confirm(); }}},
                            {"panMain/btnCancel", {this, [this] { destroy(); }}}});
    redrawOn({{{Cmd::shop_goods}, [this] { show(); }}});
  }

 private:
  // Each option is a pair: the grade first, then the realm that opens it.
  static const Value::List& options() { return SystemParamConfig.value(97).items(); }

  void show() {
    int place = 0;
    const auto fill = [&](Widget& panel, const Value& option) {
      // Raised before use, so places start at 1, like the stored wishes.
      ++place;
      const auto realm = option[1].toInt<int>();
      auto& condition = get<engine::Text>(panel, "txtCond");
      const std::string grade = getGradationStr(option[0].toInt<int>());
      write(panel, {{"txtDesc", stringCfgCom.contentfmt("shop_random_sel_tips1", grade)},
                    {"txtCond",
                     stringCfgCom.contentfmt("shop_random_sel_tips2", Game->playerDB->getDHName(realm))}});
      changeColor(condition, PlayerDB::getDHNameColor(realm), ColorMode::C2);
      const bool isOpen = Game->playerDB->getCurDHId() >= realm;
      auto& box = get<engine::CheckBox>(panel, "cbSelected");
      changeEnabled(box, isOpen);
      // A closed option is never ticked, even if its place is among the stored wishes. For a realm
      // of 3 and a player at 2 the box is disabled and empty, so confirming leaves that place out.
      box.setSelected(isOpen && Game->shopDB->random().getRandomShopSelectList(kind_).contains(place));
    };
    fillPlaces(*root_, "panMain/pan", options(), fill);
  }

  void confirm() {
    std::vector<int> wishes;
    int place = 0;
    for (Widget* panel : engine::family<Widget>(*root_, "panMain/pan")) {
      // Counted before the test for visibility, so a hidden panel doesn't shift the numbers of
      // those after it. With the second of three hidden, the third still sends 3.
      ++place;
      if (panel->isVisible() && get<engine::CheckBox>(*panel, "cbSelected").isSelected())
        wishes.push_back(place);
    }
    // The player may close the screen before the answer comes. The callback therefore belongs to
    // ShopCom and holds the screen only weakly: the message still appears, and only a living
    // screen is closed.
    const auto onKept = [screen = engine::Weak<ShopSelectUI>(this)] {
      Game->tipMsg(stringCfgCom.content("common_oper_success"));
      if (screen) screen->destroy();
    };
    Game->shopCom->reqRandomShopSelect(wishes, kind_, {Game->shopCom, onKept});
  }

  int kind_;
};

}  // namespace

// Opened by its name the screen gets no kind, so it shows the wishes for the common shop.
static const ScreenEntry ccShopSelectUIEntry("ui.shop.CCShopSelectUI", "CCShopSelectUI",
                                             [] { Game->shopCom->openShopSelectUI(RandomShops::Common); });

void ShopCom::openShopSelectUI(int kind) { std::make_shared<ShopSelectUI>(kind)->addToScene(); }
