/*
 * Fills three kinds of panel for the top-up: the player's level with the way to the next, the
 * privileges of a level, and its gift with the button to get it. The functions keep no state and
 * read the player's data and the config when called, so the owner has to call them again after a
 * change. Lines and item cells are built from the templates that the caller hands in.
 */
#include "ui/recharge/VipPanel.h"

#include <string>
#include <vector>

#include "GameClass.h"
#include "config/VipConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/Rewards.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

void showVipGrade(engine::Node& panel) {
  const int vip = Game->playerDB->getVip();
  const std::int64_t experience = Game->playerDB->getVipExp();
  const auto missing = VipConfig.findMissing(vip, experience);
  write(panel, {{"txtVip", stringCfgCom.contentfmt("vip_level", vip)},
                {"txtNext", missing ? stringCfgCom.contentfmt("vip_to_next", *missing, vip + 1)
                                    : stringCfgCom.content("vip_highest")}});
  // The value of a level is what leads on from it. At level 3 the bar measures against exp(3); if
  // 10 is the highest, it uses exp(9), the last step there was.
  const std::int64_t needed = VipConfig.exp(missing ? vip : vip - 1);
  Game->componentRender->renderLoadingBar(get<Widget>(panel, "panExp"),
                                          {.nCurNum = experience, .nMaxNum = needed});
}

void showPrivileges(engine::ScrollView& list, Widget& line, int vip) {
  const auto fill = [](Widget& cell, const std::string& text) {
    changeString(get<engine::Text>(cell, "txt"), text);
  };
  showList<std::string>(list, line, VipConfig.desc(vip), {&list, fill});
}

void showVipGift(engine::Node& panel, const Widget& cell, int vip) {
  const auto* row = VipConfig.find(vip);
  // A level without a row leaves the panel as it was, its button included.
  if (!row) return;
  const bool isTaken = Game->rcgCom->getDB().hasGot(vip);
  // At level 5 the gifts of levels up to 5 can be bought; the one of level 6 shows what it needs
  // and a disabled button.
  const bool isReached = vip <= Game->playerDB->getVip();
  const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, static_cast<double>(row->price)};
  write(panel, {{"txtGift", stringCfgCom.contentfmt("vip_gift_title", vip)},
                {"txtOld", stringCfgCom.contentfmt("vip_gift_old_price", row->ori_price)},
                {"txtNeed", isReached ? "" : stringCfgCom.contentfmt("vip_gift_needs", vip)}});
  get<Widget>(panel, "txtOld").refreshLayout();  // the stroke is as long as the text
  addToolAttr(get<Widget>(panel, "panCost"), price, ItemTap::getWay);
  showRewards(get<engine::ListView>(panel, "lv"), cell, row->gift);
  get<Widget>(panel, "txtGot").setVisible(isTaken);
  auto& button = get<engine::Button>(panel, "btnGet");
  button.setVisible(!isTaken);
  changeEnabled(button, isReached);
  // Level and price are copied, since the click comes after this function has returned. The
  // request is handed to the price check as its follow-up, not sent directly.
  const auto buy = [vip, price] {
    Game->checkEnoughAndTips({price}, {Game->rcgCom, [vip] { Game->rcgCom->c2sDrawGift(vip); }});
  };
  bindClickFunc(button, {Game->rcgCom, buy});
}
