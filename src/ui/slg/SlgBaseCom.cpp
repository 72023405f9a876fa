/*
 * Holds what the client knows of the player's place in the world: castle, teams, attacks, bonuses,
 * areas and caves. The constructor ties each server message to what it changes, and the handlers
 * first store the news and then tell the rest of the game through events. Requests don't change
 * the castle's place or state themselves; those follow from the messages that come back. A few
 * flags carry a request over to such a later message, such as the first placing of the castle or a
 * refused rebuilding. A tick four times a second moves teams and attacks on between messages.
 */
#include "ui/slg/SlgBaseCom.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/LogicCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "engine/Engine.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/HelpReach.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/UIManager.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/slgTeam/MarchActions.h"
#include "ui/task/TaskDB.h"

using engine::Value;

// Makes the object reachable as Game->slgCom, which the entries below rely on when they are
// opened.
static const GameModule slgBaseComModule("ui.slg.SlgBaseCom", &GameClass::slgCom);
// The main entry passes on the page it is given; the city entries ignore it and open their own.
static const SystemEntry slgBaseComSystems[] = {
    {E_SYSTEM_TYPE::SLG_CAVE_MAIN, {.open = [](int page) { Game->slgCom->openContestMainUi(page); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_1, {.open = [](int) { Game->slgCom->openContestMainUi(1); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_2, {.open = [](int) { Game->slgCom->openContestMainUi(2); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_3, {.open = [](int) { Game->slgCom->openContestMainUi(3); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_4, {.open = [](int) { Game->slgCom->openContestMainUi(4); }}},
};

namespace {

/// As an event brings them: what is kept by ids goes by their texts.
Value describe(const SlgParams& params) {
  // Turns a map with number keys into a record, whose keys are texts: 3 with 1.2 becomes "3" with
  // 1.2.
  const auto byId = [](const auto& amounts) {
    Value record = Value::record({});
    for (const auto& [id, amount] : amounts) record.set(std::to_string(id), amount);
    return record;
  };
  // The speeds are kept under pairs of type and id, while the event nests them. An entry (2, 5)
  // with 1.25 is gathered as speeds[2][5] and leaves as "2" holding "5" with 1.25.
  std::map<int, std::map<int, double>> speeds;  // by the types of triples
  for (const auto& [kind, speed] : params.collect_speed) speeds[kind.first][kind.second] = speed;
  Value collecting = Value::record({});
  for (const auto& [type, ofType] : speeds) collecting.set(std::to_string(type), byId(ofType));
  return Value::record({{"build_free", params.build_free},
                        {"tech_free", params.tech_free},
                        {"build_queue", params.build_queue},
                        {"tech_queue", params.tech_queue},
                        {"build_speed", params.build_speed},
                        {"tech_speed", params.tech_speed},
                        {"expedition_speed", params.expedition_speed},
                        {"loading", params.loading},
                        {"collect_speed", collecting},
                        {"res_per_hour", byId(params.res_per_hour)},
                        {"res_max", byId(params.res_max)},
                        {"soldier_lv", params.soldier_lv},
                        {"soldier_max", params.soldier_max},
                        {"equip_limit", params.equip_limit},
                        {"exp_min", params.exp_min},
                        {"att_renew", params.att_renew}});
}

}  // namespace

SlgBaseCom::SlgBaseCom() {
  // Where an entry both reads and tells, the reader stands before callback() or notify(), so that
  // whoever is told finds the new state. Keep that order when adding to one.
  commands({
      {Cmd::share_bookmark, {toast("share_tips_2")}},
      {Cmd::spy_report, {callback(), always([this] { isSpyReportComing_ = false; })}},
      {Cmd::bookmarks, {[this](const Reply& reply) { readBookmarks(reply.data["list"]); }, callback()}},
      {Cmd::change_bookmark, {toast("slg_add_favorite")}},
      {Cmd::treasure_hunt, {[this](const Reply& reply) { goOnHunting(reply); }, callback()}},
      {Cmd::treasure_find, {callback()}},
      {Cmd::spent_spirit, {callback(), notify()}},
      {Cmd::open_map_box,
       {[this](const Reply& reply) { readBoxesOpened(reply.data); }, unlessRefused(callback())}},
      {Cmd::praise_conqueror, {[this](const Reply& reply) { readPraise(reply.data); }}},
      {Cmd::buy_supply, {toast("common_buy_succ")}},
      {Cmd::cave_info,
       {callback(),
        [](const Reply& reply) {
          // The notice takes along the id that was asked for, so listeners can tell which cave the
          // answer is about.
          Game->notify(reply.command, Value(reply.data).set("id", reply.sent["id"]));
        }}},
  });
  // Messages with an empty list need nothing done here on their own. Their effects arrive in
  // others, such as those for teams or the castle's place.
  pushes({
      {Cmd::slg_params, {[this](const Reply& reply) { readParams(reply.data); }}},
      {Cmd::my_map, {[this](const Reply& reply) { readMap(reply.data); }}},
      {Cmd::march, {}},
      {Cmd::hurry_march, {}},
      {Cmd::recall_march, {}},
      {Cmd::help_castle, {}},
      {Cmd::dismiss_helper, {}},
      {Cmd::move_castle, {}},
      {Cmd::teams, {[this](const Reply& push) { onTeams(push.data); }, notify()}},
      {Cmd::castle_moved, {[this](const Reply& push) { onCastleMoved(push.data); }}},
      {Cmd::team_help, {[this](const Reply& push) { readHelp(push.data); }}},
      {Cmd::attacks, {[this](const Reply& push) { readAttacks(push.data["info"]); }}},
      {Cmd::castle_state, {[this](const Reply& reply) { onCastleState(reply.data); }}},
      {Cmd::area_awards, {[this](const Reply& push) { readAreas(push.data); }, applyTo(&GameClass::taskDB)}},
      {Cmd::killed_monsters, {[this](const Reply& reply) { readKills(reply.data); }}},
      {Cmd::new_world_box, {[this] { reqTreasureBoxInfo(); }}},
      {Cmd::world_box, {[this](const Reply& reply) { readBox(reply.data); }}},
      {Cmd::bookmark_changes, {[this](const Reply& reply) { changeBookmarks(reply.data); }}},
      {Cmd::treasure_hunt, {[this](const Reply& reply) { readHunt(reply.data); }, notify()}},
      {Cmd::treasure_find, {[this](const Reply& reply) { readFind(reply.data); }, notify()}},
      {Cmd::rare_spots, {[this](const Reply& reply) { readSpecialSpots(reply.data); }}},
      {Cmd::cave_contest, {[this](const Reply& reply) {
         // Stored before the event goes out, since listeners such as the map choose their music
         // anew on it.
         readContest(reply.data);
         Game->notify(GlobalEvent::SLG_CAVE_STATE_CHANGE);
       }}},
      {Cmd::contest_caves, {[this](const Reply& reply) { readCaves(reply.data["fairy_land_info"]); }}},
      {Cmd::cave_conquests, {[this](const Reply& reply) {
         readConquests(reply.data["fairy_land_info"]);
         Game->dispatchCustomEvent(GlobalEvent::SLG_CAVE_SHOW_CHANGE, reply.data);
       }}},
      {Cmd::cave_supplies, {notify()}},
      {Cmd::cave_log, {[this](const Reply& push) { showCaveLogNotify(push.data); }}},
      {Cmd::my_caves, {[this](const Reply& reply) { readMyCaves(reply.data); }}},
      {Cmd::cave_levy, {[this](const Reply& reply) { readMyCave(reply.data["fairy_land_player"]); }}},
  });
  engine::events().listen(GlobalEvent::ON_SYSTEM_OPEN,
                          {this, [this](const Value& system) { onSystemOpen(system.toInt<int>()); }});
  // A refused rebuilding is taken up here: asking for the castle's state brings a message to
  // onCastleState, which can offer it again. The flag is taken back at once, so one refusal leads
  // to one such request.
  const auto onHome = [this](const Value&) {
    reqBeAckInfo();
    if (std::exchange(isRebuildRefused_, false)) reqWorldPosState();
  };
  engine::events().listen(GlobalEvent::ON_ENTER_HOME_VIEW, {this, onHome});
  // The bonuses are asked for again, as a new VIP level may change them.
  engine::events().listen(GlobalEvent::ON_ROLE_VIP_UPGRADE, {this, [this](const Value&) { reqParams(); }});
  scheduleUpdate(0.25);
}

// Puts everything back to the start without telling anyone. With the state at NotInit,
// reqInitWorlCastle can place a castle again, and the flags of requests under way are dropped so
// that they can't act on a later message.
void SlgBaseCom::clear() {
  clearTeams();
  clearAttacks();
  clearContest();
  clearTreasures();
  clearBookmarks();
  clearKills();
  treasureTold_.stop();
  params_ = {};
  pos_ = 0;
  castleState_ = SLG_MY_CASTLE_STATE::NotInit;
  isPlacing_ = false;
  isRebuildRefused_ = false;
  isSpyReportComing_ = false;
  spiedFrom_.reset();
  area_ = 0;
  highestArea_ = 0;
}

// Teams come first, because updateAttacks looks at their state to see whether an attack has lost
// its target.
void SlgBaseCom::update(double /*dt*/) {
  updateTeamTimes(TimeUtil->getCurTimeStamp());
  updateAttacks(TimeUtil->getCurTimeStamp());
}

// Remembers where the tap came from before the request goes out; canShowSpyReport needs it when
// the report is there.
void SlgBaseCom::reqSpy(int pos, Done done) {
  spiedFrom_ = TapRequest::askedFrom();
  request(Cmd::spy, {pos}, std::move(done));
}

/// One after another, as each replaces the one before; also over the panel that he has spied from.
bool SlgBaseCom::canShowSpyReport() const {
  // A report that is on its way or already open, even under something else, holds back the next.
  // Otherwise it may show over the main view, or where the spying began, as long as that still
  // stands.
  if (isSpyReportComing_ || isOpenOrCovered("CCSlgSpyReport")) return false;
  return Game->uiManager->isShow("HudView") || (spiedFrom_ && spiedFrom_->isStillThere());
}

// Reads the whole message into a fresh set and swaps it in at the end. An entry that the lists no
// longer name is thereby gone rather than left at its old value.
void SlgBaseCom::readParams(const Value& data) {
  // Sent in ten-thousandths of what is added.
  const auto factor = [](const Value& added) { return (added.toReal() + 10000) / 10000; };
  // An addition of 2500 gives the factor 1.25. For loading it is used as it is, while building,
  // technology and expedition speeds keep its reciprocal, 0.8: the greater the bonus, the smaller
  // these numbers.
  SlgParams read{.build_free = data["build_free"].toReal(),
                 .tech_free = data["tech_free"].toReal(),
                 .build_queue = data["build_queue"].toInt<int>(),
                 .tech_queue = data["tech_queue"].toInt<int>(),
                 .build_speed = 1 / factor(data["build_speed"]),
                 .tech_speed = 1 / factor(data["tech_speed"]),
                 .expedition_speed = 1 / factor(data["expedition_speed"]),
                 .loading = factor(data["loading"]),
                 .soldier_lv = data["soldier_lv"].toInt<int>(),
                 .soldier_max = data["soldier_max"].toInt(),
                 .equip_limit = data["equip_limit"].toInt<int>(),
                 .exp_min = data["exp_min"].toInt(),
                 .att_renew = data["att_renew"].toInt<int>()};
  for (const Value& speed : data["collect_speed"].items()) {
    // Id 0 stands for silver, which is a currency and so has another type than the resources. The
    // pair is built like the type and id of a triple, which is how calcCollectSpeed looks it up.
    const int id = speed["id"].toInt<int>();
    const std::pair silver(+E_ROLE_ATTR_TYPE::ASSETS, +E_CURRENCY_ATTR::SILVER);
    read.collect_speed[id == 0 ? silver : std::pair(+E_ROLE_ATTR_TYPE::RESOURCE, id)] =
        factor(speed["value"]);
  }
  for (const Value& output : data["res_per_hour"].items()) {
    read.res_per_hour[output["id"].toInt<int>()] = factor(output["value"]);
  }
  for (const Value& most : data["res_max"].items()) {
    // A plain amount, not a share that is added, so it doesn't go through factor.
    read.res_max[most["id"].toInt<int>()] = most["value"].toInt();
  }

  // The new values are in place before the first event, so a listener that asks this object gets
  // them. The old ones are kept to compare with and to send along.
  const SlgParams before = std::exchange(params_, std::move(read));
  if (params_.equip_limit != before.equip_limit) {
    Game->dispatchCustomEvent(GlobalEvent::ON_EQUIP_MAX_LV_CHANGE);
  }
  if (params_.soldier_max != before.soldier_max) {
    Game->dispatchCustomEvent(GlobalEvent::ON_SOLDIER_MAX_CHANGE, params_.soldier_max);
    Game->notify(GlobalEvent::ON_SOLDIER_MAX_CHANGE);
  }
  // Sent after every message, even when nothing differs; listeners have to compare the two records
  // themselves.
  Game->dispatchCustomEvent(GlobalEvent::ON_SLG_PARAMS_CHANGE,
                            Value::record({{"old", describe(before)}, {"new", describe(params_)}}));
}

// With a factor of 1.25, an amount of 200 becomes 250. What has no entry keeps its amount, as if
// the factor were 1.
double SlgBaseCom::calcCollectSpeed(const Triple& gathered) const {
  const auto found = params_.collect_speed.find({gathered.type, gathered.id});
  return found == params_.collect_speed.end() ? gathered.amount : gathered.amount * found->second;
}

// Sets the castle's tile, all teams and the help in one go. readHelp gets the whole message, since
// the helped castle and the helpers stand side by side in it.
void SlgBaseCom::readMap(const Value& data) {
  pos_ = data["pos"].toInt<int>();
  fillTeams(data["queue"]);
  readHelp(data);
}

// --- the castle ---

bool SlgBaseCom::reqInitWorlCastle() {
  // Only a castle whose state isn't known yet is placed. False tells the caller that nothing was
  // sent.
  if (castleState_ != SLG_MY_CASTLE_STATE::NotInit) return false;
  // Set before the request, so that onCastleMoved recognises the first placing whenever its
  // message comes.
  isPlacing_ = true;
  // The answer may only take the flag back, never set it: if the castle's message has come first,
  // onCastleMoved has already cleared it, and setting it again would make the next ordinary move
  // look like a first placing.
  reqWorldPosState(2, {this, [this](const Value& reply) { isPlacing_ = isPlacing_ && !isRefused(reply); }});
  return true;
}

void SlgBaseCom::onCastleMoved(const Value& data) {
  const int before = std::exchange(pos_, data["pos"].toInt<int>());
  // The first placing opens the map and ends here, without the message and the jump that belong to
  // a move.
  if (std::exchange(isPlacing_, false)) return Game->slgMapCom->openSlgMap();
  // The message may also repeat the place that is already known, or come while the castle isn't in
  // its normal state. Neither is shown as a move.
  if (castleState_ == SLG_MY_CASTLE_STATE::Nomarl && pos_ != before) {
    const SlgGrid grid = convertKeyToGrid(pos_);
    Game->tipMsg(stringCfgCom.contentfmt("slg_movecastle_tips4", grid.x, grid.y));
    Game->slgMapCom->jumpToSlgMapPosByKey(pos_, {}, {.atOnce = true, .noFinger = true});
  }
  // Other members see the castle too, so the league's castles are refreshed, provided that it has
  // a tile at all.
  if (Game->playerDB->isInLeague() && pos_ > 0) Game->notify(GlobalEvent::SLG_UPDATA_ALL_CASTLE);
}

// The former state is kept to recognise the step from ruins to normal, which alone leads the
// player to his castle. With an op other than 0, the message doesn't bring up the offer to
// rebuild.
void SlgBaseCom::onCastleState(const Value& data) {
  using namespace SLG_MY_CASTLE_STATE;
  const int before = std::exchange(castleState_, data["state"].toInt<int>());
  if (castleState_ == Ruins) forgetCastleAttack();
  if (data["op"].toInt() == 0) checkCastleRebuild();
  if (before == Ruins && castleState_ == Nomarl) showOnMap(pos_, {.noFinger = true});
}

/// Refused, it is offered again when the player next comes home and the castle still lies in ruins.
void SlgBaseCom::checkCastleRebuild() {
  // The state is checked three times, as time passes in between: now, when the queued command gets
  // its turn, and when the dialog has gone. If the castle has been restored meanwhile, nothing is
  // asked or sent.
  if (castleState_ != SLG_MY_CASTLE_STATE::Ruins) return;
  // The question waits until the home view or the map is open.
  const auto isReady = [] {
    return Game->uiManager->isOpen("HomeView") || Game->uiManager->isOpen("CCslgMapUI");
  };
  // Notes each answer, so a later success takes back an earlier refusal. The flag is read when the
  // player comes home.
  const auto onReply = [this](const Value& reply) { isRebuildRefused_ = isRefused(reply); };
  const auto rebuild = [this, onReply] {
    if (castleState_ == SLG_MY_CASTLE_STATE::Ruins) reqWorldPosState(1, {this, onReply});
  };
  const auto ask = [this, rebuild] {
    if (castleState_ != SLG_MY_CASTLE_STATE::Ruins) return;
    // The request hangs on the end of the dialog and not on its button, whose function is empty.
    // It is sent however the dialog goes away.
    Game->tinyCom->showModalDialog({.content = stringCfgCom.content("slg_castle_rebuid"),
                                    .callback2 = {this, [] {}},
                                    .destroycallBack = {this, rebuild}});
  };
  // Queued rather than shown at once, since the message can arrive on any screen.
  Game->logicCom->addCmd({this, isReady}, {this, ask});
}

void SlgBaseCom::readAreas(const Value& data) {
  area_ = data["area_now"].toInt<int>();
  highestArea_ = data["area_max"].toInt<int>();
}

// --- teams, attacks and help ---

void SlgBaseCom::onTeams(const Value& data) {
  // The teams are updated before anything is asked about the defence, so the checks below see the
  // new state. A push without the defending team stops there; the castles on the map need no
  // refresh for it.
  updateTeams(data["queue"]);
  const bool isDefence = std::ranges::any_of(
      data["queue"].items(), [this](const Value& team) { return team["id"].toInt() == getDefTeamId(); });
  if (!isDefence) return;
  // When this is 0, help that is still given to another castle is called back.
  if (getMyDefTeamAttInfo() == 0) checkCanHelpLeagueBack();
  Game->notify(GlobalEvent::SLG_UPDATA_ALL_CASTLE);
}

void SlgBaseCom::reqSetDefQueue(int isSet, Done done) {
  // Taking the defence away also ends its help elsewhere, and the recall goes out before the
  // change.
  if (isSet == 0) checkCanHelpLeagueBack();
  request(Cmd::set_defence, {isSet}, std::move(done));
}

// Does nothing while the defence is at home, where the tile is 0, or when the helped castle has no
// player to name in the request. Callers need not check first.
void SlgBaseCom::checkCanHelpLeagueBack() {
  const WorldUnit& helped = getMyHelpInfo();
  if (helped.pos != 0 && helped.player_id != 0) reqHelpLeagueBack(helped.player_id);
}

bool SlgBaseCom::checkInHelpDistance(int pos) const { return isInHelpReach(pos_, pos); }

// Goes through what could prevent the help, one after another, and stops at the first: no defence
// information, which gives no message, then a castle out of reach, then a team without soldiers.
// Only after that is the player asked.
void SlgBaseCom::openLeagueHelpUI(std::int64_t player, int pos) {
  const auto toast = [](const char* key) { Game->tipMsg(stringCfgCom.content(key)); };
  if (getMyDefTeamAttInfo() == 0) return;
  if (!checkInHelpDistance(pos)) return toast("slg_help_tips1");
  if (getDefTeamInfo().soldier_num <= 0) return toast("slg_help_tips10");
  // Only success is reported here; a refusal brings no message from this function.
  const auto onReply = [toast](const Value& reply) {
    if (!isRefused(reply)) toast("slg_help_tips8");
  };
  // Player and tile are copied, because the dialog is answered after this function has returned.
  const auto send = [this, player, pos, onReply] { reqHelpLeague(pos, player, {this, onReply}); };
  tryShowModalDialog({.content = stringCfgCom.contentfmt("slg_help_tips2", getDefTeamInfo().name),
                      .callback1 = {this, [] {}},
                      .callback2 = {this, send}},
                     "slgHelp");
}
