/*
 * Assembles the HUD and keeps it up to date in two ways. Events redraw the parts they concern
 * through the list in listen, and twice a second a pass decides anew which panels show. That
 * follows from the type of view in viewType_ and from each group's own condition. While another
 * screen covers the HUD its notices are held back; catchUp releases them once it is uncovered and
 * the player is logged in.
 */
#include "ui/hud/HudView.h"

#include <map>
#include <set>
#include <utility>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/LoginCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "lib/SubPkgHandler.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SystemButton.h"
#include "ui/common/UIManager.h"
#include "ui/hud/HudCom.h"
#include "ui/perform/PerformMgr.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/timeActivity/TimeActivityDB.h"
#include "util/SdkUtil.h"

using engine::get;
using engine::Value;
using engine::Widget;

static const ScreenEntry hudViewEntry("ui.hud.HudView", "HudView", [] { Game->hudCom->showHudView(); });

namespace {

// Each type that viewType_ can take needs an entry: checkVisible looks it up with at(), which
// throws when there is none.
const std::map<E_HUD_VIEW_TYPE::Type, std::set<E_HUD_NODE::Type>> HUD_SHOW_CONFIG{
    {E_HUD_VIEW_TYPE::MainView,
     {E_HUD_NODE::FuncList, E_HUD_NODE::TaskMain, E_HUD_NODE::TaskCore, E_HUD_NODE::TopRoleInfo,
      E_HUD_NODE::BottomListEntry, E_HUD_NODE::Chat, E_HUD_NODE::SlgTeam, E_HUD_NODE::EventPreview}},
    {E_HUD_VIEW_TYPE::SlgView,
     {E_HUD_NODE::TaskCore, E_HUD_NODE::TopRoleInfo, E_HUD_NODE::BottomListEntry, E_HUD_NODE::Chat,
      E_HUD_NODE::SLG, E_HUD_NODE::SlgTeam, E_HUD_NODE::EventPreview}},
    {E_HUD_VIEW_TYPE::Travel, {E_HUD_NODE::TopRoleInfo}},
};

// A template, so that each system yields a function without arguments, as kGroups needs.
template <E_SYSTEM_TYPE::Type type>
bool isOpen() {
  return Game->gameSystemCom->isOpenBySystemId(GameSystemCom::getFirstId(type));
}

/// There the buttons at the sides would cover the houses, and the clock above two who sit together.
bool isOnLeagueGround() { return Game->uiManager->isOpen("LeagueEnterUi"); }

bool hasRoomForFunctions() { return isOpen<E_SYSTEM_TYPE::ACTIVITY>() && !isOnLeagueGround(); }

/// The panel of a group, and when there is something to show in it.
struct Group {
  E_HUD_NODE::Type group;
  const char* panel;
  bool (*isOpen)();
};
// A panel shows when the type of view lists its group and the condition here holds. FuncList, for
// one, belongs to MainView and yet hides on the league's ground.
constexpr Group kGroups[] = {
    {E_HUD_NODE::TopRoleInfo, "panTop", isOpen<E_SYSTEM_TYPE::ROLE>},
    {E_HUD_NODE::FuncList, "panFunc", hasRoomForFunctions},
    {E_HUD_NODE::TaskCore, "panTaskCore", CoreTaskTracker::hasTask},
    {E_HUD_NODE::TimeActivity, "panTimeActivity",
     [] { return Game->timeActivityDB->getCurShowActivityId().has_value(); }},
    {E_HUD_NODE::Chat, "panChat", isOpen<E_SYSTEM_TYPE::CHAT>},
    {E_HUD_NODE::BottomListEntry, "panBottom", [] { return true; }},
    {E_HUD_NODE::EventPreview, "panEvent", [] { return true; }},
    {E_HUD_NODE::SLG, "panSlg", isOpen<E_SYSTEM_TYPE::SLG_MAP>},
    {E_HUD_NODE::SlgTeam, "panSlgTeam", isOpen<E_SYSTEM_TYPE::SLG_MAP>},
};

}  // namespace

// The parts look up their panels in hud_. Members are set up in the order of their declaration,
// not of this list, so hud_ has to be declared before the parts.
HudView::HudView()
    : UIer("HudView", Game->hudCom),
      hud_(loadFullCsb("ui/hud/HudView.csb")),
      top_(get<Widget>(hud_, "panTop")),
      gains_(hud_, top_),
      entries_(get<Widget>(hud_, "panBottom")),
      events_(get<Widget>(hud_, "panEvent")),
      teams_(get<Widget>(hud_, "panSlgTeam")),
      functions_(get<Widget>(hud_, "panFunc"), get<Widget>(hud_, "item")),
      task_(get<Widget>(hud_, "panTaskCore")),
      chat_(get<Widget>(hud_, "panChat")) {
  // The tip is chosen at the tap, from the number the latest lock left: 2 gives
  // "hudview_lock_tips2".
  const auto tellLock = [this] {
    Game->tipMsg(stringCfgCom.content(engine::formatText("hudview_lock_tips%d", lockTip_)));
  };
  bindClickFunc(get<Widget>(hud_, "panLockScreen"), {this, tellLock});
  listen();
  // onResume alone isn't enough to let go: if the player isn't logged in at that time, the HUD
  // stays held back until a pass finds him logged in.
  const auto pass = [this](double) {
    catchUp();
    handleButtonVisible();
  };
  schedule({this, pass}, 0.5);
  schedule({this, [this](double) { teams_.updateTeamTime(); }}, 1);
  doSthDelay({this, [] { reportRole(); }}, 1);
}

// --- what draws which part anew ---

void HudView::listen() {
  using namespace GlobalEvent;
  // Each row names the events after which a part may be out of date. An event can stand in several
  // rows: ON_SYSTEM_OPEN draws the map's entry, the task and the treasure's button. A part that
  // comes to read other data needs the event of that data in its row, or it may show old values.
  redrawOn({
      {{ON_GET_PLAYER_DATA, ON_NICK_CHANGE, ON_ROLE_DH_UPGRADE, Cmd::update_player_attr},
       [this] { top_.showPlayer(); }},
      {{GAME_PERSON_MODIFY_IMG, Cmd::update_exterior}, [this] { top_.initAvatar(); }},
      {{ROLE_RED_NOTIFY, ON_GET_PLAYER_DATA, ON_ROLE_DH_UPGRADE, Cmd::update_player_attr, Cmd::dh_worship,
        Cmd::update_exterior, Cmd::companion_list, Cmd::recruit_companion},
       [this] { top_.initAvatarRed(); }},
      {{ON_CURRENCY_CHANGE}, [this] { top_.showCurrencies(); }},
      {{BUILDING_RESOURCE_CHANGE, ON_RESOURCES_UPDATE, ON_BUILDING_UPGRADE, ON_SLG_PARAMS_CHANGE},
       [this] { top_.showResources(); }},
      {{ON_CURRENCY_CHANGE, BUILDING_RESOURCE_CHANGE, ON_BUILDING_COLLECT, VIEW_CLOSE_EVENT},
       [this] { gains_.flySoon(); }},
      {{ON_SYSTEM_OPEN}, [this] { entries_.updateSlgEnterBtn(viewType_ == E_HUD_VIEW_TYPE::SlgView); }},
      {{Cmd::friend_list, Cmd::friend_news, Cmd::interact_record},
       [this] { entries_.updatePanFlowerSpine(); }},
      {{on_system_state_update, ON_RCG_SUCCESS, NOTIFY_HUD}, [this] { showFunctions(); }},
      {{ON_SYSTEM_OPEN, NOTIFY_HUD}, [this] { showTask(); }},
      {{VIEW_CLOSE_EVENT, on_guide_visible}, [this] { task_.updateCoreTaskNotify(); }},
      {{ON_CHAT_REFRESH, Cmd::chat_list, Cmd::chat_missed}, [this] { chat_.initChat(); }},
      {{ON_SYSTEM_OPEN, ON_TOOL_ADD, ON_TOOL_UPDATE, VIEW_OPEN_EVENT, VIEW_CLOSE_EVENT,
        CHANGE_TREASURE_GUIDE_VISIBLE, SLG_MAP_LOAD_COMPLETE, Cmd::treasure_hunt},
       [this] { events_.updateTreasureMapBtn(); }},
      {{SLG_OPEN_NEW_TEAM, SLG_BE_ACK_BEGIN, SLG_BE_ACK_END, SLG_BE_ACK_STATE_CHANGE, SLG_TEAM_DEPLOY_RED_DOT,
        Cmd::my_map, Cmd::teams, Cmd::attacks, Cmd::lineup},
       [this] { showTeams(); }},
  });

  const auto on = [this](const char* event, std::function<void(const Value&)> act) {
    engine::events().listen(event, {this, std::move(act)}, *this);
  };
  on(ON_TOOL_ADD, [this](const Value& gain) { flyItemsIn(gain); });
  on(ON_ROLE_ATTR_ADD, [this](const Value& gain) { onExpGained(gain); });
  on(ON_ROLE_DH_UPGRADE, [this](const Value&) { onRankUp(); });
  on(ON_ROLE_VIP_UPGRADE, [](const Value&) { Game->rcgCom->openLvUpView(); });
  on(SLG_CAVE_SHOW_CHANGE, [](const Value&) { Game->slgCom->openCaveConqueryShowUi(); });
  on(ON_HUDVIEW_LOCK_CHANGE, [this](const Value& lock) { lockScreen(lock); });
}

/// The entries at the left edge stand below the rows, where these show. At the right is room beside them.
void HudView::showFunctions() {
  // The rows are brought up to date before they are measured. With the rows at 600 and an excess
  // of 80 the side entries go to 520; with the rows hidden they go to 600.
  functions_.initLv();
  const Widget& rows = get<Widget>(hud_, "panFunc");
  const float excess = rows.isVisible() ? functions_.getExcess() : 0;
  get<Widget>(hud_, "panBottom/panSides").setPositionY(rows.getPositionY() - excess);
}

void HudView::refresh() {
  UIer::refresh();
  top_.initDhExp();
  handleButtonVisible();
}

/// Also when the scene comes back after a battle.
void HudView::onEnter() {
  UIer::onEnter();
  if (Game->hudCom->getIsFinishSubPkg()) return;
  // The flag is kept in hudCom and not here, so a HUD built anew doesn't fetch again.
  Game->hudCom->setIsFinishSubPkg(true);
  doSthDelay({this, [] { Game->subPkgHandler->getSubPkgFile(); }}, 0);
}

void HudView::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  // The first command brings the place the pearls fly from. The second has none: they start 200
  // below the middle of the screen, or, under a pop-up, the bar is simply set.
  if (command == Value("cp_get_dh_exp_award")) {
    top_.showGetDhExpAnim({static_cast<float>(data["x"].toReal()), static_cast<float>(data["y"].toReal())});
  } else if (command == Value("get_dh_exp_award")) {
    if (Game->uiManager->isHasPopUi()) return top_.initDhExp();
    top_.showGetDhExpAnim(convertToWorld(display().center() - engine::Vec2{0, 200}));
  }
}

// --- while another screen lies above ---

void HudView::onPause() {
  // Keeps the pass from letting go while the other screen is still above.
  isCovered_ = true;
  holdBack(true);
}

void HudView::onResume() {
  isCovered_ = false;
  catchUp();
}

void HudView::catchUp() {
  if (!isCovered_ && Game->loginCom->isLogined()) holdBack(false);
}

void HudView::holdBack(bool held) {
  if (isHeldBack_ == held) return;
  // Has to change before showTask, which would otherwise see the HUD as still held back and only
  // mark the task as due again.
  isHeldBack_ = held;
  holdNotices(hud_, held);
  if (!held && isTaskDue_) showTask();
}

void HudView::showTask() {
  // While held back it only remembers that a drawing is due. However many events come in that
  // time, the release draws the task once.
  isTaskDue_ = isHeldBack_;
  if (!isHeldBack_) task_.updateTaskCore();
}

// --- what shows ---

bool HudView::checkVisible(E_HUD_NODE::Type group) const {
  return HUD_SHOW_CONFIG.at(viewType_).contains(group);
}

void HudView::showTeams() { teams_.updateTeamInfo(viewType_ != E_HUD_VIEW_TYPE::SlgView); }

/// They are there as long as the map.
void HudView::showMapControls() {
  Widget& place = get<Widget>(hud_, "panSlg");
  const bool isWanted = checkVisible(E_HUD_NODE::SLG);
  // Equal means work to do: wanted and still empty, or unwanted and still filled. In the other two
  // cases the panel is left alone, so controls already there aren't built again.
  if (isWanted != place.getChildren().empty()) return;
  place.removeAllChildren();
  if (isWanted) Game->slgMapCom->openHudSlgView(place);
}

void HudView::rebuildMapControls() {
  // Emptied first, so that showMapControls finds nothing there and builds again, provided the view
  // wants the controls.
  get<Widget>(hud_, "panSlg").removeAllChildren();
  showMapControls();
}

void HudView::changeShowType(E_HUD_VIEW_TYPE::Type type) {
  // Set first, since the calls below go by it.
  viewType_ = type;
  showMapControls();
  showTeams();
  handleButtonVisible();
  entries_.updateSlgEnterBtn(type == E_HUD_VIEW_TYPE::SlgView);
}

void HudView::pushdShowType(E_HUD_VIEW_TYPE::Type type) {
  // A second push overwrites the first: going from MainView to SlgView to Travel leaves SlgView to
  // go back to.
  preViewType_ = viewType_;
  changeShowType(type);
}

/// Twice a second: what opens a feature tells nobody as a rule. Where nothing changes, nothing is drawn anew.
void HudView::handleButtonVisible() {
  if (!isVisible()) return;
  const Widget& taskPanel = get<Widget>(hud_, "panTaskCore");
  // Read before the loop changes it: only a task panel that has just come into sight is drawn
  // here.
  const bool hadTask = taskPanel.isVisible();
  for (const auto& [group, panel, isOpen] : kGroups) {
    get<Widget>(hud_, panel).setVisible(checkVisible(group) && isOpen());
  }
  if (taskPanel.isVisible() && !hadTask) task_.updateTaskCore();
  showTimeActivity();
  top_.showOpen();
  entries_.showOpen(!isOnLeagueGround());
  entries_.refreshPassDupNum();
  // After the loop, because the place of the side entries depends on whether the rows show.
  showFunctions();
  events_.refresContestBtn();
}

/// No type of view shows it at present.
void HudView::showTimeActivity() {
  const TimeActivityDB& db = *Game->timeActivityDB;
  if (!get<Widget>(hud_, "panTimeActivity").isVisible()) return;
  write(hud_, {{"panTimeActivity/txt", db.getActTrackerContent(db.getCurShowActivityId().value_or(0))}});
}

void HudView::hide(const std::string& part) {
  if (part == "top") get<Widget>(hud_, "panTop").setVisible(false);
  if (part == "bottom") get<Widget>(hud_, "panBottom").setVisible(false);
}

void HudView::lockScreen(const Value& lock) {
  lockTip_ = lock["nLockTips"].toInt<int>();
  get<Widget>(hud_, "panLockScreen").setVisible(lock["bLock"].toBool());
}

// --- the player's rank ---

/// For the publisher.
void HudView::reportRole() {
  // The flag is read and cleared in one step, so a HUD built again doesn't repeat the report. When
  // both are set, the creation goes out first.
  if (std::exchange(sdk_util::ExtDataStateCreateRole, false)) {
    sdk_util::extDataSend(SDK_ExtDataType::CreateRole);
  }
  if (std::exchange(sdk_util::ExtDataStateLoginRole, false)) {
    sdk_util::extDataSend(SDK_ExtDataType::LoginRole);
  }
}

void HudView::onRankUp() {
  Game->playerCom->reqToGetWorshipList();
  // The same event redraws the name and the avatar's badge through listen; the bar isn't in that
  // list and is set here.
  top_.initDhExp();
  sdk_util::extDataSend(SDK_ExtDataType::UpgradeRole);
}

/// Some gains fill the bar when their pearls arrive.
void HudView::onExpGained(const Value& gain) {
  // With these sources the bar would jump ahead of the pearls, so it is left to showGetDhExpAnim.
  static const std::set<int> kFlying{E_SOURCE::LEAGUE_CP_EVENT, E_SOURCE::LEAGUE_CP_BOX, E_SOURCE::DUP_HAND};
  if (gain["sub_type"].toInt() != E_BASE_ATTR::DH_EXP) return;
  if (!kFlying.contains(gain["source"].toInt<int>())) top_.initDhExp();
}

// --- gains ---

/// Unless the gain is shown in another way. What came by mail waits until the player sees his bag again.
void HudView::flyItemsIn(const Value& gain) {
  const int source = gain["source"].toInt<int>();
  if (AttrCom::isInSheildTipsList(source)) return;
  std::vector<Triple> items;
  for (const Value& item : gain["list"].items()) {
    items.push_back({E_ROLE_ATTR_TYPE::TOOL, item["tool_tid"].toInt<int>(), item["tool_num"].toReal()});
  }
  // The items are copied into the callback, because after mail it runs later, when the event's
  // data may be gone.
  const engine::Callback fly{this, [items] { Game->pfmMgr->showFlyTools(items); }};
  if (source == E_SOURCE::EXTRACT_MAIL) {
    Game->uiManager->pushCloseCmd(fly, "MailBox");
  } else {
    fly();
  }
}

Widget* HudView::getWidget(const Triple& gain) const {
  // Items of the bag point to its button, the one HudEntries binds to TOOL. All else goes by the
  // top bar's table; null means that it has no place there, or the place no icon.
  if (gain.type == E_ROLE_ATTR_TYPE::TOOL) return engine::find<Widget>(hud_, "panBottom/pan6/btn6");
  Widget* const place = top_.getPlace(gain);
  return place ? engine::find<Widget>(*place, "imgIcon") : nullptr;
}
