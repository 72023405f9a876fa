/*
 * Builds the panel of one cave on the world map from the server's answer to a cave_info request.
 * Two sources feed it: cave_, a copy of the map's record that getCave() renews, and info_, the
 * answer itself, which tells the owner, the numbers on both sides and the state for the time text.
 * Map and server events redraw details, strength and time, while the second tick redraws the time
 * and the buttons. Whether the cave is open, as slgCom knows it, decides which parts are visible
 * and what the main button does.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldFairyLandRoundConfig.h"
#include "config/WorldMap.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgContest/CaveFacts.h"
#include "ui/slg/slgInfo/TargetPanel.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// A cave that leagues fight over. Its own league sends teams to defend it, the others attack.
class CCSlgCaveInfo : public TargetPanel {
 public:
  CCSlgCaveInfo(const CaveInfo& cave, const Value& info);

 private:
  void notify(const Value& command, const Value& data) override;
  void onSecondEvent() override { showTime(); }
  void showDetail();
  void showHp(std::int64_t left);
  void showPool(std::int64_t left);
  void showTime();
  void showButtons();
  void onBtnAckClicked();

  int getId() const { return cave_.npc_id; }
  // Asked anew at each call, so the tick in showTime() picks up a change of state by itself. The
  // state inside info_ serves the time text only.
  int getState() const { return Game->slgCom->getCaveOpenState(getId()); }
  bool isOpen() const { return getState() == SLG_CAVE_OPEN_STATE::Open; }
  // Goes by info_, so a change of owner counts here once a new cave_info has come in.
  bool isOurs() const { return isOwnLeague(info_["league_id"].toInt()); }
  /// As the map knows it now.
  const CaveInfo& getCave();

  // A copy and not a pointer, so the panel keeps its last known values when the map drops the
  // record.
  CaveInfo cave_;
  Value info_;  // what the server tells of it
};

CCSlgCaveInfo::CCSlgCaveInfo(const CaveInfo& cave, const Value& info)
    : TargetPanel("CCSlgCaveInfo", {SLG_UNIT_TYPE::Cave, cave.pos}), cave_(cave), info_(info) {
  const auto openBoard = [](int board) { Game->slgCom->openCaveRankUi(board); };
  const auto supply = [id = getId()] {
    if (checkInLeague()) Game->slgCom->openCaveSupply(id);
  };
  const auto scout = [this] {
    if (checkInLeague()) spy({});
  };
  // The boards are worked out at the click and not here, because info_ may hold another
  // def_league_id by then.
  bindWidgetList(
      *root_,
      {
          {"panMain/panRanks/btnPersonRank",
           {this, [=, this] { openBoard(personalBoardOf(getId(), info_["def_league_id"].toInt())); }}},
          {"panMain/panRanks/btnLeagueRank",
           {this, [=, this] { openBoard(boardOf(getId(), CaveBoard::Leagues)); }}},
          {"panMain/panRanks/btnAdd", {this, supply}},
          {"panMain/panOpt/btnCheck", {this, scout}},
          {"panMain/panOpt/btnAttack", {this, [this] { onBtnAckClicked(); }}},
      });
  // showDetail() has to come first: it calls getCave(), so showHp() finds the renewed total_hp in
  // cave_.
  redrawOn({{{GlobalEvent::SLG_CAVE_STATE_CHANGE, Cmd::world_caves, Cmd::cave_info}, [this] {
               showDetail();
               showHp(getCave().left_hp);
               showTime();
             }}});
  scheduleUpdate();
}

/// The map tells of a hit before it knows the new strength itself.
void CCSlgCaveInfo::notify(const Value& command, const Value& data) {
  TargetPanel::notify(command, data);
  // The id is compared because an answer may concern another cave, whose owner and numbers must
  // not end up in this panel.
  if (command == Value(Cmd::cave_info) && data["id"] == getId()) info_ = data;
  if (command != Value(GlobalEvent::SLG_CAVE_HP_CHANGE) || data["pos"] != getTarget().pos) return;
  constexpr float kRise = 80;
  constexpr double kSeconds = 3;
  const std::int64_t change = data["change"].toInt();
  // The new strength is worked out from the event, as an old value of 5000 and a change of -300
  // give 4700. getCave() could still return 5000 here.
  showHp(data["oldValue"].toInt() + change);
  // A gain only moves the bar. The floating number below is for losses, and std::to_string()
  // already brings the minus sign.
  if (change > 0) return;
  Widget& place = get<Widget>(*root_, "panMain/panHp");
  // The label in the layout stays as the pattern and a copy of it flies, so a second hit can start
  // its own number while the first is still rising.
  const auto number = engine::copyOf(get<Text>(place, "labDecHp"));
  number->setString(std::to_string(change));
  place.addChild(number);
  ActionEx::moveUpAndFadeOut(*number, {.range = kRise, .time = kSeconds});
}

const CaveInfo& CCSlgCaveInfo::getCave() {
  // Without a record on the map the last copy stays in use. Callers get a reference to cave_
  // itself, so a later call can change what they hold.
  if (const CaveInfo* const now = Game->slgMapCom->getWorldCaveData(getTarget().pos)) cave_ = *now;
  return cave_;
}

// --- what it shows ---

void CCSlgCaveInfo::showDetail() {
  // Fetching the id through getCave() also renews cave_, so the level read from it further down
  // belongs to the same record.
  const int id = getCave().npc_id;
  updateWidgetByUnitInfo(get<Widget>(*root_, "panMain/panScene/panFigure"),
                         {.opp_type = SLG_UNIT_TYPE::Cave, .id = id});
  write(*root_,
        {{"panMain/panFacts/labName", WorldFairyLandConfig.sName(id)},
         {"panMain/panFacts/txtLeague/labLeague",
          describeLeague(info_["league_id"].toInt(), info_["league_name"].toText())},
         {"panMain/panFacts/labLv", describeCaveLevel(id, cave_.lv, info_["conquered_num"].toInt())},
         {"panMain/panDetail/labAdd", describeCaveBonus(id, cave_.lv)},
         {"panMain/panFight/labFight",
          stringCfgCom.contentfmt("slg_cave_sides", info_["ack_num"].toInt(), info_["def_num"].toInt())}});
  showPosition();
  showCaveOutput(get<Widget>(*root_, "panMain/panDetail"), id, cave_.lv);
}

/// Outside the fight it is whole.
void CCSlgCaveInfo::showHp(std::int64_t left) {
  constexpr int kWhole = 100;
  const std::int64_t total = isOpen() ? cave_.total_hp : kWhole;
  // A hit can be larger than what was left: 200 with a change of -300 comes in as -100 and is
  // shown as 0.
  const std::int64_t current = isOpen() ? std::max<std::int64_t>(left, 0) : kWhole;
  Widget& bar = get<Widget>(*root_, "panMain/panHp/hpBar");
  updateMultiProgress(bar, current, total,
                      {.limit = SLG_SINGLE_HP_LIMIT,
                       .width = bar.getContentWidth(),
                       .pictures = {SLG_CAVE_HP_IMG.begin(), SLG_CAVE_HP_IMG.end()},
                       .first = SLG_LAST_HP_IMG});
  // The casts keep the fraction that whole numbers would lose: 4700 of 20000 gives 23.50%. The
  // check on total keeps a missing strength from being a divisor.
  const double percent = total > 0 ? 100.0 * static_cast<double>(current) / static_cast<double>(total) : 0;
  std::string text = engine::formatText("%.2f%%", percent);
  // The ends go by the strength and not by the rounded text. With 1 left of 1000000 the text stays
  // "0.00%", and the plain "0%" is kept for a cave without any strength.
  if (current <= 0) text = "0%";
  if (current == total) text = "100%";
  write(*root_, {{"panMain/panHp/labHp", text}});
  showPool(current);
}

/// What there is to be had shrinks with the guards.
void CCSlgCaveInfo::showPool(std::int64_t left) {
  // The total is the divisor of the share below, so without one no amount can be told and labMore
  // takes the place of labNum.
  const bool isKnown = isOpen() && cave_.total_hp > 0;
  Widget& panel = get<Widget>(*root_, "panMain/panHp");
  get<Widget>(panel, "labNum").setVisible(isKnown);
  get<Widget>(panel, "labMore").setVisible(!isKnown);
  const Triple resource{E_ROLE_ATTR_TYPE::RESOURCE, static_cast<int>(WorldFairyLandConfig.res_type(getId()))};
  initTinyIconAndTips(get<engine::ImageView>(panel, "imgIcon"), resource);
  const auto* round = findCaveRound(Game->slgCom->getCaveTurn(), getId());
  // The icon is set before this return, so it is right even while no amount can be worked out.
  if (!isKnown || !round) return;
  // With 5000 left of 20000 the share is 0.25, so a res_num of 1000000 shows as 250000 before
  // unitConvert() shortens it.
  const double share = static_cast<double>(left) / static_cast<double>(cave_.total_hp);
  const auto amount = static_cast<std::int64_t>(static_cast<double>(round->res_num) * share);
  write(panel, {{"labNum", common_util::unitConvert(amount)}});
}

void CCSlgCaveInfo::showTime() {
  write(*root_, {{"panMain/labTime", describeCaveTime(getId(), info_["state"].toInt<int>())}});
  showButtons();
}

void CCSlgCaveInfo::showButtons() {
  // The own league gets the defence title in every state except NotOpen, thus also before the
  // fight starts. For the others the title depends on whether the cave is open.
  const bool canDefend = isOurs() && getState() != SLG_CAVE_OPEN_STATE::NotOpen;
  const char* attack = canDefend ? "slg_cave_setdef" : isOpen() ? "slg_spy_report_tips6" : "slg_cave_look";
  setTitleString(get<Widget>(*root_, "panMain/panOpt/btnAttack"), stringCfgCom.content(attack));
  const std::int64_t league = info_["league_id"].toInt();
  write(*root_,
        {{"panMain/labUnOpenDesc",
          league == 0 ? stringCfgCom.content("slg_cave_desc1")
                      : stringCfgCom.contentfmt("slg_cave_unopen_desc", info_["league_name"].toText())}});
  get<Widget>(*root_, "panMain/labUnOpenDesc").setVisible(!isOpen());
  for (const char* name : {"panMain/panRanks", "panMain/panFight"}) {
    get<Widget>(*root_, name).setVisible(isOpen());
  }
  ::changeVisible(get<Widget>(*root_, "panMain/panOpt/btnCheck"), isOpen());
}

// --- what can be done ---

void CCSlgCaveInfo::onBtnAckClicked() {
  constexpr int kMostDefenders = 100;
  const int state = getState();
  // This is false for a player without a league. In the preview he therefore passes the next check
  // and is stopped by checkInLeague(), while members of other leagues are led to the contest
  // screen.
  const bool isOfOther = Game->playerDB->isInLeague() && !isOurs();
  if (state == SLG_CAVE_OPEN_STATE::NotOpen || (state == SLG_CAVE_OPEN_STATE::Preview && isOfOther)) {
    return Game->slgCom->openContestMainUi(getId());
  }
  if (!checkInLeague()) return;
  // The map is asked once more, since the guards may have fallen after the last redraw.
  if (isOpen() && getCave().left_hp <= 0) return Game->tipMsg(stringCfgCom.content("slg_cave_fallen"));
  // The limit holds for defenders only: with 99 teams the owner can still send one, with 100 he
  // gets the tip. Attackers are not counted here.
  if (isOurs() && info_["def_num"].toInt() >= kMostDefenders) {
    return Game->tipMsg(stringCfgCom.content("slg_cave_def_tips"));
  }
  march({{.isDue = Game->ccBuildingCom->getSafeLeftTime() > 0,
          .text = stringCfgCom.content("slg_cave_attack_tips1")}});
}

}  // namespace

/// The first one, as the table has it.
static const ScreenEntry ccSlgCaveInfoEntry("ui.slg.slgInfo.CCSlgCaveInfo", "CCSlgCaveInfo", [] {
  const auto& pos = WorldFairyLandConfig.pos(1);
  // The table has two grid numbers where the map wants one key. Just position and id are filled
  // in, and getCave() takes the rest from the map if it has a record there.
  Game->slgCom->openSlgCaveInfo(
      {.pos = convetGridToKey(static_cast<int>(pos[0]), static_cast<int>(pos[1])), .npc_id = 1});
});

void SlgBaseCom::openSlgCaveInfo(const CaveInfo& cave) {
  // The cave is captured by value, because the answer comes later and the caller's reference may
  // be gone by then.
  request(Cmd::cave_info, {cave.npc_id}, opening([cave](const Value& reply) {
            std::make_shared<CCSlgCaveInfo>(cave, reply)->addToScene();
          }));
}
