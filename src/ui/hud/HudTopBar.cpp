/*
 * Fills the HUD's upper edge from the stores of the player, his currencies and the city. One table
 * ties panels to currencies and resources; the taps, the amounts and getPlace go by it, so they
 * agree on what stands where. The bar of the rank is moved in two ways: initDhExp sets it at once,
 * while showGetDhExpAnim leaves it to expGains_ and only keeps the text in step.
 */
#include "ui/hud/HudTopBar.h"

#include <algorithm>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widget.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "framework/TouchHighlight.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/WidgetEffects.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/DhAddExpEffectCtrl.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

struct Place {
  const char* panel;
  Triple thing;
};
// Each panel named here has to be in the layout with a "txt" inside, and that of a resource with a
// "progressBar" too. A new row gets its tap and its amount without further code.
const Place kPlaces[] = {
    {"panGold", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD}},
    {"panZuan", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND}},
    {"panSilver", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER}},
    {"panJingyuan", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN}},
    {"panXianquan", {E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::SPRING}},
    {"panLeaf", {E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::LEAF}},
    {"panXiancao", {E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::GRASS}},
    {"panZijin", {E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::CRYSTAL}},
};

/// Only money buys these.
bool isToppedUp(const Triple& thing) {
  return thing.type == E_ROLE_ATTR_TYPE::ASSETS &&
         (thing.id == E_CURRENCY_ATTR::GOLD || thing.id == E_CURRENCY_ATTR::DIAMOND);
}

void showAmount(Widget& place, const Triple& thing) {
  const std::int64_t held = Game->getNum(thing.type, thing.id);
  // Diamonds are shown to the last digit; the others go through checkMillion.
  const bool isWhole = thing.type == E_ROLE_ATTR_TYPE::ASSETS && thing.id == E_CURRENCY_ATTR::DIAMOND;
  constexpr float kRoom = 70;
  auto& text = get<Text>(place, "txt");
  text.setString(isWhole ? std::to_string(held) : common_util::checkMillion(held));
  // Comes after the text is set, because the fit depends on how long the text is.
  fitLabelSize(text, kRoom);
}

void onTap(Widget& widget, const engine::Callback& open) {
  keepTouchHightLight(widget);
  bindClickFunc(widget, open);
}

}  // namespace

HudTopBar::HudTopBar(Widget& bar) : bar_(bar) {
  const auto openTopUp = [] { Game->rcgCom->openRcgView(); };
  for (const Place& place : kPlaces) {
    const auto openWays = [thing = place.thing] { Game->toolCom->openGainWayUI(thing); };
    // Both arms are wrapped in a Callback, since two lambdas have no type in common.
    onTap(get<Widget>(bar, place.panel),
          isToppedUp(place.thing) ? engine::Callback{this, openTopUp} : engine::Callback{this, openWays});
  }
  onTap(get<Widget>(bar, "panPrivilege"), {this, openTopUp});
  onTap(get<Widget>(bar, "panAvatar"), {this, [] { Game->playerCom->openRoleInfoUI(PlayerCom::About); }});
  // The rank's sign lies inside the avatar and has its own tap, which does nothing until the
  // ranking is open.
  onTap(get<Widget>(bar, "panAvatar/panDaohang"),
        {this, [] {
           if (Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::DH_RANK))
             Game->playerCom->openRoleInfoUI(PlayerCom::Rank);
         }});
  // The controller is given the same bar that initDhExp sets.
  expGains_ = std::make_unique<DhAddExpEffectCtrl>(get<Widget>(bar, "panDhExpAnimGrp"),
                                                   get<engine::LoadingBar>(bar, "panLevel/pbExp"),
                                                   get<Widget>(bar, "panLevel/pbExp/pbEffect"), "dh_task");
}

// Defined here, where the controller's type is complete: the header only declares it, and
// unique_ptr needs the whole type to delete it.
HudTopBar::~HudTopBar() = default;

// --- who he is ---

void HudTopBar::showPlayer() {
  const PlayerDB& player = *Game->playerDB;
  const engine::Color color = DhRank::getDHNameColor(player.getCurDHId(), true);
  auto& name = get<Text>(bar_, "panNickName/txtName");
  name.setString(player.getPlayerName());
  setTextColor(name, color);
  const int level = DhRank::splitCurDhId(player.getCurDHId()).bigLevel;
  // The picture goes by bigLevel alone: 3 loads "icon_dh3.png".
  get<ImageView>(bar_, "panAvatar/panDaohang/imgDhBg")
      .loadTexture(engine::formatText("gameres/hud/icon_dh%d.png", level));
  write(bar_, {{"panAvatar/panDaohang/txtDhName", player.getDHName()},
               {"panFightAb/txt", common_util::checkMillion(player.getRoleFightPower())},
               {"panPrivilege/imgBg/txt", std::to_string(player.getVip())}});
}

void HudTopBar::initAvatar() {
  const PlayerDB& player = *Game->playerDB;
  Game->componentRender->renderPanRoleHead(
      get<Widget>(bar_, "panAvatar/panRole"),
      {.avatar_id = player.getCurAvatarId(), .pendant_id = player.getCurPendantId()});
}

void HudTopBar::initAvatarRed() {
  const PlayerDB& player = *Game->playerDB;
  showBadge(get<Widget>(bar_, "panAvatar/panRed"), player.getNotifyNum());
  // One answer drives both the bubble and the effect, so they come and go together; the badge has
  // a count of its own.
  const bool canRise = player.checkDHCanUpgrade();
  get<Widget>(bar_, "panAvatar/bubble").setVisible(canRise);
  showEffect(get<Widget>(bar_, "panAvatar/panHeadEffect"), "dh_exp_head", canRise);
}

// --- what he has ---

void HudTopBar::showCurrencies() {
  for (const Place& place : kPlaces) {
    // The resources are left to showResources, which also sets their bars.
    if (place.thing.type == E_ROLE_ATTR_TYPE::ASSETS) showAmount(get<Widget>(bar_, place.panel), place.thing);
  }
}

void HudTopBar::showResources() {
  for (const auto& [panel, thing] : kPlaces) {
    if (thing.type != E_ROLE_ATTR_TYPE::RESOURCE) continue;
    Widget& place = get<Widget>(bar_, panel);
    showAmount(place, thing);
    const std::int64_t capacity = Game->ccBuildingCom->getResCapacity(thing.id);
    const auto held = static_cast<float>(Game->getNum(thing.type, thing.id));
    // 300 of 1200 fills a quarter. Without a capacity the bar stays empty, which avoids a division
    // by zero.
    get<engine::LoadingBar>(place, "progressBar")
        .setPercent(capacity > 0 ? 100 * held / static_cast<float>(capacity) : 0);
  }
}

Widget* HudTopBar::getPlace(const Triple& thing) const {
  const auto found = std::ranges::find_if(kPlaces, [&thing](const Place& place) {
    // Only type and id count; an amount in the Triple makes no difference. Items of the bag, for
    // instance, have no row and give null.
    return place.thing.type == thing.type && place.thing.id == thing.id;
  });
  return found == std::end(kPlaces) ? nullptr : engine::find<Widget>(bar_, found->panel);
}

// --- the way to the next rank ---

void HudTopBar::initDhExp() {
  const auto [done, span] = Game->playerDB->getCurDhExpProgress();
  // A span of 0 with nothing done counts as full, which keeps it out of both divisions. 457 of
  // 1200 gives about 38.08 for the bar and 380 tenths, shown as 38.0%; 1199 of 1200 stays at
  // 99.9%.
  const bool isFull = span <= done;
  get<engine::LoadingBar>(bar_, "panLevel/pbExp")
      .setPercent(isFull ? 100 : 100 * static_cast<float>(done) / static_cast<float>(span));
  showExpText(isFull ? 0 : done * 1000 / span, isFull);
}

/// In tenths of a percent, rounded down: only a full bar says so.
void HudTopBar::showExpText(std::int64_t tenths, bool isFull) {
  get<Text>(bar_, "panLevel/txt")
      .setString(isFull ? "100%" : engine::formatText("%d.%d%%", tenths / 10, tenths % 10));
  // Called with false as well, so that the effect ends when the bar is no longer full.
  showEffect(get<Widget>(bar_, "panLevel/fullEffect"), "dh_exp_full1", isFull);
}

void HudTopBar::showGetDhExpAnim(engine::Vec2 start) {
  const auto follow = [this](const DhAddExpEffectCtrl::Progress& progress) {
    // The percent comes with fractions: 45.67 becomes 456 tenths, the unit that initDhExp uses
    // too. Whether the bar is full is told by threshold and exp, not by the percent.
    showExpText(static_cast<std::int64_t>(progress.percent * 10), progress.threshold <= progress.exp);
  };
  expGains_->showGetDhExpAnim({.beWorldPos = start,
                               .count = 10,
                               .fFlyTime = 0.8,
                               .fOffSetY = 100,
                               .fProgress = 1,
                               .fProCallBack = {this, follow}});
}

void HudTopBar::showOpen() {
  Widget& privilege = get<Widget>(bar_, "panPrivilege");
  privilege.setVisible(Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::RECHARGE));
  // The reminder needs both a count above 0 and getVipRed.
  get<Widget>(privilege, "panRed").setVisible(Game->rcgCom->getUnGotNum() > 0 && Game->rcgCom->getVipRed());
}
