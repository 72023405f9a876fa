/*
 * Carries requests and news about companions between the server and the screens. The constructor
 * lists for each command the steps that its reply or push goes through, such as applying the data
 * to attendantDB, telling the player and calling back whoever asked. Requests that need more wrap
 * the caller's callback in their own. The functions that open screens first check that the system
 * is open or fetch the data, and then add the screen.
 */
#include "ui/attendant/AttendantCom.h"

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/SystemParamConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "lib/SubPkgHandler.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/attendant/Pellets.h"
#include "ui/wards/WardsCom.h"

using engine::Value;

static const GameModule attendantComModule("ui.attendant.AttendantCom", &GameClass::attendantCom);
// The events after which countWaiting() may answer differently; without its event here, a change
// wouldn't cause a new count. The list stands before attendantComSystems, which uses it, because
// statics of one file are initialised from top to bottom.
static const std::vector<Value> changesOfRed{Cmd::companion_list,
                                             Cmd::activate_pellet,
                                             Cmd::recruit_companion,
                                             Cmd::tavern,
                                             Cmd::new_talismans,
                                             Cmd::update_player_attr,
                                             Cmd::dh_worship,
                                             "clear_recommend",
                                             "on_close_attendantUI",
                                             GlobalEvent::EQUIP_UPDATE,
                                             GlobalEvent::ON_TOOL_UPDATE,
                                             GlobalEvent::ON_CURRENCY_CHANGE};
// A yes or no as a number: however many things wait, the count is 1.
static std::int64_t countWaiting() { return checkRedNotify() ? 1 : 0; }
static const SystemEntry attendantComSystems[] = {
    {E_SYSTEM_TYPE::ATTENDANT,
     {.open = [](int page) { Game->attendantCom->openAttendantUI(page); },
      .closesOthers = true,
      .waiting = countWaiting,
      .waitingChangesOn = changesOfRed}},
    {E_SYSTEM_TYPE::ATTENDANT_DETAIL,
     {.open = [](int page) { Game->attendantCom->openAttendantDetailOnMain(page); },
      .closesOthers = true,
      .waiting = countWaiting,
      .waitingChangesOn = changesOfRed}},
};

namespace {

/// The callback of the roster waits until its screens have shown it, and while a battle is on top of them.
void callSoon(const engine::Handler<void(const Value&)>& done, const Value& data) {
  constexpr double kShortly = 0.05;
  const auto scene = engine::director().getRunningScene();
  // Callback and data are taken by value because they are used after this function has returned.
  // Without a running scene done isn't called.
  if (scene && done) scene->doSthDelay({scene.get(), [done, data] { done(data); }}, kShortly);
}

/// The server doesn't repeat whose pellet it is.
void applyPellet(int command, const Value& sent, Value reply) {
  // Whose pellet it is comes from the request: sent with id 2101 and hole 3, the reply reaches
  // attendantDB with attendant_id 2101 and pellet_id 3.
  reply.set("attendant_id", sent["id"]);
  reply.set("pellet_id", sent["hole"]);
  Game->attendantDB->onProtocol(command, reply);
}

/// What the safe way has cost, if it was needed.
void tellSafeWash(int tid, int hole, const Value& reply) {
  // The reply says 1 when the safe way was taken; with other values the player is told nothing.
  if (reply["safe_tri"].toInt() != 1) return;
  const auto type = static_cast<int>(BaseAttendantConfig.inner_pellet_type(tid));
  const std::vector<Triple> cost = getPelletHoleData(type, hole).cost_safe;
  if (!cost.empty()) Game->tipMsg(stringCfgCom.contentfmt("attendant_tips_14", cost.front().amount));
}

void tellSpirit(const Value& reply) {
  // The tip names points, not items: 3 used at 20 points each would be told as 60.
  const std::int64_t points = reply["use_num"].toInt() * SystemParamConfig.value(122).toInt();
  Game->tipMsg(stringCfgCom.contentfmt("att_sprite_tips2", points));
}

}  // namespace

AttendantCom::AttendantCom() {
  const Step apply = applyTo(&GameClass::attendantDB);
  const auto applyHole = [](const Reply& reply) { applyPellet(reply.command, reply.sent, reply.data); };
  // Where data is applied, that step stands before callback(), so that whoever asked finds the new
  // state in attendantDB. Cmd::companion_list is in both tables: the push entry applies the
  // roster, and the entry here calls back a little later. Rebirth hands its callback on to a new
  // request for the roster, so the caller hears of it with fresh data.
  commands({
      {Cmd::companion_list, {always([](const Reply& reply) { callSoon(reply.done, reply.data); })}},
      {Cmd::other_companions, {unlessRefused(callback())}},
      {Cmd::companion_skin, {always([this](const Reply& reply) { refreshAfterSkin(reply); }), callback()}},
      {Cmd::companion_skins, {apply, callback()}},
      {Cmd::companion_star, {unlessRefused(callback())}},
      {Cmd::activate_pellet, {applyHole, callback()}},
      {Cmd::wash_pellet,
       {applyHole,
        [](const Reply& reply) {
          // Companion and hole are read from the request, and the reply is asked just for the
          // flag.
          tellSafeWash(reply.sent["id"].toInt<int>(), reply.sent["hole"].toInt<int>(), reply.data);
        },
        callback()}},
      {Cmd::companion_reborn,
       {[this](const Reply& reply) { reqAttendantsList(reply.sent["id"].toInt<int>(), reply.done); }}},
      {Cmd::companion_aptitude, {toast("attendant_apti_up"), unlessRefused(callback())}},
      {Cmd::exchange_aptitude, {unlessRefused(callback())}},
      {Cmd::companion_spirit,
       {[](const Reply& reply) { tellSpirit(reply.data); }, unlessRefused(callback())}},
  });
  // The answers to requests are news as well.
  pushes({
      {Cmd::companion_list, {apply}},
      {Cmd::new_skins, {apply}},
      {Cmd::companion_spirit, {apply}},
      {Cmd::companion_exp, {apply}},
      {Cmd::recruit_companion,
       {[](const Reply& push) { Game->wardsCom->onGained(push.command, push.data); }}},
  });
}

// --- requests ---

void AttendantCom::attendantReqToUpgrade(int tid, Done done) {
  // Read once before the request, so that the reply is treated as the kind that was sent, even if
  // the player switches in the meantime. A batch is sent as 0 and a single level as 1.
  const bool isBatch = Game->attendantDB->getBatchUpgrade();
  const auto onReply = [done = std::move(done), isBatch](const Value& reply) {
    // The caller comes before the clearing, so it can still ask attendantDB whether this was a
    // batch.
    done(reply);
    if (isBatch) Game->attendantDB->clearBatchUpgrade();
  };
  request(Cmd::companion_upgrade, {tid, isBatch ? 0 : 1}, {this, onReply});
}

void AttendantCom::attendantReqToBreach(int tid, int breachBefore, Done done) {
  // Fetched before the request goes out, because the success screen gets it together with the
  // earlier breach count.
  const AttendantPtr before = Game->attendantDB->getAttendantDataByTid(tid);
  const auto onReply = [this, done = std::move(done), tid, breachBefore, before](const Value& reply) {
    // A refusal skips the success screen, but the caller is told in either case.
    if (!isRefused(reply)) openBreachSucceedUI(tid, breachBefore, before);
    done(reply);
  };
  request(Cmd::companion_breach, {tid}, {this, onReply});
}

void AttendantCom::refreshAfterSkin(const Reply& reply) {
  // The screens are notified with the skin's command after the roster has been asked for again;
  // told at once, they would draw from the old records.
  const auto tellScreens = [command = reply.command] { Game->notify(command); };
  reqAttendantsList(reply.sent["id"].toInt<int>(), engine::Callback{this, tellScreens});
}

// --- for screens that show companions ---

void AttendantCom::checkAttendantSpine(int tid, engine::Callback show) {
  const std::string path = BaseAttendantConfig.spine_ani(tid);
  // With the files in place show runs before this function returns, otherwise it is handed to the
  // download. Callers have to cope with both.
  if (SubPkgHandler::checkSpineFilesExist(path)) return show();
  Game->subPkgHandler->checkSubPkgSpine(path, std::move(show));
}

void AttendantCom::dealWithRarity(engine::Node& cell, int rarity) {
  // A cell without this mark is left as it is, so cells of different layouts can be passed.
  if (auto* mark = engine::find<engine::ImageView>(cell, "panMark/imgMark")) {
    mark->loadTexture(getAttendantRarityIcon(rarity));
  }
}

// --- screens ---

void AttendantCom::openAttendantUI(int page) {
  if (Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::ATTENDANT)) addRoster(page);
}

void AttendantCom::openAttendantDetailOnMain(int page) {
  const std::vector<AttendantPtr>& roster = Game->attendantDB->getAttendantsList();
  // The empty roster is handled before the check below, because openAttendantUI() makes the same
  // check itself and a second one could tell the player twice.
  if (roster.empty()) return openAttendantUI();
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::ATTENDANT)) return;
  addDetail({.tid = roster.front()->id, .page = page});
}

void AttendantCom::openAttendantDetailUI(int tid, engine::Callback onOpened, bool isOther, int page) {
  // The lambda takes over everything the screen needs, since it runs after the skin list has been
  // requested. onOpened comes after addDetail(), so the caller can count on the screen having been
  // added.
  const auto open = [this, onOpened = std::move(onOpened),
                     shown = Shown{.tid = tid, .isOther = isOther, .page = page}] {
    addDetail(shown);
    onOpened();
  };
  reqToGetSkinList(opening(open));
}

void AttendantCom::openAttendantOtherDetailUI(std::int64_t player, engine::Callback onOpened) {
  const auto open = [this, onOpened = std::move(onOpened)](const Value& reply) {
    // What the player viewed before wore must go first, or places that are empty now would keep
    // the old pieces. The map is keyed by place; if one comes twice, the later piece stays.
    _other_tmp_equip_list.clear();
    for (const Value& worn : reply["equips"].items()) {
      _other_tmp_equip_list[worn["pos"].toInt<int>()] = worn["equips"];
    }
    std::vector<AttendantPtr> companions;
    // The other player's companions go into a list of their own, which travels with the screen,
    // and not into attendantDB among the player's own.
    for (const Value& item : reply["att"].items()) companions.push_back(parseAttendantData(item));
    // Without companions no screen is added, as there is no first one to show, yet onOpened is
    // still called.
    if (!companions.empty()) {
      addDetail({.tid = companions.front()->id, .companions = companions, .isOther = true});
    }
    onOpened();
  };
  reqToGetOtherAttendantList(player, opening(open));
}
