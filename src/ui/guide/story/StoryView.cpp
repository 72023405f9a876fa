/*
 * Presents the current step of a story and leads on to the next. `refresh` reads the step from
 * `Game->storyCom`, ends what the last one left running, and for talk either tells plain lines in
 * `pan1_` or shows speaking figures in `pan2_`. A timer, an effect, a figure's movement or a tap
 * can end the step, and all of them go through `next`. Figures are built once per side and
 * companion, then only shown or hidden. For other types the panel is hidden, but sounds (except
 * for chapters) and the wait sign of a fight still start here.
 */
#include <array>
#include <map>
#include <utility>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/StoryConfig.h"
#include "engine/Engine.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/ColorMarks.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WaitView.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/guide/story/StoryStage.h"
#include "ui/guide/story/StoryStep.h"
#include "ui/perform/PerformMgr.h"
#include "ui/role/PlayerDB.h"
#include "ui/zone/ZoneCom.h"
#include "util/common_util/Sound.h"
#include "util/common_util/Text.h"

using engine::Text;
using engine::Value;
using engine::Widget;
namespace action = engine::action;

namespace {

/// Shows what is said and told in a story, and that a fight is on its way. During all other steps it only
/// takes the touches that their screens leave.
class StoryView : public UIer {
 public:
  StoryView();

 protected:
  void refresh() override;

 private:
  /// One of the two sides from which figures speak.
  struct Side {
    std::shared_ptr<Widget> place;
    std::map<int, std::shared_ptr<Actor>> figures;  // by companion
  };

  // --- the step as a whole ---
  void awaitFight();
  void playSounds(const StoryConfigRow& step);
  void showBackdrop(const Value& bg);
  void showEffect(const StoryConfigRow& step);
  void next();
  void onTap();
  void onSkip();

  // --- what is told ---
  void tell(const std::string& text);
  bool hasTold() const;
  void tellAll();

  // --- what is said ---
  void showTalk(const StoryConfigRow& step);
  void prepareFigures();
  Actor* findFigure(std::size_t side, std::int64_t companion);
  void showFigure(std::size_t side, std::int64_t companion, const std::string& name, const Value& movement);

  std::shared_ptr<Widget> panel_;
  std::shared_ptr<Widget> pan1_;
  // The model for told lines: `tell` copies it for each line and leaves the text of the model
  // itself alone.
  std::shared_ptr<Text> line_;
  std::shared_ptr<engine::ListView> lv_;
  std::shared_ptr<Widget> pan2_;
  std::shared_ptr<engine::ImageView> imgBg_;
  std::shared_ptr<Text> txtContent_;
  std::shared_ptr<Text> txtRoleName_;
  std::shared_ptr<Widget> panAnim_;
  std::shared_ptr<WaitView> wait_ = std::make_shared<WaitView>("", "ui/common/loadingWait.csb", nullptr);
  std::array<Side, 2> sides_;
  // Ends a talk step after its time, or brings up the wait sign for a fight. One timer is enough,
  // as `refresh` stops it before setting another.
  engine::Timer timer_;
  engine::Weak<Actor> acting_;  // its movement may end the step
  bool lacksFigure_ = false;    // then a tap goes on, whatever the step waits for
  // What `playSound` gave for the clip of this step, or 0 when there is none. `refresh` puts 0
  // back as it stops the clip, so that it is not stopped twice.
  int voice_ = 0;
  Hold messages_;
};

// Stands for the player in the figure columns; `companionOf` turns it into figure 12 or 11 by
// gender.
constexpr int kOwnFigure = -1;
constexpr int kMaleFigure = 12;
constexpr int kFemaleFigure = 11;
constexpr double kLineFade = 0.5;

bool isMale() { return Game->playerDB->getGender() == 1; }

int companionOf(std::int64_t figure) {
  if (figure != kOwnFigure) return static_cast<int>(figure);
  return isMale() ? kMaleFigure : kFemaleFigure;
}

std::string nameOf(const std::string& name) {
  return name == "self" ? Game->playerDB->getPlayerName() : name;
}

/// What the player is called in the clip that calls him.
std::string getNickSound() {
  const std::string& nick = Game->zoneCom->getDB().getNickToMe();
  // Gender picks the pair of clips, and the nickname one of the two. Any nickname but the one
  // compared gets the second clip, so that there is always something to play.
  if (isMale()) return nick == "粑粑" ? "101" : "102";
  return nick == "麻麻" ? "201" : "202";
}

StoryView::StoryView() : UIer("StoryView", Game->storyCom) {
  loadFullCsb("ui/guide/storyView.csb");
  setViewType(ViewType::modal);
  bindWidgetList(*root_, {
                             {"panel", panel_, {this, [this] { onTap(); }}},
                             {"panel/pan1", pan1_},
                             {"panel/pan1/txtContent", line_},
                             {"panel/pan1/lv", lv_},
                             {"panel/pan2", pan2_},
                             {"panel/pan2/imgBg", imgBg_},
                             {"panel/pan2/stage/role1", sides_[0].place},
                             {"panel/pan2/stage/role2", sides_[1].place},
                             {"panel/pan2/panDialog/txtContent", txtContent_},
                             {"panel/pan2/panDialog/panName/txtRoleName", txtRoleName_},
                             {"panel/panAnim", panAnim_},
                             {"panel/btnSkip", {this, [this] { onSkip(); }}},
                         });
  addChild(wait_);
  // The first ones come with their step; the others are there before they are needed.
  doSthDelay({this, [this] { prepareFigures(); }}, 0.01);
}

void StoryView::refresh() {
  const StoryConfigRow* const step = Game->storyCom->getCurStepData();
  if (!step) return;
  // What the last step left behind goes first. If its timer or its movement still fired, it would
  // call `next` and carry the story past the step that is now shown.
  timer_.stop();
  if (acting_) acting_->unregisterEvent();  // the step that it would have ended has been skipped
  panAnim_->removeAllChildren();
  common_util::stopEffect(std::exchange(voice_, 0));
  if (step->type != StoryStep::Chapter) playSounds(*step);
  const bool isTalk = step->type == StoryStep::Talk;
  // A toast would read like a line of the story; where the player has something to enter, it answers him.
  messages_ = step->type == StoryStep::Screen ? Hold() : Game->pfmMgr->holdMsg(PerformMgr::Toasts::Delayed);
  panel_->setVisible(isTalk);
  wait_->setVisible(false);
  setDark(isTalk);
  if (step->type == StoryStep::Fight) awaitFight();
  if (!isTalk) return;

  // Only a positive time sets the timer. With 0, `showEffect` and `showFigure` let the end of
  // their animation call `next` instead.
  if (step->time > 0) timer_ = doSthDelay({this, [this] { next(); }}, step->time);
  const bool isTold = step->bg[0] == 0;
  pan1_->setVisible(isTold);
  pan2_->setVisible(!isTold);
  // Cleared here because `showFigure` writes it only for a side that has a name; otherwise the
  // value of an earlier step would remain.
  lacksFigure_ = false;
  if (isTold) {
    tell(step->content);
  } else {
    showTalk(*step);
  }
  showBackdrop(step->bg);
  showEffect(*step);
}

// --- the step as a whole ---

/// As long as it takes: nothing else is to be seen then.
void StoryView::awaitFight() {
  constexpr double kPatience = 1;
  // The sign comes up only if the fight has not moved the story on within a second. The next
  // `refresh` stops the timer and hides the sign again.
  timer_ = doSthDelay({this, [this] { wait_->setVisible(true); }}, kPatience);
}

void StoryView::playSounds(const StoryConfigRow& step) {
  constexpr int kIntoTheMist = 100110;
  playStoryMusic(step.bgm);
  std::string sound = isMale() ? step.sound : step.sound2;
  // A "101" in `sound` hands the choice to the nickname, for either gender: a man then hears "101"
  // or "102", and all others "201" or "202", whatever `sound2` says.
  if (step.sound == "101") sound = getNickSound();
  const std::string path = getStorySound(sound);
  if (!path.empty()) voice_ = Game->storyCom->playSound(path);
  // This one plays on top of the voice and is not kept in `voice_`, so the next step does not stop
  // it.
  if (step.id == kIntoTheMist) common_util::playSoundByConfig("chuanyue");
}

void StoryView::showBackdrop(const Value& bg) {
  showHomeBehind(bg);
  const bool isPicture = bg[0].toInt() > 0;
  imgBg_->setVisible(isPicture);
  if (isPicture) imgBg_->loadTexture(engine::formatText("battle/bg/%s.png", bg[0].print()));
}

/// Without a time of its own the step lasts as long as its effect.
void StoryView::showEffect(const StoryConfigRow& step) {
  panAnim_->setVisible(!step.effect.empty());
  if (step.effect.empty()) return;
  const auto effect = Actor::create(step.effect);
  // Each axis is stretched on its own to fill the display: with a design width of 1000 and a
  // display 1500 wide, x is scaled by 1.5, whatever the height asks for.
  if (step.eff_adapt == 1) {
    effect->setScale(display().size.width / kDesignSize.width, display().size.height / kDesignSize.height);
  }
  if (auto* const skeleton = effect->getSkeleton()) {
    effect->setPosition(skeleton->getBonePosition("half_body") * -1);
  }
  panAnim_->addChild(effect);
  const bool isLast = step.time == 0;
  // `isLast` is captured by value, since `step` is only a reference and the animation ends long
  // after this method has returned.
  effect->playSeq({"animation"}, {this, [this, isLast] {
                                    if (isLast) next();
                                  }});
}

void StoryView::next() {
  // The pending movement is dropped before the story moves on, so that it cannot call `next` a
  // second time for the same step.
  if (acting_) acting_->unregisterEvent();
  Game->storyCom->nextStep();
}

void StoryView::onTap() {
  constexpr double kPause = 0.5;
  const StoryConfigRow* const step = Game->storyCom->getCurStepData();
  // With `auto_next` at 1 a tap does nothing, because the step ends by itself. Without its figure,
  // though, the movement that would end it is never played, and the tap is the way on.
  if (!step || (step->auto_next == 1 && !lacksFigure_)) return;
  // While lines are still fading in, a tap only completes them; the next tap finds `hasTold` true
  // and goes on.
  if (pan1_->isVisible()) return hasTold() ? next() : tellAll();
  next();
  // Half a second without touches keeps a quick double tap from passing over two steps at once.
  engine::touches().blockFor(kPause);
}

void StoryView::onSkip() {
  if (pan1_->isVisible()) tellAll();
  Game->storyCom->skipStory();
}

// --- what is told: line after line ---

void StoryView::tell(const std::string& text) {
  lv_->removeAllItems();
  const std::string whole = common_util::replaceAll(text, "role_name", Game->playerDB->getPlayerName());
  std::size_t begin = 0;
  // The `<=` gives even an empty text one line, and a line break at the very end one more: for
  // "a\n", of size 2, `begin` is 0 and then 2, and the second round adds a blank line.
  while (begin <= whole.size()) {
    const std::size_t end = std::min(whole.find('\n', begin), whole.size());
    const auto line = engine::copyOf(*line_);
    line->setString(end == begin ? " " : whole.substr(begin, end - begin));
    line->setOpacity(0);
    lv_->pushBackCustomItem(line);
    // The line is already in the list, so its place counts from 1. The first line starts to fade
    // in after 0.5 seconds; the third waits 1.5 and is fully there at 2.
    const auto place = static_cast<double>(lv_->getItems().size());
    line->runAction(action::sequence({action::delay(place * kLineFade), action::fadeIn(kLineFade)}));
    begin = end + 1;
  }
}

bool StoryView::hasTold() const {
  // The lines appear in order, so when the last one is opaque the others are too. An empty list
  // counts as told, which also keeps `back` from being called on it.
  return lv_->getItems().empty() || lv_->getItems().back()->getOpacity() == 255;
}

void StoryView::tellAll() {
  for (const auto& line : lv_->getItems()) {
    line->stopAllActions();
    line->setOpacity(255);
  }
}

// --- what is said ---

void StoryView::showTalk(const StoryConfigRow& step) {
  showFigure(0, step.role_1_res, step.role_1_name, step.action1);
  showFigure(1, step.role_2_res, step.role_2_name, step.action2);
  txtRoleName_->setString(nameOf(step.role_1_name.empty() ? step.role_2_name : step.role_1_name));
  const std::string text =
      common_util::replaceAll(step.content, "role_name", escapeMarks(Game->playerDB->getPlayerName()));
  changeString(*txtContent_, Game->zoneCom->decorateStr(text));
}

// The results are dropped on purpose: `findFigure` builds what it does not find, and this fills
// `figures` for the whole story.
void StoryView::prepareFigures() {
  for (const StoryConfigRow* step : Game->storyCom->getSteps()) {
    findFigure(0, step->role_1_res);
    findFigure(1, step->role_2_res);
  }
}

/// Those on the left look to the right, and the others at them. Null when there is none.
Actor* StoryView::findFigure(std::size_t side, std::int64_t figure) {
  const int companion = companionOf(figure);
  const BaseAttendantConfigRow* const row = BaseAttendantConfig.find(companion);
  if (!row || row->spine_ani.empty()) return nullptr;
  // A new companion gets an empty entry here, and the reference lets the figure be stored in it
  // below. Each side has its own map, so one companion can stand on both sides as two figures.
  std::shared_ptr<Actor>& actor = sides_[side].figures[companion];
  if (!actor) {
    const bool looksRight = row->orientation != 0;
    // Mirrors a figure that faces the wrong way for its side. One drawn looking right stays as it
    // is on side 0 and is mirrored on side 1; for one drawn looking left it is the other way
    // round.
    actor = addStageFigure(*sides_[side].place, companion, looksRight == (side == 1));
    actor->setVisible(false);
  }
  return actor.get();
}

void StoryView::showFigure(std::size_t side, std::int64_t figure, const std::string& name,
                           const Value& movement) {
  Widget& place = *sides_[side].place;
  place.setVisible(!name.empty() && name != "delete");
  if (!place.isVisible()) return;
  // Figures of earlier steps remain children of the place, so all are hidden before the one that
  // speaks is shown.
  place.setChildrenVisible(false);
  Actor* const actor = findFigure(side, figure);
  lacksFigure_ = !actor;
  if (!actor) return;
  actor->setVisible(true);
  const std::string& animation = movement[0].toText();
  if (animation.empty()) return actor->changeAnimation("idle", true);
  acting_ = actor;
  // A second value of 1 plays the movement once; after it the step ends if it has no time of its
  // own, or else the figure goes back to "idle". With any other value the movement loops.
  if (movement[1] != 1) return actor->changeAnimation(animation, true);
  const StoryConfigRow* const step = Game->storyCom->getCurStepData();
  const bool isLast = step && step->time == 0;
  actor->playSeq({animation}, {this, [this, isLast, actor] {
                                 if (isLast) return next();
                                 actor->changeAnimation("idle", true);
                               }});
}

}  // namespace

static const ScreenEntry storyViewEntry("ui.guide.story.StoryView", "StoryView",
                                        [] { Game->storyCom->preview(100203); });

void StoryExecutor::openStoryView() { std::make_shared<StoryView>()->addToScene(UIZorder::Guide); }
