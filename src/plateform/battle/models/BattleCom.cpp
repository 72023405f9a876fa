/*
 * Leads a battle from the server's push to its result. onBattle() stores the report and opens the
 * scene; onBattleLoadingFinish() plays the opening, after which trueBattlePlay() creates the
 * replay; onGameFinish() stops it and brings the result, from where doRePlay() starts over and
 * exitBat() leaves. The view and the scene are held weakly and may vanish between two steps, so
 * they are tested before use. `isPaused_` keeps the rounds from starting, `isFinished_` keeps the
 * end from happening twice.
 */
#include "plateform/battle/models/BattleCom.h"

#include <utility>

#include "BuildSettings.h"
#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/LogicCom.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "lib/SubPkgHandler.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/SkillEditorCom.h"
#include "plateform/battle/models/TurnReplay.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/MainScene.h"
#include "types/CommType.h"
#include "ui/deploy/DeployCom.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/perform/PerformMgr.h"
#include "util/SpineUtil.h"
#include "util/common_util/Nodes.h"

using engine::Value;

static const GameModule battleComModule("plateform.battle.models.BattleCom", &GameClass::battleCom);

BattleCom::BattleCom() {
  commands({{Cmd::review_battle, {always([this] { reviewedFrom_.reset(); })}}});
  pushes({
      {Cmd::review_battle, {[this](const Reply& push) {
         // Taking the place out makes it count for one push. A battle nobody here has asked for
         // has no place and is shown; one whose asker has moved on is dropped.
         const auto from = std::exchange(reviewedFrom_, nullptr);
         if (!from || from->isStillThere()) onBattle(push.data["battle"][0], true);
       }}},
      {Cmd::battle, {[this](const Reply& push) { onBattle(push.data["battle"][0], false); }}},
      {Cmd::battle_comments,
       {[this](const Reply& reply) { comments_.onRecvCommentShorts(reply.data["content"]); }}},
      {Cmd::battle_comment,
       {[this](const Reply& reply) { comments_.onRecvCommentDetail(reply.data["content"], showComment()); }}},
  });
}

// Defined here because the header only declares SkillEditorCom and TurnReplay, and their
// unique_ptrs need the whole types to delete them.
BattleCom::~BattleCom() = default;

void BattleCom::clear() {
  // Goes first: the replay works on `battle_` and `rules_`, so it must be gone before they are
  // emptied.
  leaveBattle();
  battle_.clear();
  rules_.clear();
  reviewedFrom_.reset();
}

BattleView* BattleCom::getBattleView() const { return view_.get(); }
void BattleCom::setBattleView(BattleView* view) {
  view_ = view;
  if (skillEditor_) skillEditor_->showGround();
}

const SkillTimeline* BattleCom::getSkillData(int skill) {
  if (skillEditor_ && skillEditor_->isDebugSkForever()) return &skillEditor_->getSkillEditorData();
  return timelines_.getSkillData(skill);
}

// --- a battle comes ---

void BattleCom::reqToReviewBattle(std::int64_t battle) {
  reviewedFrom_ = TapRequest::askedFrom();
  request(Cmd::review_battle, {battle});
}

void BattleCom::onBattle(const Value& report, bool isStored) {
  if (!report.isRecord()) return;
  if (Game->getScenceIdx() == SCENCE_ID::LOGIN) {
    // On his way into the game the player would return to a scene that has done its work.
    const auto isInside = [] { return Game->getScenceIdx() == SCENCE_ID::PLATEFORM; };
    // The lambda keeps its own copy of the report, since the push is over by the time it runs.
    Game->logicCom->addCmd({this, isInside},
                           {this, [this, report, isStored] { onBattle(report, isStored); }});
    return;
  }
  battle_.setReport(report);
  // Reports from showBattle() count as stored too, so a test fight neither touches the kept gains
  // nor closes the lineup.
  if (isStored) {
    rules_.onStoredBattle();
  } else {
    rules_.onNewBattle();
    Game->attrCom->forgetKeptGains();  // its result tells them
    // Who was impatient has opened his lineup again meanwhile. Afterwards nobody is left to fight from there.
    Game->deployCom->closeView("NewDeployUI");
  }
  EnterBattleScene();
  // Empties the list of the battle before, whose comments would otherwise pass over this one until
  // the answer arrives.
  comments_.onRecvCommentShorts({});
  if (battle_.getDungeonType() != BatDungeonType::DFT)
    request(Cmd::battle_comments, {0, battle_.getReport().scene_id});
}

void BattleCom::queryTestBattle(const Value::List& own, const Value::List& enemies) {
  // Each list follows its length: two own companions and no enemies are sent as 2, own, 0,
  // enemies.
  request(Cmd::test_battle, {own.size(), own, enemies.size(), enemies},
          {this, [this](const Value& reply) { showBattle(reply["battle"][0]); }});
}

void BattleCom::openSkillTest() {
  skillEditor_ = std::make_unique<SkillEditorCom>();
  skillEditor_->skillEditorOnStart();
}

void BattleCom::EnterBattleScene() {
  if (DebugCfg.USE_BATTLE_TEST) battle_.readReportFile();
  // Both holds are taken only when they aren't held yet, because a replay or a second battle comes
  // through here without leaveBattle() having to run in between.
  if (!messages_) messages_ = Game->pfmMgr->holdMsg();
  if (!guides_) {
    Game->opCom->setGuideEnabled(false);
    guides_ = Hold{{Game->opCom, [] { Game->opCom->setGuideEnabled(true); }}};
  }
  for (const std::string& path : battle_.getAllAtdSpine()) {
    if (!SubPkgHandler::checkSpineFilesExist(path)) Game->subPkgHandler->checkFilePathForDL(path);
  }
  // Without this the new showing could never end, as onGameFinish() returns at once when the flag
  // is set.
  isFinished_ = false;
  replay_.reset();
  engine::director().setTimeScale(1);
  Game->openGameWithIdx(SCENCE_ID::BATTLE);
}

// --- it plays ---

void BattleCom::onBattleLoadingFinish() {
  comments_.restart();
  if (!view_) return;
  const auto onBegun = [this] {
    // In a fast battle this returns without a replay, yet the view is still told that the players
    // have been shown.
    trueBattlePlay();
    if (view_) view_->onFinishShowPlayer();
  };
  view_->runSceneAppear();
  view_->runBatBeginAct({this, onBegun});
}

void BattleCom::trueBattlePlay() {
  constexpr double kUntilFirstRound = 1.5;
  if (rules_.getIsFastBat() || !view_) return;
  replay_ = std::make_unique<TurnReplay>(battle_, rules_, *view_.get(),
                                         engine::Callback{this, [this] { onGameFinish(); }});
  view_->trueBattlePlay();
  view_->wait(kUntilFirstRound, {this, [this] { startRounds(); }});
}

// Reached from the wait in trueBattlePlay() and from outerStartBat(), in either order. If the
// battle is held when the 1.5 seconds end, nothing happens until outerStartBat(); if that comes
// earlier, the rounds start at once and the wait's call finds them started.
void BattleCom::startRounds() {
  if (replay_ && !isPaused_ && !replay_->hasStarted()) replay_->start();
}

void BattleCom::onAfterAllBackHead() {
  guides_.release();
  // Whoever has paused the battle from outside takes over here. Otherwise a guide may hold it, but
  // only when the player is the attacker; it then ends the pause through outerStartBat().
  if (isPaused_ && onReady_) return onReady_();
  if (battle_.getMyRolePlay() != BatRolePlay::ATK) return;
  const bool hasTalisman = battle_.getTeam(SideEnum::ME).getMainTalisman() != nullptr;
  if (Game->opCom->onAttAtk({this, [this] { outerStartBat(); }}, hasTalisman)) isPaused_ = true;
}

void BattleCom::outerPauseBat(bool paused, engine::Callback onReady) {
  isPaused_ = paused;
  // Replaced on every call, so that ending a pause also forgets its callback.
  onReady_ = std::move(onReady);
}

void BattleCom::outerStartBat() {
  // Must come before startRounds(), which refuses while the battle is paused.
  outerPauseBat(false);
  if (view_) view_->setPanelMenuVisible(true);
  startRounds();
}

// --- it ends ---

void BattleCom::onGameFinish(double delay) {
  // The replay's end and a skip can both arrive, for instance during the delay before the result;
  // the first one counts.
  if (isFinished_) return;
  isFinished_ = true;
  if (replay_) replay_->stop();
  if (view_) view_->stopActing();
  if (delay == 0) return showResult();
  // The delay belongs to the scene; when there is none any more, no result is opened.
  if (engine::Node* scene = scene_.get()) scene->doSthDelay({this, [this] { showResult(); }}, delay);
}

void BattleCom::showResult() {
  if (view_) view_->onFinish();
  comments_.restart();
  rules_.onFinish();
  openBattleResult();
}

void BattleCom::doRePlay() {
  // Left on, it would make trueBattlePlay() return before it creates a replay.
  rules_.setIsFastBat(false);
  outerPauseBat(false);
  // Reads the received report again, which restores HP, fury and the line of attackers that the
  // first showing has used up.
  battle_.regetReport();
  EnterBattleScene();
}

void BattleCom::exitBat(const engine::Callback& afterwards) {
  constexpr double kOnceTheSceneStands = 0.2;
  constexpr double kLater = 0.5;
  request(Cmd::leave_battle, {0});
  engine::director().popScene();
  Game->storyCom->nextStep();
  spine_util::release();
  // Both waits go through common_util and not through the view or the scene, which popScene()
  // takes away.
  if (afterwards) common_util::doSthDelay(kOnceTheSceneStands, afterwards);
  common_util::doSthDelay(kLater, {this, [] { Game->tinyCom->send11070(); }});
}

void BattleCom::leaveBattle() {
  skillEditor_.reset();
  replay_.reset();
  rules_.setIsFastBat(false);
  rules_.outerAlwaysSkipBat(false);
  outerPauseBat(false);
  engine::director().setTimeScale(1);
  // Usually free since onAfterAllBackHead(); this covers a battle that is left earlier. The report
  // itself stays until clear() or the next battle.
  guides_.release();
  messages_.release();
}

// --- comments ---

BattleComments::Show BattleCom::showComment() {
  // The view is looked up when a comment arrives, which may be long after the request.
  return {this, [this](const std::vector<RichElement>& comment, bool isSystem) {
            if (view_) view_->addComment(comment, isSystem);
          }};
}

void BattleCom::queryNextCommentDetail() {
  const std::int64_t comment = comments_.takeNext(showComment());
  // 0 asks for nothing: either the stage has just spoken or the list is at its end.
  if (comment != 0) request(Cmd::battle_comment, {0, battle_.getReport().scene_id, comment});
}

void BattleCom::setIsOpenBarrage(bool open, bool showTip) {
  comments_.setOpenBarrageValue(open);
  if (showTip)
    Game->tipMsg(stringCfgCom.content(open ? "bat_danmu_opened" : "bat_danmu_closeed"), 1, {}, true);
  if (view_) view_->onBarrage(open);
}
