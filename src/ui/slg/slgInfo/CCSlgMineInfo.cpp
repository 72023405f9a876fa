/*
 * Shows a mine of the world map and keeps the panel up to date while it is open. openSlgMineInfo()
 * finds the config row, asks the server for the end of a precious mine or for the spent spirit of
 * the others, and builds the panel with the answer. showMine() draws what stays the same, once.
 * update() then runs on every tick and on team news, and chooses foot and time line from the map's
 * gathering record and the player's own marches.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "config/WorldMineConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgInfo/SampleTarget.h"
#include "ui/slg/slgInfo/TargetPanel.h"
#include "ui/slg/slgTeam/MarchActions.h"

using engine::get;
using engine::Widget;

namespace {

/// A mine of the world map. Its foot follows what goes on there: the player's team on its way, or somebody of
/// his side who gathers.
class CCSlgMineInfo : public TargetPanel {
 public:
  /// A precious mine has an end, for the others it counts what companions have spent today.
  CCSlgMineInfo(const MineInfo& mine, const WorldMineConfigRow& row, double end, std::int64_t spent);

 private:
  void showMine(std::int64_t spent);
  void showProduct();
  void update();
  void showFoot();
  void showTimeLeft();
  void showProgress(const char* title, const TimeProgress& progress);

  bool isPrecious() const { return row_.mine_type == SLG_MINE_TYPE::Precious; }
  /// Null while nobody gathers there, or somebody of another side does.
  const CollectInfo* findAlly() const;
  void gather();
  void recall();

  // Refers to the row in the config table, which has to outlive the panel.
  const WorldMineConfigRow& row_;
  // On the same clock as getCurTimeStamp(), and 0 for a mine that is not precious.
  const double end_;
  engine::Timer tick_;
};

CCSlgMineInfo::CCSlgMineInfo(const MineInfo& mine, const WorldMineConfigRow& row, double end,
                             std::int64_t spent)
    : TargetPanel("CCSlgMineInfo", {SLG_UNIT_TYPE::Mine, mine.pos}), row_(row), end_(end) {
  constexpr double kTick = 0.25;
  // The team is looked up at the click, since the march may have started, ended or changed after
  // the panel was opened.
  const auto hurry = [this] { hurryTeam(Game->slgCom->checkPosIsMyAck(getTarget().pos), "2"); };
  bindWidgetList(*root_, {
                             {"panMain/panBot/btnSave", {this, [this] { bookmark(row_.desc); }}},
                             {"panMain/panBot/btnCheck", {this, [this] { spy({}); }}},
                             {"panMain/panBot/btnAck", {this, [this] { gather(); }}},
                             {"panMain/panCollectInfo/panBtnList/btnBack", {this, [this] { recall(); }}},
                             {"panMain/panCollectInfo/panBtnList/btnSpeed", {this, hurry}},
                             {"panMain/txtProduct/btnProductHelp",
                              {this, [id = mine.npc_id] { Game->slgCom->openPreciousMineTips(id); }}},
                         });
  showMine(spent);
  redrawOn({{{Cmd::teams}, [this] { update(); }}});
  // Progress and time left follow the clock, and no event tells of that, so they are redrawn four
  // times a second. Team news does not wait for the next tick.
  tick_ = schedule({this, [this](double) { update(); }}, kTick);
}

void CCSlgMineInfo::showMine(std::int64_t spent) {
  updateWidgetByUnitInfo(get<Widget>(*root_, "panMain/panScene/panFigure"),
                         {.opp_type = SLG_UNIT_TYPE::Mine, .id = static_cast<int>(row_.id)});
  write(*root_, {{"panMain/panFacts/labName", row_.desc},
                 {"panMain/panFacts/txtLevel/labLevel", std::to_string(row_.lv)}});
  showPosition();
  showPower(row_.recom_power);
  showProduct();
  get<Widget>(*root_, "panMain/txtProduct/btnProductHelp").setVisible(isPrecious());
  // For a precious mine spent is merely a 0 filled in by openSlgMineInfo(), so the spirit line is
  // left out instead of showing it.
  if (isPrecious()) {
    leaveOut("panSpriteDrop");
  } else {
    showSpiritDrop(spent);
  }
}

/// Precious mines yield the same to everybody.
void CCSlgMineInfo::showProduct() {
  const Triple product = tripleOf(row_.base_speed);
  // For other mines calcCollectSpeed() turns the base speed into the player's. The cast below then
  // drops the fraction, so 120.8 is shown as 120.
  const double speed = isPrecious() ? product.amount : Game->slgCom->calcCollectSpeed(product);
  Widget& line = get<Widget>(*root_, "panMain/txtProduct");
  initTinyIconAndTips(get<engine::ImageView>(line, "ImgProduct"), product);
  write(line,
        {{"labProduct", stringCfgCom.contentfmt("slg_mon_info_tip3", static_cast<std::int64_t>(speed))}});
}

const CollectInfo* CCSlgMineInfo::findAlly() const {
  const CollectInfo* const troop = Game->slgMapCom->getWorldColoectData(getTarget().pos);
  // The map may still list a troop whose time is up. It counts as gone from the very second of its
  // end.
  if (!troop || troop->end_time <= TimeUtil->getCurTimeStamp()) return nullptr;
  // An id of 0 is no league. Without the first check, a gatherer and a player who both have none
  // could pass for companions.
  const bool isOfLeague = troop->league_id > 0 && troop->league_id == Game->playerDB->getLeagueID();
  // Either reason is enough, so the player's own troop counts even when he has no league.
  return isOfLeague || Game->playerDB->isPlayerSelf(troop->player_id) ? troop : nullptr;
}

void CCSlgMineInfo::update() {
  // showTimeLeft() may destroy the panel, so it has to be the last step.
  showFoot();
  showTimeLeft();
}

void CCSlgMineInfo::showFoot() {
  // 0 means that no team of the player is on its way here. A march goes before a gatherer: ally
  // stays null meanwhile, so just one of the two pictures and one progress is shown.
  const int marching = Game->slgCom->checkPosIsMyAck(getTarget().pos);
  const CollectInfo* const ally = marching == 0 ? findAlly() : nullptr;
  Widget& going = get<Widget>(*root_, "panMain/panCollectInfo");
  // This condition is the exact opposite of the next one, so either the buttons or the progress is
  // visible, and never both.
  get<Widget>(*root_, "panMain/panBot").setVisible(marching == 0 && !ally);
  going.setVisible(marching != 0 || ally);
  // The buttons further down follow the same two values. A march offers speeding up and calling
  // back, the player's own gathering only calling back, and a companion's neither.
  get<Widget>(going, "imgAck").setVisible(marching != 0);
  get<Widget>(going, "imgCollect").setVisible(ally != nullptr);
  ::changeVisible(get<Widget>(going, "panBtnList/btnSpeed"), marching != 0);
  ::changeVisible(get<Widget>(going, "panBtnList/btnBack"),
                  marching != 0 || (ally && Game->playerDB->isPlayerSelf(ally->player_id)));
  if (marching != 0) showProgress("slg_team_state_tips2", Game->slgCom->getTeamInfo(marching).progress);
  if (!ally) return;
  showProgress("slg_team_state_tips3",
               calcMarchProgress(ally->start_time, ally->end_time, TimeUtil->getCurTimeStamp()));
}

void CCSlgMineInfo::showProgress(const char* title, const TimeProgress& progress) {
  Widget& going = get<Widget>(*root_, "panMain/panCollectInfo");
  write(going, {{"labTitle", stringCfgCom.content(title) + growingDots()}});
  // The bar takes whole percents, so 45.9 is passed on as 45.
  Game->componentRender->renderLoadingBar(get<Widget>(going, "panInfo"),
                                          {.nCurNum = static_cast<std::int64_t>(progress.fPassPerCent),
                                           .sDes = TimeEx::getChTime(progress.nTime, true)});
}

/// Of a precious mine. It stays as long as somebody gathers there.
void CCSlgMineInfo::showTimeLeft() {
  Widget& line = get<Widget>(*root_, "panMain/panFacts/txtLeftTime");
  line.setVisible(isPrecious());
  // Other mines must leave here: their end_ is 0, and with nobody gathering the last branch would
  // close their panel at once.
  if (!isPrecious()) return;
  const double now = TimeUtil->getCurTimeStamp();
  // The record itself is asked and not findAlly(), because a gatherer of another side keeps the
  // mine in place as well.
  const CollectInfo* const troop = Game->slgMapCom->getWorldColoectData(getTarget().pos);
  if (troop) {
    line.setVisible(findAlly() == nullptr);  // otherwise the foot tells
    // With a gatherer the time counts up from his start: begun at 1000, it shows 90 seconds at
    // 1090. Without one it counts down to end_.
    write(line, {{"txt", stringCfgCom.content("slg_mine_tips1")},
                 {"labLeftTime", TimeEx::getChTime(now - troop->start_time, true)}});
  } else if (end_ > now) {
    write(line, {{"txt", stringCfgCom.content("slg_mine_tips2")},
                 {"labLeftTime", TimeEx::getChTime(end_ - now, true)}});
  } else {
    // Nobody gathers and the end has passed, so the mine is over and the panel goes with it.
    destroy();
  }
}

void CCSlgMineInfo::gather() {
  const Triple product = tripleOf(row_.base_speed);
  // The store is asked about only when the product is a RESOURCE, as product.id names a resource
  // just for that type.
  const bool isFull =
      product.type == E_ROLE_ATTR_TYPE::RESOURCE && Game->ccBuildingCom->isResFull(product.id);
  march({{.isDue = isFull,
          .text = stringCfgCom.contentfmt("slg_attack_tips2", Game->attrCom->getName(product)),
          .silencedAs = "atkMine"}});
}

void CCSlgMineInfo::recall() {
  const int marching = Game->slgCom->checkPosIsMyAck(getTarget().pos);
  // A team on the march is looked for first, then one that gathers. If both are 0, because the
  // team has left meanwhile, the panel just closes.
  const int team = marching != 0 ? marching : Game->slgCom->checkPosIsMyCollect(getTarget().pos);
  if (team != 0) recallTeam(team, "slg_team_tips2");
  destroy();
}

}  // namespace

static const ScreenEntry ccSlgMineInfoEntry("ui.slg.slgInfo.CCSlgMineInfo", "CCSlgMineInfo", [] {
  findSampleTarget({.unit = SLG_UNIT_TYPE::Mine, .level = 1}, [](int pos) {
    // The map may have no mine record at the position that was found, and then nothing opens.
    if (const auto* mine = Game->slgMapCom->getWorldMineData(pos)) Game->slgCom->openSlgMineInfo(*mine);
  });
});

void SlgBaseCom::openSlgMineInfo(const MineInfo& mine) {
  const auto* const row = WorldMineConfig.find(mine.npc_id);
  if (!row) return;
  // This runs when the answer is there, so the mine is copied. The row stays a pointer into the
  // table and was checked for null above.
  const auto open = [mine, row](double end, std::int64_t spent) {
    std::make_shared<CCSlgMineInfo>(mine, *row, end, spent)->addToScene();
  };
  if (row->mine_type == SLG_MINE_TYPE::Precious) {
    request(Cmd::precious_mine, {mine.pos},
            opening([open](const engine::Value& reply) { open(reply["end_time"].toReal(), 0); }));
  } else {
    request(Cmd::spent_spirit, {0},
            opening([open](const engine::Value& reply) { open(0, reply["num"].toInt()); }));
  }
}
