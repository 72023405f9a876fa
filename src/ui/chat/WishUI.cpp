/*
 * Lists companions on a pick page and sends a wish for the one chosen. A tap goes to `wish`, which
 * refuses when a wish is already recorded and otherwise sends the request. The window closes from
 * that request's callback, and closing sends `on_wish_ui_close`.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Buttons.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/CompanionPickPage.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"

using engine::get;
using engine::Widget;

namespace {

/// Lets the player wish for shards of one of his companions, once a day.
class WishUI : public CompanionPickPage {
 public:
  WishUI() : CompanionPickPage("WishUI", Game->friendCom, "ui/friend/wishUI.csb", 0) {}

  void destroy(const engine::Callback& afterClose = {}) override {
    CompanionPickPage::destroy(afterClose);
    Game->notify("on_wish_ui_close");
  }

 private:
  void showButtons(Widget& row, const AttendantPtr& companion) override {
    const bool canRise = !checkMaxStar(companion->star);
    Widget& shown = get<Widget>(row, "panShow");
    Widget& use = get<Widget>(shown, "btnUse");
    get<Widget>(shown, "btnDelete").setVisible(false);
    // A companion for which `checkMaxStar` holds keeps its row, but without a cost and with the
    // button disabled.
    get<Widget>(shown, "panCost").setVisible(canRise);
    changeEnabled(use, canRise);
    bindClickFunc(use, {this, [this, id = companion->id] { wish(id); }});
  }

  void wish(int companion) {
    // A chip id other than 0 means that a wish stands already, so no request is sent.
    if (Game->friendDB->getMyChipId() != 0) {
      return Game->tipMsg(stringCfgCom.content("friend_wish_no_left_times"));
    }
    Game->friendCom->reqChipHelp(companion, engine::Callback{this, [this] { destroy(); }});
  }
};

}  // namespace

static const ScreenEntry wishUIEntry("ui.friend.WishUI", "WishUI", [] { Game->friendCom->openWishUI(); });

void FriendCom::openWishUI() { std::make_shared<WishUI>()->addToScene(); }
