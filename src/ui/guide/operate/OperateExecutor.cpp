#include "ui/guide/operate/OperateExecutor.h"

#include <algorithm>

#include "GameClass.h"
#include "config/GuideConfig.h"
#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/UIManager.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/guide/operate/GuideMask.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/task/TaskCom.h"

using engine::Value;

static const GameModule operateExecutorModule("ui.guide.operate.OperateExecutor", &GameClass::opCom);

namespace {

/// What the column `condition` begins with.
namespace Start {
constexpr int kRank = 1;
constexpr int kTaskRuns = 2;
constexpr int kTaskIsDone = 3;
constexpr int kStoryEnds = 4;
constexpr int kLosses = 5;
constexpr int kStage = 7;
constexpr int kTrigger = 8;
}  // namespace Start

/// The same for `finish_condition`.
namespace Finish {
constexpr int kTaskIsDone = 1;
constexpr int kStoryIsKnown = 2;
}  // namespace Finish

/// What explains battles while they wait.
namespace Lesson {
constexpr int kBattle = 99901;
constexpr int kFury = 10201;
constexpr int kTalisman = 10301;
constexpr int kFromStage = 70;
}  // namespace Lesson

/// The steps that begin by themselves, by the kind of their condition.
const Index<std::int64_t, std::vector<const GuideConfigRow*>> kStarts{[] {
  std::map<std::int64_t, std::vector<const GuideConfigRow*>> starts;
  for (const GuideConfigRow& step : GuideConfig.getRows()) {
    if (step.condition.size() == 2) starts[step.condition[0]].push_back(&step);
  }
  return starts;
}};

bool isReached(const GuideConfigRow& step) {
  const int value = static_cast<int>(step.condition[1]);
  switch (step.condition[0]) {
    case Start::kRank:
      return Game->playerDB->getCurDHId() >= value;
    case Start::kTaskRuns:
      return Game->taskCom->isDoing(value);
    case Start::kTaskIsDone:
      return Game->taskCom->isDone(value);
    case Start::kLosses:
      return Game->dungeonCom->getDB().getLoseNum() >= value;
    default:
      // Until the server has told, the first stage counts as beaten.
      return Game->dungeonCom->getDB().getCurSectionId() > 0 && Game->dungeonCom->isPassDup(value);
  }
}

bool isDone(const GuideConfigRow& step) {
  const int value = step.finish_condition[1].toInt<int>();
  switch (step.finish_condition[0].toInt()) {
    case Finish::kTaskIsDone:
      return Game->taskCom->isDone(value);
    case Finish::kStoryIsKnown:
      return Game->storyCom->isCompleted(value);
    default:
      return false;
  }
}

const GuideConfigRow* nextOf(const GuideConfigRow& step) {
  const GuideConfigRow* const next = GuideConfig.find(step.id + 1);
  return next && next->belong == step.belong ? next : nullptr;
}

UIer* screenOf(const GuideConfigRow& step) { return Game->uiManager->getViewByCsb(step.widget[0].toText()); }

/// A page is in front as long as the screen that it lies in.
bool isInFront(const UIer* screen) {
  const engine::Node* node = screen;
  while (screen && screen->getViewType() == ViewType::pageScr && (node = node->getParent())) {
    if (const auto* const outer = dynamic_cast<const UIer*>(node)) screen = outer;
  }
  return screen && Game->uiManager->isShow(screen->getClassName());
}

/// Null when the player can't see it.
engine::Node* targetOf(const GuideConfigRow& step) {
  UIer* const screen = screenOf(step);
  const Value& widget = step.widget;
  engine::Node* const target =
      screen ? getWidgetByTag(*screen, widget[1], widget[2], widget[3].toText()) : nullptr;
  return target && target->isShow() ? target : nullptr;
}

void bringIntoView(engine::Node& target, UIer& screen) {
  if (auto* const home = dynamic_cast<HomeView*>(&screen)) return home->moveToWidget(target);
  delayMoveToWidget(target);
}

}  // namespace

OperateExecutor::OperateExecutor() {
  commands({
      {Cmd::get_guide_info, {[this](const Reply& reply) { load(reply.data); }, callback()}},
      {Cmd::close_guide, {[this](const Reply& reply) { onCompleted(reply.data["finished"]); }}},
  });
  pushes({{Cmd::trigger_ids, {[this](const Reply& push) {
             for (const Value& trigger : push.data["ids"].items()) startOn(Start::kTrigger, trigger.toInt());
           }}}});
  engine::events().listen(GlobalEvent::on_story_end,
                          {this, [this](const Value& story) { startOn(Start::kStoryEnds, story.toInt()); }});
  engine::events().listen(GlobalEvent::VIEW_CLOSE_EVENT,
                          {this, [this](const Value& screen) { onViewClose(screen.toText()); }});
  scheduleUpdate();
}

void OperateExecutor::clear() {
  hide();
  isLoaded_ = false;
  current_.clear();
  completed_.clear();
  waiting_.clear();
  target_ = {};
  sought_.clear();
  isEnabled_ = true;
  lesson_ = 0;
  goOn_ = {};
}

// --- where the player is ---

bool OperateExecutor::isDoing(int step) const {
  return std::ranges::any_of(current_, [step](const GuideConfigRow* row) { return row->id == step; });
}
bool OperateExecutor::isRunning(std::int64_t series) const {
  return std::ranges::any_of(current_, [series](const GuideConfigRow* row) { return row->belong == series; });
}
int OperateExecutor::getCurGuideId() const { return shown_ ? static_cast<int>(shown_->id) : 0; }

/// The steps that the player has left: some go on, some begin anew, and some wait for their condition again.
void OperateExecutor::load(const Value& state) {
  if (!state["value"].isList()) return;
  sendLostEnds(state["finished"]);
  onCompleted(state["finished"]);
  if (isLoaded_) return tellSteps();  // after a break he goes on where he is
  std::set<std::int64_t> steps;
  for (const Value& left : state["value"].items()) {
    const GuideConfigRow* const row = GuideConfig.find(left.toInt());
    if (!row || row->clear != 0 || hasCompleted(static_cast<int>(row->belong))) continue;
    steps.insert(row->key == 1 ? row->belong * 100 + 1 : row->id);
  }
  current_.clear();
  for (const std::int64_t step : steps) {
    if (const GuideConfigRow* const row = GuideConfig.find(step)) current_.push_back(row);
  }
  isLoaded_ = true;
  tellSteps();
}

/// What the player has completed without a connection the server doesn't know yet.
void OperateExecutor::sendLostEnds(const Value& known) {
  for (const int series : completed_) {
    if (std::ranges::count(known.items(), Value(series)) == 0) request(Cmd::close_guide, {series});
  }
}

void OperateExecutor::onCompleted(const Value& series) {
  for (const Value& one : series.items()) completed_.insert(one.toInt<int>());
  Game->dispatchCustomEvent(GlobalEvent::on_guide_update);
}

/// The server hears of every change, and which steps may begin now is found out once.
void OperateExecutor::tellSteps() {
  Value::List steps;
  for (const GuideConfigRow* step : current_) steps.emplace_back(step->id);
  request(Cmd::update_guide_info, {steps.size(), steps});

  waiting_.clear();
  for (const int kind : {Start::kRank, Start::kTaskRuns, Start::kTaskIsDone, Start::kLosses, Start::kStage}) {
    std::ranges::copy_if(kStarts[kind], std::back_inserter(waiting_), [this](const GuideConfigRow* step) {
      return !isRunning(step->belong) && !hasCompleted(static_cast<int>(step->belong));
    });
  }
  std::ranges::sort(waiting_, {}, &GuideConfigRow::id);
  requestUpdate();
}

// --- the course of a guide ---

void OperateExecutor::startGuide(int step) {
  const GuideConfigRow* const row = GuideConfig.find(step);
  if (!isLoaded_ || !row || (hasCompleted(static_cast<int>(row->belong)) && !isForced_)) return;
  if (tAttendentOneKeyUpgrade[step]) Game->attendantDB->setBatchUpgrade(true);
  std::erase_if(current_, [row](const GuideConfigRow* other) { return other->belong == row->belong; });
  current_.push_back(row);
  tellSteps();
}

void OperateExecutor::nextGuide(int step) {
  const GuideConfigRow* const row = GuideConfig.find(step);
  if (!row || !isDoing(step)) return;
  if (row->cmplt_close == 1) {
    Game->slgMapCom->closeSlgMap();
    Game->uiManager->closeAllView();
  }
  if (const GuideConfigRow* const next = nextOf(*row)) return startGuide(static_cast<int>(next->id));
  finish(static_cast<int>(row->belong));
}

void OperateExecutor::finish(int series) {
  std::erase_if(current_, [series](const GuideConfigRow* step) { return step->belong == series; });
  if (completed_.insert(series).second) request(Cmd::close_guide, {series});
  tellSteps();
  if (lesson_ == series) endLesson();
}

/// A story has ended, or the server has sent a trigger: only the first step that waits for it begins.
void OperateExecutor::startOn(int kind, std::int64_t value) {
  const auto& steps = kStarts[kind];
  const auto first = std::ranges::find_if(steps, [this, value](const GuideConfigRow* step) {
    return step->condition[1] == value && !isRunning(step->belong);
  });
  if (first != steps.end()) startGuide(static_cast<int>((*first)->id));
}

// --- checks: in every frame while a step shows, and otherwise now and then ---

void OperateExecutor::update(double) {
  constexpr int kRest = 10;
  if (!isLoaded_ || (++frames_ < kRest && !isCheckDue_ && !shown_)) return;
  frames_ = 0;
  isCheckDue_ = false;
  startDue();
  closeDone();
  skipSeen();
  show();
}

void OperateExecutor::startDue() {
  for (const GuideConfigRow* step : Steps(waiting_)) {
    if (!isRunning(step->belong) && isReached(*step)) startGuide(static_cast<int>(step->id));
  }
}

void OperateExecutor::closeDone() {
  if (isForced_ || debugStep_ != 0) return;
  for (const GuideConfigRow* step : Steps(current_)) {
    if (isDone(*step)) finish(static_cast<int>(step->belong));
  }
}

/// Who has found a later screen by himself needn't be led there.
void OperateExecutor::skipSeen() {
  for (const GuideConfigRow* current : Steps(current_)) {
    for (const GuideConfigRow* step = current; step; step = nextOf(*step)) {
      if (step->next_view.empty() || !isInFront(Game->uiManager->getViewByCsb(step->next_view))) continue;
      const GuideConfigRow* const next = nextOf(*step);
      return next ? startGuide(static_cast<int>(next->id)) : finish(static_cast<int>(step->belong));
    }
  }
}

/// Its record may be out of view. A list goes there once; then the player is free to scroll.
bool OperateExecutor::canShow(const GuideConfigRow& step) {
  UIer* const screen = screenOf(step);
  if (!isInFront(screen)) return false;
  int& sought = sought_[&step];
  if (sought != screen->getViewIndex()) {
    const Value& id = step.widget[step.widget[2].isNothing() ? 1 : 2];
    if (targetOf(step) || jumpToRecord(*screen, id)) sought = screen->getViewIndex();
  }
  return targetOf(step);
}

void OperateExecutor::show() {
  // A battle never waits for what can't be shown.
  const auto isLesson = [this](const GuideConfigRow* step) {
    return step->belong == lesson_ && targetOf(*step);
  };
  if (lesson_ != 0 && std::ranges::none_of(current_, isLesson)) endLesson();

  static constexpr const char* kSilencing[] = {"StoryView", "FuncOpen", "GetGoodsView"};
  const auto isOpen = [](const char* screen) { return Game->uiManager->isOpen(screen); };
  if (!isEnabled_ || std::ranges::any_of(kSilencing, isOpen)) return hide();
  const auto found = std::ranges::find_if(current_, [this](const auto* step) { return canShow(*step); });
  if (found == current_.end()) return hide();

  const GuideConfigRow& step = **found;
  UIer& screen = *screenOf(step);
  engine::Node& target = *targetOf(step);
  // What has covered it may also have moved it away.
  if (!shown_ || target_.get() != &target) bringIntoView(target, screen);
  target_ = &target;

  GuideMask& mask = bringMask(screen, step.force == 1);
  const bool isNew = !shown_;
  shown_ = &step;
  mask.setVisible(true);
  mask.focusWidget(step, target);
  if (isNew) Game->dispatchCustomEvent(GlobalEvent::on_guide_visible, true);
}

/// It lies over everything, or is a part of the screen, with which it moves and closes.
GuideMask& OperateExecutor::bringMask(UIer& screen, bool isForced) {
  const auto mask =
      mask_ ? std::static_pointer_cast<GuideMask>(mask_->shared_from_this()) : std::make_shared<GuideMask>();
  mask_ = mask.get();
  const auto scene = engine::director().getRunningScene();
  if (mask->getParent() == &screen || mask->getParent() == scene.get()) return *mask;
  if (isForced) {
    scene->addChild(mask, UIZorder::ForceGuidH);
  } else {
    screen.addChild(mask, UIZorder::Highest);
  }
  return *mask;
}

void OperateExecutor::hide() {
  if (!shown_) return;
  shown_ = nullptr;
  if (mask_) mask_->setVisible(false);
  Game->dispatchCustomEvent(GlobalEvent::on_guide_visible, false);
}

// --- lessons in battles ---

bool OperateExecutor::onFirstBattle(const engine::Callback& goOn) { return teach(Lesson::kBattle, goOn); }
bool OperateExecutor::onAttAtk(const engine::Callback& goOn, bool hasTalisman) {
  return hasTalisman && Game->dungeonCom->isPassDup(Lesson::kFromStage) && teach(Lesson::kTalisman, goOn);
}
bool OperateExecutor::onFuryMax(const engine::Callback& goOn) {
  return Game->dungeonCom->isPassDup(Lesson::kFromStage) && teach(Lesson::kFury, goOn);
}

bool OperateExecutor::teach(int step, const engine::Callback& goOn) {
  const GuideConfigRow* const row = GuideConfig.find(step);
  if (!row || !targetOf(*row)) return false;
  // An earlier battle has told all, and the guide goes on elsewhere.
  const auto isElsewhere = [row](const GuideConfigRow* current) {
    return current->belong == row->belong && current->widget[0] != row->widget[0];
  };
  if (std::ranges::any_of(current_, isElsewhere)) return false;
  startGuide(step);
  if (!isDoing(step)) return false;
  lesson_ = static_cast<int>(row->belong);
  goOn_ = goOn;
  return true;
}

void OperateExecutor::endLesson() {
  lesson_ = 0;
  const engine::Callback goOn = std::exchange(goOn_, {});
  goOn();
}

/// A lesson that a battle has taken along begins anew in another one.
void OperateExecutor::onViewClose(const std::string& screen) {
  if (screen != "BattleView" || lesson_ == 0) return;
  std::erase_if(current_, [this](const GuideConfigRow* step) { return step->belong == lesson_; });
  lesson_ = 0;
  goOn_ = {};
  tellSteps();
}

// --- for whoever works on guides ---

void OperateExecutor::forceStartGuide(int step) {
  isForced_ = true;
  startGuide(step);
}

void OperateExecutor::setDebugGuideId(int step) {
  debugStep_ = step;
  const GuideConfigRow* const row = GuideConfig.find(step);
  if (!row) return;
  completed_.erase(static_cast<int>(row->belong));
  current_ = {row};
  requestUpdate();
}
