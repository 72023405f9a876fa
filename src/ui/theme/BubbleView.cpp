/*
 * Runs the balloon game's screen: holding the button drives a dial, and letting go turns the
 * dial's place into an amount of fullness. That amount is added to the balloon's data at once, so
 * that the stage can show the growth, and is sent to the server only after a pause; the answer
 * then decides whether the balloon is shown anew, bursts or is to be settled. `isHeld_` and
 * `isBlowing_` keep these phases apart, and what shows is read through `db_`. The view is built in
 * the callback given to the request for the balloon.
 */
#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "GameClass.h"
#include "config/BallonAwardConfig.h"
#include "config/BallonConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/ShopType.h"
#include "types/SystemFuncType.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/theme/BubbleStage.h"
#include "ui/theme/GameFrame.h"
#include "ui/theme/Swing.h"
#include "ui/theme/ThemeCom.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// The bubble game: the longer the player holds the button, the farther a dial runs, to and fro. Where he
/// lets go is how strongly the balloon is blown.
class BubbleView : public UIer {
 public:
  BubbleView();

 private:
  void bindWays();
  void onBlowTouch(engine::TouchPhase phase);
  void moveDial(double dt);
  void blow();
  void onAnswer(bool isLost);
  void settleSoon();

  void showBalloon();
  void showState();
  void showOperation();
  static std::string describeFullness(const Balloon& balloon);
  void giveAdvice();

  const BalloonDB& db_ = Game->themeCom->getDB();
  std::optional<BubbleStage> stage_;
  std::shared_ptr<engine::LoadingBar> pb_;
  Swing dial_{100};         // in percent
  bool isHeld_ = false;     // the button, while the dial runs
  bool isBlowing_ = false;  // until the server has told what comes of it
};

BubbleView::BubbleView() : UIer("BubbleView", Game->themeCom) {
  loadFullCsb("ui/theme/bubble.csb");
  bindWidgetList(*root_, {{"panOp/panStart/pb", pb_}});
  bindWays();
  // The widgets exist only once the layout is loaded, so `stage_` is optional and is filled here;
  // the functions bound below use it without asking whether it is there.
  stage_.emplace(get<Widget>(*root_, "panAnim"), db_);
  get<Widget>(*root_, "panAnim/pan5").attach<BubbleComp>(210.0F);
  redrawOn({
      {{ThemeCom::kChosen, Cmd::balloon_award, Cmd::balloon}, [this] { showBalloon(); }},
      {{Cmd::theme_activities, ThemeCom::kChosen, Cmd::balloon_award, Cmd::balloon,
        GlobalEvent::ON_TOOL_UPDATE},
       [this] { showState(); }},
      {{Cmd::activity_news, Cmd::balloon}, [this] { showGameNews(*root_, db_.getLog()); }},
  });
  constexpr double kAdvice = 5;
  schedule({this, [this](double) { giveAdvice(); }}, kAdvice);
  scheduleUpdate({this, [this](double dt) { moveDial(dt); }});
  // Covers a balloon that was already over when the screen opened, for which no answer to a blow
  // will come.
  settleSoon();
}

void BubbleView::bindWays() {
  bindGameFrame(*root_, {.activity = E_THEME_ACTIVITY::BUBBLE,
                         .ranking = E_THEME_RANKING::BUBBLE,
                         .shop = E_SHOP_TYPE::BALLON,
                         .rules = "rule_bubble",
                         .preview = {this, [] { Game->themeCom->openPreview(); }}});
  bindWidgetList(*root_, {{"panOp/panStart/btnStop", {this, [] { Game->themeCom->openSettleView(); }}},
                          {"panOp/panStop/btnSelect", {this, [] { Game->themeCom->openSelectBubble(); }}}});
  get<Widget>(*root_, "panOp/panStart/btnBlow")
      .setTouchFunction({this, [this](Widget&, engine::TouchPhase phase) { onBlowTouch(phase); }});
}

// --- blowing ---

/// A finger that slides off the button blows as well.
void BubbleView::onBlowTouch(engine::TouchPhase phase) {
  // A touch during a running blow starts nothing, and its end then does nothing either, since
  // `blow` asks for `isHeld_`.
  if (phase == engine::TouchPhase::Began && !isBlowing_) {
    isHeld_ = true;
    dial_.begin();
    pb_->setPercent(0);
  }
  if (phase == engine::TouchPhase::Ended || phase == engine::TouchPhase::Canceled) blow();
}

void BubbleView::moveDial(double dt) {
  if (!isHeld_) return;
  // Multiplying by `dt` keeps the speed of the dial the same at any frame rate.
  dial_.move(dt * db_.getDialVelo());
  pb_->setPercent(static_cast<float>(dial_.getPlace()));
}

void BubbleView::blow() {
  constexpr double kSeen = 1.5;
  if (!isHeld_ || isBlowing_ || db_.getBalloon().isOver()) return;
  // The least share is one percent, so a mere tap is not a share of zero. With a `single_full` of
  // 300, a dial at 40 gives 120 and a dial at 0 gives 3; adding 0.5 before `floor` rounds to the
  // nearest whole number.
  const double share = std::max(dial_.getPlace(), 1.0) / 100;
  isHeld_ = false;
  const auto most = static_cast<double>(BallonConfig.single_full(db_.getBalloon().kind));
  const auto amount = static_cast<std::int64_t>(std::floor(most * share + 0.5));
  isBlowing_ = true;
  // Must come before `grow`, which goes to the size the balloon has now, and before
  // `showOperation`, which prints the fullness.
  Game->themeCom->addFullness(amount);
  stage_->grow();
  showOperation();
  write(flyUp(get<Widget>(*root_, "panAnim/panFly")), {{"txt", engine::formatText("+%d", amount)}});
  const auto send = [this, amount] {
    Game->themeCom->c2sBlow(amount, {this, [this](const Value& reply) { onAnswer(isRefused(reply)); }},
                            {this, [this] { onAnswer(true); }});
  };
  // The server hears of the blow 1.5 seconds later, when the growth has been seen. `isBlowing_`
  // stays set all this time, so no second blow can get in between.
  doSthDelay({this, send}, kSeen);
}

/// Without success it is as large as before.
void BubbleView::onAnswer(bool isLost) {
  constexpr double kRest = 0.5;
  // Both outcomes end the blow, so the button is freed half a second later whether or not the blow
  // was lost; otherwise a refusal would leave it locked.
  const auto rest = [this] {
    isBlowing_ = false;
    showOperation();
  };
  doSthDelay({this, rest}, kRest);
  if (isLost) return stage_->show();
  if (db_.getBalloon().isBlast) stage_->burst();
  settleSoon();
}

void BubbleView::settleSoon() {
  constexpr double kSeen = 1.3;
  if (!db_.hasStarted() || !db_.getBalloon().isOver()) return;
  const auto open = [this] {
    // Asked again after the delay, since in these 1.3 seconds the round may have ended or the
    // player may have opened the settle window with the button.
    const bool isWaiting = db_.hasStarted() && !Game->themeCom->isOpen("BubbleSettle");
    if (isWaiting) Game->themeCom->openSettleView();
  };
  doSthDelay({this, open}, kSeen);
}

// --- what shows ---

void BubbleView::showBalloon() {
  stage_->show();
  pb_->setPercent(0);
  showOperation();
}

void BubbleView::showOperation() {
  const Balloon& balloon = db_.getBalloon();
  const bool hasStarted = db_.hasStarted();
  Widget& start = get<Widget>(*root_, "panOp/panStart");
  start.setVisible(hasStarted);
  get<Widget>(*root_, "panOp/panStop").setVisible(!hasStarted);
  if (!hasStarted) return;
  const std::size_t step = balloon::stepsOf(balloon);
  // Settling needs at least one step reached or a balloon that is over. During a blow the button
  // is hidden, because the server has not yet confirmed the fullness on show.
  const bool canSettle = step > 0 || balloon.isOver();
  write(start, {{"txtFullness", describeFullness(balloon)},
                {"txtTimes",
                 stringCfgCom.contentfmt("bubble_times", balloon.times, balloon::timesOf(balloon.kind))}});
  get<Widget>(start, "btnStop").setVisible(canSettle && !isBlowing_);
  changeEnabled(get<Widget>(start, "btnBlow"), !isBlowing_ && !balloon.isOver());
  constexpr int kMarks = 3;
  const auto most = static_cast<double>(BallonConfig.single_full(balloon.kind));
  // Four marks split the dial into thirds: with a `single_full` of 100 they read 0, 33, 67 and
  // 100, in `txt1` to `txt4`.
  for (int mark = 0; mark <= kMarks; ++mark) {
    write(start, {{engine::formatText("pan4/txt%d", mark + 1).c_str(),
                   std::to_string(std::llround(most * mark / kMarks))}});
  }
}

std::string BubbleView::describeFullness(const Balloon& balloon) {
  if (balloon.isBlast) return stringCfgCom.content("bubble_tmplt3");
  const std::size_t step = balloon::stepsOf(balloon);
  const std::int64_t whole = BallonConfig.blast_full(balloon.kind);
  const auto& steps = BallonAwardConfig.full(balloon.kind);
  // With no step reached, the text names the fullness that the first one asks for; otherwise it
  // tells the number of steps. An empty list also gets the text with the number, since `front`
  // must not be called on it.
  const std::string rest = step > 0 || steps.empty()
                               ? stringCfgCom.contentfmt("bubble_tmplt", whole, step)
                               : stringCfgCom.contentfmt("bubble_tmplt2", whole, steps.front(), 1);
  return std::to_string(balloon.fullness) + rest;
}

void BubbleView::showState() {
  const bool isOpen = Game->themeCom->isOpen(E_THEME_ACTIVITY::BUBBLE);
  Widget& stop = get<Widget>(*root_, "panOp/panStop");
  get<Widget>(stop, "btnSelect").setVisible(isOpen);
  get<Widget>(stop, "notOpen").setVisible(!isOpen);
  showDot(get<Widget>(stop, "btnSelect/panRed"), ThemeCom::getBubbleNum() > 0);
}

void BubbleView::giveAdvice() {
  constexpr double kSeconds = 2;
  get<Widget>(*root_, "panAnim/pan5").getPart<BubbleComp>()->speak(Game->themeCom->getSpeak(), kSeconds);
}

}  // namespace

static const ScreenEntry bubbleViewEntry("ui.theme.BubbleView", "BubbleView",
                                         [] { Game->themeCom->openBubbleView(); });

/// A balloon that is on its way goes on.
void ThemeCom::openBubbleView() {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::POMELI_BUBBLE)) return;
  c2sGetOpenList();
  request(Cmd::balloon, {0}, opening([] { std::make_shared<BubbleView>()->addToScene(); }));
}
