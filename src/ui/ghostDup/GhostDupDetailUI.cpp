/*
 * Shows the run floor by floor and drives it onward. News of the run, the end of a walk, a closed
 * box or closed card screen all lead to goOn, which reads the state from GhostDupDB and picks the
 * one next step: walk, claim the box, open the cards, end the run, or wait for the player. The
 * screen keeps only the floor it shows and whether something is playing; news that comes during an
 * animation is not queued but found in the database when goOn runs again. Fighting, reviving and
 * giving up go out as requests.
 */
#include <vector>

#include "GameClass.h"
#include "config/GhostDupConfig.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "rules/GhostCards.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "ui/common/Actor.h"
#include "ui/common/BoxShow.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"
#include "util/common_util/Links.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;
using namespace E_GHOST_DUP_STATE;

namespace {

/// A run through the ghost tower: the floor with its monster, and whatever comes after it.
class GhostDupDetailUI : public UIer {
 public:
  GhostDupDetailUI();

 protected:
  void onEnter() override;

 private:
  void goOn();
  void showFloor();
  void showState();
  void openBox(const std::vector<Triple>& awards);
  void drawSoon(double delay);
  void walkOn();
  void arrive();

  void fight();
  void revive();
  void giveUp();

  GhostDupCom& com_ = *Game->ghostDupCom;
  const GhostDupDB& db_ = *Game->ghostDupDB;
  int floor_ = 0;        // the one that shows; 0 before there is any
  bool isBusy_ = false;  // a box opens, or the player walks
  std::shared_ptr<Widget> panMonView_;
  std::shared_ptr<Widget> panMonster_;
  std::shared_ptr<Widget> panBattle_;
  std::shared_ptr<Widget> panRevive_;
  std::shared_ptr<Widget> btnGoOn_;
  std::shared_ptr<Widget> panBox_;
  std::shared_ptr<Widget> panRed_;
  std::shared_ptr<Actor> road_;
  std::shared_ptr<Actor> role_;
  std::shared_ptr<Actor> monster_;
  // The pending opening of the cards, kept so that a later call can replace it.
  engine::Timer draw_;
  // The pending appearance of btnGoOn, stopped whenever the state is shown anew.
  engine::Timer help_;
};

std::shared_ptr<Actor> addActor(Widget& place, const std::string& file, const std::string& animation,
                                float scale) {
  const auto actor = std::make_shared<Actor>(file, Actor::Params{.ani = animation, .scale = scale});
  place.addChild(actor);
  return actor;
}

GhostDupDetailUI::GhostDupDetailUI() : UIer("GhostDupDetailUI", Game->ghostDupCom) {
  constexpr float kRole = 0.36F;
  loadFullCsb("ui/ghostDup/ghostDupDetailUI.csb");
  bindWidgetList(
      *root_,
      {
          {"panMonView", panMonView_},
          {"panMonView/panMonster", panMonster_},
          {"panBox", panBox_},
          {"btnRule", {this, [] { common_util::openComContentUI(stringCfgCom.content("ghost_dup_tips")); }}},
          {"panWays/btnAttendant", {this, [this] { com_.openGhostAttendantUI(); }}},
          {"panWays/btnShop", {this, [] { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
          {"panWays/btnAward", {this, [this] { com_.openGhostDupFirstPassAwardUI(); }}},
          {"panWays/btnAward/panRed", panRed_},
          {"panFoot/panBattle", panBattle_},
          {"panFoot/panBattle/btnBattle", {this, [this] { fight(); }}},
          {"panFoot/panRevive", panRevive_},
          {"panFoot/panRevive/btnRevive", {this, [this] { revive(); }}},
          {"panFoot/btnGoOn", btnGoOn_, {this, [this] { goOn(); }}},
          {"panFoot/btnReset", {this, [this] { giveUp(); }}},
          {"panFoot/btnPause", {this, [this] { onClose(); }}},
      });
  // The server may tell of a new run a little later.
  for (Widget* const part : {panMonView_.get(), &get<Widget>(*root_, "panTitle")}) part->setVisible(false);
  road_ = addActor(get<Widget>(*root_, "panRoad"), "uieffect/yinbing_lumian/skeleton", "animation", 1);
  // The road moves only while the player walks: walkOn resumes it and arrive pauses it again.
  road_->pause();
  role_ = addActor(get<Widget>(*root_, "panRole"), GhostDupDB::getRoleSpinePath(), "idle", kRole);
  // The closing of the card screen is listened to as well, because goOn does nothing while that
  // screen is open and would otherwise miss news that came in the meantime.
  redrawOn({{{Cmd::ghost_run, "on_ghost_draw_ui_close"}, [this] { goOn(); }}});
}

/// Also after a battle, during which the player may have lost his league.
void GhostDupDetailUI::onEnter() {
  UIer::onEnter();
  if (Game->playerDB->isInLeague()) return;
  // Captures nothing of this screen and is bound to the GhostDupCom, since it closes the views,
  // this one among them.
  const auto leave = [] {
    Game->uiManager->closeAllView();
    Game->uiManager->closeView("LeagueEnterUi");
    Game->ddCom->openEntry();
    Game->tinyCom->showModalDialog(
        {.content = stringCfgCom.content("league_tips_20"), .callback2 = {Game->ghostDupCom, [] {}}});
  };
  constexpr double kUntilSettled = 0.05;
  doSthDelay({Game->ghostDupCom, leave}, kUntilSettled);
}

/// Does what comes next on this floor, once nothing plays any more. The server's news may come at any time.
void GhostDupDetailUI::goOn() {
  constexpr double kUntilCards = 0.8;
  showDot(*panRed_, db_.checkHaveCanGetFirstPassAward());
  // Each of these ends with another call of goOn or an event that leads to one, so returning here
  // only postpones the step. Floor 0 means that no run is known yet.
  const bool isWaiting = isBusy_ || com_.isClaiming() || Game->uiManager->isOpen("GhostDrawUI");
  if (isWaiting || db_.getOriGhostDupID() == 0) return;
  // Asked only after the returns above, because taking the flag clears it; taken earlier, it could
  // be lost while the screen is still waiting. The floor is shown below all the same.
  if (com_.takeJustBegun()) com_.openGhostGetAttendantUI();
  // The first floor to show appears at once, as floor_ is still 0. Later a change from, say, 4 to
  // 5 is walked, and arrive calls goOn again for the state of floor 5.
  if (floor_ != 0 && floor_ != db_.getCurGhostDupID()) return walkOn();
  showFloor();
  showState();
  const engine::Handler<void(const std::vector<Triple>&)> open{
      this, [this](const std::vector<Triple>& awards) { openBox(awards); }};
  // Only states that need no decision are carried on here. NORMAL and DEAD wait for the buttons in
  // the foot.
  switch (db_.getCurGhostState()) {
    case CAN_GET_BOX_AWARD:
      return com_.reqToGetGhostDupBoxAward(open);
    case CAN_DRAW_CARD:
      return drawSoon(kUntilCards);
    case FINISHED:
      return com_.reqToReset();
    default:
      return;
  }
}

// --- what shows ---

void GhostDupDetailUI::showFloor() {
  constexpr float kMonster = 0.4F;
  const int floor = db_.getCurGhostDupID();
  const GhostMonster monster = db_.getCurMonsterData();
  write(*root_,
        {{"panTitle/txt", GhostDupConfig.name(floor)},
         {"panTitle/panPgs/txt", engine::formatText("%d/%d", floor, db_.calculateNowOpenedMaxDupId())},
         {"panMonView/panMonster/panName/txt", monster.name}});
  // The texts above are written each time, but on an unchanged floor the monster stays as it is,
  // so its animation does not start over. The exchange also records the floor, which keeps goOn
  // from walking to it twice.
  if (std::exchange(floor_, floor) == floor) return;
  for (Widget* const part : {panMonView_.get(), &get<Widget>(*root_, "panTitle")}) part->setVisible(true);
  if (monster_) monster_->removeSelf();
  monster_ = addActor(get<Widget>(*panMonster_, "panSpine"), monster.spine_ani, "idle", kMonster);
}

void GhostDupDetailUI::showState() {
  constexpr double kUntilHelp = 4;
  const int state = db_.getCurGhostState();
  const bool hasMonster = state == NORMAL || state == DEAD || state == FINISHED;
  // Must come before the visibility is set below, as the old visibility tells whether the monster
  // falls just now. Later calls in the same state find it hidden and play nothing.
  if (panMonster_->isVisible() && !hasMonster) playEffect(get<Widget>(*panMonView_, "panDeath"), "die");
  panMonster_->setVisible(hasMonster);
  panBattle_->setVisible(state == NORMAL);
  panRevive_->setVisible(state == DEAD);
  const int revivals = db_.getReviveTimes();
  // The count is of revivals already used. With 2 free ones, 1 used still leaves a free one and
  // shows 1 as the rest, while 2 used shows the price.
  const bool isFree = revivals < kFreeRevivals;
  get<Widget>(*panRevive_, "txtFree").setVisible(isFree);
  get<Widget>(*panRevive_, "panCost").setVisible(!isFree);
  write(*panRevive_, {{"txtFree", stringCfgCom.contentfmt("ghost_free_revival", kFreeRevivals - revivals)}});
  addToolAttr(get<Widget>(*panRevive_, "panCost"),
              {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, kRevivalPrice}, ItemTap::nothing);
  // All else goes on by itself, unless an answer gets lost.
  btnGoOn_->setVisible(false);
  // A timer from the state before could bring the button up at the wrong moment, so it is stopped
  // even when no new one follows.
  help_.stop();
  if (state == NORMAL || state == DEAD) return;
  // Checks for a running animation when the time is up, not when the timer starts, since a box or
  // a walk may have begun within the 4 seconds.
  help_ = doSthDelay({this, [this] { btnGoOn_->setVisible(!isBusy_); }}, kUntilHelp);
}

// --- after a victory ---

void GhostDupDetailUI::openBox(const std::vector<Triple>& awards) {
  // Holds goOn back until the awards have been taken; close then catches up with whatever the
  // server has said by that time.
  isBusy_ = true;
  const auto close = [this] {
    isBusy_ = false;
    // Skips the 0.8 seconds that goOn would wait before the cards, as the box has already filled
    // the pause.
    if (db_.getCurGhostState() == CAN_DRAW_CARD) return drawSoon(0);
    goOn();
  };
  playBoxShow(*panBox_, {.rewards = awards, .onTaken = {this, close}});
}

void GhostDupDetailUI::drawSoon(double delay) {
  // Several pieces of news may ask for the cards in a row; only the last request keeps its timer.
  draw_.stop();
  draw_ = doSthDelay({this,
                      [this] {
                        // Asked again at the end of the delay, because a box may have started to
                        // open since.
                        if (!isBusy_ && !com_.isClaiming()) com_.openGhostDrawUI();
                      }},
                     delay);
}

/// The player walks up to the next monster, which comes out of the fog.
void GhostDupDetailUI::walkOn() {
  constexpr float kFar = 0.65F;
  // Set before anything else, so that news during the walk cannot start a second one. Only arrive
  // takes it back.
  isBusy_ = true;
  panBattle_->setVisible(false);
  panRevive_->setVisible(false);
  btnGoOn_->setVisible(false);
  panMonster_->setVisible(true);
  // Changes floor_ and the monster while the view is still to be faded in. The view then starts at
  // 0.65 of its size and fully transparent, shows within 0.25 seconds and grows for a full second.
  showFloor();
  panMonView_->setScale(kFar);
  panMonView_->setOpacity(0);
  road_->resume();
  role_->changeAnimation("afloat", true);
  ActionEx::fadeInAndScale(
      *panMonView_,
      {.fade_time = 0.25, .scale_time = 1, .scale = 1, .callBack = {this, [this] { arrive(); }}});
}

void GhostDupDetailUI::arrive() {
  constexpr float kSmall = 0.1F;
  constexpr double kPop = 0.2;
  // Must be cleared before goOn at the end, which would otherwise return at once and leave the
  // foot without buttons.
  isBusy_ = false;
  road_->pause();
  role_->changeAnimation("idle", true);
  monster_->changeAnimation("attack", false, "idle");
  // Shrinks the panel before goOn decides whether it shows, so in state NORMAL it pops up to full
  // size within 0.2 seconds.
  panBattle_->setScale(kSmall);
  panBattle_->runAction(action::scaleTo(kPop, 1));
  goOn();
}

// --- what the player does ---

void GhostDupDetailUI::fight() {
  // The floor is fixed at the tap, so the lineup opens for this one even if the answer takes a
  // while.
  const int floor = db_.getCurGhostDupID();
  const auto open = [floor] {
    Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::GHOST_DUP,
                                   .dup_id = static_cast<int>(GhostDupConfig.dup_id(floor)),
                                   .ghost_dup_id = floor});
  };
  // The roster is requested first and the lineup opens from its callback, because the companions
  // to choose from are lent by the server.
  if (db_.getCurGhostState() == NORMAL) com_.reqToGhostDupList({this, open});
}

void GhostDupDetailUI::revive() {
  const int revivals = db_.getReviveTimes();
  // The limits are tested from the highest down: none left gives a message, a free one is sent
  // without a question, and the rest ask for the price.
  if (revivals >= kRevivals) return Game->tipMsg(stringCfgCom.content("ghost_no_revival"));
  if (revivals < kFreeRevivals) return com_.reqToGhostDupRelive();
  const std::vector<Triple> price{{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, kRevivalPrice}};
  // The count is captured and compared in holds, as price and text belong to exactly this revival
  // and no longer fit once another has been used.
  com_.ask(this, {.holds = [this, revivals] { return db_.getReviveTimes() == revivals; },
                  .text =
                      [revivals] {
                        // The numbers are the price, the revivals left and how many of them cost
                        // something in all. With 5 revivals, 2 of them free and 3 used, the last
                        // two are 2 and 3.
                        return stringCfgCom.contentfmt("ghost_revive_tips", kRevivalPrice,
                                                       kRevivals - revivals, kRevivals - kFreeRevivals);
                      },
                  .cost = [price] { return price; },
                  .send = [this] { com_.reqToGhostDupRelive(); },
                  .command = Cmd::ghost_revive,
                  .silencedAs = ""});
}

void GhostDupDetailUI::giveUp() {
  // Asks first, unlike goOn, which sends the same request unasked when the run is FINISHED.
  com_.ask(this, {.text = [] { return stringCfgCom.content("dvtown_giveup_confirm"); },
                  .send = [this] { com_.reqToReset(); },
                  .command = Cmd::ghost_end});
}

}  // namespace

static const ScreenEntry ghostDupDetailUIEntry("ui.ghostDup.GhostDupDetailUI", "GhostDupDetailUI",
                                               [] { Game->ghostDupCom->openGhostDupDetailUI(); });

void GhostDupCom::openGhostDupDetailUI() {
  // The entry and the run replace each other, so the other one is closed before this one is added.
  closeView("GhostDupUI");
  std::make_shared<GhostDupDetailUI>()->addToScene();
}
