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
#include "types/SystemFuncType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SystemButton.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/hud/HudCom.h"
#include "ui/perform/PerformMgr.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Widget;

namespace {

const Triple kSilver{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER};
const Triple kStrength{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::VIT};

/// The ways to the features.
constexpr struct {
  const char* button;
  E_SYSTEM_TYPE::Type system;
} kEntries[] = {
    {"panTop/panAvatar", E_SYSTEM_TYPE::ROLE},
    {"panFunc/btnTask", E_SYSTEM_TYPE::TASK},
    {"panFunc/btnRank", E_SYSTEM_TYPE::RANK},
    {"panFunc/btnDungeon", E_SYSTEM_TYPE::DUP},
    {"panEvent/btnActivity", E_SYSTEM_TYPE::ACTIVITY},
    {"panEvent/btnSign", E_SYSTEM_TYPE::SIGN_IN},
    {"panEvent/btnMail", E_SYSTEM_TYPE::MAIL},
    {"panChat", E_SYSTEM_TYPE::CHAT},
    {"panBottom/pan3", E_SYSTEM_TYPE::ATTENDANT_DETAIL},
    {"panBottom/pan6", E_SYSTEM_TYPE::TOOL},
    {"panBottom/pan11", E_SYSTEM_TYPE::SLG_MAP},
};

}  // namespace

HudView::HudView() : UIer("HudView", Game->hudCom) {
  loadFullCsb("ui/hud/HudView.csb");
  bindWidgetList(*_root, {
                             {"panTop/panAvatar/imgHead", _imgHead},
                             {"panTop/panAvatar/panDaohang/txtDhName", _txtRank},
                             {"panTop/panNickName/txtName", _txtName},
                             {"panTop/panFightAb/txt", _txtPower},
                             {"panTop/panSilver", {this, [] { Game->toolCom->openGainWayUI(kSilver); }}},
                             {"panTop/panSilver/txt", _txtSilver},
                             {"panTop/panZuan", {this, [] { Game->rcgCom->openRcgView(); }}},
                             {"panTop/panZuan/txt", _txtDiamonds},
                             {"panTop/panVit", {this, [] { Game->toolCom->openGainWayUI(kStrength); }}},
                             {"panTop/panVit/txt", _txtStrength},
                             {"panTaskCore", {this, [] { Game->playerCom->openRoleInfoUI(2); }}},
                             {"panTaskCore/txtProgress", _txtProgress},
                         });
  for (const auto& [button, system] : kEntries) bindSystem(get<Widget>(*_root, button), system);
  bindSystem(get<Widget>(*_root, "panEvent/btnShop"), Jump{E_SYSTEM_ID::SHOP});
  bindSystem(get<Widget>(*_root, "panBottom/pan4"), E_SYSTEM_TYPE::TALISMAN,
             {this, [] { Game->talismanCom->openTalismanDetailUI(); }});
  clipNode(*_imgHead, *_imgHead->getParent(), "gameres/pieces/head-mask.png", {.zorder = 1});
  engine::events().listen(GlobalEvent::ON_TOOL_ADD,
                          {this, [this](const engine::Value& gain) { flyItemsIn(gain); }}, *this);
  redrawOn({
      {{GlobalEvent::ON_GET_PLAYER_DATA, GlobalEvent::ON_NICK_CHANGE, GlobalEvent::GAME_PERSON_MODIFY_IMG,
        GlobalEvent::ON_ROLE_DH_UPGRADE, 11001},
       [this] { showPlayer(); }},
      {{GlobalEvent::ON_CURRENCY_CHANGE, 11001}, [this] { showMoney(); }},
  });
}

void HudView::showPlayer() {
  const PlayerDB& player = *Game->playerDB;
  fitIconSize(*_imgHead, player.getCurAvatarIcon(), IconFit::Cover);
  _txtName->setString(player.getPlayerName());
  _txtRank->setString(player.getDHName());
  _txtPower->setString(common_util::checkMillion(player.getRoleFightPower()));
  const DhRank::Progress way = player.getCurDhExpProgress();
  _txtProgress->setString(
      way.done < way.span ? stringCfgCom.contentfmt("hud_next_rank", PlayerDB::getDHDay(way.span - way.done))
                          : stringCfgCom.content("hud_rank_ready"));
}

void HudView::showMoney() {
  const CurrencyDB& money = *Game->currencyDB;
  _txtSilver->setString(common_util::checkMillion(money.getSilver()));
  _txtDiamonds->setString(common_util::checkMillion(money.getGoldAndDiamond()));
  _txtStrength->setString(
      engine::formatText("%d/%d", Game->playerDB->getVit(), RecoverConfig.limit(E_ROLE_RECOVER_ATTR::VIT)));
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

static const ScreenEntry screenEntry("ui.hud.HudView", "HudView", [] { Game->hudCom->showHudView(); });

void HudCom::showHudView() { std::make_shared<HudView>()->addToScene(); }
