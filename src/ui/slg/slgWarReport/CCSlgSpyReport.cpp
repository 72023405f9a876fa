/*
 * Shows what a scout has brought back about a place on the world map. `openSpyReportUI` requests
 * the report and builds the window from the reply; the constructor then fills one section after
 * another from its own copy. The type of the scouted unit decides which sections are visible and
 * how its numbers are read. Nothing is requested again afterwards, so the window shows the place
 * as it was when scouted, apart from what it looks up about the player himself.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/EnemyLineup.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/PositionLink.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgWarReport/ReportBar.h"
#include "ui/slg/slgWarReport/ReportRecords.h"
#include "ui/slg/slgWarReport/ReportTeam.h"
#include "ui/slg/slgWarReport/Stock.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// What a scout has seen: who holds the place, what is there to be had, and whom an attacker would meet.
class CCSlgSpyReport : public UIer {
 public:
  CCSlgSpyReport(const SlgSpyReportData& report, std::int64_t mail);

 private:
  void showSummary();
  void showAwards();
  void showMine();
  void showStock();
  void showDefence();

  bool isEnemy() const;
  std::string describeTarget() const;
  std::string describeDefenders() const;
  bool is(int unit) const { return report_.unit_info.opp_type == unit; }

  // A copy of its own, as the report that the constructor gets is a temporary.
  const SlgSpyReportData report_;
};

CCSlgSpyReport::CCSlgSpyReport(const SlgSpyReportData& report, std::int64_t mail)
    : UIer("CCSlgSpyReport", Game->slgCom), report_(report) {
  loadFullCsb("ui/slg/slgWarReport/CCSlgSpyReport.csb");
  // Only the owner of a castle can be contacted; for other places the id is 0. The jump is offered
  // only to places that the player could count as hostile.
  showReportBar(*this, report_.unit_info,
                {.mail = mail,
                 .contact = is(SLG_UNIT_TYPE::Castle) ? report_.unit_info.player_id : 0,
                 .canJump = isEnemy(),
                 .deleteQuestion = "slg_spy_report_tips4"});
  showSummary();
  showAwards();
  showMine();
  showStock();
  showDefence();
  // Comes last, after the sections have been shown or hidden, so that the list is laid out with
  // what is really visible.
  get<engine::ListView>(*root_, "panMain/lvContent").refreshLayout();
}

// A place without an owner counts as an enemy. Otherwise it is one unless it belongs to the player
// or to his league.
bool CCSlgSpyReport::isEnemy() const {
  const std::int64_t owner = report_.unit_info.player_id;
  if (owner == 0) return true;
  // Leagues are compared by name. The check for an empty name matters: without it, two players who
  // have no league would pass as allies.
  const bool isAlly =
      !report_.league_name.empty() && report_.league_name == Game->leagueDB->getLeagueNameForSDK();
  return !Game->playerDB->isPlayerSelf(owner) && !isAlly;
}

// The two texts take their values in a different order: name and level for a castle, level and
// name for the rest. Empty ground has a fixed text, and a rare monster goes without a level.
std::string CCSlgSpyReport::describeTarget() const {
  const auto [name, level] = getFigureInfoByUnitInfo(report_.unit_info, true);
  if (is(SLG_UNIT_TYPE::Empty)) return stringCfgCom.content("slg_report_empty");
  if (is(SLG_UNIT_TYPE::Castle)) return stringCfgCom.contentfmt("slg_spy_report_tips2", name, level);
  if (isRareMonster(report_.unit_info)) return name;
  return stringCfgCom.contentfmt("slg_spy_report_tips1", level, name);
}

std::string CCSlgSpyReport::describeDefenders() const {
  const WorldUnit& unit = report_.unit_info;
  const auto [name, level] = getFigureInfoByUnitInfo(unit);
  // A cave with something left in `reduce_prosperity` still has its guards, so the cave's own name
  // stands for them. At 0 they are beaten, and the players listed below hold it.
  if (is(SLG_UNIT_TYPE::Cave) && unit.reduce_prosperity > 0) return name;
  if (is(SLG_UNIT_TYPE::Castle) || is(SLG_UNIT_TYPE::Cave)) {
    std::string names;
    // The slash goes before each name but the first: A and B become "A/B", a single A stays "A".
    for (const std::string& each : report_.guider_info) names += (names.empty() ? "" : "/") + each;
    return names.empty() ? stringCfgCom.content("common_none") : names;
  }
  if (is(SLG_UNIT_TYPE::Empty)) return stringCfgCom.content("common_none");
  if (isRareMonster(unit)) return name;
  // Without a player the place is named with its level, otherwise its owner is named.
  return unit.player_id == 0 ? stringCfgCom.contentfmt("slg_spy_name_fmt", name, level) : unit.name;
}

void CCSlgSpyReport::showSummary() {
  const WorldUnit& unit = report_.unit_info;
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panSummary");
  updateWidgetByUnitInfo(get<Widget>(item, "figure"), unit);
  std::string strength;
  // `reduce_prosperity` means opposite things: what is left of a cave, but what is lost of a
  // castle. With 300 of 1000 the cave shows 300 out of 1000 and the castle 700/1000. For other
  // units the text stays empty.
  if (is(SLG_UNIT_TYPE::Cave)) {
    strength = common_util::unitConvert(unit.reduce_prosperity) + "/" +
               common_util::unitConvert(unit.totle_prosperity);
  } else if (is(SLG_UNIT_TYPE::Castle)) {
    strength =
        engine::formatText("%d/%d", unit.totle_prosperity - unit.reduce_prosperity, unit.totle_prosperity);
  }
  write(item, {{"labTarget", describeTarget()},
               {"labTime", TimeEx::FormatTime1(report_.time, true, true)},
               {"labHp", strength},
               {"labLeague",
                report_.league_name.empty() ? stringCfgCom.content("common_none") : report_.league_name},
               {"labDefenders", describeDefenders()}});
  // The defenders get the colour of "enough" when the place is friendly, the other one when it is
  // hostile.
  setTextColor(get<Text>(item, "labDefenders"), colorOfEnough(!isEnemy()));
  showPositionLink(get<Text>(item, "labPos"), unit.pos);
}

void CCSlgSpyReport::showAwards() {
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panAward");
  // Only monsters have a row here. For other units, or an unknown monster, the pointer is null and
  // the section is hidden.
  const auto* row = is(SLG_UNIT_TYPE::Monster) ? WorldMonsterConfig.find(report_.unit_info.id) : nullptr;
  item.setVisible(row != nullptr);
  if (!row) return;
  // Decides both the title and the list, so that the first-kill rewards never stand under the
  // ordinary title.
  const bool isFirst = Game->slgCom->checkMonCanFirstKill(report_.unit_info.id);
  write(item, {{"txtTitle", stringCfgCom.content(isFirst ? "slg_mon_info_tip1" : "slg_mon_info_tip2")}});
  showRewards(get<engine::ListView>(item, "lvAward"), get<Widget>(item, "itemAward"),
              isFirst ? row->first_award : row->drop_award);
}

void CCSlgSpyReport::showMine() {
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panMine");
  const auto* row = is(SLG_UNIT_TYPE::Mine) ? WorldMineConfig.find(report_.unit_info.id) : nullptr;
  item.setVisible(row != nullptr);
  if (!row) return;
  const Triple product = tripleOf(row->base_speed);
  const std::string name = Game->attrCom->getName(product);
  const bool isPrecious = row->mine_type == SLG_MINE_TYPE::Precious;
  // A precious mine yields its base amount times a common parameter; for the others
  // `calcCollectSpeed` works out the rate.
  const double speed = isPrecious ? product.amount * SystemParamConfig.value(133).toReal()
                                  : Game->slgCom->calcCollectSpeed(product);
  // The cast cuts off the fraction, so a speed of 12.9 is told as 12.
  std::string words = stringCfgCom.contentfmt(isPrecious ? "slg_spy_mine_tips3" : "slg_spy_mine_tips1",
                                              static_cast<std::int64_t>(speed), name);
  // The amount is added as a further sentence only if the scout has brought one; `front` needs
  // that entry.
  if (!report_.resource_info.empty()) {
    words += stringCfgCom.contentfmt("slg_spy_mine_tips2",
                                     common_util::unitConvert(report_.resource_info.front().amount), name);
  }
  write(item, {{"labMine", words}});
}

void CCSlgSpyReport::showStock() {
  using namespace E_BUILDING_SOURCE;
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panStock");
  item.setVisible(is(SLG_UNIT_TYPE::Castle) || is(SLG_UNIT_TYPE::Cave));
  // Filled even when the section is hidden. The total is what `showStockOf` returns for the
  // resources it has shown.
  const double total = showStockOf(item, report_.resource_info, {LEAF, SPRING, GRASS, CRYSTAL});
  write(item,
        {{"labTotal", stringCfgCom.contentfmt("slg_spy_report_tips3", common_util::unitConvert(total))}});
}

/// Whom an attacker meets first: a player's team, or guards.
void CCSlgSpyReport::showDefence() {
  // A team in the report comes first. Without one, the standard guards of the unit are taken,
  // except in a cave whose guards are beaten. If no team remains, the notice is shown instead of
  // the lineup.
  const WorldUnit& unit = report_.unit_info;
  std::optional<EnemyLineup> team;
  if (report_.def_queue) team = *report_.def_queue;
  const bool isBeaten = is(SLG_UNIT_TYPE::Cave) && unit.reduce_prosperity == 0;
  if (!team && !isBeaten) team = getUnitDefTeamInfo(unit.opp_type, unit.id);
  // Has to follow the lookup of guards: a reported team without soldiers means no defence, and
  // clearing it earlier would bring the standard guards in. Guards from the lookup aren't tested
  // here. `team` surely has a value, as `def_queue` filled it.
  if (report_.def_queue && team->soldier_num <= 0) team.reset();
  get<Widget>(*root_, "panMain/lvContent/panNoDef").setVisible(!team);
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panDef");
  item.setVisible(team.has_value());
  if (team) showReportTeam(item, *team);
}

}  // namespace

/// The first one is about a neighbour.
static const ScreenEntry ccSlgSpyReportEntry("ui.slg.slgWarReport.CCSlgSpyReport", "CCSlgSpyReport",
                                             [] { Game->slgCom->openSpyReportUI(1); });

// The window is made only when the reply arrives. By then this call is over, so `mail` is captured
// by value.
void SlgBaseCom::openSpyReportUI(const Value& report, std::int64_t mail) {
  isSpyReportComing_ = true;
  request(Cmd::spy_report, {report}, opening([mail](const Value& reply) {
            std::make_shared<CCSlgSpyReport>(readSpyReport(reply), mail)->addToScene();
          }));
}
