/*
 * Shows the outcome of a clash on the world map, seen from the player's side whether he attacked
 * or was attacked. `opeSlgWarReportUI` requests the record and builds the window from the reply;
 * the constructor fills summary, both sides, stock, awards and the fight in turn. The record is
 * kept in terms of attacker and defender, so each section turns it round where it speaks to the
 * player. A replay id of 0 means that no battle took place, which hides the replay and both
 * lineups.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldMineConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/EnemyLineup.h"
#include "ui/slg/PositionLink.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgWarReport/ReportBar.h"
#include "ui/slg/slgWarReport/ReportRecords.h"
#include "ui/slg/slgWarReport/ReportTeam.h"
#include "ui/slg/slgWarReport/Stock.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// How one of the player's teams has fared, or who has come to his own.
class CCSlgWarReport : public UIer {
 public:
  CCSlgWarReport(const SlgWarReportData& report, std::int64_t mail);

 private:
  void showSummary();
  void showSide(const char* name, const SlgWarReportData::Side& side, std::int64_t all, std::int64_t now);
  void showSides();
  void showStock();
  void showAwards();
  void showFight();
  static void showResult(Widget& item, const SlgWarReportData::Side& side, const EnemyLineup& team,
                         bool isWon);
  std::optional<EnemyLineup> getDefenders() const;

  // Every section reads this copy, and being const it can't be changed by one section to the harm
  // of the next.
  const SlgWarReportData report_;
};

CCSlgWarReport::CCSlgWarReport(const SlgWarReportData& report, std::int64_t mail)
    : UIer("CCSlgWarReport", Game->slgCom), report_(report) {
  loadFullCsb("ui/slg/slgWarReport/CCSlgWarReport.csb");
  const WorldUnit& other = report_.getOther().unit;
  // The bar is about the other side, whichever that is. The jump is offered only if the player was
  // the attacker.
  showReportBar(*this, other,
                {.mail = mail,
                 .contact = other.player_id,
                 .canJump = report_.isAttacker,
                 .deleteQuestion = "slg_war_report_tips7"});
  showSummary();
  showSides();
  showStock();
  showAwards();
  showFight();
  // Comes after all sections, as they decide what is visible in the list.
  get<engine::ListView>(*root_, "panMain/lvContent").refreshLayout();
}

// --- what has happened ---

std::string describePlace(const WorldUnit& unit) {
  const SlgGrid tile = convertKeyToGrid(unit.pos);
  // Holds `tile` by reference, which is fine only because it is called before this function
  // returns.
  const auto named = [&tile](const std::string& name) {
    return stringCfgCom.contentfmt("slg_war_report_tips4", name, tile.x, tile.y);
  };
  const auto [name, level] = getFigureInfoByUnitInfo(unit, true);
  switch (unit.opp_type) {
    case SLG_UNIT_TYPE::Empty:
      return named(stringCfgCom.content("slg_report_empty"));
    case SLG_UNIT_TYPE::Castle:
    case SLG_UNIT_TYPE::Cave:
      return named(name);
    default:
      // What is left, such as ordinary monsters and mines, is told with a level. That text takes
      // the level before the name, unlike the one in `named`.
      if (isRareMonster(unit)) return named(name);
      return stringCfgCom.contentfmt("slg_war_report_tips3", level, name, tile.x, tile.y);
  }
}

void CCSlgWarReport::showSummary() {
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panSummary");
  // Only a rare monster changes the title; otherwise the one from the layout stays.
  if (isRareMonster(report_.def.unit)) {
    write(*root_, {{"panMain/txtTitle", stringCfgCom.content("slg_war_report_title1")}});
  }
  // `isAttackWon` is told from the attacker's view. For a defender a won attack is therefore his
  // loss, and the two cases need texts of their own: 13 and 12 for him, 10 and 11 for an attacker.
  const char* result = report_.isAttackWon ? "slg_war_report_tips13" : "slg_war_report_tips12";
  if (report_.isAttacker) result = report_.isAttackWon ? "slg_war_report_tips10" : "slg_war_report_tips11";
  write(item, {{"labResult", stringCfgCom.content(result)},
               {"labTarget", describePlace(report_.def.unit)},
               {"labTime", TimeEx::FormatTime1(report_.time, true, true)}});
  // Who hits the guards of a cave has done his part, whatever comes of it.
  const bool isGuardedCave =
      report_.def.unit.opp_type == SLG_UNIT_TYPE::Cave && report_.def.unit.player_id == 0;
  // Only the colour is kind to him here; the words chosen above still tell whether the attack was
  // won.
  setTextColor(get<Text>(item, "labResult"), colorOfEnough(report_.isWon() || isGuardedCave));
  // The id is copied, as the click comes long after this method has ended.
  const auto replay = [battle = report_.batt_replay_id] {
    if (battle != 0) Game->battleCom->reqToReviewBattle(battle);
  };
  Widget& button = get<Widget>(item, "btnReplay");
  button.setVisible(report_.batt_replay_id != 0);
  bindClickFunc(button, {this, replay});
}

// `all` is the full strength and `now` what is left after the clash. With `all` at 0 the side has
// no strength to show: both texts stay empty and the bar is hidden and not updated.
void CCSlgWarReport::showSide(const char* name, const SlgWarReportData::Side& side, std::int64_t all,
                              std::int64_t now) {
  Widget& panel = get<Widget>(*root_, std::string("panMain/lvContent/panSides/") + name);
  // Compares addresses, not contents. The caller must pass `report_.ack` itself; a copy would be
  // shown as the defender.
  const bool isAttacker = &side == &report_.ack;
  const bool isCave = side.unit.opp_type == SLG_UNIT_TYPE::Cave;
  updateWidgetByUnitInfo(get<Widget>(panel, "panFigure"), side.unit);
  const std::string who = side.unit.opp_type == SLG_UNIT_TYPE::Empty
                              ? stringCfgCom.content("slg_report_empty")
                              : getFigureInfoByUnitInfo(side.unit).first;
  std::string changed =
      stringCfgCom.contentfmt(isAttacker ? "slg_war_report_tips5" : "slg_war_report_tips6", side.prosperity);
  // A cave replaces the text chosen above, as its numbers need the short form of `unitConvert`.
  if (isCave) changed = stringCfgCom.contentfmt("slg_report_lost", common_util::unitConvert(side.prosperity));
  // A cave shows only what is left, other units what is left and the full strength, such as
  // 650/1000.
  const std::string strength =
      isCave ? common_util::unitConvert(now) : std::to_string(now) + "/" + std::to_string(all);
  write(panel, {{"labName",
                 stringCfgCom.contentfmt(isAttacker ? "slg_war_report_tips8" : "slg_war_report_tips9", who)},
                {"labHp", all > 0 ? strength : ""},
                {"labChange", all > 0 ? changed : ""}});
  Widget& bar = get<Widget>(panel, "panHp");
  bar.setVisible(all > 0);  // monsters and mines have none
  if (all > 0) {
    updateMultiProgress(bar, now, all,
                        {.limit = SLG_SINGLE_HP_LIMIT,
                         .width = bar.getContentWidth(),
                         .pictures = {SLG_CAVE_HP_IMG.begin(), SLG_CAVE_HP_IMG.end()},
                         .first = SLG_LAST_HP_IMG});
  }
  showPositionLink(get<Text>(panel, "labPos"), side.unit.pos);
}

/// Of a castle the record tells what is lost of it, of a cave what is left.
void CCSlgWarReport::showSides() {
  const WorldUnit& ack = report_.ack.unit;
  const WorldUnit& def = report_.def.unit;
  // `reduce_prosperity` is the loss before the clash, and the attacker gains by it. With 1000 in
  // full, 300 lost and 50 won he now has 1000 - 300 + 50 = 750.
  showSide("left", report_.ack, ack.totle_prosperity,
           ack.totle_prosperity - ack.reduce_prosperity + report_.ack.prosperity);
  const bool isCave = def.opp_type == SLG_UNIT_TYPE::Cave;
  // A defending castle loses instead: 1000 - 300 - 50 = 650. For a cave `reduce_prosperity` is
  // already what is left, so nothing is subtracted.
  showSide(
      "right", report_.def, def.totle_prosperity,
      isCave ? def.reduce_prosperity : def.totle_prosperity - def.reduce_prosperity - report_.def.prosperity);
}

void CCSlgWarReport::showStock() {
  using namespace E_BUILDING_SOURCE;
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panStock");
  // Shown only if the defender was a player. The same list of awards counts as spoils for an
  // attacker and as losses for a defender.
  item.setVisible(report_.def.unit.player_id != 0);
  const bool isLost = !report_.isAttacker;
  const double total = showStockOf(item, report_.awards, {SPRING, LEAF, GRASS, CRYSTAL}, isLost);
  // The sign is added only to a real loss, so that a total of 0 doesn't read "-0".
  const std::string amount =
      engine::formatText("%s%s", isLost && total > 0 ? "-" : "", common_util::unitConvert(total));
  auto& label = get<Text>(item, "labTotal");
  label.setString(
      stringCfgCom.contentfmt(isLost ? "slg_war_report_tips15" : "slg_war_report_tips14", amount));
  setTextColor(label, colorOfEnough(report_.isWon()));
}

void CCSlgWarReport::showAwards() {
  // A copy, because the entries of type `RESOURCE` are taken out here, while `showStock` works
  // with the full list.
  std::vector<Triple> awards = report_.awards;
  std::erase_if(awards, [](const Triple& each) { return each.type == E_ROLE_ATTR_TYPE::RESOURCE; });
  Widget& item = get<Widget>(*root_, "panMain/lvContent/panAward");
  item.setVisible(!awards.empty());
  showRewards(get<engine::ListView>(item, "lvAward"), get<Widget>(item, "itemAward"), awards);
}

// --- the fight ---

/// The guards of a cave fight with the soldiers that they have left.
std::optional<EnemyLineup> CCSlgWarReport::getDefenders() const {
  // A recorded team with fighters is used as it is. Without fighters, the standard guards of the
  // unit are looked up and get the recorded number of soldiers: guards set up with 500 who have
  // 120 left are shown with 120. Nothing comes back if the unit has no guards either.
  const WorldUnit& unit = report_.def.unit;
  if (report_.def.team && !report_.def.team->fighters.empty()) return *report_.def.team;
  std::optional<EnemyLineup> guards = getUnitDefTeamInfo(unit.opp_type, unit.id);
  if (guards && report_.def.team) guards->soldier_num = report_.def.team->soldier_num;
  return guards;
}

void CCSlgWarReport::showFight() {
  // The same id decides about the replay button in `showSummary`, so lineups and button appear
  // together.
  const bool hasFought = report_.batt_replay_id != 0;
  Widget& ack = get<Widget>(*root_, "panMain/lvContent/panAck");
  Widget& def = get<Widget>(*root_, "panMain/lvContent/panDef");
  get<Widget>(*root_, "panMain/lvContent/panUnfought").setVisible(!hasFought);
  for (Widget* item : {&ack, &def}) item->setVisible(hasFought);
  // The hidden panels are left unfilled.
  if (!hasFought) return;
  const auto explain = [] { common_util::openComContentUI(stringCfgCom.content("slg_player_tips")); };
  bindClickFunc(get<Widget>(ack, "btnHelp"), {this, explain});
  // A missing team becomes an empty lineup, so that the panel can still tell losses and healing.
  // One flag serves both sides: what the attacker has won the defender has lost, and the other way
  // round.
  showResult(ack, report_.ack, report_.ack.team ? *report_.ack.team : EnemyLineup(), report_.isAttackWon);
  showResult(def, report_.def, getDefenders().value_or(EnemyLineup()), !report_.isAttackWon);
}

void CCSlgWarReport::showResult(Widget& item, const SlgWarReportData::Side& side, const EnemyLineup& team,
                                bool isWon) {
  get<Widget>(item, "imgWin").setVisible(isWon);
  get<Widget>(item, "imgLose").setVisible(!isWon);
  // For a castle a second number is told, `revover_tech`, next to the soldiers recovered in
  // battle; other units have only the first.
  const std::string healed =
      side.unit.opp_type == SLG_UNIT_TYPE::Castle
          ? stringCfgCom.contentfmt("slg_war_report_tips16", side.bat_recover, side.revover_tech)
          : stringCfgCom.contentfmt("slg_war_report_tips17", side.bat_recover);
  write(item, {{"labName", team.name},
               {"labLost", stringCfgCom.contentfmt("slg_report_lost", side.soldier_dec)},
               {"labHealed", healed},
               {"panDamage/txt", std::to_string(team.dam_level)},
               {"panResist/txt", std::to_string(team.resist_level)}});
  // The outer function holds `item` by reference and is used only within this call. The click
  // handler inside outlives it and therefore carries its own copy of `shown`.
  const auto explain = [&item](const char* name, int attribute, std::int64_t level) {
    const Triple shown{E_ROLE_ATTR_TYPE::FIGHT, attribute, static_cast<double>(level)};
    // Bound to the panel, as a static method has no window at hand to bind it to.
    bindClickFunc(get<Widget>(item, name), {&item, [shown] { Game->toolCom->openToolDescUI(shown); }});
  };
  explain("panDamage", E_FIGHT_ATTR::DAM_LEVEL, team.dam_level);
  explain("panResist", E_FIGHT_ATTR::RESIST_LEVEL, team.resist_level);
  showReportTeam(item, team);
}

}  // namespace

/// Every mailbox has one from the start.
static const ScreenEntry ccSlgWarReportEntry("ui.slg.slgWarReport.CCSlgWarReport", "CCSlgWarReport",
                                             [] { Game->slgCom->opeSlgWarReportUI(1); });

// Nothing opens until the reply is there. `mail` is captured by value, because this call has
// returned by then.
void SlgBaseCom::opeSlgWarReportUI(const Value& report, std::int64_t mail) {
  request(Cmd::war_report, {report}, opening([mail](const Value& reply) {
            std::make_shared<CCSlgWarReport>(readWarReport(reply), mail)->addToScene();
          }));
}
