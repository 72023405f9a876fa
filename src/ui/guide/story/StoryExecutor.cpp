#include "ui/guide/story/StoryExecutor.h"

#include <algorithm>

#include "GameClass.h"
#include "config/StoryConfig.h"
#include "data/GameCom.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "data/tables/Index.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "lib/PendingRequests.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/UIManager.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/guide/story/StoryStep.h"
#include "ui/movie/MovieCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Sound.h"

namespace {

constexpr int kBattleGuide = 999;
constexpr int kFirst = 1002;  // it begins once the player has chosen who he is

const Index<std::int64_t, std::vector<const StoryConfigRow*>> kStories{
    [] { return groupBy(StoryConfig, &StoryConfigRow::story_id); }};

std::string keyOf(const std::string& name) { return Game->playerDB->getPlayerUid().print() + name; }
std::string progressKey() { return keyOf("story_pgs"); }
std::string finishKey(int story) { return keyOf(engine::formatText("finish_story_id_%d", story)); }

void keepProgress(const std::string& progress) { Game->localDB->setStringForKey(progressKey(), progress); }

/// Where the player left the story. Progress of another one doesn't count.
std::size_t findProgress(int story, std::size_t steps) {
  const std::string kept = Game->localDB->getStringForKey(progressKey(), "0");
  for (std::size_t step = 0; step < steps; ++step) {
    if (kept == engine::formatText("%d_%d", story, step + 1)) return step;
  }
  return 0;
}

}  // namespace

StoryExecutor::StoryExecutor() {
  const auto onProgress = [this](const Reply& reply) {
    hasProgress_ = true;
    finished_ = reply.data["id"].toInt<int>(finished_);
    if (const int lost = std::exchange(lost_, 0); lost > finished_) tellFinished(lost);
    Game->dispatchCustomEvent(GlobalEvent::on_story_data_update);
  };
  const auto onFinished = [this](const Reply& reply) {
    telling_ = 0;
    if (isRefused(reply.data)) return;
    finished_ = reply.sent["id"].toInt<int>();
    Game->dispatchCustomEvent(GlobalEvent::on_story_data_update);
  };
  commands({{Cmd::update_plot, {always(onFinished)}}, {Cmd::get_plot, {always(onProgress), callback()}}});
  pushes({{Cmd::new_plot, {[this](const Reply& push) { onStoryDue(push.data["id"].toInt<int>()); }}}});
  scheduleUpdate();
}

void StoryExecutor::clear() {
  hasProgress_ = false;
  finished_ = 0;
  telling_ = 0;
  lost_ = 0;
  waiting_.clear();
  end();
}

/// The connection may take the server's answer along: he knows the story all the same.
bool StoryExecutor::isCompleted(int story) const {
  const int last = std::max({finished_, telling_, lost_});
  return last != 0 && story <= last;
}

bool StoryExecutor::isFinished(int story) const { return Game->localDB->getBoolForKey(finishKey(story)); }

/// In the scene for new players the choice follows the opening by itself, and no other scene has it.
void StoryExecutor::onStoryDue(int story) {
  if (story == 0 || story == kOpening) return;
  const bool isNew = Game->playerDB->getGender() == 0 && Game->getScenceIdx() == SCENCE_ID::CREATEROLE;
  if (story == kFirst && isNew) Game->playerCom->openSelectSexual();
  run(story);
}

// --- beginning ---

void StoryExecutor::run(int story, engine::Callback onEnd, bool force) {
  if (!force && isCompleted(story)) return;
  if (playing_ && playing_->story == story && story != kOpening) return;
  const auto isSame = [story](const Request& request) { return request.story == story; };
  if (std::ranges::any_of(waiting_, isSame)) return;
  waiting_.push_back({story, std::move(onEnd), force});
}

/// The opening begins in a scene that hides the HUD.
bool StoryExecutor::canStart(int story) {
  const UIManager& screens = *Game->uiManager;
  if (screens.isOpen("StoryView") || screens.isOpen("TravelUI")) return false;
  return story == kOpening ? screens.isOpen("HudView") : screens.isShow("HudView");
}

void StoryExecutor::update(double) {
  if (isStepDue_) return showStep();
  if (waiting_.empty() || !canStart(waiting_.front().story)) return;
  Request next = std::move(waiting_.front());
  waiting_.pop_front();
  // The server may have learned meanwhile that the player knows it.
  if (next.isForced || !isCompleted(next.story)) start(std::move(next));
}

void StoryExecutor::start(Request request) {
  const auto& steps = kStories[request.story];
  if (steps.empty()) {
    engine::printError("Story %s has no steps", request.story);
    return request.onEnd();
  }
  steps_ = steps;
  step_ = findProgress(request.story, steps.size());
  isStepDue_ = true;
  playing_ = std::move(request);
  openStoryView();
}

void StoryExecutor::preview(int step) {
  const auto story = static_cast<int>(StoryConfig.story_id(step));
  start({.story = story, .isForced = true});
  step_ = static_cast<std::size_t>(std::ranges::find(steps_, StoryConfig.find(step)) - steps_.begin());
}

// --- step by step ---

const StoryConfigRow* StoryExecutor::getCurStepData() const {
  return playing_ && step_ < steps_.size() ? steps_[step_] : nullptr;
}

/// A later frame shows the step: the screens of the one before close first, and after a fight the scene below
/// comes back. Until then nothing can end it. A story whose scene has gone waits for its next start.
void StoryExecutor::nextStep() {
  if (playing_ && isOpen("StoryView") && !isStepDue_) setStep(step_ + 1);
}

void StoryExecutor::setStep(std::size_t step) {
  takeBackTip(stringCfgCom.content("story_no_fight"));
  for (const std::string& sound : std::exchange(sounds_, {})) common_util::uncacheSound(sound);
  step_ = step;
  if (step_ >= steps_.size()) return stop();
  keepProgress(engine::formatText("%d_%d", playing_->story, step_ + 1));
  isStepDue_ = true;
}

void StoryExecutor::showStep() {
  isStepDue_ = false;
  const StoryConfigRow* const step = getCurStepData();
  if (!step) return;
  refreshView("StoryView");
  switch (step->type) {
    case StoryStep::Talk:
      return;
    case StoryStep::Companion:
      return openRoleShow(*step);
    case StoryStep::Chapter:
      return openChapterView(*step);
    case StoryStep::CutScene:
      return Game->movieCom->play(static_cast<int>(step->movie), {this, [this] { nextStep(); }});
    case StoryStep::Fight:
      return fight();
    default:
      if (step->type == StoryStep::Screen && step->content == "selectNick") return openSelectNick();
      engine::printError("Step %s of a story shows nothing", step->id);
      nextStep();
  }
}

int StoryExecutor::playSound(const std::string& path) {
  sounds_.push_back(path);
  return common_util::playSound(path);
}

/// Cut-scenes that the player misses leave the city as if he had seen them.
void StoryExecutor::skipStory() {
  if (!playing_) return;
  std::size_t step = step_;
  const auto isFight = [this](std::size_t at) { return at > step_ && steps_[at]->type == StoryStep::Fight; };
  for (; step < steps_.size() && !isFight(step); ++step) {
    if (steps_[step]->type == StoryStep::CutScene) {
      Game->movieCom->applyChanges(static_cast<int>(steps_[step]->movie));
    }
  }
  setStep(step);
}

// --- fights: the battle ends the step when its scene closes ---

/// Nobody asks for it again while it may still come.
void StoryExecutor::fight() {
  Game->battleCom->outerAlwaysSkipBat(true);
  const auto onReply = [this](const engine::Value& reply) {
    if (isRefused(reply)) return askToFightAgain();
    if (!Game->opCom->hasCompleted(kBattleGuide)) explainBattle();
  };
  request(Cmd::story_battle, {engine::Value(getCurStepData()->content).toNumber().toInt<int>()},
          {this, onReply});
  fight_ = engine::realTimeScheduler().after(PendingRequests::kLatestAnswer,
                                             {this, [this] { askToFightAgain(); }});
}

/// The rounds wait until the player has been told what he sees.
void StoryExecutor::explainBattle() {
  const auto explain = [] {
    const engine::Callback goOn{Game->battleCom, [] { Game->battleCom->outerStartBat(); }};
    if (!Game->opCom->onFirstBattle(goOn)) goOn();
  };
  Game->battleCom->outerPauseBat(true, {Game->battleCom, explain});
}

/// Unless it has come, or another step has.
void StoryExecutor::askToFightAgain() {
  const StoryConfigRow* const step = getCurStepData();
  if (!step || step->type != StoryStep::Fight || Game->getScenceIdx() == SCENCE_ID::BATTLE) return;
  showConfirmTip({.sTip = stringCfgCom.content("story_no_fight"),
                  .sBtnName1 = stringCfgCom.content("story_fight_again"),
                  .sBtnName2 = stringCfgCom.content("story_later"),
                  .fCallBack1 = {this, [this] { fight(); }},
                  .fCallBack2 = {this, [this] { leave(); }},
                  .mustAnswer = true});
}

// --- the end ---

void StoryExecutor::leave() {
  end();
  closeView();
  common_util::playSoundByConfig("MAIN_CITY");  // whatever the story has played
}

void StoryExecutor::end() {
  playing_.reset();
  steps_.clear();
  step_ = 0;
  isStepDue_ = false;
}

void StoryExecutor::stop() {
  if (!playing_) return;
  const Request ended = *playing_;
  keepProgress("0");
  // The opening isn't over before the scene for new players says so.
  if (ended.story != kOpening) finish(ended.story, ended.isForced);
  leave();
  Game->tinyCom->clearMem();
  ended.onEnd();
}

void StoryExecutor::finish(int story, bool force) {
  Game->dispatchCustomEvent(GlobalEvent::on_story_end, story);
  if (force) {
    finished_ = story;
    return Game->dispatchCustomEvent(GlobalEvent::on_story_data_update);
  }
  Game->localDB->setBoolForKey(finishKey(story), true);
  tellFinished(story);
}

void StoryExecutor::tellFinished(int story) {
  telling_ = story;
  request(Cmd::update_plot, {story});
}
