/*
 * Runs the fishing screen as a loop of taps and server answers. A tap casts, pulls or draws the
 * award, according to the state in `FishingDB`; the answer leads to the next step, often after a
 * timer, and `beginPull` starts one circle after another until the fish is landed or the line
 * breaks. `isArmed_` says whether a tap counts, and is cleared by a tap that does, so that a step
 * is sent once. `goOn` sets the scene from the state alone, so it serves new and resumed rounds
 * alike.
 */
#include <optional>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/ShopType.h"
#include "types/SystemFuncType.h"
#include "types/ThemeType.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/theme/CastDial.h"
#include "ui/theme/GameFrame.h"
#include "ui/theme/Pomeli.h"
#include "ui/theme/PullCircle.h"
#include "ui/theme/ThemeCom.h"

using engine::get;
using engine::Widget;
using namespace E_FISHING_STATE;

namespace {

/// The fishing game: the player casts when a pointer is at its mark, and pulls as often as the fish needs,
/// each time when a circle has nearly reached its border.
class FishingView : public UIer {
 public:
  FishingView();

 private:
  void goOn();
  void onOperate();
  void cast();
  void pull(int strength);
  void afterCasting();
  void afterPutUp(int strength);
  void beginPull();
  void showScore(int value, int best);

  void showState();
  void showOperation();
  void speak();

  static constexpr int kTooHard = 200;  // when the circle has passed its border

  const FishingDB& db_ = Game->themeCom->getFishingDB();
  std::optional<Pomeli> pomeli_;
  std::optional<CastDial> dial_;
  std::optional<PullCircle> circle_;
  // Holds the wait for the next circle, so that `goOn` can cancel it.
  engine::Timer nextPull_;
  bool isArmed_ = false;  // the button, until the player has tapped it
};

FishingView::FishingView() : UIer("FishingView", Game->themeCom) {
  loadFullCsb("ui/theme/fishingView.csb");
  bindGameFrame(*root_, {.activity = E_THEME_ACTIVITY::FISHING,
                         .ranking = E_THEME_RANKING::FISHING,
                         .shop = E_SHOP_TYPE::FISHING,
                         .rules = "rule_fishing",
                         .preview = {this, [] { Game->themeCom->openFishingAwardPreview(); }}});
  bindWidgetList(*root_, {{"panOp/panStop/btnSelect", {this, [] { Game->themeCom->openSelectTools(); }}}});
  // The moment counts in which the finger comes down.
  const auto onTouch = [this](Widget&, engine::TouchPhase phase) {
    if (phase == engine::TouchPhase::Began) onOperate();
  };
  get<Widget>(*root_, "panOp/panStart/btnOp").setTouchFunction({this, onTouch});
  get<Widget>(*root_, "panAnim/panSpeak").attach<BubbleComp>(210.0F);
  pomeli_.emplace(get<Widget>(*root_, "panAnim"));
  dial_.emplace(get<Widget>(*root_, "panOp/panStart/panDial/dial"));
  // If the player does not tap in time, the circle itself calls `pull`, so a turn is not left
  // hanging.
  circle_.emplace(get<Widget>(*root_, "panAnim/panCircles"),
                  engine::Callback(this, [this] { pull(kTooHard); }));
  redrawOn({
      {{ThemeCom::kBaitChosen, ThemeCom::kResumed}, [this] { goOn(); }},
      {{Cmd::theme_activities}, [this] { showState(); }},
      {{Cmd::activity_news, Cmd::fishing}, [this] { showGameNews(*root_, db_.getLog()); }},
  });
  constexpr double kAdvice = 5;
  schedule({this, [this](double) { speak(); }}, kAdvice);
  speak();
  Game->themeCom->c2sDrawFishingAward();  // of a round that was left open
}

/// Wherever the round stands.
void FishingView::goOn() {
  // A wait left from the earlier state could start a circle in the middle of the new one.
  nextPull_.stop();
  circle_->hide();
  // For a fish on the hook the button stays off here; `beginPull` turns it on together with the
  // circle.
  isArmed_ = db_.getState() != HOOKED;
  if (db_.getState() == BAIT) {
    pomeli_->setBait(db_.getBaitId());
    dial_->begin();
  }
  if (db_.getState() == HOOKED) {
    pomeli_->fishingIdle();
    beginPull();
  } else {
    pomeli_->idle1();
  }
  showState();
}

void FishingView::onOperate() {
  // Early taps get a message instead of being sent. `showOperation` only dims the button, so they
  // do arrive.
  if (!isArmed_) return Game->tipMsg(stringCfgCom.content("fishing_putup"));
  // Cleared before the request goes out, so a second tap cannot cast or pull again while the
  // answer is on its way.
  isArmed_ = false;
  switch (db_.getState()) {
    case BAIT:
      cast();
      break;
    case HOOKED:
      pull(circle_->stop());
      break;
    default:
      Game->themeCom->c2sDrawFishingAward();
  }
  showOperation();
}

void FishingView::cast() {
  // Read once, as the pointer keeps moving: the score that is shown is the one that is sent.
  const int score = dial_->getScore();
  showScore(score, fishing::kBest);
  pomeli_->castingAndIdle();
  Game->themeCom->c2sCasting(score, {this, [this] { afterCasting(); }});
}

/// The player learns that something has bitten once the float lies still.
void FishingView::afterCasting() {
  constexpr double kFlight = 1.3;
  // With nothing on the hook there is no circle to wait for.
  if (db_.getState() != HOOKED) return;
  const auto bite = [this] {
    pomeli_->fishingIdle();
    beginPull();
  };
  nextPull_ = doSthDelay({this, bite}, kFlight);
}

void FishingView::beginPull() {
  // Asked again because a timer may call this seconds after it was set, when the round may stand
  // elsewhere.
  if (db_.getState() != HOOKED) return;
  circle_->begin();
  isArmed_ = true;
  showOperation();
}

void FishingView::pull(int strength) {
  // Needed here as well, because a circle that runs out comes straight to this method and not
  // through `onOperate`.
  isArmed_ = false;
  Game->themeCom->c2sPutUp(strength, {this, [this, strength] { afterPutUp(strength); }});
  showOperation();
}

void FishingView::afterPutUp(int strength) {
  constexpr double kRest = 3;
  constexpr int kGood = 90;
  showOperation();
  // A broken line shows no score and hides the circle at once instead of fading it. If the fish is
  // neither lost nor landed it needs more pulls, and the next circle comes after 3 seconds.
  if (db_.getState() == BROKEN) {
    circle_->hide();
    return pomeli_->breakLine();
  }
  showScore(strength, kGood);
  circle_->fade();
  if (db_.getState() == LANDED) {
    speak();  // of the catch, not of pulling any more
    return pomeli_->getAndPutUp(db_.getRound().fish);
  }
  pomeli_->putUpAndIdle();
  nextPull_ = doSthDelay({this, [this] { beginPull(); }}, kRest);
}

/// With a word for how good it is.
void FishingView::showScore(int value, int best) {
  constexpr int kFine = 80;
  constexpr int kFair = 60;
  // The first bound that the value reaches decides, so `best` must lie above 80 for the second
  // grade to be possible. With a `best` of 90, a value of 95 shows `img1`, 85 `img2`, 60 `img3`
  // and 59 `img4`.
  const int grade = value >= best ? 1 : value >= kFine ? 2 : value >= kFair ? 3 : 4;
  Widget& flying = flyUp(get<Widget>(*root_, "panAnim/panTips"));
  write(flying, {{"txt", std::to_string(value)}});
  for (int each = 1; each <= 4; ++each) {
    get<Widget>(flying, engine::formatText("img%d", each)).setVisible(each == grade);
  }
}

// --- what shows ---

void FishingView::showState() {
  const bool isOpen = Game->themeCom->isOpen(E_THEME_ACTIVITY::FISHING);
  Widget& stop = get<Widget>(*root_, "panOp/panStop");
  get<Widget>(stop, "btnSelect").setVisible(isOpen);
  get<Widget>(stop, "notOpen").setVisible(!isOpen);
  showOperation();
}

/// When the game closes, only what is on the line already can still be landed.
void FishingView::showOperation() {
  const int state = db_.getState();
  const bool isStarted = Game->themeCom->isFishingStarted() &&
                         (state != BAIT || Game->themeCom->isOpen(E_THEME_ACTIVITY::FISHING));
  Widget& start = get<Widget>(*root_, "panOp/panStart");
  start.setVisible(isStarted);
  get<Widget>(*root_, "panOp/panStop").setVisible(!isStarted);
  if (!isStarted) return;
  const bool canCast = state == BAIT && isArmed_;
  get<Widget>(start, "panDial").setVisible(canCast);
  // BAIT with the button off means that the cast is out and not yet answered; HOOKED with the
  // button off is the wait before the next circle.
  const char* const tip = state == BAIT     ? canCast ? "fishing_cast_tip" : "fishing_wait"
                          : state == HOOKED ? isArmed_ ? "fishing_pull_tip" : "fishing_hold"
                                            : "fishing_over";
  write(start, {{"txtTip", stringCfgCom.content(tip)}});
  Widget& button = get<Widget>(start, "btnOp");
  constexpr int kWaiting = 150;
  button.setOpacity(isArmed_ ? 255 : kWaiting);
  setTitleString(
      button, state == BAIT ? stringCfgCom.content("fishing_cast")
              : state == HOOKED
                  ? stringCfgCom.contentfmt("fishing_pull_times", db_.getRemainTimes(), db_.getTotalTimes())
                  : stringCfgCom.content("fishing_draw"));
}

void FishingView::speak() {
  constexpr double kSeconds = 2;
  get<Widget>(*root_, "panAnim/panSpeak").getPart<BubbleComp>()->speak(db_.getSpeakContent(), kSeconds);
}

}  // namespace

static const ScreenEntry fishingViewEntry("ui.theme.FishingView", "FishingView",
                                          [] { Game->themeCom->openFishingView(); });

void ThemeCom::openFishingView() {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::FISHING)) return;
  c2sGetOpenList();
  request(Cmd::fishing, {0}, opening([] { std::make_shared<FishingView>()->addToScene(); }));
}
