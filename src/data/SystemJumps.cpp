/*
 * Maps system types to functions that open their screens. Two tables hold closures of one shape:
 * those in kPages receive the page, those in kPlaces the argument of the jump. Small factories
 * build most of these closures from a controller and one of its methods, and hand-written
 * functions cover the rest. Controllers are looked up through Game at the time of the jump, so the
 * tables can be built at program start, before there is a Game.
 */
#include "data/SystemJumps.h"

#include <functional>
#include <map>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/boss/BossCom.h"
#include "ui/bow/BowCom.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/common/UIManager.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/league/LeagueCom.h"
#include "ui/mail/MailCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/monsterDup/MonsterDupCom.h"
#include "ui/monsterIIDup/MonsterIIDupCom.h"
#include "ui/rank/RankCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/sevenDay/SevenDayCom.h"
#include "ui/shop/ShopCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/smelt/SmeltCom.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/task/TaskCom.h"
#include "ui/theme/ThemeCom.h"
#include "ui/tool/ToolCom.h"
#include "ui/travel/TravelCom.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/WardsCom.h"

namespace {

using namespace E_SYSTEM_TYPE;
using Open = std::function<void(int page)>;

/// Closes all other screens first.
Open afterClosing(const Open& open) {
  // Captures a copy of the opener, since the reference often names a temporary that is gone once
  // the table is built.
  return [open](int page) {
    // Closing has to come first, or it would take the new screen away as well.
    Game->uiManager->closeAllView();
    open(page);
  };
}

/// The opener of a controller, which may take the page or, where it is given, always the same one.
template <class Com, class... Args>
Open by(Com* GameClass::*com, void (Com::*opener)(Args...)) {
  // Keeps pointers to members rather than the controller itself, so Game is first touched when the
  // player jumps.
  return [com, opener](int page) {
    // The branch has to be settled at compile time: an opener without parameters couldn't be
    // compiled with a page. It simply ignores the page. An opener with two or more parameters
    // doesn't fit here, because default arguments don't apply through a member pointer; it needs a
    // function of its own, like those further down.
    if constexpr (sizeof...(Args) == 0) {
      (Game->*com->*opener)();
    } else {
      (Game->*com->*opener)(page);
    }
  };
}
template <class Com>
Open by(Com* GameClass::*com, void (Com::*opener)(int), int always) {
  // The page of the jump is dropped. SLG_AWARD_BOX, for example, opens the task view with 4
  // whatever page comes in.
  return [com, opener, always](int) { (Game->*com->*opener)(always); };
}

// The number that is passed on depends on the table: BOW stands in kPages and hands the building
// its page, TREE stands in kPlaces and hands it the argument.
Open toBuilding(int building) {
  return [building](int argument) { Game->ccBuildingCom->jumpToBuilding(building, argument); };
}
// For systems that share a building and differ by a fixed number: SLG_BUILDING_CANGKU goes to
// DONGFU with 2, SLG_BUILDING_TIEJIANGPU to the same building with 3.
Open toBuilding(int building, int always) {
  return [building, always](int) { Game->ccBuildingCom->jumpToBuilding(building, always); };
}

// Takes the page without using it, so that it has the shape of an Open.
void goHome(int) { Game->gameSystemCom->openHomeViewWithcloseSlgMapIfExist(); }

void openDungeons(int) {
  // An open dungeon view is returned to instead of being built anew; otherwise everything closes
  // and a new one opens. As it does its own closing, the table doesn't wrap it in afterClosing,
  // which would close the view before this test.
  if (Game->uiManager->isOpen("CCDupView")) {
    Game->uiManager->closeTopViewUntilViewShow("CCDupView");
  } else {
    Game->uiManager->closeAllView();
    Game->dungeonCom->openDungeonView();
  }
}

// Receives a stage, not a page, and so belongs in kPlaces. It closes nothing itself; its row adds
// afterClosing.
void openHardDungeon(int stage) { Game->dungeonCom->openDungeonView(DungeonCom::Hard, stage); }

void openDevilTown(int) {
  // The check comes before the closing, so a player who may not enter keeps his screens. Wrapping
  // this function in afterClosing would turn that order round.
  if (!Game->gameSystemCom->checkSystemOpenAndTips(DEVIL_TOWN)) return;
  Game->uiManager->closeAllView();
  Game->dvTownCom->openDevilTownView();
}

void openFriends(int page) { Game->friendCom->openFriendUI(page); }

// The page is the second parameter here, behind the name of the tab, so by can't build this one.
void openVip(int page) { Game->rcgCom->openRcgView("vip", page); }

void openTopUp(int) { Game->rcgCom->openRcgView(); }

// The first number is fixed at 0 and the page goes second, which by can't express either.
void openFirstTalisman(int page) { Game->talismanCom->openTalismanDetailUI(0, page); }

/// These open on the page of the system's row.
const std::map<int, Open> kPages{
    {HUD, afterClosing(goHome)},
    {ROLE, by(&GameClass::playerCom, &PlayerCom::openRoleInfoUI)},
    {MAIL, by(&GameClass::mailCom, &MailCom::openMailBox)},
    {CHAT, by(&GameClass::chatCom, &ChatCom::openChatUI)},
    {TOOL, by(&GameClass::toolCom, &ToolCom::openToolUI)},
    {TASK, afterClosing(by(&GameClass::taskCom, &TaskCom::openTaskView))},
    {ATTENDANT, afterClosing(by(&GameClass::attendantCom, &AttendantCom::openAttendantUI))},
    {WARDS, afterClosing(by(&GameClass::tavernCom, &TavernCom::openTavernUI))},
    {LEAGUE, afterClosing(by(&GameClass::leagueCom, &LeagueCom::openLeague))},
    {RANK, by(&GameClass::rankCom, &RankCom::openRankUI)},
    {WORLD, afterClosing(by(&GameClass::travelCom, &TravelCom::openTravelUI))},
    {DUP, openDungeons},
    {MANUAL, by(&GameClass::dungeonCom, &DungeonCom::openPowerManualView, 0)},
    {VIP, openVip},
    {ACTIVITY, by(&GameClass::actCom, &ActivityCom::openActView)},
    {WELFARE, by(&GameClass::actCom, &ActivityCom::openWelfareView)},
    {SHOP, by(&GameClass::shopCom, &ShopCom::openShopUI)},
    {FIRST_CHARGE, by(&GameClass::rcgCom, &RechargeCom::openFrcgView)},
    {FURNACE, by(&GameClass::smeltCom, &SmeltCom::openSmeltView)},
    {RECHARGE, openTopUp},
    {TRAVEL, afterClosing(by(&GameClass::travelCom, &TravelCom::openTravelUI))},
    {BOW, toBuilding(E_BUILDING::DOUFATAI)},
    {COM_SHOP, by(&GameClass::shopCom, &ShopCom::openComShopUI)},
    {DEVIL_TOWN, openDevilTown},
    {BOSS, by(&GameClass::bossCom, &BossCom::openBossUI)},
    {LEAGUE_DONATE, by(&GameClass::leagueCom, &LeagueCom::openLeagueDonateUI)},
    {PRAY, by(&GameClass::playerCom, &PlayerCom::openPrayUI)},
    {LEAGUE_PARTY, afterClosing(by(&GameClass::leagueCom, &LeagueCom::openLeague))},
    {POMELI_BUBBLE, by(&GameClass::themeCom, &ThemeCom::openBubbleView)},
    {FRIEND, openFriends},
    {LIUDAO, by(&GameClass::ddCom, &DailyDungeonCom::openLiudao)},
    {SANJIE, by(&GameClass::ddCom, &DailyDungeonCom::openSanjie)},
    {MONTH_WEEK_CARD, by(&GameClass::rcgCom, &RechargeCom::openMonthWeekCard)},
    {BOW_SS, toBuilding(E_BUILDING::DOUFATAI)},
    {GO_TO_ACT, by(&GameClass::actCom, &ActivityCom::openActById)},
    {TALISMAN, by(&GameClass::talismanCom, &TalismanCom::openTalismanUI)},
    {LOTTERY_ACT, by(&GameClass::actCom, &ActivityCom::openLotteryView)},
    {SIGN_IN, by(&GameClass::actCom, &ActivityCom::openSignInView)},
    {LV_TEHUI, by(&GameClass::actCom, &ActivityCom::openRmbRcgView)},
    {SEVENDAY, by(&GameClass::sevenDayCom, &SevenDayCom::openSevenDayUI)},
    {GHOST_DUP, by(&GameClass::ghostDupCom, &GhostDupCom::openGhostDup)},
    {BOW_SHOP, by(&GameClass::shopCom, &ShopCom::openShopUI, E_SHOP_TYPE::BOW)},
    {MONSTER_DUP, by(&GameClass::monsterDupCom, &MonsterDupCom::openMonsterDupUI)},
    {DAOHANGTASK, by(&GameClass::taskCom, &TaskCom::openTaskView, 0)},
    {MONSTER_II_DUP, by(&GameClass::monsterIIDupCom, &MonsterIIDupCom::openMonsterIIDupUI)},
    {RANDOM_SHOP_COMMON, by(&GameClass::shopCom, &ShopCom::openShopUI, E_SHOP_TYPE::RANDOM)},
    {RANDOM_SHOP_TAL, by(&GameClass::shopCom, &ShopCom::openShopUI, E_SHOP_TYPE::RANDOM_TAL)},
    {LING_SHAN, toBuilding(E_BUILDING::DOUFATAI)},
    {ATTENDANT_DETAIL, afterClosing(by(&GameClass::attendantCom, &AttendantCom::openAttendantDetailOnMain))},
    {TALISMAN_DETAIL, openFirstTalisman},
    {TALISMAN_BAG, by(&GameClass::talismanCom, &TalismanCom::openTalismanBagUI)},
    {POWER_MANUAL, by(&GameClass::dungeonCom, &DungeonCom::openPowerManualView)},
    {TASK_CORE, by(&GameClass::taskCom, &TaskCom::openTaskCoreView)},
    {SLG_AWARD_BOX, by(&GameClass::taskCom, &TaskCom::openTaskView, 4)},
    {LUNDAO_SHOP, by(&GameClass::shopCom, &ShopCom::openShopUI, E_SHOP_TYPE::LUNDAO)},
    {SLG_BUILDING_TIEJIANGPU, toBuilding(E_BUILDING::DONGFU, 3)},
    {SLG_BUILDING_CANGKU, toBuilding(E_BUILDING::DONGFU, 2)},
    {TAVEN_EXCHANGE, by(&GameClass::wardsCom, &WardsCom::openExchangeUI)},
    {SLG_MAP, afterClosing(by(&GameClass::slgMapCom, &SlgMapCom::openSlgMap))},
    {SLG_CAVE_MAIN, by(&GameClass::slgCom, &SlgBaseCom::openContestMainUi)},
    {SLG_CAVE_CITY_1, by(&GameClass::slgCom, &SlgBaseCom::openContestMainUi, 1)},
    {SLG_CAVE_CITY_2, by(&GameClass::slgCom, &SlgBaseCom::openContestMainUi, 2)},
    {SLG_CAVE_CITY_3, by(&GameClass::slgCom, &SlgBaseCom::openContestMainUi, 3)},
    {SLG_CAVE_CITY_4, by(&GameClass::slgCom, &SlgBaseCom::openContestMainUi, 4)},
};

/// These take the argument of the jump.
const std::map<int, Open> kPlaces{
    {DUP_HARD, afterClosing(openHardDungeon)},
    {TREE, toBuilding(E_BUILDING::GUSHU)},
    {BOW_LIST, by(&GameClass::bowCom, &BowCom::openBowListUI)},
    {SLG_BUILDING_DONGFU, toBuilding(E_BUILDING::DONGFU)},
    {SLG_BUILDING_ZIJING, toBuilding(E_BUILDING::ZIKUANG)},
    {SLG_BUILDING_XIANCAO, toBuilding(E_BUILDING::XIANCAO)},
    {SLG_BUILDING_XIANQUAN, toBuilding(E_BUILDING::XIANQUAN)},
    {SLG_BUILDING_SHUZHUO, toBuilding(E_BUILDING::TARNPOMELI)},
    {SLG_BUILDING_FUZHOUSHU, toBuilding(E_BUILDING::PEN)},
    {SLG_BUILDING_XINALINGSHU, toBuilding(E_BUILDING::BOOK)},
    {SLG_BUILDING_TPM_OPT, toBuilding(E_BUILDING::TARNPOMELI)},
    {SLG_BUILDING_JULINGTAI, toBuilding(E_BUILDING::JULINGTAI)},
};

}  // namespace

// Example: with page 5 and argument 9, BOW jumps to DOUFATAI with 5, TREE to GUSHU with 9, and
// SLG_BUILDING_CANGKU to DONGFU with its fixed 2.
void openSystemScreen(int type, int page, int argument) {
  if (const auto found = kPages.find(type); found != kPages.end()) found->second(page);
  // Both tables are searched, without an else. A type added to both would open two screens, one
  // after the other, so put a new one in a single table.
  if (const auto found = kPlaces.find(type); found != kPlaces.end()) found->second(argument);
}
