/*
 * Runs the Lingshan screen, where a climb goes through rounds of fight, farewell, treasure and
 * next arrival until it is settled. The progress itself lives in LingShanCom; the screen adds a
 * scene, which tells whether it is idle or busy with an animation or a reward. Redraws and most
 * actions are dropped unless the scene is Rest, so each sequence has to lead back there, usually
 * through rest(), which also draws whatever has changed meanwhile. The entry at the end checks
 * that the feature is open and requests fresh information before the screen is built.
 */
#include "GameClass.h"
#include "config/BowLundaoConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/TextFamily.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "types/DeployType.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/common/Actor.h"
#include "ui/common/Attempts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/lingshan/DriftingLayer.h"
#include "ui/lingshan/Flyer.h"
#include "ui/lingshan/LingShanCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "ui/talisman/TalismanCom.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

namespace action = engine::action;
using engine::get;
using engine::Value;
using engine::Vec2;
using engine::Widget;
using namespace E_LING_SHAN_STATE;

namespace {

/// The way up the Lingshan: the player flies over the mountains, and meets somebody who waits, or what he has
/// left behind.
class CCLingShanUI : public UIer {
 public:
  CCLingShanUI();
  void destroy(const engine::Callback& afterClose = {}) override;
  void notify(const Value& command, const Value& data) override;

 protected:
  void onEnter() override;
  void onSecondEvent() override;

 private:
  /// What the player has to wait for; nothing else is drawn or done meanwhile.
  enum class Scene {
    Rest,
    Treasure,  // opens
    Reward,    // shows above this screen
    Flight,    // somebody comes or leaves
  };

  // Needs the widget pointers that bindWidgetList() fills, so it runs after that.
  void bindFigures();
  /// A victory that he hasn't seen yet still looks like the fight.
  int getShownState() const;
  void rest();
  void show();
  void showTop(bool isClimbing);
  void showTreasure();
  void whenAtRest(const std::function<void()>& act);

  void act();
  void setOut();
  void fight();
  void openTreasure();
  void goOn();
  void buyAttempt();
  void leaveMountain();
  void settle(bool isBeaten);
  void seeVictory();

  void playArrival();
  void playFarewell();

  LingShanCom& com_ = *Game->lingshanCom;
  // Guards the whole screen: show(), act() and whenAtRest() do nothing while it is other than
  // Rest.
  Scene scene_ = Scene::Rest;
  std::string lastWords_;  // of the old man
  // Counts down only while the old man is visible. Starting at 0 lets him speak at the first tick.
  int untilWords_ = 0;     // seconds

  std::shared_ptr<Widget> btnBattle_;
  std::shared_ptr<Widget> panTaoist_;
  std::shared_ptr<Widget> panOpponent_;
  std::shared_ptr<Widget> panMe_;
  std::shared_ptr<Widget> panTreasure_;
  std::shared_ptr<Widget> panTimes_;
  std::shared_ptr<Spine> box_;
  // Places from the layout, taken once before the flights move the figures; show() puts them back
  // there.
  Vec2 taoistHome_;
  Vec2 opponentHome_;
};

// --- what there is ---

CCLingShanUI::CCLingShanUI() : UIer("CCLingShanUI", Game->lingshanCom) {
  loadFullCsb("ui/lingshan/CCLingShanUI.csb");
  // Wraps an action so that it is dropped during a sequence. It takes a plain function pointer, so
  // the lambdas given to it can't capture; those that need the screen call whenAtRest()
  // themselves.
  const auto atRest = [this](void (*way)()) {
    return engine::Callback{this, [=, this] { whenAtRest(way); }};
  };
  // Not wrapped, because act() checks the scene itself. Both figures and the battle button lead to
  // it.
  const engine::Callback act(this, [this] { this->act(); });
  bindWidgetList(
      *root_,
      {
          {"btnRule", atRest([] { common_util::openComContentUI(stringCfgCom.content("ling_shan_help")); })},
          {"panWays/btnAttendant", atRest([] { Game->attendantCom->openAttendantDetailOnMain(); })},
          {"panWays/btnTalisman", atRest([] { Game->talismanCom->openTalismanDetailUI(); })},
          {"panWays/btnShop", {this, [] { Game->shopCom->openShopUI(E_SHOP_TYPE::LUNDAO); }}},
          {"panFoot/btnReset", {this, [this] { whenAtRest([this] { leaveMountain(); }); }}},
          {"panFoot/panTimes", panTimes_},
          {"panFoot/panTimes/panRow/btnAdd", {this, [this] { whenAtRest([this] { buyAttempt(); }); }}},
          {"panFoot/btnBattle", btnBattle_},
          {"panSky/panTaoist", panTaoist_, act},
          {"panSky/panOpponent", panOpponent_, act},
          {"panSky/panMe", panMe_},
          {"panSky/panTreasure", panTreasure_, {this, [this] { whenAtRest([this] { openTreasure(); }); }}},
      });
  bindFigures();
  // News that arrives during a sequence isn't drawn at once; the rest() at its end catches up.
  redrawOn({{{Cmd::lingshan_info}, [this] { show(); }}});
  scheduleUpdate();
}

void CCLingShanUI::bindFigures() {
  constexpr float kTaoist = 0.34F;
  constexpr ActionEx::Float kOwnWaves{.range = 15, .time = 1.2};
  for (const auto& [layer, speed] : {std::pair("far", 56.F), {"near", 60.F}, {"clouds", 300.F}}) {
    get<Widget>(*root_, std::string("panLand/") + layer).attach<DriftingLayer>(speed);
  }
  get<Widget>(*panTaoist_, "panSpine")
      .addChild(Actor::create("league_daoshi", {.ani = "fly", .scale = kTaoist}));
  // show() and the flights fetch this part from the panels, so it has to be attached before the
  // first drawing.
  for (const auto& flyer : {panOpponent_, panMe_}) flyer->attach<Flyer>();
  // Started once for the player, whom no flight moves. The opponent's floating is started afresh
  // in show(), since flights stop it.
  ActionEx::floatingUpAndDown(*panMe_, kOwnWaves);
  taoistHome_ = panTaoist_->getPosition();
  opponentHome_ = panOpponent_->getPosition();

  box_ = Spine::create("com_award_box", {.ani = ""});
  get<Widget>(*panTreasure_, "panSpine").addChild(box_);
  const auto medal =
      std::make_shared<Actor>("uieffect/lingshan_start/skeleton", Actor::Params{.ani = "animation"});
  get<Widget>(*btnBattle_, "panSpine").addChild(medal);
  setBtnSpineClickHandle(*btnBattle_, *medal, {this, [this] { act(); }});
}

void CCLingShanUI::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  Game->notify("bow_ss_ui_close");
}

/// Also after a battle, which may have ended the way or won a treasure.
void CCLingShanUI::onEnter() {
  UIer::onEnter();
  // A running sequence goes on undisturbed and draws the current state when it ends.
  if (scene_ != Scene::Rest) return;
  // The way can't be continued without health, so it is ended here without asking the player.
  if (com_.GetStatus() == Fighting && com_.GetBattleInfo().hp_left <= 0) settle(true);
  // Won, but the victory hasn't been shown: the farewell comes before the treasure.
  if (com_.GetStatus() == UngetTreasure && getShownState() == Fighting) seeVictory();
}

void CCLingShanUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  // The view may also be closed when this screen isn't waiting for it, and then nothing must move
  // on.
  if (command == "GetGoodsViewClosed" && scene_ == Scene::Reward) goOn();
}

void CCLingShanUI::onSecondEvent() {
  constexpr int kPause = 10;
  constexpr double kShown = 5;
  constexpr double kFade = 0.5;
  // The check for visibility comes first, so the countdown stands still while he is hidden. Set to
  // 10, it lets nine ticks pass and he speaks at the tenth.
  if (!panTaoist_->isVisible() || --untilWords_ > 0) return;
  untilWords_ = kPause;
  lastWords_ = pickText("ling_shan_laodaoshi_tip", lastWords_);
  sayOnce(get<Widget>(*panTaoist_, "panBubble"), lastWords_, kShown, kFade);
}

// --- what shows ---

int CCLingShanUI::getShownState() const {
  const int state = com_.GetStatus();
  // The status says UngetTreasure as soon as the fight is won; a battle result of 0 marks that the
  // farewell is still to come.
  return state == UngetTreasure && com_.GetBatRes() == 0 ? Fighting : state;
}

void CCLingShanUI::rest() {
  // Has to be set before show(), which would return at once in any other scene.
  scene_ = Scene::Rest;
  show();
}

// Draws everything from the current state and also undoes what the flights have changed: places,
// scale, direction, visibility and the health bar. It can therefore be called at any time and as
// often as needed.
void CCLingShanUI::show() {
  constexpr ActionEx::Float kWaves{.range = 10, .time = 2};
  if (scene_ != Scene::Rest) return;
  // The shown state, not the status, so that an unseen victory keeps the opponent and the battle
  // text on the screen.
  const int state = getShownState();
  const bool isClimbing = state == Fighting || state == UngetTreasure;
  const LingShanRun& run = com_.GetBattleInfo();

  btnBattle_->setVisible(isClimbing || state == NotStarted);
  get<Widget>(*btnBattle_, "txtStart").setVisible(state == NotStarted);
  get<Widget>(*btnBattle_, "txtBattle").setVisible(state == Fighting);
  get<Widget>(*btnBattle_, "txtAward").setVisible(state == UngetTreasure);
  showAttempts(*panTimes_, com_.GetLeftTime(), BowLundaoConfig.MaxNum);
  showTop(isClimbing);

  panTaoist_->setVisible(state == NotStarted);
  // playArrival() moves him aside, and without this he would stand there at the start of the next
  // climb.
  panTaoist_->setPosition(taoistHome_);
  get<Widget>(*panTaoist_, "panBubble").setVisible(false);

  const PlayerDB& player = *Game->playerDB;
  panMe_->getPart<Flyer>()->show({.sex = player.getGender(),
                                  .name = player.getPlayerName(),
                                  .dh = player.getCurDHId(),
                                  .hp_left = run.hp_left,
                                  .hp_max = run.hp_max});
  Flyer& opponent = *panOpponent_->getPart<Flyer>();
  opponent.show(
      {.sex = run.sex, .name = run.nick, .dh = run.dh, .hp_left = run.opp_hp_left, .hp_max = run.opp_hp_max});
  opponent.showHp(true);
  opponent.turn(true);
  // Ends the floating of the last redraw, or several would add up and carry him away from his
  // place.
  panOpponent_->stopAllActions();
  panOpponent_->setVisible(state == Fighting);
  panOpponent_->setPosition(opponentHome_);
  panOpponent_->setScale(1);
  // Comes after the place has been set, so that he floats around his home.
  ActionEx::floatingUpAndDown(*panOpponent_, kWaves);

  panTreasure_->setVisible(state == UngetTreasure);
  if (state == UngetTreasure) showTreasure();
}

void CCLingShanUI::showTop(bool isClimbing) {
  const LingShanRun& run = com_.GetBattleInfo();
  // Without a maximum there is nothing to divide by, and the share is 0. With 300 of 1200 it is
  // 0.25, and the bar gets 25.
  const float share = run.hp_max > 0 ? static_cast<float>(run.hp_left) / static_cast<float>(run.hp_max) : 0;
  const std::string hp =
      common_util::getShortString(run.hp_left) + "/" + common_util::getShortString(run.hp_max);
  const auto last = BowLundaoConfig.MaxId();
  get<Widget>(*root_, "panTop/txtReady").setVisible(!isClimbing);
  get<Widget>(*root_, "panTop/txtRound").setVisible(isClimbing);
  get<Widget>(*root_, "panTop/panBoard").setVisible(isClimbing);
  write(*root_, {{"panTop/txtRound", stringCfgCom.contentfmt("ling_shan_round", run.battle_round)},
                 {"panTop/panBoard/txt", engine::formatText("%d/%d", run.battle_round, last)},
                 {"panTop/txtHp", isClimbing ? hp : "100%"}});
  get<engine::LoadingBar>(*root_, "panTop/lbHp").setPercent(isClimbing ? 100 * share : 100);
}

// --- treasures ---

/// The box as it waits, and as it opens.
struct BoxLook {
  const char* closed;
  const char* opening;
};
const BoxLook& boxOf(int round) {
  static constexpr BoxLook kTiers[] = {
      {"animation2", "animation3"}, {"animation4", "animation5"}, {"animation", "animation1"}};
  const std::int64_t tier = BowLundaoConfig.box(round);
  // Tiers count from 1: tier 2 takes the entry at index 1, "animation4" and "animation5". A tier
  // outside 1 to 3 gets the first look instead of reading past the table.
  return kTiers[tier >= 1 && tier <= std::ssize(kTiers) ? tier - 1 : 0];
}

void CCLingShanUI::showTreasure() {
  box_->changeAnimation(boxOf(com_.GetBattleInfo().battle_round).closed, true);
}

// The box opens first, and the request is sent when its animation has ended. A refusal, or the
// second callback of the request, leads back to rest(), where the box waits again as long as the
// status still has a treasure.
void CCLingShanUI::openTreasure() {
  constexpr double kUntilRewards = 0.5;
  // Set before the animation starts, so a second tap on the box doesn't open it twice.
  scene_ = Scene::Treasure;
  btnBattle_->setVisible(false);
  const auto onReply = [this](const Value& reply) {
    if (isRefused(reply)) return rest();
    // From here the closing of the reward view, or the check below, calls goOn().
    scene_ = Scene::Reward;
    panTreasure_->setVisible(false);
    // Companions show in another way, and then nothing tells when the player has seen them.
    const auto goOnWithoutView = [this] {
      // The scene is checked because the view may have been opened and closed within the half
      // second; goOn() has then left Reward and must not run again.
      if (scene_ == Scene::Reward && !Game->tinyCom->isOpen("GetGoodsView")) goOn();
    };
    doSthDelay({this, goOnWithoutView}, kUntilRewards);
  };
  const auto ask = [this, onReply] { com_.reqGainAward({this, onReply}, {this, [this] { rest(); }}); };
  box_->playSeq({boxOf(com_.GetBattleInfo().battle_round).opening}, {this, ask});
}

/// The player has seen what was in the box.
void CCLingShanUI::goOn() {
  // Comes first because the settlement ends in show(), which draws only at rest. playArrival()
  // sets its own scene.
  scene_ = Scene::Rest;
  if (com_.GetStatus() == Done) return settle(false);
  // The reward was not the last one, and the next opponent is already in the run.
  if (com_.GetStatus() == Fighting) return playArrival();
  show();
}

// --- what the player does ---

void CCLingShanUI::whenAtRest(const std::function<void()>& act) {
  if (scene_ == Scene::Rest) act();
}

void CCLingShanUI::act() {
  if (scene_ != Scene::Rest) return;
  // Decides by the real status and not the shown one, since a won fight needs another answer than
  // one still to be fought.
  switch (com_.GetStatus()) {
    case NotStarted:
      // Without attempts left the same button offers to buy one.
      return com_.GetLeftTime() > 0 ? setOut() : buyAttempt();
    case Fighting:
      return fight();
    case UngetTreasure:
      // A tap after an unseen victory plays the farewell first; the box can be opened once that
      // has been seen.
      return getShownState() == Fighting ? seeVictory() : openTreasure();
    default:
      return;
  }
}

// The steps run in the opposite order to their definitions: fresh information, then the question,
// then the battle request, and at last the arrival. A refusal at any of the requests ends the
// chain.
void CCLingShanUI::setOut() {
  const auto onReply = [this](const Value& reply) {
    // The reply alone isn't enough: the arrival draws the opponent from the run, so the climb has
    // to have begun.
    if (!isRefused(reply) && com_.GetStatus() == Fighting) playArrival();
  };
  const auto ask = [this, onReply] {
    // The question is tied to a climb that hasn't started, and `holds` tells whether this is still
    // so.
    com_.ask(this, {.holds = [this] { return com_.GetStatus() == NotStarted; },
                    .text =
                        [this] {
                          // Read when the text is made, after the information has been renewed, so
                          // it names the health of the current lineup.
                          const std::int64_t hp = com_.GetBattleInfo().hp_max;
                          return stringCfgCom.contentfmt("ling_shan_tips6", common_util::getShortString(hp));
                        },
                    .send =
                        [this, onReply] {
                          com_.reqBattle({this, onReply});
                        },
                    .command = Cmd::lingshan_battle});
  };
  // With the lineup that he has by now.
  com_.reqInitInfo({this, [ask](const Value& reply) {
                      if (!isRefused(reply)) ask();
                    }});
}

void CCLingShanUI::fight() {
  const LingShanRun& run = com_.GetBattleInfo();
  // With no health left there is no lineup to choose, and a message shows instead.
  if (run.hp_left <= 0) return Game->tipMsg(stringCfgCom.content("ling_shan_no_hp"));
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::LING_SHAN, .player_id = run.player_id});
}

void CCLingShanUI::buyAttempt() {
  const auto ask = [](const ShopOffer& offer) {
    return stringCfgCom.contentfmt("ling_shan_buy_battle_tips", offer.price, offer.count, offer.vip,
                                   offer.left, offer.limit);
  };
  const auto onReply = [this](const Value& reply) {
    // The purchase goes through the shop, so the attempts are requested again from here.
    if (!isRefused(reply)) com_.reqInitInfo();
  };
  Game->shopCom->openBuyModelView(BowLundaoConfig.ShopBuyId, 1, {this, ask}, {this, onReply});
}

void CCLingShanUI::leaveMountain() {
  const LingShanRun& run = com_.GetBattleInfo();
  // Outside a fight, or with no health left, there is nothing to lose by leaving, so no question
  // is asked. No health left counts as beaten.
  if (com_.GetStatus() != Fighting || run.hp_left <= 0) return settle(run.hp_left <= 0);
  com_.ask(this,
           {.holds = [this, round = run.battle_round] { return com_.GetBattleInfo().battle_round == round; },
            .text = [] { return stringCfgCom.content("ling_shan_tips5"); },
            .send = [this] { settle(false); }});
}

/// Ends the way and shows what it has brought.
void CCLingShanUI::settle(bool isBeaten) {
  // Read before the request, because the text has to tell of the run that is being ended, whatever
  // the reply does to it.
  const int round = com_.GetBattleInfo().battle_round;
  const auto last = BowLundaoConfig.MaxId();
  // Beaten in round 5 of 20, the text gets 4, the last round that was won. Leaving in round 5
  // gives 5, and at the last round another text without numbers is used.
  const std::string text = isBeaten        ? stringCfgCom.contentfmt("ling_shan_tips10", round - 1, last)
                           : round >= last ? stringCfgCom.content("ling_shan_tips9")
                                           : stringCfgCom.contentfmt("ling_shan_tips8", round, last);
  const auto onReply = [this, text](const Value& reply) {
    if (isRefused(reply)) return;
    // The screen is redrawn through the callback of the settlement view, not as soon as the reply
    // is there.
    Game->tinyCom->openDupJieSuan(gainsOf(reply["ttl_awards"]), text, {this, [this] { show(); }});
  };
  com_.reqQuit({this, onReply});
}

void CCLingShanUI::seeVictory() {
  com_.reqBattleFlag({this, [this] {
                        // Something else may have begun while the reply was on its way. With two
                        // quick taps, the second reply finds the scene in Flight and doesn't start
                        // the farewell again.
                        if (scene_ == Scene::Rest) playFarewell();
                      }});
}

// --- who comes and leaves ---

/// The old man makes way, and the next opponent comes from behind.
void CCLingShanUI::playArrival() {
  constexpr double kStep = 0.8;
  constexpr double kFlight = 1;
  constexpr float kWay = 512;
  constexpr Vec2 kFrom{-128, 160};
  constexpr Vec2 kTurn{450, 50};
  constexpr float kFar = 0.8F;
  // Has to be read before rest(), because that hides the old man as soon as the climb has begun.
  const bool isFirst = panTaoist_->isVisible();
  rest();  // with the new opponent
  // After rest(), which has set the scene to Rest; the other way round, taps and redraws would get
  // through during the flight.
  scene_ = Scene::Flight;
  btnBattle_->setVisible(false);
  panTaoist_->setVisible(isFirst);
  // On later rounds he is hidden and moves unseen; the next show() puts him back.
  panTaoist_->runAction(action::moveBy(kStep, {kWay, 0}));

  Flyer& opponent = *panOpponent_->getPart<Flyer>();
  opponent.turn(false);
  // show() has just started the floating, which would disturb the moves below.
  panOpponent_->stopAllActions();
  panOpponent_->setVisible(false);
  panOpponent_->setScale(kFar);
  // Starts at x -128 whatever his home is, and 160 above its height.
  panOpponent_->setPosition({kFrom.x, opponentHome_.y + kFrom.y});
  // He appears after 0.8 seconds, flies for one second to the turning point, turns round and takes
  // another second to reach his home and full size. After 2.8 seconds rest() frees the screen and
  // starts his floating.
  panOpponent_->runSeq(
      {action::delay(kStep), action::show(), action::moveTo(kFlight, {kTurn.x, opponentHome_.y + kTurn.y}),
       action::call({this, [&opponent] { opponent.turn(true); }}),
       action::together({action::moveTo(kFlight, opponentHome_), action::scaleTo(kFlight, 1)}),
       action::call({this, [this] { rest(); }})});
}

/// The loser has a word to say, and leaves his treasure behind.
void CCLingShanUI::playFarewell() {
  constexpr double kWords = 2;
  constexpr double kFade = 0.2;
  constexpr double kUntilLeaving = 2.5;
  constexpr double kFlight = 0.5;
  constexpr float kWay = 256;
  scene_ = Scene::Flight;
  btnBattle_->setVisible(false);
  Flyer& opponent = *panOpponent_->getPart<Flyer>();
  opponent.showHp(false);
  // A redraw may have hidden him once the victory counts as seen, but he still has to speak and
  // leave.
  panOpponent_->setVisible(true);
  panOpponent_->stopAllActions();
  sayOnce(get<Widget>(*panOpponent_, "panBubble"), pickText("ling_shan_treasure_call_"), kWords, kFade);
  // Leaves after 2.5 seconds, when his words have had their 2 seconds, and flies 256 to the side
  // in half a second. The final rest() then draws the treasure if the status has one.
  panOpponent_->runSeq({action::delay(kUntilLeaving),
                        action::call({this, [&opponent] { opponent.turn(false); }}),
                        action::moveBy(kFlight, {kWay, 0}), action::call({this, [this] { rest(); }})});
}

}  // namespace

// Constructed at program start, so the lambda must not touch Game until it is called.
static const ScreenEntry ccLingShanUIEntry("ui.lingshan.CCLingShanUI", "CCLingShanUI",
                                           [] { Game->lingshanCom->openLingShanUI(); });

// Three steps, each started by the one before: the check that the system is open, the request for
// information, and the screen. The constructor and the first drawing can so rely on a state that
// has been asked for just now.
void LingShanCom::openLingShanUI() {
  const auto open = [this] {
    // Tested after the request rather than before, since the information may change the state.
    if (state_ == Invalid) return Game->tipMsg(stringCfgCom.content("common_sys_not_opend"));
    std::make_shared<CCLingShanUI>()->addToScene();
  };
  const auto ask = [this, open] { reqInitInfo(opening(open)); };
  Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::LING_SHAN, {this, ask});
}
