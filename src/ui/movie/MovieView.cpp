/*
 * Draws the current moment of MovieCom and tells it when to go on. refresh() sets words,
 * background, figure, effect and sound from the config row. A moment with a time ends by the
 * timer; one with kUntilDone ends when an animation, a walk, a fade or an effect reports to
 * onDone(). Either way next() moves the cursor and refreshes the view again.
 */
#include <map>
#include <utility>

#include "GameClass.h"
#include "config/EffMgrConfig.h"
#include "config/MovieConfig.h"
#include "config/RoleResConfig.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "ui/common/Actor.h"
#include "ui/common/RoleComp.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/guide/story/StoryStage.h"
#include "ui/mainhall/HallCom.h"
#include "ui/movie/MovieCom.h"

using engine::Text;
using engine::Vec2;
using engine::Widget;
namespace action = engine::action;

namespace {

/// Shows one moment of a cut-scene after another. Figures and effects stay from one to the next.
class MovieView : public UIer {
 public:
  MovieView();

 protected:
  void refresh() override;

 private:
  // The values that the `type` column of MovieConfig takes, so the numbers must match the table.
  enum Movement { Act = 0, Enter = 1, Leave = 2, Move = 3 };

  void showWords(const std::shared_ptr<Text>& text, const std::string& words);
  /// False when there is none, so that nothing will come to an end.
  bool showFigure(const MovieConfigRow& moment);
  void enter(const MovieConfigRow& moment);
  void walk(Widget& figure, const MovieConfigRow& moment);
  void leave(int role);
  void showEffect(const engine::Value& effect);
  void onDone();
  void skip();

  std::shared_ptr<Text> txtTitle_;
  std::shared_ptr<Text> txtBottom_;
  std::shared_ptr<Widget> imgBg_;
  std::shared_ptr<Widget> role_;
  std::shared_ptr<Widget> figure_;
  std::map<int, std::shared_ptr<Widget>> figures_;  // by `role_id`
  // By name. An actor stays here as long as the view does, and its end callback relies on that.
  std::map<std::string, std::shared_ptr<Actor>> effects_;
  engine::Timer timer_;
};

constexpr double kUntilDone = -1;  // the moment lasts as long as what it shows

/// The middle of the design space stays in the middle of the screen.
Vec2 placeOf(float x, float y) {
  // On a screen 200 wider than the design space, x = 300 becomes 400.
  const engine::Size screen = display().size;
  return {x + (screen.width - kDesignSize.width) / 2, y + (screen.height - kDesignSize.height) / 2};
}

Vec2 placeOf(const MovieConfigRow& moment) {
  // A row without both coordinates puts the figure in the middle of the screen.
  if (moment.pos.size() < 2) return display().center();
  return placeOf(static_cast<float>(moment.pos[0]), static_cast<float>(moment.pos[1]));
}

MovieView::MovieView() : UIer("MovieView", Game->movieCom) {
  loadFullCsb("ui/movie/MovieView.csb");
  bindWidgetList(*root_, {
                             {"panTitle/txtTitle", txtTitle_},
                             {"panBottom/txtBottom", txtBottom_},
                             {"imgBg", imgBg_},
                             {"role", role_},
                             {"role/panel", figure_},
                             {"btnSkip", {this, [this] { skip(); }}},
                         });
}

void MovieView::refresh() {
  constexpr double kNothingToSee = 3;
  const MovieConfigRow* const moment = Game->movieCom->getCurStepData();
  if (!moment) return;
  const auto wait = [this](double seconds) {
    timer_ = doSthDelay({this, [] { Game->movieCom->next(); }}, seconds);
  };
  // The last moment may have ended before its time, and its timer would then cut this one short.
  timer_.stop();
  if (moment->time != kUntilDone) wait(moment->time);
  showWords(txtTitle_, moment->chapter_title);
  showWords(txtBottom_, moment->word_btm);
  showHomeBehind(moment->bg);
  imgBg_->setVisible(moment->bg[0].isNumber());
  Game->hallCom->playChange(moment->call_back);
  const bool hasFigure = showFigure(*moment);
  showEffect(moment->effect);
  // Finds moments from which no end would be reported: no effect, and either no figure or one with
  // neither place nor action. If such a moment has no time of its own, it gets three seconds, or
  // the cut-scene would stand still.
  const bool isStill = moment->pos.empty() && moment->action.empty();
  const bool isEmpty = (isStill || !hasFigure) && moment->effect.size() == 0;
  if (isEmpty && moment->time == kUntilDone) wait(kNothingToSee);
  playStoryMusic(moment->bgm);
  const std::string sound = getStorySound(moment->sound);
  if (!sound.empty()) Game->storyCom->playSound(sound);
}

void MovieView::showWords(const std::shared_ptr<Text>& text, const std::string& words) {
  text->setString(words);
  // The parent is the panel around the text, so no empty frame stays behind.
  text->getParent()->setVisible(!words.empty());
}

/// Something has come to its end. It counts for the moment that shows by now.
void MovieView::onDone() {
  // With a time set, the timer alone decides. The moment is null once the cut-scene has been
  // cleared, and a late end then does nothing.
  const MovieConfigRow* const moment = Game->movieCom->getCurStepData();
  if (moment && moment->time == kUntilDone) Game->movieCom->next();
}

// --- figures ---

bool MovieView::showFigure(const MovieConfigRow& moment) {
  const auto role = static_cast<int>(moment.role_id);
  if (role == 0) return false;
  // Comes before the search, since enter() is what puts the figure into the map.
  if (moment.type == Enter) enter(moment);
  const auto found = figures_.find(role);
  if (found == figures_.end()) {
    engine::printError("Moment %s moves a figure that isn't there", moment.id);
    return false;
  }
  Widget& figure = *found->second;
  auto& comp = *figure.getPart<RoleComp>();
  // One thing ends the moment for each kind: for Move the arrival, for Leave the fade, otherwise
  // the animation. That is why the animation of a Move gets no callback.
  if (moment.type == Move) {
    comp.playAnim(moment.action);
    walk(figure, moment);
  } else if (moment.type != Leave && !moment.action.empty()) {
    comp.playAnim(moment.action, {this, [this] { onDone(); }});
  }
  comp.speak(moment.speak);
  if (moment.type == Leave) leave(role);
  return true;
}

void MovieView::enter(const MovieConfigRow& moment) {
  // The role's spine path is a number that serves, as text, as the key into EffMgrConfig.
  const std::string effect = std::to_string(RoleResConfig.spine_path(moment.role_id));
  auto figure = engine::copyOf(*figure_);
  figure->attach<RoleComp>(RoleComp::Args{.path = EffMgrConfig.file_name(effect),
                                          .action = moment.action,
                                          .scale = static_cast<float>(moment.role_scale)});
  figure->setPosition(placeOf(moment));
  role_->addChild(figure);
  std::shared_ptr<Widget>& place = figures_[static_cast<int>(moment.role_id)];
  // The same role may enter twice; the earlier figure goes, so that only one stands for the role.
  if (place) place->removeSelf();
  place = std::move(figure);
}

void MovieView::walk(Widget& figure, const MovieConfigRow& moment) {
  constexpr float kSpeed = 50;
  const Vec2 target = placeOf(moment);
  // Ends a walk that is still under way, together with its call to onDone().
  figure.stopAllActions();
  // The time follows from the distance: a target 300 across and 400 up is 500 away and takes 10
  // seconds at a speed of 50.
  figure.runAction(
      action::sequence({action::moveTo((target - figure.getPosition()).length() / kSpeed, target),
                        action::call({this, [this] { onDone(); }})}));
}

void MovieView::leave(int role) {
  constexpr double kFade = 1;
  const auto gone = [this, role] {
    // Out of the map before onDone(), so that a following moment can't find a figure that has
    // left.
    const auto figure = figures_.extract(role);
    if (!figure.empty()) figure.mapped()->removeSelf();
    onDone();
  };
  figures_[role]->runAction(action::sequence({action::fadeOut(kFade), action::call({this, gone})}));
}

// --- effects: {name, animation} or {name, animation, x, y} ---

void MovieView::showEffect(const engine::Value& effect) {
  // Name and animation are the least that is needed; a shorter value means no effect.
  if (effect.size() < 2) return;
  // The first use of a name leaves a null here, which is filled below; later moments play on the
  // same actor.
  std::shared_ptr<Actor>& actor = effects_[effect[0].toText()];
  if (!actor) {
    actor = std::make_shared<Actor>(engine::formatText("uieffect/%s/skeleton", effect[0]));
    addChild(actor);
  }
  // Without both coordinates the actor is put at the origin, not at the middle as a figure is.
  const bool hasPlace = effect.size() >= 4;
  actor->setPosition(
      hasPlace ? placeOf(static_cast<float>(effect[2].toReal()), static_cast<float>(effect[3].toReal()))
               : Vec2());
  const auto end = [this, playing = actor.get()] {
    // Before onDone(), which may bring on the next moment, and that may play on this same actor
    // with a new callback.
    playing->unregisterEvent();
    onDone();
  };
  actor->playSeq({effect[1].toText()}, {this, end}, true);
}

/// The story goes on behind the cut-scene, which ends without telling it.
void MovieView::skip() {
  // clear() and not stop(), which would call onEnd. It also leaves no current moment for late
  // callbacks to act on.
  Game->movieCom->clear();
  Game->storyCom->skipStory();
  destroy();
}

}  // namespace

static const ScreenEntry movieViewEntry("ui.movie.MovieView", "MovieView",
                                        [] { Game->movieCom->play(4001); });

// Defined here because MovieView is known only within these lines; MovieCom opens it without
// seeing the class.
void MovieCom::openMovieView() { std::make_shared<MovieView>()->addToScene(UIZorder::PopWin); }
