/*
 * Sweeps one request at a time and lists what each one brings. A button leads through a check of
 * the costs to `start`; then `goOn` adds a waiting row, `ask` sends the request, and `reveal`
 * fills rows from `untold_` until none is left and `goOn` takes over again. `stop` ends the run
 * when `toGo_` is used up, and `giveUp` ends it early after a refusal, an empty answer or a
 * timeout. Timers link the steps, and `isRunning_` keeps a second run from starting in between.
 */
#include "ui/common/SweepScreen.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/BaseCom.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/LayoutBinding.h"
#include "framework/Texts.h"
#include "lib/PendingRequests.h"
#include "types/GlobalEvent.h"
#include "ui/common/Rewards.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"

namespace action = engine::action;
using engine::get;
using engine::ListView;
using engine::Widget;

namespace {

// Whenever `reveal` or `giveUp` runs, the last item of `lvContent_` is the row that still waits
// for its rewards. Both rely on that, so nothing else may be appended to the list during a run.
class SweepScreen : public UIer {
 public:
  explicit SweepScreen(SweepRun run);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  using Rows = SweepRun::Rows;

  void showTop();
  void showFoot();
  void showLeft();
  /// How many sweeps the player can make at once.
  int getMost() const;

  void sweepOnce();
  void sweepMany();
  void start(int sweeps);
  void goOn();
  void ask();
  /// The server has refused, or doesn't answer: the row that was to tell of it goes.
  void giveUp();
  void reveal();
  void stop();

  void addRow();
  /// Answers how long that takes.
  double showGains(Widget& row, const std::vector<Triple>& gains) const;

  SweepRun run_;
  int rows_ = 0;  // of all runs
  int toGo_ = 0;  // of this one
  Rows untold_;   // of the last answer
  bool isRunning_ = false;
  engine::Timer answer_;  // how long it may take
  std::shared_ptr<ListView> lvAward_;
  std::shared_ptr<ListView> lvContent_;
  std::shared_ptr<ListView> lvCost_;
  std::shared_ptr<Widget> award_;
  std::shared_ptr<Widget> wanted_;
  std::shared_ptr<Widget> row_;
  std::shared_ptr<Widget> cost_;
  std::shared_ptr<Widget> placeHolder_;
  std::shared_ptr<Widget> btn1_;
  std::shared_ptr<Widget> btnMany_;
  std::shared_ptr<Widget> txtNone_;
  std::shared_ptr<Widget> panLeft_;
};

// The base class is built first, so it still reads `run` before the move into `run_` empties it.
SweepScreen::SweepScreen(SweepRun run) : UIer(run.screen, run.owner), run_(std::move(run)) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/dungeon/WipeOutView.csb");
  bindWidgetList(*root_, {
                             {"panMain/lvAward", lvAward_},
                             {"panMain/lvContent", lvContent_},
                             {"panMain/panFoot/lvCost", lvCost_},
                             {"panMain/award", award_},
                             {"panMain/wanted", wanted_},
                             {"panMain/row", row_},
                             {"panMain/cost", cost_},
                             {"panMain/placeHolder", placeHolder_},
                             {"panMain/panFoot/panBtn/btn1", btn1_, {this, [this] { sweepOnce(); }}},
                             {"panMain/panFoot/panBtn/btnMany", btnMany_, {this, [this] { sweepMany(); }}},
                             {"panMain/panFoot/txtNone", txtNone_},
                             {"panMain/panLeft", panLeft_},
                             {"panMain/panLeft/btnAdd", {this, [this] { run_.buyMore(); }}},
                         });
  if (!run_.title.empty()) write(*root_, {{"panMain/txtTitle", run_.title}});
  // `getMost` divides by the amounts, so a cost of 0 must not stay in the list.
  std::erase_if(run_.costs, [](const Triple& cost) { return cost.amount <= 0; });
  using namespace GlobalEvent;
  redrawOn({
      {{ON_ROLE_ATTR_ADD, ON_TOOL_UPDATE}, [this] { showTop(); }},
      {{ON_ROLE_ATTR_ADD, ON_TOOL_UPDATE, run_.leftChangesOn}, [this] { showFoot(); }},
  });
}

/// Toasts tell what no row has told yet.
void SweepScreen::destroy(const engine::Callback& afterClose) {
  // Outside a run there is nothing to call, because `stop` has already called `onEnd` for each run
  // that came to its end.
  const engine::Callback onEnd = isRunning_ ? run_.onEnd : engine::Callback();
  UIer::destroy(afterClose);
  // The exchange empties `untold_` before the loop, so no gains can be told twice.
  for (const std::vector<Triple>& gains : std::exchange(untold_, {})) Game->attrCom->tellGains(gains);
  onEnd();
}

void SweepScreen::showTop() {
  write(*root_, {{"panMain/txtAward", stringCfgCom.content(run_.wanted ? "sweep_wanted" : "sweep_awards")}});
  if (run_.wanted) {
    showRewards(*lvAward_, *wanted_, {*run_.wanted});
  } else {
    showRewards(*lvAward_, *award_, run_.awards);
  }
}

int SweepScreen::getMost() const {
  // A batch isn't cut down to what is left or can be paid; `sweepMany` compares it with what is
  // left.
  if (run_.batch > 0) return run_.batch;
  int most = run_.isSingle ? 1 : std::max(run_.getLeft(), 0);
  if (run_.offersAll) return most;
  for (const Triple& cost : run_.costs) {
    const auto held = static_cast<double>(Game->getNum(cost.type, cost.id));
    // The scarcest cost decides: with 5 sweeps left, 70 held and a price of 20, 3.5 is rounded
    // down to 3. Clamping comes before the cast, so a huge holding can't overflow the int.
    most = static_cast<int>(std::clamp<double>(std::floor(held / cost.amount), 0, most));
  }
  return most;
}

void SweepScreen::showLeft() {
  const int left = run_.getLeft();
  panLeft_->setVisible(run_.aDay > 0);
  auto& label = get<engine::Text>(*panLeft_, "txt2");
  label.setString(engine::formatText("%d/%d", left, run_.aDay));
  setTextColor(label, colorOfEnough(left > 0));
}

void SweepScreen::showFoot() {
  showLeft();
  const int most = getMost();
  const bool hasLeft = run_.getLeft() > 0;
  showRewards(*lvCost_, *cost_, run_.costs, ItemTap::getWay);
  // With no sweeps left the button stays if there is a `buyMore`, since `sweepOnce` then leads
  // there.
  btn1_->setVisible(hasLeft || run_.buyMore);
  btnMany_->setVisible(most > 1);
  txtNone_->setVisible(!btn1_->isVisible());
  setTitleString(*btn1_, run_.isSingle ? stringCfgCom.content("sweep_start")
                                       : stringCfgCom.contentfmt("sweep_times", 1));
  setTitleString(*btnMany_, stringCfgCom.contentfmt("sweep_times", most));
  for (const auto& button : {btn1_, btnMany_}) changeEnabled(*button, !isRunning_);
  get<Widget>(*root_, "panMain/panFoot/panBtn").refreshLayout();
}

// --- a run: one request at a time, the next one once the last row has told what it brought ---

void SweepScreen::sweepOnce() {
  if (run_.getLeft() <= 0) return run_.buyMore();
  Game->checkEnoughAndTips(run_.costs, {this, [this] { start(1); }});
}

void SweepScreen::sweepMany() {
  const int sweeps = getMost();
  if (run_.getLeft() < sweeps) return run_.buyMore();
  std::vector<Triple> costs = run_.costs;
  // Multiplied in a copy, so that `run_.costs` remains the price of one sweep: 3 sweeps at 20 are
  // checked as 60.
  for (Triple& cost : costs) cost.amount *= sweeps;
  Game->checkEnoughAndTips(costs, {this, [this, sweeps] { start(sweeps); }});
}

void SweepScreen::start(int sweeps) {
  // Tested here as well as by the disabled buttons, since this is called back from the check of
  // the costs. `getMost` can also have answered 0 when the player can't pay for one.
  if (isRunning_ || sweeps < 1) return;
  isRunning_ = true;
  toGo_ = sweeps;
  if (run_.isSingle) rows_ = 0;
  placeHolder_->setVisible(false);
  showFoot();
  goOn();
}

void SweepScreen::goOn() {
  // A run of 2 passes here with 2 and 1 and stops at 0. That leaves -1 behind, which does no harm
  // as `start` sets the number anew.
  if (toGo_-- == 0) return stop();
  addRow();
  const auto askOnce = [this] {
    TapRequest::click(*btn1_, {this, [this] { ask(); }});
    if (!TapRequest::isBusy(*btn1_)) giveUp();  // a sweep that he has left is still under way
  };
  doSthDelay({this, askOnce}, run_.pause);
}

void SweepScreen::ask() {
  const auto onAnswer = [this](const engine::Value& reply) {
    // The timer also tells whether the answer is still wanted: after a timeout `giveUp` has
    // stopped it and removed the row, so a late reply must not touch the list.
    if (!answer_.isRunning()) return Game->attrCom->tellKeptGains();  // the row has gone
    answer_.stop();
    untold_ = isRefused(reply) ? Rows() : run_.read(reply);
    // `reveal` reads the first entry without a test, so an empty list may not get that far.
    if (untold_.empty()) return giveUp();
    doSthDelay({this, [this] { reveal(); }}, run_.suspense);
  };
  // Started before the request goes out, as `onAnswer` takes a stopped timer for a timeout, even
  // if the reply comes at once.
  answer_ = doSthDelay({this, [this] { giveUp(); }}, PendingRequests::kLatestAnswer);
  run_.sweep({this, onAnswer});
}

void SweepScreen::giveUp() {
  answer_.stop();
  // Takes back what `addRow` did, the row and then its number, so the next run goes on counting
  // without a gap. Sweeps of this run that are still to go are dropped.
  lvContent_->removeItem(lvContent_->getItems().size() - 1);
  --rows_;
  placeHolder_->setVisible(lvContent_->getItems().empty());
  stop();
}

/// The last row of the list tells what it has brought, and the next one appears.
void SweepScreen::reveal() {
  const double shown = showGains(*lvContent_->getItems().back(), untold_.front());
  // Taken out as soon as its row shows it, so that `destroy` toasts just the rest. An answer with
  // 2 entries comes through here twice: the first time a new row follows, the second time the run
  // goes on once the cells have appeared.
  untold_.erase(untold_.begin());
  if (untold_.empty()) {
    doSthDelay({this, [this] { goOn(); }}, shown);
  } else {
    addRow();
    doSthDelay({this, [this] { reveal(); }}, run_.suspense);
  }
}

void SweepScreen::stop() {
  // Cleared before `onEnd` is called, because `destroy` calls it too while this is set.
  isRunning_ = false;
  refresh();
  if (run_.saysEnd) Game->tipMsg(stringCfgCom.content("sweep_end"));
  run_.onEnd();
}

// --- what it has brought ---

void SweepScreen::addRow() {
  constexpr double kTurn = 0.2;
  const auto row = cloneAndBind(*row_);
  row->setVisible(true);
  write(*row, {{"txt", stringCfgCom.contentfmt(run_.rowTitle, ++rows_)}});
  auto& status = get<engine::Text>(*row, "txtStatus");
  const auto showDots = [this, &status](std::size_t dots) {
    status.setString(stringCfgCom.content(run_.busy) + std::string(dots, '.'));
  };
  showDots(1);
  // The first tick makes `turn` 1 and shows 2 dots, then come 3, 1 and 2 again.
  status.schedule({&status, [showDots, turn = std::size_t{0}](double) mutable { showDots(++turn % 3 + 1); }},
                  kTurn);
  lvContent_->pushBackCustomItem(row);
  lvContent_->scrollToItem(lvContent_->getItems().size() - 1);
}

double SweepScreen::showGains(Widget& row, const std::vector<Triple>& gains) const {
  constexpr double kFade = 0.2;
  get<Widget>(row, "txtStatus").removeSelf();
  auto& list = get<ListView>(row, "lvCell");
  showRewards(list, get<Widget>(row, "item"), gains);
  double wait = 0;
  for (const auto& cell : list.getItems()) {
    // Hidden at once, as the fade only starts after the cell's own delay.
    cell->setOpacity(0);
    cell->runAction(action::sequence({action::delay(wait), action::fadeIn(kFade)}));
    wait += run_.step;
  }
  // Three cells with a step of 0.2 start at 0, 0.2 and 0.4, and the answer is 0.6. Without cells
  // it is 0, and the next sweep follows directly.
  return wait;
}

}  // namespace

SweepRun::Rows SweepRun::oneRow(const engine::Value& reply) { return {gainsOf(reply["awards"])}; }

void openSweepScreen(SweepRun run) { std::make_shared<SweepScreen>(std::move(run))->addToScene(); }
