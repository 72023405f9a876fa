#include "ui/hud/HudView.h"

#include "GameClass.h"
#include "config/RecoverConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActivityCom.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/hud/HudCom.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailDB.h"
#include "ui/perform/PerformMgr.h"
#include "ui/rank/RankCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/task/TaskCom.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Numbers.h"

namespace {

const Triple kSilver{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER};
const Triple kStrength{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::VIT};

}  // namespace

HudView::HudView() : UIer("HudView", Game->hudCom) {
  loadFullCsb("ui/hud/HudView.csb");
  bindWidgetList(*_root,
                 {
                     {"panTop/panAvatar", {this, [] { Game->playerCom->openRoleInfoUI(1); }}},
                     {"panTop/panAvatar/imgHead", _imgHead},
                     {"panTop/panAvatar/panRed", _dotHead},
                     {"panTop/panAvatar/panDaohang/txtDhName", _txtRank},
                     {"panTop/panNickName/txtName", _txtName},
                     {"panTop/panFightAb/txt", _txtPower},
                     {"panTop/panSilver", {this, [] { Game->toolCom->openGainWayUI(kSilver); }}},
                     {"panTop/panSilver/txt", _txtSilver},
                     {"panTop/panZuan", {this, [] { Game->rcgCom->openRcgView(); }}},
                     {"panTop/panZuan/txt", _txtDiamonds},
                     {"panTop/panVit", {this, [] { Game->toolCom->openGainWayUI(kStrength); }}},
                     {"panTop/panVit/txt", _txtStrength},
                     {"panFunc/btnTask", {this, [] { Game->taskCom->openTaskView(); }}},
                     {"panFunc/btnRank", {this, [] { Game->rankCom->openRankUI(1); }}},
                     {"panEvent/btnActivity", {this, [] { Game->actCom->openActView(); }}},
                     {"panEvent/btnSign", {this, [] { Game->actCom->openSignInView(); }}},
                     {"panEvent/btnShop", {this, [] { Game->shopCom->openShopUI(1); }}},
                     {"panEvent/btnMail", {this, [] { Game->mailCom->openMailBox(); }}},
                     {"panEvent/btnMail/panRed", _dotMail},
                     {"panTaskCore", {this, [] { Game->playerCom->openRoleInfoUI(2); }}},
                     {"panTaskCore/txtProgress", _txtProgress},
                     {"panChat", {this, [] { Game->chatCom->openChatUI(); }}},
                     {"panBottom/pan3", {this, [] { Game->attendantCom->openAttendantDetailOnMain(1); }}},
                     {"panBottom/pan4", {this, [] { Game->talismanCom->openTalismanUI(); }}},
                     {"panBottom/pan6", {this, [] { Game->toolCom->openToolUI(1); }}},
                     {"panBottom/pan6/panRed", _dotBag},
                     {"panBottom/pan11", {this, [] { Game->slgMapCom->openSlgMap(); }}},
                 });
  clipNode(*_imgHead, *_imgHead->getParent(), "gameres/pieces/head-mask.png", {.zorder = 1});
  engine::events().listen(GlobalEvent::ON_TOOL_ADD,
                          {this, [this](const engine::Value& gain) { flyItemsIn(gain); }}, *this);
  redrawOn({
      {{GlobalEvent::ON_GET_PLAYER_DATA, GlobalEvent::ON_NICK_CHANGE, GlobalEvent::GAME_PERSON_MODIFY_IMG,
        GlobalEvent::ROLE_RED_NOTIFY, GlobalEvent::ON_ROLE_DH_UPGRADE, 11001},
       [this] { showPlayer(); }},
      {{GlobalEvent::ON_CURRENCY_CHANGE, 11001}, [this] { showMoney(); }},
      {{GlobalEvent::NOTIFY_HUD, GlobalEvent::ON_TOOL_UPDATE}, [this] { showDots(); }},
  });
}

void HudView::showPlayer() {
  const PlayerDB& player = *Game->playerDB;
  fitIconSize(*_imgHead, player.getCurAvatarIcon(), IconFit::Cover);
  _dotHead->setVisible(player.getNotifyNum() > 0);
  _txtName->setString(player.getPlayerName());
  _txtRank->setString(player.getDHName());
  _txtPower->setString(common_util::checkMillion(player.getRoleFightPower()));
  const DhRank::Progress way = player.getCurDhExpProgress();
  _txtProgress->setString(stringCfgCom.contentfmt(
      "hud_next_rank", PlayerDB::getDHDay(std::max<std::int64_t>(0, way.span - way.done))));
}

void HudView::showMoney() {
  const CurrencyDB& money = *Game->currencyDB;
  _txtSilver->setString(common_util::checkMillion(money.getSilver()));
  _txtDiamonds->setString(common_util::checkMillion(money.getGoldAndDiamond()));
  _txtStrength->setString(
      engine::formatText("%d/%d", Game->playerDB->getVit(), RecoverConfig.limit(E_ROLE_RECOVER_ATTR::VIT)));
}

void HudView::showDots() {
  _dotMail->setVisible(Game->mailDB->getAllRedNum() > 0);
  _dotBag->setVisible(Game->toolDB->getToolRedNum() > 0);
}

/// Unless the gain is shown in another way. What came by mail waits until the player sees his bag again.
void HudView::flyItemsIn(const engine::Value& gain) {
  const int source = gain["source"].toInt<int>();
  if (AttrCom::isInSheildTipsList(source)) return;
  std::vector<Triple> items;
  for (const engine::Value& item : gain["list"].items()) {
    items.push_back({E_ROLE_ATTR_TYPE::TOOL, item["tool_tid"].toInt<int>(), item["tool_num"].toReal()});
  }
  const engine::Callback fly{this, [items] { Game->pfmMgr->showFlyTools(items); }};
  if (source == E_SOURCE::EXTRACT_MAIL) {
    Game->uiManager->pushCloseCmd(fly, "MailBox");
  } else {
    fly();
  }
}

engine::Widget* HudView::getWidget(const Triple& gain) const {
  const auto at = [this](const char* path) { return engine::find<engine::Widget>(*_root, path); };
  if (gain.type == E_ROLE_ATTR_TYPE::TOOL) return at("panBottom/pan6");
  if (gain.type != E_ROLE_ATTR_TYPE::ASSETS) return nullptr;
  return at(gain.id == E_CURRENCY_ATTR::SILVER ? "panTop/panSilver/imgIcon" : "panTop/panZuan/imgIcon");
}
