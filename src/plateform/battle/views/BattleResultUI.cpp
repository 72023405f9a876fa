/*
 * Shows how a battle has ended. The constructor fills the title, the team, the rank and either the
 * gains or the tips from the battle's report, depending on who won and whether the player took
 * part. All of it then stays hidden behind an opening effect until showButtons reveals it.
 * Whatever a tip opens is handed to exitBat, so it does not depend on this screen. At the end
 * stand a sample entry and the BattleCom method that opens the screen.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/ExpAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "framework/ListFilling.h"
#include "framework/Texts.h"
#include "lib/ConnectHandler.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/AttendantData.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/Actor.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::copyOf;
using engine::get;
using engine::ListView;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// What the strategies of a kind of stage are filed under.
int getStrategyKind(int dungeonType) {
  switch (dungeonType) {
    case BatDungeonType::ELITE:
      return DungeonCom::DevilTown;
    case BatDungeonType::HARD_DUNGEON:
      return DungeonCom::HardDup;
    case BatDungeonType::DAILY_DUNGEON:
      return DungeonCom::DailyDup;
    case BatDungeonType::GHOST:
      return DungeonCom::GhostTower;
    case BatDungeonType::MONSTER_DUP:
      return DungeonCom::MonsterTower2;
    default:
      return DungeonCom::MainDup;
  }
}

/// All the experience that completes a level.
double getExpUpTo(int level) {
  const auto* row = ExpAttendantConfig.find(level);
  // A level without a row counts as 0 experience, which also serves playExp when it asks for the
  // level below the first.
  return row ? static_cast<double>(row->exp) : 0;
}

/// How far the companion has risen by now, which is more than its experience says: there may be a limit.
int getLevelNow(const AttExpChange& change) {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(change.att_id);
  // If the companion cannot be found, the level from the report stands, and playExp then shows no
  // rise.
  return companion ? companion->level : change.lv;
}

/// How a battle has ended: what was won and learnt, or how to get stronger.
class BattleResultUI : public UIer {
 public:
  BattleResultUI();

 private:
  const BattleTeam& getWinner() const { return report_.isWon ? report_.me : report_.enemy; }
  bool hasGains() const { return !report_.award.empty() || !report_.att_exp_changes.empty(); }
  void showTitle();
  void showTeam();
  void showRank();
  void showWon();
  void showLost();
  void showRewardList();
  void addExpRow(const AttExpChange& change);
  static void playExp(Widget& row, const AttExpChange& change);
  Widget& addTip(const char* icon, const char* text, const engine::Callback& open);

  void playResultEffect();
  void showButtons();
  void addParticles(const char* name, engine::Vec2 place);

  // A reference and not a copy: the report has to stay in the battle's data while this screen
  // reads it.
  const BattleReport& report_ = Game->battleCom->getBattleDB().getReport();
  const BatRolePlay role_ = Game->battleCom->getBattleDB().getMyRolePlay();
  const int dungeonType_ = Game->battleCom->getBattleDB().getDungeonType();
  std::shared_ptr<Widget> panel_ui_;
  std::shared_ptr<ListView> listReward_;
  std::shared_ptr<ListView> listAtt_;
  std::shared_ptr<ListView> listTips_;
};

BattleResultUI::BattleResultUI() : UIer("BattleResultUI") {
  loadFullCsb("ui/battle/battle_result.csb");
  bindWidgetList(*root_, {
                             {"Panel_ui", panel_ui_},
                             {"Panel_ui/Panel_win/Panel_reward/listReward", listReward_},
                             {"Panel_ui/Panel_win/Panel_reward/listAtt", listAtt_},
                             {"Panel_ui/Panel_failed/Panel_tips/listTips", listTips_},
                             {"Panel_ui/btn_replay", {this, [] { Game->battleCom->doRePlay(); }}},
                             {"Panel_ui/btn_close", {this, [] { Game->battleCom->exitBat(); }}},
                         });
  // The hint for the main line appears only after the player's own victory as the attacker.
  const bool isMine = role_ == BatRolePlay::ATK && report_.isWon;
  get<Widget>(*panel_ui_, "Panel_win/Pan_mainDupTip")
      .setVisible(isMine && dungeonType_ == BatDungeonType::MAIN_LINE);
  showTitle();
  showTeam();
  showRank();
  // Someone who only watches sees neither the tips nor, below, the rewards.
  get<Widget>(*panel_ui_, "Panel_failed").setVisible(role_ != BatRolePlay::OTHER && !report_.isWon);
  if (role_ == BatRolePlay::OTHER) {
    get<Widget>(*panel_ui_, "Panel_win/Panel_reward").setVisible(false);
  } else if (report_.isWon) {
    showWon();
  } else {
    showLost();
  }
  // Comes after the filling, since it hides the finished panel until its effect gives the sign.
  playResultEffect();
  Game->connectHandler->sendHeartBeat();
}

/// Where the player has won, or who has won a battle of others. Where nothing follows it needs no sheet.
void BattleResultUI::showTitle() {
  const bool isOfOthers = role_ == BatRolePlay::OTHER;
  // Nothing follows the title in a battle of others or in a victory without gains. The title then
  // moves from the stage text to the winner's banner.
  const bool isAlone = isOfOthers || (report_.isWon && !hasGains());
  const auto* stage = DungeonConfig.find(report_.scene_id);
  // Three cases: the winner's name for a battle of others, the stage's description for a victory
  // on a known stage, and otherwise nothing, which also hides the banner.
  const std::string title = isOfOthers ? stringCfgCom.contentfmt("bat_winner", getWinner().attend_name)
                            : stage && report_.isWon ? stage->desc
                                                     : "";
  get<Widget>(*panel_ui_, "panGround").setVisible(!isAlone);
  get<Widget>(*panel_ui_, "panWinner").setVisible(isAlone && !title.empty());
  write(*panel_ui_, {{"panWinner/txt", title}, {"Panel_win/txt_stage", isAlone ? "" : title}});
}

/// Side A's companions stand over the result, in the shade when they have lost. Whoever only watches sees the
/// winners.
void BattleResultUI::showTeam() {
  struct Place {
    float x;
    float scale;
  };
  // The first stands in the middle, the next ones alternate left and right and get smaller. The
  // third, for instance, stands at 435 with scale 0.42; a sixth would find no place.
  constexpr Place kPlaces[] = {{320, 0.5F}, {205, 0.42F}, {435, 0.42F}, {95, 0.36F}, {545, 0.36F}};
  constexpr float kShade = 0.5F;
  auto& ground = get<Widget>(*panel_ui_, "Panel_team");
  // Only a player who took part can have lost; for a watcher getWinner decides whose companions
  // come.
  const bool hasLost = !report_.isWon && role_ != BatRolePlay::OTHER;
  const auto& team = (hasLost ? report_.me : getWinner()).attendants;
  for (std::size_t i = 0; i < std::min(team.size(), std::size(kPlaces)); ++i) {
    const auto figure =
        std::make_shared<Actor>(team[i].getSpinePath(), Actor::Params{.scale = kPlaces[i].scale});
    figure->changeAnimation(hasLost ? "hurt" : "attack", false, "idle");
    if (hasLost) figure->setGrayNum(kShade);
    figure->setPosition({kPlaces[i].x, 0});
    // Orders fall from 0 to -4, so each figure stands behind the one before it.
    ground.addChild(figure, -static_cast<int>(i));
  }
}

/// From the old rank to the new one, together in the middle.
void BattleResultUI::showRank() {
  constexpr float kGap = 5;
  auto& panel = get<Widget>(*panel_ui_, "pan_rank");
  const auto from = report_.param.find("old_rank");
  const auto to = report_.param.find("new_rank");
  // Both ranks have to be in the report; a defeat, a defence or a watched battle shows no change
  // of rank.
  const bool isShown =
      from != report_.param.end() && to != report_.param.end() && report_.isWon && role_ == BatRolePlay::ATK;
  panel.setVisible(isShown);
  if (!isShown) return;
  auto& old = get<Text>(panel, "txt_from");
  auto& info = get<Widget>(panel, "pan_info");
  auto& now = get<Text>(info, "txt_to");
  // Both texts have to be set before the widths are read below, because the layout follows from
  // them.
  old.setString(from->second);
  now.setString(to->second);
  // The second part follows the end of the old rank: at x 20 with a width of 40, it moves to 65.
  info.setPositionX(old.getPositionX() + old.getContentWidth() + kGap);
  // Continuing that example, a new rank at 30 inside its part and 40 wide ends at 65 + 30 + 40 =
  // 135. In a panel 640 wide the whole then starts at (640 - 135) / 2 = 252.5.
  const float width = info.getPositionX() + now.getPositionX() + now.getContentWidth();
  panel.setPositionX((panel_ui_->getContentWidth() - width) / 2);
}

void BattleResultUI::showWon() {
  get<Widget>(*panel_ui_, "Panel_win/Panel_reward").setVisible(hasGains());
  showRewardList();
  for (const AttExpChange& change : report_.att_exp_changes) addExpRow(change);
  // Comes after the loop, when all rows are in the list.
  handleResize(*listAtt_);
}

void BattleResultUI::showLost() {
  const bool isNoStage = report_.scene_id == BatSceneID::DFT || dungeonType_ == BatDungeonType::DFT;
  // A defeat shows an award only in a battle that belongs to no stage, by its scene or by its
  // type.
  const bool hasAward = isNoStage && !report_.award.empty();
  get<Widget>(*panel_ui_, "Panel_win/Panel_reward").setVisible(hasAward);
  if (hasAward) {
    Widget& ways = get<Widget>(*panel_ui_, "Panel_failed/Panel_tips");
    // The tips take over the size of the belowAward widget so that both lists find room, and the
    // layout is refreshed because the size has changed.
    ways.setContentSize(get<Widget>(*panel_ui_, "Panel_failed/belowAward").getContentSize());
    ways.refreshLayout();
    showRewardList();
  }
  // The gift is offered only while that recharge is open and a gift level other than 0 is there.
  if (Game->rcgCom->isOpenFrcg() && Game->rcgCom->getGiftVipLv()) {
    // The callbacks of the tips belong to Game and not to this screen, which has been left by the
    // time they run.
    Widget& offer =
        addTip("gameres/icons/gift.png", "vip_gift_name", {Game, [] { Game->rcgCom->openFrcgView(); }});
    get<Widget>(offer, "imgRed").setVisible(Game->rcgCom->getRedNum() > 0);
  }
  addTip("gameres/power_manual/btn_power_manual.png", "bat_result_wybq",
         {Game, [] { Game->dungeonCom->openPowerManualView(); }});
  addTip("gameres/dungeon/icon_fb1.png", "bat_result_gl",
         {Game, [kind = getStrategyKind(dungeonType_), stage = report_.scene_id] {
            Game->dungeonCom->openStrategyView(kind, stage);
          }});
  handleResize(*listTips_);
}

void BattleResultUI::showRewardList() {
  showRewards(*listReward_, get<Widget>(*root_, "templates/temp_rewarditem"), report_.award);
}

/// A way to get stronger: it opens in the scene below, once the battle has been left.
Widget& BattleResultUI::addTip(const char* icon, const char* text, const engine::Callback& open) {
  const auto tip = copyOf(get<Widget>(*root_, "templates/temp_tipitem"));
  get<engine::ImageView>(*tip, "img").loadTexture(icon);
  get<Text>(*tip, "name").setString(stringCfgCom.content(text));
  // The click belongs to this screen, but it carries its own copy of the callback and hands it to
  // exitBat.
  bindClickFunc(get<Widget>(*tip, "sender"), {this, [open] { Game->battleCom->exitBat(open); }});
  listTips_->pushBackCustomItem(tip);
  return *tip;
}

// --- what companions have learnt ---

void BattleResultUI::addExpRow(const AttExpChange& change) {
  constexpr double kUntilBars = 0.5;
  const auto row = copyOf(get<Widget>(*root_, "templates/panAttendantItem"));
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(change.att_id);
  // The row begins with the level before the battle and an empty bar; playExp brings both up to
  // date half a second later.
  write(*row, {{"labName", companion->name}, {"txtLevel", std::to_string(change.lv)}});
  get<engine::ImageView>(*row, "panShow/imgIcon").loadTexture(companion->icon);
  get<engine::ImageView>(*row, "panShow/imgBoard").loadTexture(companion->quality_icon);
  get<engine::LoadingBar>(*row, "loadingBar").setPercent(0);
  listAtt_->pushBackCustomItem(row);
  // The delay runs on the row and its handler names the row as owner, so the plain pointer is used
  // only while the row exists. Capturing a shared pointer would make the row hold itself.
  row->doSthDelay({row.get(), [row = row.get(), change] { playExp(*row, change); }}, kUntilBars);
}

/// The bar fills with the experience, and starts anew with every level that the companion has reached.
void BattleResultUI::playExp(Widget& row, const AttExpChange& change) {
  constexpr double kSeconds = 2.5;
  constexpr float kAboveMiddle = 45;
  constexpr float kStar = 0.4F;  // fits into the list
  const auto begin = [change](engine::Node&) -> action::Progress {
    // Level and limit live inside the progress function and keep their values from one step to the
    // next, so every row counts for itself.
    return [change, level = change.lv, last = getLevelNow(change)](engine::Node& node, float share) mutable {
      // With 100 experience before and 400 gained, a share of 0.5 shows +200 and a total of 300.
      const double shown = static_cast<double>(change.add_exp) * share;
      const double total = static_cast<double>(change.old_exp) + shown;
      // Each step raises the level by one at most, so several levels take several steps. It stops
      // at the level the companion really has, even if the experience would reach further.
      if (total >= getExpUpTo(level) && level < last) {
        ++level;
        const engine::Vec2 middle{node.getContentWidth() / 2, node.getContentHeight() / 2 + kAboveMiddle};
        const auto effect = Actor::create("att_level_up", {.isLoop = false, .scale = kStar});
        effect->setPosition(middle);
        node.addChild(effect);
        // The star removes itself when its animation ends; otherwise one would stay in the row for
        // each level gained.
        effect->playSeq({"animation"}, {effect.get(), [actor = effect.get()] { actor->removeSelf(); }});
      }
      const double floor = getExpUpTo(level - 1);
      // Only the part within the current level counts. If level 1 ends at 100 and level 2 at 300,
      // a total of 150 at level 2 gives 50 / 200 = 25 percent. The lower bound of 1 prevents a
      // division by zero when two levels end at the same value.
      const double percent = (total - floor) / std::max(getExpUpTo(level) - floor, 1.0) * 100;
      get<Text>(node, "txtLevel").setString(std::to_string(level));
      get<Text>(node, "labAddExp").setString(fmt::format("+{}", std::llround(shown)));
      // Held at 100, because a companion at his limit can have more experience than his level
      // takes.
      get<engine::LoadingBar>(node, "loadingBar").setPercent(static_cast<float>(std::min(percent, 100.0)));
    };
  };
  row.runAction(action::tween(kSeconds, begin));
}

// --- the effect that it begins with ---

void BattleResultUI::playResultEffect() {
  constexpr engine::Vec2 kFeet{320, 580};
  constexpr double kPatience = 1.5;
  // Narrower than in showTitle: a watched battle against an NPC uses the ordinary look of victory
  // or defeat.
  const bool isOfOthers = role_ == BatRolePlay::OTHER && !report_.enemy.isNPC();
  const bool isWinLook = report_.isWon || isOfOthers;
  // Between two players there is always a winner to celebrate, so the victory skeleton plays
  // either way, and its two animations tell which side has won.
  const char* animation = isOfOthers ? (report_.isWon ? "animation1" : "animation2") : "animation";
  common_util::playSoundByConfig(report_.isWon ? "battle_win" : "battle_failed");
  // Hidden until showButtons, which also reads this visibility to know whether it has already run.
  panel_ui_->setVisible(false);

  // Any event in the animation reveals the panel; if none comes, the timer at the end does so
  // after 1.5 seconds.
  const engine::Handler<void(const engine::AnimationReport&)> onEvent{this,
                                                                      [this](const auto&) { showButtons(); }};
  const auto effect = std::make_shared<Actor>(
      isWinLook ? "battle/modeleff/result_win/skeleton" : "battle/modeleff/result_fail/skeleton",
      Actor::Params{
          .ani = animation, .isLoop = false, .handle = {{engine::AnimationReport::Kind::Event, onEvent}}});
  auto& ground = get<Widget>(*root_, "Panel_bg");
  ground.addChild(effect);
  // The place is given within panel_ui_ and goes through world coordinates into the background,
  // which is a different parent.
  effect->setPosition(ground.convertToNode(panel_ui_->convertToWorld(kFeet)));
  if (report_.isWon) addParticles("taohua", {360, 600});
  // The player can always leave, whatever the effect does.
  doSthDelay({this, [this] { showButtons(); }}, kPatience);
}

void BattleResultUI::showButtons() {
  // Both the event and the timer lead here. The second call has to do nothing, or the fireworks
  // would go off twice.
  if (panel_ui_->isVisible()) return;
  panel_ui_->setVisible(true);
  if (!report_.isWon) return;
  addParticles("yanhua", {420, 780});
  addParticles("yanhua", {220, 580});
  // The last two bursts follow after 0.1 and 0.2 seconds, so that they do not all start together.
  doSthDelay({this, [this] { addParticles("yanhua-X", {220, 700}); }}, 0.1);
  doSthDelay({this, [this] { addParticles("center_fly", {320, 550}); }}, 0.2);
}

void BattleResultUI::addParticles(const char* name, engine::Vec2 place) {
  const auto particles = std::make_shared<Actor>("particles/" + std::string(name) + ".plist",
                                                 Actor::Params{.animType = ActorType::particle});
  // The particles hang on the root at order 1 and not in the panel, so their place is converted
  // from the panel's coordinates.
  root_->addChild(particles, 1);
  particles->setPosition(root_->convertToNode(panel_ui_->convertToWorld(place)));
}

}  // namespace

/// An example: a stage that the player has won.
static const ScreenEntry battleResultUIEntry("plateform.battle.views.BattleResultUI", "BattleResultUI", [] {
  const auto award = [](int type, int id, int amount) {
    return Value::record({{"type", type}, {"subtype", id}, {"value", amount}});
  };
  const auto learnt = [](int companion, int level) {
    // Both companions gain 5000 from nothing, one from level 1 and one from level 5, but each
    // rises only as far as the level the player's own companion has.
    return Value::record({{"att_id", companion}, {"lv", level}, {"old_exp", 0}, {"add_exp", 5000}});
  };
  const Value player = Value::record({{"attend_id", Game->playerDB->getPlayerUid()}});
  Game->battleCom->clear();  // a battle that still plays reads its report
  Game->battleCom->getBattleDB().setReport(
      Value::record({{"scene_id", 3},
                     {"result", 1},
                     {"a_bat_info", player},
                     {"award", Value::list({award(1, 1, 20000), award(7, 10001, 5), award(7, 10024, 2)})},
                     {"att_exp_changes", Value::list({learnt(2101, 1), learnt(2102, 5)})}}));
  std::make_shared<BattleResultUI>()->addToScene();
});

// Defined here because BattleResultUI is in an unnamed namespace, where no other source file can
// name it. Game receives the screen as a new layer.
void BattleCom::openBattleResult() { Game->addLayer(std::make_shared<BattleResultUI>()); }
