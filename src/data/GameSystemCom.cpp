/*
 * Keeps track of which systems are open, answers questions about them and leads to their screens.
 * There are two kinds of answer: a check of the conditions against the present state, and the set
 * `open_` of what has been found open so far. The server's list and three game events feed that
 * set through `setSystemOpen`, which also announces new entries once announcing is switched on.
 * Ways to a screen look up the system's row first and then let the kind of its type enter.
 */
#include "data/GameSystemCom.h"

#include <algorithm>

#include "BuildSettings.h"
#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/FuncListConfig.h"
#include "config/GameSystemConfig.h"
#include "config/MonsterConfig.h"
#include "data/GameCom.h"
#include "data/LogicCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "data/TripleKind.h"
#include "data/tables/Derived.h"
#include "engine/Engine.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/UIManager.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/tool/ToolCom.h"

using engine::Value;

static const GameModule gameSystemComModule("data.GameSystemCom", &GameClass::gameSystemCom);

namespace {

// Returns a reference, so a type without a system needs the static empty list to refer to.
const std::vector<Triple>& conditionsOf(int type) {
  static const std::vector<Triple> none;
  const int id = GameSystemCom::getFirstId(type);
  return id == 0 ? none : GameSystemConfig.condition(id);
}

}  // namespace

GameSystemCom::GameSystemCom() {
  // The server's list and the local events both end in `setSystemOpen`, so a system is announced
  // once, whichever finds it first.
  pushes({{Cmd::func_list, {[this](const Reply& reply) { readServerList(reply.data["func_list"]); }}}});
  for (const char* event : {GlobalEvent::on_dungeon_data_update, GlobalEvent::on_guide_update,
                            GlobalEvent::on_story_data_update}) {
    engine::events().listen(event, {this, [this](const Value& trigger) { onSystemStateUpdate(trigger); }});
  }
}

// With `announces_` off again, the systems found during the next login are recorded silently until
// `sytemUpdateEnable`.
void GameSystemCom::clear() {
  open_.clear();
  openByServer_.clear();
  announces_ = false;
}

int GameSystemCom::getFirstId(int type) {
  static const Index<std::int64_t, std::int64_t> firstIds(
      [] { return lowestBy(GameSystemConfig, &GameSystemConfigRow::type, &GameSystemConfigRow::id); });
  return static_cast<int>(firstIds[type]);
}

// --- whether a system is open now ---

bool GameSystemCom::checkSystemOpen(int type) const { return Game->checkConditionList(conditionsOf(type)); }

bool GameSystemCom::checkSystemOpenAndTips(int type, const engine::Callback& callback) const {
  return checkConditionListAndTips(conditionsOf(type), callback);
}

// An id without a row counts as closed, and the callback runs only when the system is open.
bool GameSystemCom::checkSystemOpenBySysId(int id, bool withTip, const engine::Callback& callback) const {
  const auto* row = GameSystemConfig.find(id);
  if (!row) return false;
  if (row->from_server > 0) {
    // For these rows the server's word alone counts: the row's conditions aren't looked at, and no
    // tip is shown even when one was asked for.
    if (!openByServer_.contains(id)) return false;
  } else if (const auto unmet = Game->findUnmet(row->condition)) {
    if (withTip) Game->tipMsg(getConditionStr(*unmet));
    return false;
  }
  callback();
  return true;
}

bool GameSystemCom::checkDupOpen(int stage) const {
  // A copy, because the amounts are overwritten below and the table's own row must stay as it is.
  // Type and id of each condition are kept: one that asks for stage 5 is tested as if it asked for
  // `stage`.
  std::vector<Triple> conditions = GameSystemConfig.condition(E_SYSTEM_ID::DUNGEON);
  for (Triple& condition : conditions) condition.amount = stage;
  return Game->checkConditionList(conditions);
}

bool GameSystemCom::checkConditionListAndTips(const std::vector<Triple>& list,
                                              const engine::Callback& callback, bool withTips) const {
  // Doesn't stop at the first failure, so two unmet conditions show two tips.
  // `checkSystemOpenBySysId` shows only the first.
  bool isMet = true;
  for (const Triple& condition : list) {
    if (Game->checkEnough(condition)) continue;
    isMet = false;
    if (withTips) Game->tipMsg(getConditionStr(condition));
  }
  if (isMet) callback();
  return isMet;
}

// --- whether it has been found open ---

bool GameSystemCom::isOpenBySystemId(int id) const {
  if (DebugCfg.OPEN_ALL_SYS) return true;
  // Top-up needs more than being in the set: it closes whenever `rcgEnabled` says no, though its
  // id stays recorded.
  return open_.contains(id) && (id != E_SYSTEM_ID::RECHARGE || Game->rcgCom->rcgEnabled());
}

namespace {

constexpr int kFirstSpecialOffer = 502;
constexpr int kLastSpecialOffer = 508;

/// The first button offers the first top-up, the others the gifts of VIP levels after it.
bool showsFirstCharge(int entryId, bool isOpen) {
  const bool isFirst = Game->rcgCom->isOpenFrcg();
  // This button doesn't depend on `isOpen`, unlike those below. While it shows, button 5 is held
  // back even at gift level 5. At gift level 8, button 6 shows and buttons 5 and 7 don't.
  if (entryId == 4) return isFirst;
  const auto giftLevel = Game->rcgCom->getGiftVipLv();
  if (!isOpen || !giftLevel) return false;
  switch (entryId) {
    case 5:
      return giftLevel == 5 && !isFirst;
    case 6:
      return giftLevel == 8;
    case 7:
      return giftLevel == 12;
    default:
      return true;
  }
}

}  // namespace

bool GameSystemCom::isOpenByFuncId(int entryId) const {
  constexpr int kSpecialOffersEntry = 10;
  // This button goes by the list of level gifts and not by a system id.
  if (entryId == kSpecialOffersEntry) return !Game->actCom->getLvGiftLst().empty();
  return isOpenBySystemId(static_cast<int>(FuncListConfig.gamesystem_id(entryId)));
}

bool GameSystemCom::isShowEntry(int id, int entryId) const {
  const bool isOpen = isOpenBySystemId(id);
  // The ids 502 to 508, both ends included, also need a running offer for the button's content.
  if (id >= kFirstSpecialOffer && id <= kLastSpecialOffer) {
    return isOpen && Game->actCom->hasTehui(static_cast<int>(FuncListConfig.content_id(entryId)));
  }
  if (id == E_SYSTEM_ID::FIRST_CHARGE) return showsFirstCharge(entryId, isOpen);
  const auto& isOn = systemKind(getGameSystemData(id).m_type).isOn;
  const bool isForAll = id == E_SYSTEM_ID::LOTTERY;
  // The lottery shows without having been found open, but its `isOn` can still hide it. A kind
  // that has no `isOn` depends on the open state alone.
  return (isOpen || isForAll) && (!isOn || isOn());
}

// --- conditions in words ---

std::string GameSystemCom::getConditionStr(const Triple& condition, bool isShort) const {
  const TripleKind& kind = tripleKind(condition.type);
  // A kind without a wording gives the empty text, so a tip built from it has no words.
  return kind.condition ? kind.condition(condition, isShort) : "";
}

std::string GameSystemCom::getSystemOpenConditionStr(int id, bool isShort) const {
  std::string text;
  // Takes in every condition, met or not, and joins them without a separator.
  for (const Triple& condition : GameSystemConfig.condition(id)) text += getConditionStr(condition, isShort);
  return text;
}

std::string GameSystemCom::getDissatisfyStr(const std::vector<Triple>& list) const {
  const auto unmet = Game->findUnmet(list);
  return unmet ? getConditionStr(*unmet) : "";
}

std::string GameSystemCom::getDissatisfyStrById(int id) const {
  return getDissatisfyStr(GameSystemConfig.condition(id));
}

engine::Color GameSystemCom::getConditionColor(const std::vector<Triple>& list) const {
  constexpr engine::Color kUnmet{255, 18, 0};
  return Game->checkConditionList(list) ? WHITE : kUnmet;
}

// --- ways to the systems' screens ---

GameSystemData GameSystemCom::getGameSystemData(int id, int stage) const {
  GameSystemData data{.id = id, .name = GameSystemConfig.name(id)};
  const auto* row = GameSystemConfig.find(id);
  // An unknown id comes back with type 0, page 0 and no conditions; `jump` then goes by the kind
  // of type 0.
  if (!row) return data;
  data.m_type = static_cast<int>(row->type);
  data.page = static_cast<int>(row->page);
  data.desc = row->desc;
  data.icon = row->icon;
  data.condition = row->condition;
  // The stage replaces name, icon and the whole condition list, while page and description stay
  // those of the row. Stage 0 leaves the record as the row has it.
  if (data.m_type == E_SYSTEM_TYPE::DUP_HARD && stage != 0) {
    data.name = stringCfgCom.contentfmt("hard_dungeon_stage", DungeonConfig.name(stage));
    data.icon = MonsterConfig.icon(DungeonConfig.monster_id(stage));
    data.condition = {{E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS,
                       static_cast<double>(DungeonConfig.dup_limit(stage))}};
  }
  return data;
}

void GameSystemCom::jump(const Jump& target) {
  const GameSystemData system = getGameSystemData(target.system);
  systemKind(system.m_type).enter(system.page, target.argument);
}

// Missing places read as 0: {12} enters system 12 with argument 0, and {12, 3} with argument 3. An
// empty link does nothing, and one of four or more numbers uses its first two.
void GameSystemCom::Goto(const std::vector<std::int64_t>& link) {
  const auto number = [&](std::size_t place) {
    return place < link.size() ? static_cast<int>(link[place]) : 0;
  };
  if (link.size() == 3) {
    Game->toolCom->openGainWayUI({number(0), number(1), static_cast<double>(link[2])});
  } else if (!link.empty()) {
    jump({number(0), number(1)});
  }
}

// The page goes in as the argument too, so screens that go by the argument open on the row's page.
void GameSystemCom::gotoById(int id) { jump({id, getGameSystemData(id).page}); }

void GameSystemCom::openHomeViewWithcloseSlgMapIfExist(const engine::Callback& callback) {
  constexpr double kClouds = 0.5;
  // The callback is captured by value, so it outlives this call. It waits half a second if the map
  // was open and runs at once if it wasn't.
  Game->slgMapCom->closeSlgMap({this, [callback](bool wasOpen) {
                                  if (wasOpen) {
                                    engine::scheduler().after(kClouds, callback);
                                  } else {
                                    callback();
                                  }
                                }});
}

// --- systems that open while the player plays ---

void GameSystemCom::readServerList(const Value& ids) {
  for (const Value& id : ids.items()) {
    const int system = id.toInt<int>();
    // The id enters `openByServer_` before the announcement, so a listener that checks the system
    // already finds it open. Ids that a later list leaves out aren't removed.
    if (openByServer_.insert(system).second) setSystemOpen(system);
  }
}

void GameSystemCom::onSystemStateUpdate(const Value& trigger) {
  // Whoever hears of an open system may change things and so start this anew.
  for (const std::int64_t id : GameSystemConfig.getIds()) {
    const int system = static_cast<int>(id);
    // `open_` is looked up afresh for each id, so what a nested run has already found isn't
    // handled twice. The set only grows here: a system whose conditions fail later stays in it
    // until `clear`.
    if (!open_.contains(system) && checkSystemOpenBySysId(system)) setSystemOpen(system);
  }
  // Sent after each pass, even when nothing has opened, and with the trigger that started it.
  Game->dispatchCustomEvent(GlobalEvent::on_system_state_update, trigger);
}

void GameSystemCom::setSystemOpen(int id) {
  // The id is recorded before the event goes out, which stops a nested call from announcing it
  // again. What is found while `announces_` is off is recorded as well, so switching it on later
  // doesn't announce it after the fact.
  if (!open_.insert(id).second || !announces_) return;
  Game->dispatchCustomEvent(GlobalEvent::ON_SYSTEM_OPEN, id);
  const auto* row = GameSystemConfig.find(id);
  if (row && row->need_tips == 1) showOpenTips(id);
}

/// Once the player is back on the main screen; what comes due in a battle is left out.
void GameSystemCom::showOpenTips(int id) {
  // The first function is the condition to wait for, the second the action. The scene is looked at
  // when the action runs, not when the system opens.
  Game->logicCom->addCmd({this, [] { return Game->uiManager->isShow("HudView"); }},
                         {this, [id] {
                            if (Game->getScenceIdx() != SCENCE_ID::BATTLE) Game->tinyCom->openFuncOpen(id);
                          }});
}
