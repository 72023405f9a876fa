#include "ui/hud/HudView.h"

#include "GameClass.h"
#include "config/RecoverConfig.h"
#include "config/TaskCoreConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SystemButton.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/hud/HudCom.h"
#include "ui/perform/PerformMgr.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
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
    {"panTop/panAvatar", E_SYSTEM_TYPE::ROLE},         {"panFunc/btnTask", E_SYSTEM_TYPE::TASK},
    {"panFunc/btnRank", E_SYSTEM_TYPE::RANK},          {"panFunc/btnDungeon", E_SYSTEM_TYPE::DUP},
    {"panEvent/btnActivity", E_SYSTEM_TYPE::ACTIVITY}, {"panEvent/btnSign", E_SYSTEM_TYPE::SIGN_IN},
    {"panEvent/btnMail", E_SYSTEM_TYPE::MAIL},         {"panChat", E_SYSTEM_TYPE::CHAT},
    {"panBottom/pan6", E_SYSTEM_TYPE::TOOL},           {"panBottom/pan11", E_SYSTEM_TYPE::SLG_MAP},
};

constexpr engine::Color kPaleInk{0x66, 0x58, 0x4A};

/// The one that the player is at, once he has core tasks.
std::optional<TaskRecord> findCoreTask() {
  if (!Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::TASK_CORE)) return {};
  return Game->taskDB->getCurrTaskCoreData();
}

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
                             {"panTaskCore", {this, [] { openNext(); }}},
                         });
  for (const auto& [button, system] : kEntries) bindSystem(get<Widget>(*_root, button), system);
  bindSystem(get<Widget>(*_root, "panEvent/btnShop"), Jump{E_SYSTEM_ID::SHOP});
  // The system's id as well; the first of its type are single pages of a companion.
  bindSystem(get<Widget>(*_root, "panBottom/pan3"), Jump{E_SYSTEM_TYPE::ATTENDANT_DETAIL});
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
      {{GlobalEvent::NOTIFY_HUD, GlobalEvent::ON_SYSTEM_OPEN, GlobalEvent::ON_ROLE_DH_UPGRADE, 11001},
       [this] { showNext(); }},
  });
}

void HudView::showPlayer() {
  const PlayerDB& player = *Game->playerDB;
  fitIconSize(*_imgHead, player.getCurAvatarIcon(), IconFit::Cover);
  _txtName->setString(player.getPlayerName());
  _txtRank->setString(player.getDHName());
  _txtPower->setString(common_util::checkMillion(player.getRoleFightPower()));
}

/// The core task that the player is at; without one the way to the next rank.
void HudView::showNext() {
  const auto task = findCoreTask();
  const auto* row = task ? TaskCoreConfig.find(task->id) : nullptr;
  const std::int64_t target = row && !row->value.empty() ? row->value.back() : 0;
  const bool isDone = task && task->progress >= target;
  Widget& plate = get<Widget>(*_root, "panTaskCore");
  showEffect(get<Widget>(plate, "animMark"), "task_mark", isDone, {.ani = "animation4", .scale = 0.5F});
  if (row) {
    const std::string count = engine::formatText("(%s/%s)", common_util::unitConvert(task->progress),
                                                 common_util::unitConvert(target));
    write(plate, {{"panText/txtTitle", row->name}, {"panText/num", count}});
  } else {
    const DhRank::Progress way = Game->playerDB->getCurDhExpProgress();
    const std::string missing = PlayerDB::getDHDay(way.span - way.done);
    write(plate, {{"panText/txtTitle", stringCfgCom.content("hud_way")},
                  {"panText/num", way.done < way.span ? stringCfgCom.contentfmt("hud_next_rank", missing)
                                                      : stringCfgCom.content("hud_rank_ready")}});
  }
  auto& number = get<engine::Text>(plate, "panText/num");
  setTextColor(number, row ? colorOfEnough(isDone) : kPaleInk);
  AlignDecorator::decorate(*number.getParent(), {.d = 10}).format();
}

void HudView::openNext() {
  if (findCoreTask()) return Game->taskCom->openTaskCoreView();
  Game->playerCom->openRoleInfoUI(2);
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
