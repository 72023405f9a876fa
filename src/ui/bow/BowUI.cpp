/*
 * Runs the ladder's screen with its three tabs: the fight, the lineups and the award. Its data
 * lives in BowDB, and the constructor ties commands to the show methods that redraw from it.
 * onEnter asks for season and grade anew each time and restores the last tab. A fight goes from
 * fight, which sets a start flag in BowCom and asks for a match, to onMatch, which shows the
 * opponent and opens the lineup a second later if the player is still there. Both fighters are
 * drawn by showFighter, which remembers each side's figure.
 */
#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "GameClass.h"
#include "LoginSeries.h"
#include "config/BowSeasonConfig.h"
#include "config/BowSectionConfig.h"
#include "config/ColorConfig.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Places.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/common/Actor.h"
#include "ui/common/Attempts.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/DeployDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// A fighter on the stage, with what stands on his plate.
struct Fighter {
  // Empty for nobody, in which case the place on the stage is cleared.
  std::string figure;
  std::string name;
  engine::Color color{};
  std::string power;
  int grade = 0;  // 0 for none
  std::int64_t wins = 0;
  // With 0 the plate shows no win rate, which also avoids a division by zero.
  std::int64_t fights = 0;
};

/// The ladder: the season and the player's grade, his next opponent, his lineups, and what his grade earns.
class BowUI : public UIer {
 public:
  explicit BowUI(int first);

 private:
  // showTab compares these with the tag of the tapped check box, so the numbers have to agree with
  // the tags in the layout.
  enum Tab { Combat = 1, Lineups = 2, Award = 3 };

  void onEnter() override;
  void onSecondEvent() override;
  void showTab(int tab);
  void showSeason();
  void showGrade();
  void showOwn();
  void showOpponent();
  void showFighter(const char* side, const Fighter& fighter);
  void showLineups();
  void showLineup(const char* panel, int lineup);
  void showAwards();
  void showReds();

  void onMatch();
  void fight();
  void takeAward();

  // The tab shown last; showTab keeps it up to date and onEnter selects it again.
  int tab_;
  // Points at the decorator that decorate returns by reference; set in the constructor, before
  // onEnter uses it.
  RadioDecorator* tabs_ = nullptr;
  std::map<std::string, std::string> figures_;  // those on the stage, by side
};

void showGradeName(Text& label, int grade) {
  // The colours of a kind take up a block of ten rows: with name_color 3 it is the row BOW * 10 +
  // 3. A row missing from ColorConfig gives white.
  const auto row = E_TYPE_FOR_COLOR::BOW * 10 + BowSectionConfig.name_color(grade);
  label.setString(BowSectionConfig.section_name(grade));
  changeColor(label, ColorConfig.color(row).value_or(engine::Color{255, 255, 255}), ColorMode::C2);
}

BowUI::BowUI(int first) : UIer("BowUI", Game->bowCom), tab_(first) {
  loadFullCsb("ui/bow/bowUI.csb");
  const auto defend = [] { Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::BOW}); };
  const auto attack = [] { Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::BOW_ATK}); };
  bindWidgetList(
      *root_, {
                  {"panMain/panCombat/btnFight", {this, [this] { fight(); }}},
                  {"panMain/panCombat/btnLineup", {this, attack}},
                  {"panMain/panCombat/panTimes/panRow/btnAdd", {this, [] { Game->bowCom->buyBowTimes(); }}},
                  {"panMain/panCombat/btnRank", {this, [] { Game->bowCom->openBowRankUI(); }}},
                  {"panMain/panCombat/btnFigure", {this, [] { Game->playerCom->openRoleChangeFigureUI(); }}},
                  {"panMain/panCombat/btnShop", {this, [] { Game->shopCom->openShopUI(E_SHOP_TYPE::BOW); }}},
                  {"panMain/panCombat/btnRecords", {this, [] { Game->bowCom->openBowRecordUI(); }}},
                  {"panMain/panCombat/btnDefence", {this, defend}},
                  {"panMain/panLineups/panDefence/btnEdit", {this, defend}},
                  {"panMain/panLineups/panAttack/btnEdit", {this, attack}},
                  {"panMain/panAward/btnTake", {this, [this] { takeAward(); }}},
              });
  // The tabs report to showTab, whether the player taps one or, as in onEnter, one is selected by
  // code.
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panTabs"),
      {.callback = {this, [this](engine::CheckBox& tab, bool) { showTab(tab.getTag()); }}});
  // One command may stand in several entries: ladder_grade redraws the grade, the awards and the
  // player's plate. A match or a fight touches the lineups too, as the button to edit the attack
  // depends on the opponent.
  redrawOn({
      {{Cmd::ladder_season}, [this] { showSeason(); }},
      {{Cmd::ladder_grade}, [this] { showGrade(); }},
      {{Cmd::ladder_grade, Cmd::ladder_award}, [this] { showAwards(); }},
      {{Cmd::ladder_season, Cmd::ladder_grade, Cmd::exterior_wear}, [this] { showOwn(); }},
      {{Cmd::ladder_fight}, [this] { showOpponent(); }},
      {{Cmd::ladder_match}, [this] { onMatch(); }},
      {{Cmd::update_player_attr}, [this] { onSecondEvent(); }},
      {{Cmd::save_lineup, Cmd::lineup, Cmd::ladder_fight, Cmd::ladder_match}, [this] { showLineups(); }},
      {{Cmd::save_lineup, Cmd::lineup, Cmd::arena_battles, "updateBowDefLose"}, [this] { showReds(); }},
  });
  // The award is counted by day, so a new day asks for the grade's state again.
  engine::events().listen(LoginSeries::kNewDay,
                          {this, [](const engine::Value&) { Game->bowCom->reqToGetBowRank(); }});
  scheduleUpdate();
  Game->deployCom->reqDeployTroopsData(E_DEPLOY_TYPE::BOW_ATK);
  // Losses as a defender open the records by themselves, but the answer may come late. It is
  // checked then whether this screen is still showing, so that nothing pops up elsewhere.
  const auto tellLosses = [] {
    if (Game->bowDB->bowDefLoseRed() && Game->uiManager->isShow("BowUI")) Game->bowCom->openBowRecordUI();
  };
  Game->bowCom->reqBowRecord({this, [tellLosses](const engine::Value&) { tellLosses(); }});
}

/// Also after a battle, which has changed both.
void BowUI::onEnter() {
  Game->bowCom->reqToGetBowData();
  Game->bowCom->reqToGetBowRank();
  // Drops a search begun before the player left, so that an answer to it doesn't open the lineup
  // now.
  Game->bowCom->setStartMathch(false);
  UIer::onEnter();
  // Coming back from a battle leads to the tab he left, as tab_ survives while the screen does.
  tabs_->setRadioSelected(tab_);
}

void BowUI::onSecondEvent() {
  showAttempts(get<Widget>(*root_, "panMain/panCombat/panTimes"), E_ROLE_RECOVER_ATTR::BOW_TIMES);
}

// Only switches the panels; their contents are kept up by the redraws, whether they are visible or
// not.
void BowUI::showTab(int tab) {
  tab_ = tab;
  get<Widget>(*root_, "panMain/panCombat").setVisible(tab == Combat);
  get<Widget>(*root_, "panMain/panLineups").setVisible(tab == Lineups);
  get<Widget>(*root_, "panMain/panAward").setVisible(tab == Award);
}

void BowUI::showSeason() {
  const BowData& season = Game->bowDB->getBowData();
  const std::string effect = BowSeasonConfig.effect_des(season.id);
  const std::string& name = BowSeasonConfig.season_name(season.id);
  auto& panel = get<Widget>(*root_, "panMain/panCombat");
  // A season without an effect shows its bare name, without the dash. An end_time of 0, the value
  // before the season is known, leaves the dates blank.
  write(panel,
        {{"panSeason/txtName", effect.empty() ? name : name + " - " + effect},
         {"panSeason/txtTime", season.end_time == 0 ? ""
                                                    : TimeEx::timestampToDate(season.start_time) + " - " +
                                                          TimeEx::timestampToDate(season.end_time)},
         {"panGrade/txtFights",
          stringCfgCom.contentfmt("bow_fights", season.all_combat_times, season.win_combat_times)}});
}

void BowUI::showGrade() {
  const int grade = Game->bowDB->getCurGrade();
  const std::int64_t score = Game->bowDB->getLastRankScore();
  const std::int64_t next = BowSectionConfig.next_score(grade);
  // Compares a grade with the number of rows, which relies on grades counting from 1 without gaps:
  // with 20 rows grade 20 is the top. There the bar's text gives the score alone, as no next grade
  // is left to reach.
  const bool isTop = grade >= std::ssize(BowSectionConfig.getRows());
  auto& panel = get<Widget>(*root_, "panMain/panCombat/panGrade");
  get<engine::ImageView>(panel, "img").loadTexture(BowSectionConfig.section_icon(grade));
  showGradeName(get<Text>(panel, "txtGrade"), grade);
  Game->componentRender->renderLoadingBar(get<Widget>(panel, "bar"),
                                          {.nCurNum = score,
                                           .nMaxNum = next,
                                           .sDes = isTop ? stringCfgCom.contentfmt("bow_tips_13", score)
                                                         : engine::formatText("%d/%d", score, next)});
}

// --- the stage ---

void BowUI::showOwn() {
  const PlayerDB& player = *Game->playerDB;
  const BowData& season = Game->bowDB->getBowData();
  showFighter("Own", {.figure = player.getFigureSpine(),
                      .name = player.getPlayerName(),
                      .color = PlayerDB::getDHNameColor(player.getCurDHId()),
                      .power = std::to_string(season.power),
                      .grade = Game->bowDB->getCurGrade(),
                      .wins = season.win_combat_times,
                      .fights = season.all_combat_times});
}

void BowUI::showOpponent() {
  constexpr int kComputer = 6001;
  const std::optional<MatchData>& match = Game->bowDB->getMatchData();
  auto& panel = get<Widget>(*root_, "panMain/panCombat");
  // Of the two buttons one shows at a time: look for an opponent while there is none, choose the
  // lineup once there is.
  get<Widget>(panel, "btnFight").setVisible(!match);
  get<Widget>(panel, "btnLineup").setVisible(match.has_value());
  get<Widget>(panel, "panStage/txtNobody").setVisible(!match);
  get<Widget>(panel, "panStage/plateOther").setVisible(match.has_value());
  if (!match) {
    // An empty fighter also takes the figure of the last opponent off the stage.
    showFighter("Other", {});
  } else if (match->is_monster) {
    // Grade and fights stay 0 here, so the plate shows neither a grade nor a win rate for a
    // computer.
    showFighter("Other", {.figure = PlayerDB::getFigureSpine(kComputer, match->skin_id),
                          .name = stringCfgCom.content("bow_tips_7"),
                          .color = PlayerDB::getDHNameColor(1),
                          .power = "???"});
  } else {
    // The opponent's data has wins and losses but no total, and a score in place of a grade, so
    // both are worked out here.
    showFighter("Other",
                {.figure = match->dust == 0 ? "" : PlayerDB::getFigureSpine(match->dust, match->skin_id),
                 .name = match->nick,
                 .color = PlayerDB::getDHNameColor(match->dh),
                 .power = std::to_string(match->force),
                 .grade = BowDB::getGrade(match->score),
                 .wins = match->wins,
                 .fights = match->wins + match->losts});
  }
}

// The side is part of the widget names: "Own" leads to plateOwn and panOwn, "Other" to plateOther
// and panOther. The plate is written on each call, the figure only if it is a new one.
void BowUI::showFighter(const char* side, const Fighter& fighter) {
  auto& stage = get<Widget>(*root_, "panMain/panCombat/panStage");
  auto& plate = get<Widget>(stage, std::string("plate") + side);
  // The grade is blanked first, or that of an earlier opponent would stay for one without a grade.
  // The rate is rounded down: 2 wins in 3 fights give 66.
  write(plate, {{"txtName", fighter.name},
                {"txtPower", fighter.power},
                {"txtGrade", ""},
                {"txtRate", fighter.fights == 0 ? ""
                                                : stringCfgCom.contentfmt(
                                                      "bow_win_rate", fighter.wins * 100 / fighter.fights)}});
  changeColor(get<Text>(plate, "txtName"), fighter.color, ColorMode::C2);
  if (fighter.grade > 0) showGradeName(get<Text>(plate, "txtGrade"), fighter.grade);
  // Redraws are frequent, and building the actor again would start its animation over. The first
  // call for a side finds an empty string, which fits the still empty stage.
  if (std::exchange(figures_[side], fighter.figure) == fighter.figure) return;
  constexpr float kScale = 0.46F;
  auto& place = get<Widget>(stage, std::string("pan") + side);
  place.removeAllChildren();
  if (fighter.figure.empty()) return;
  place.addChild(std::make_shared<Actor>(fighter.figure, Actor::Params{.ani = "idle", .scale = kScale}));
}

// --- the next fight ---

void BowUI::fight() {
  // Attempts are checked before anything is sent; without any, the tap leads to buying some.
  if (Game->playerDB->getBowLeftTimes() <= 0) return Game->bowCom->buyBowTimes();
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::BOW)) return;
  // Set before the request, as onMatch opens the lineup only if it finds this flag.
  Game->bowCom->setStartMathch(true);
  Game->bowCom->reqToMatch();
}

/// The player sees whom he is going to meet before his lineup opens, unless he has gone elsewhere meanwhile.
void BowUI::onMatch() {
  constexpr double kLook = 1;
  showOpponent();
  // A match that nobody has just asked for is shown on the stage, but the lineup stays closed. The
  // same holds when no opponent was found.
  if (!Game->bowCom->isStartMatch() || !Game->bowDB->getMatchData()) return;
  // Used up at once, so a second ladder_match within the wait can't open the lineup twice.
  Game->bowCom->setStartMathch(false);
  const auto open = [] {
    // Both conditions are tested again, since in that second the player may have left or the
    // opponent may be gone.
    if (!Game->uiManager->isShow("BowUI") || !Game->bowDB->getMatchData()) return;
    Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::BOW_ATK});
  };
  doSthDelay({this, open}, kLook);
}

// --- with whom the player attacks, and who defends him ---

/// Whoever attacks is chosen for each opponent anew.
void BowUI::showLineups() {
  showLineup("panMain/panLineups/panAttack", E_DEPLOY_TYPE::BOW_ATK);
  showLineup("panMain/panLineups/panDefence", E_DEPLOY_TYPE::BOW);
  // Without an opponent there is nothing to choose attackers for, so the button is hidden; the
  // lineup itself stays in view.
  get<Widget>(*root_, "panMain/panLineups/panAttack/btnEdit")
      .setVisible(Game->bowDB->getMatchData().has_value());
}

void BowUI::showLineup(const char* panel, int lineup) {
  auto& block = get<Widget>(*root_, panel);
  const DeployList& stored = Game->deployDB->getDeployListByType(lineup);
  write(block, {{"txtPower", std::to_string(stored.power)}});
  fillPlaces(block, "item", stored.pos, [](Widget& place, int tid) {
    // A tid of 0 is an empty place. It is treated like a companion that AttendantDB doesn't have:
    // the card is hidden and nothing is read from it.
    const AttendantPtr companion = tid == 0 ? nullptr : Game->attendantDB->getAttendantDataByTid(tid);
    get<Widget>(place, "panShow").setVisible(companion != nullptr);
    if (companion) {
      showCompanionCard(place, *companion,
                        {.line = getLevelStr(*companion), .isMarked = false, .tap = {&place, [] {}}});
    }
  });
}

// --- what the grade earns ---

void BowUI::showAwards() {
  auto& panel = get<Widget>(*root_, "panMain/panAward");
  std::vector<int> grades;
  for (const std::int64_t grade : BowSectionConfig.getIds()) grades.push_back(static_cast<int>(grade));
  // Turns the order of the config round, so that its last grade heads the list.
  std::ranges::reverse(grades);
  const auto show = [](Widget& cell, int grade) {
    get<engine::ImageView>(cell, "img").loadTexture(BowSectionConfig.section_icon(grade));
    showGradeName(get<Text>(cell, "txtGrade"), grade);
    write(cell, {{"txtScore", stringCfgCom.contentfmt("bow_points", BowSectionConfig.score(grade))},
                 {"txtAward", BowSectionConfig.award_des(grade)}});
    get<Widget>(cell, "imgOwn").setVisible(grade == Game->bowDB->getCurGrade());
  };
  showList<int>(get<engine::ScrollView>(panel, "lv"), get<Widget>(panel, "grade"), grades, {this, show});
  const BoxState state = Game->bowDB->getLastRankAwardState();
  // The button stays for CantGet as well, where takeAward explains the refusal. The dot and the
  // badge on the tab appear for CanGet alone.
  get<Widget>(panel, "btnTake").setVisible(state != BoxState::Got);
  get<Widget>(panel, "imgTaken").setVisible(state == BoxState::Got);
  showDot(get<Widget>(panel, "btnTake/dot"), state == BoxState::CanGet);
  showBadge(get<Widget>(*root_, "panMain/panTabs/tabAward/badge"), state == BoxState::CanGet ? 1 : 0);
}

/// Whoever waits until he has risen gets more.
void BowUI::takeAward() {
  // Reads the state when it is run, not when the button was drawn. Each refusal has its own tip,
  // and CanGet alone lets the request go on.
  const auto canTake = [] {
    const BoxState state = Game->bowDB->getLastRankAwardState();
    if (state == BoxState::Got) Game->tipMsg(stringCfgCom.content("common_got"));
    if (state == BoxState::CantGet) Game->tipMsg(stringCfgCom.content("bow_tips_8"));
    return state == BoxState::CanGet;
  };
  // The question, the request and the command that answers it are handed over together; the award
  // is asked for in send and nowhere else here.
  Game->bowCom->ask(this, {.check = canTake,
                           .text = [] { return stringCfgCom.content("bow_tips_9"); },
                           .send = [] { Game->bowCom->reqToGetBowAward(); },
                           .command = Cmd::ladder_award});
}

void BowUI::showReds() {
  // Asked once and used twice: for the dot on the button and for the badge on the lineups' tab.
  const bool hasRoom = BowDB::checkDeployTotalRed(E_SYSTEM_TYPE::BOW);
  showDot(get<Widget>(*root_, "panMain/panCombat/btnRecords/panRed"), Game->bowDB->bowDefLoseRed());
  showDot(get<Widget>(*root_, "panMain/panCombat/btnDefence/panRed"), hasRoom);
  showBadge(get<Widget>(*root_, "panMain/panTabs/tabLineups/badge"), hasRoom ? 1 : 0);
}

}  // namespace

static const ScreenEntry bowUIEntry("ui.bow.BowUI", "BowUI", [] { Game->bowCom->openBowUI(); });

void BowCom::openBowUI(int tab) {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::BOW)) return;
  // Three requests go out, but only the last one carries the opening. Should the grade come later
  // than the screen, the redraw on ladder_grade fills it in.
  reqToBowSsList();
  reqToGetBowRank();
  reqToGetBowData(opening([tab] { std::make_shared<BowUI>(tab)->addToScene(); }));
}
