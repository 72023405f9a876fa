/*
 * Shows a companion's pellets page by page and runs two kinds of request chain: one fills the
 * holes of a page in turn, the other washes the chosen pellet. place_ is the chosen hole, to which
 * buttons, prices and requests refer. The chain asks fillNext or washNext for each request, and
 * false ends it; onFilled and onWashed then tidy up. filling_ and washing_ name a hole whose
 * picture lags behind the record, 0 meaning none, and show holds back whatever would give the
 * result away. choose stops the chain before it moves to another hole.
 */
#include <algorithm>
#include <optional>
#include <utility>

#include "GameClass.h"
#include "config/AttInnerPelletPageConfig.h"
#include "data/GameCom.h"
#include "data/RequestChain.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/attendant/PelletHole.h"
#include "ui/attendant/PelletLines.h"
#include "ui/attendant/PelletWash.h"
#include "ui/attendant/Pellets.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/perform/PerformMgr.h"
#include "util/common_util/Sound.h"

using engine::formatText;
using engine::get;
using engine::Widget;

namespace {

/// Where the page opens: at the next hole to fill, at a poor pellet that can be washed, or at the last hole.
PelletPlace getFirstPlace(const AttendantData& companion, bool isOther) {
  if (isOther) return pelletIdToPageAndIdx(getActivateMaxPelletId(companion));
  // Holes that wait to be filled come before poor pellets. The check below returns a pellet's id,
  // or 0 if there is none.
  if (getPelletRedNum(companion) == 0) {
    if (const int poor = checkAttActivePelletQualityWash(companion, E_COLOR_TYPE::GREEN)) {
      return pelletIdToPageAndIdx(poor);
    }
  }
  return pelletIdToPageAndIdx(getNextSelectedPelletId(companion));
}

/// A companion's pellets, five to a page. One tap fills all open holes of the page; each pellet can be washed
/// until it is good enough.
class ComponentPellet : public CompanionPage {
 public:
  explicit ComponentPellet(Shown shown);
  void setAttendantId(int tid) override;

 private:
  // --- the page ---
  void show(int washed = 0);
  void showTitle();
  void showQuality(int quality);
  void showBubble(int quality);
  void showActions();
  void openDetail();

  // --- the chosen hole ---
  void choose(PelletPlace place) { choose(place, getQuality()); }
  // The quality before the move is a parameter because it can't always be read here: when the
  // companion has changed, getData already returns the new one.
  void choose(PelletPlace place, int qualityBefore);
  void turnPage(int step);
  bool moveOn();
  void goTo(PelletPlace place);
  int getHole() const { return getPelletHoleId(place_.page, place_.index); }
  int getQuality() const;
  Widget& getHoleWidget(int index) const { return get<Widget>(*panPellet_, formatText("pellet_%d", index)); }
  Widget& getBurst(int index) const { return get<Widget>(getHoleWidget(index), "panBurst"); }

  // --- filling holes ---
  void activate();
  bool fillNext(const RequestChain::Reply& reply);
  bool unveil();
  void onFilled();

  // --- washing ---
  void askToWash(bool isHigh);
  void wash(bool isHigh);
  bool washNext(bool isHigh, const RequestChain::Reply& reply);
  void pour();
  void onWashed();

  RequestChain chain_;
  PelletPlace place_;
  int filling_ = 0;             // the index whose new pellet shows a moment later
  int washing_ = 0;             // the index whose water still moves
  int washes_ = 0;              // since the button was pressed
  std::optional<int> quality_;  // of the page, as it was last shown
  std::optional<PelletLines> lines_;
  std::optional<PelletWash> wash_;

  std::shared_ptr<Widget> panPellet_;
  std::shared_ptr<Widget> panPelletTitle_;
  std::shared_ptr<Widget> panPelletBubble_;
  std::shared_ptr<Widget> panPelletButton_;
  std::shared_ptr<Widget> panPelletActivate_;
  std::shared_ptr<Widget> panPelleWash_;
  std::shared_ptr<Widget> btnStopWash_;
};

ComponentPellet::ComponentPellet(Shown shown)
    : CompanionPage("ComponentPellet", "ui/attendant/componentPellet.csb", std::move(shown)) {
  const auto openLit = [this] {
    // The centre reacts only while the page as a whole has a quality above white.
    if (getActivateQualityByPage(*getData(), place_.page) > E_COLOR_TYPE::WHITE) openDetail();
  };
  bindWidgetList(*root_,
                 {
                     {"panPellet", panPellet_},
                     {"panPellet/panCentre", {this, openLit}},
                     {"panPelletTitle", panPelletTitle_},
                     {"panPelletTitle/btnL", {this, [this] { turnPage(-1); }}},
                     {"panPelletTitle/btnR", {this, [this] { turnPage(1); }}},
                     {"btnPelletTips", {this, [this] { openDetail(); }}},
                     {"btnAllAttr", {this, [this] { openDetail(); }}},
                     {"PanPelletBubble", panPelletBubble_},
                     {"panPelletButton", panPelletButton_},
                     {"panPelletButton/panPelletActivate", panPelletActivate_},
                     {"panPelletButton/panPelletActivate/btnActivate", {this, [this] { activate(); }}},
                     {"panPelletButton/panPelleWash", panPelleWash_},
                     {"panPelletButton/btnStopWash", btnStopWash_, {this, [this] { chain_.stop(); }}},
                 });
  // The index is copied into each handler, but the page is read at the tap, so the handlers stay
  // right when the page turns.
  for (int index = 1; index <= kPelletsPerPage; ++index) {
    bindClickFunc(getHoleWidget(index), {this, [this, index] { choose({place_.page, index}); }});
  }
  // These parts need bound widgets, which is why they are optional members filled only now, ahead
  // of the redraws that use them.
  lines_.emplace(*panPellet_);
  const auto ask = [this](bool isHigh) { askToWash(isHigh); };
  wash_.emplace(*panPelleWash_, engine::Handler<void(bool)>{this, ask});
  // Has to come before aim, since getQuality looks at the hole in place_.
  place_ = getFirstPlace(*getData(), isOther());
  wash_->aim(getQuality());
  // A change of tools or of the player's attributes touches only the prices; the holes are not
  // drawn again for it.
  redrawOn({
      {{Cmd::companion_list, Cmd::activate_pellet}, [this] { show(); }},
      {{Cmd::companion_list, Cmd::activate_pellet, Cmd::update_tool, Cmd::update_player_attr},
       [this] { wash_->showCosts(*getData(), getHole()); }},
  });
}

void ComponentPellet::setAttendantId(int tid) {
  // Read while getData still returns the old companion.
  const int before = getQuality();
  chain_.stop();
  // goTo forgets the quality only when the page number changes, and the new companion may open on
  // the same page. Left in place, the old value would make a mere difference between two
  // companions look like an improvement.
  quality_.reset();
  CompanionPage::setAttendantId(tid);
  choose(getFirstPlace(*getData(), isOther()), before);
}

// --- the page ---

/// What moves is left alone until it rests; then it tells what the wash has changed.
void ComponentPellet::show(int washed) {
  const AttendantPtr companion = getData();
  for (int index = 1; index <= kPelletsPerPage; ++index) {
    // A redraw here would put the water at its new height before it has moved there.
    if (index == washing_) continue;
    PelletHole::of(getHoleWidget(index))
        .show(*companion, getPelletHoleId(place_.page, index),
              {.isSelected = index == place_.index,
               .keepsLock = index == filling_,
               .showsChange = index == washed});
  }
  showTitle();
  showActions();
  // The lines and the quality of the page would reveal the result early, so they wait until both
  // indices are 0.
  if (filling_ != 0 || washing_ != 0) return;
  // This has to run before showQuality, which fills quality_: the flag is false only for the first
  // showing of a page.
  lines_->show(*companion, place_.page, quality_.has_value());
  showQuality(getActivateQualityByPage(*companion, place_.page));
}

void ComponentPellet::showTitle() {
  const AttendantPtr companion = getData();
  // The title gives a range of levels, as wide as the first page's. If the last holes of pages one
  // and two open at 50 and 100, page two reads 50 to 100, and page one starts at 1 instead of 0.
  const int last = getPelletLevel(getPelletHoleId(place_.page, kPelletsPerPage));
  const int first = std::max(1, last - getPelletLevel(kPelletsPerPage));
  write(*root_, {{"panPelletTitle/labPelletTitle", stringCfgCom.contentfmt("pellet_1", first, last)},
                 {"labPelletPercent", stringCfgCom.contentfmt("pellet_tips_2", companion->pellTotalScore)}});
  get<Widget>(*root_, "labPelletPercent").setVisible(companion->level > 1);
  const PelletArrows arrows =
      isOther() ? PelletArrows() : checkThisPagePelletCanActivate(*companion, place_.page);
  get<Widget>(*panPelletTitle_, "btnL/imgRed").setVisible(arrows.earlier);
  get<Widget>(*panPelletTitle_, "btnR/imgRed").setVisible(arrows.later);
}

/// It is celebrated while the player looks at the page, not when he comes to it.
void ComponentPellet::showQuality(int quality) {
  // An empty quality_ equals no number, so the first showing of a page gets through.
  if (quality_ == quality) return;
  if (quality_ && quality > E_COLOR_TYPE::WHITE) lines_->burst(quality);
  quality_ = quality;
  Game->notify("pelletAllQuaUpdate", quality);
  showBubble(quality);
}

void ComponentPellet::showBubble(int quality) {
  constexpr double kFade = 0.5;
  constexpr double kStay = 3;
  // An earlier bubble may still be waiting to fade out and would take the new one with it.
  panPelletBubble_->stopAllActions();
  panPelletBubble_->setVisible(quality >= E_COLOR_TYPE::BLUE);
  if (!panPelletBubble_->isVisible()) return;
  write(*panPelletBubble_,
        {{"labPelletBubble",
          stringCfgCom.contentfmt("pellet_8", AttInnerPelletPageConfig.percent_plus(quality))}});
  ActionEx::fadeIn(*panPelletBubble_, kFade,
                   {this, [this] { ActionEx::fadeOut(*panPelletBubble_, kFade, kStay); }});
}

void ComponentPellet::showActions() {
  panPelletButton_->setVisible(!isOther());
  const AttendantPtr companion = getData();
  const bool isFilled = findPellet(*companion, getHole());
  const bool isRunning = chain_.isRunning();
  // Both kinds of chain share chain_; a count above 0 marks the one that washes.
  const bool isWashing = isRunning && washes_ > 0;
  panPelletActivate_->setVisible(!isFilled && !isRunning);
  btnStopWash_->setVisible(isWashing && wash_->isOneKey());
  // While a one-key wash runs, the stop button takes the place of this panel; a single wash leaves
  // the panel there. During filling the record may already have a pellet that the page hasn't
  // unveiled, hence the check of filling_.
  panPelleWash_->setVisible(isFilled && filling_ == 0 && !btnStopWash_->isVisible());
}

void ComponentPellet::openDetail() { Game->attendantCom->openPelletDetailUI(place_.page, getData()); }

// --- the chosen hole ---

/// Whatever goes on ends with it.
void ComponentPellet::choose(PelletPlace place, int qualityBefore) {
  chain_.stop();
  // Cleared before the move, because the indices belong to the old place and would freeze a hole
  // of the new one.
  filling_ = washing_ = 0;
  goTo(place);
  wash_->aim(getQuality(), qualityBefore);
  requestRefresh();
}

void ComponentPellet::turnPage(int step) {
  // At either end the page stays the same, but the choice still goes to its first hole and a
  // running chain stops.
  choose({std::clamp(place_.page + step, 1, getPelletMaxPage()), 1});
}

/// To the next hole, if it is open.
bool ComponentPellet::moveOn() {
  // Hole ids run on across the pages, so from the last hole of one page this leads to the first of
  // the next.
  const int next = getHole() + 1;
  if (!isThisPelletOpen(getData()->level, next)) return false;
  goTo(pelletIdToPageAndIdx(next));
  return true;
}

/// What still shines on one page doesn't on the next.
void ComponentPellet::goTo(PelletPlace place) {
  // Within a page the quality is kept, so that a later improvement is noticed, and bursts may play
  // to their end.
  if (place.page != place_.page) {
    quality_.reset();
    for (int index = 1; index <= kPelletsPerPage; ++index) getBurst(index).removeAllChildren();
  }
  place_ = place;
}

int ComponentPellet::getQuality() const {
  // Held in a variable while the pellet found in it is read. An empty hole counts as quality 0,
  // which onFilled relies on.
  const AttendantPtr companion = getData();
  const Pellet* const pellet = findPellet(*companion, getHole());
  return pellet ? pellet->quality : 0;
}

// --- filling holes ---

void ComponentPellet::activate() {
  // Tells showActions that this chain fills and doesn't wash.
  washes_ = 0;
  chain_.start({.send = {this, [this](const RequestChain::Reply& reply) { return fillNext(reply); }},
                .onEnd = {this, [this] { onFilled(); }}});
  // The chain can be over already when fillNext refuses the first hole; then there is nothing to
  // hold messages for.
  if (chain_.isRunning()) chain_.keep(Game->pfmMgr->holdMsg());
}

// Called for the first hole and again after each reply. True means that a request is on its way,
// false ends the chain.
bool ComponentPellet::fillNext(const RequestChain::Reply& reply) {
  // On a later call filling_ is the hole just answered. unveil shows it and moves place_ on, so
  // the checks below look at the next hole.
  if (filling_ != 0 && !unveil()) return false;
  const AttendantPtr companion = getData();
  const int hole = getHole();
  // Filling ends quietly at a hole that is already filled: with 1 and 2 empty and 3 filled, one
  // tap fills two and stops at the third.
  if (findPellet(*companion, hole)) return false;
  // Only the first hole of a tap can be closed here, because moveOn goes to open holes alone.
  if (!isThisPelletOpen(companion->level, hole)) {
    Game->tipMsg(stringCfgCom.contentfmt("pellet_3", getPelletLevel(hole)));
    return false;
  }
  if (!checkThisPelletCanActivate(*companion, hole)) {
    Game->tipMsg(stringCfgCom.content("pellet_2"));
    return false;
  }
  common_util::playSoundByConfig("neidan_cuilian");
  // Set before the request, so that the hole keeps its lock when the record arrives ahead of the
  // unveiling.
  filling_ = place_.index;
  Game->attendantCom->reqToActivatePellet(getAttendantId(), hole, reply);
  requestRefresh();
  return true;
}

/// Shows the pellet that has come. False when the page is full, or no other hole is open.
bool ComponentPellet::unveil() {
  constexpr int kGuideToFirstHole = 12505;
  // Emptied at once, so that the next redraw shows the hole without its lock; the old value is
  // still needed below.
  const int index = std::exchange(filling_, 0);
  playEffect(getBurst(index), "burst_quality1", {.ani = getPelletAnimation(getQuality())});
  lines_->show(*getData(), place_.page, true);
  const bool isGuided = index == 1 && Game->opCom->getCurGuideId() == kGuideToFirstHole;
  // The order matters. At the last index moveOn isn't reached, so the page doesn't turn here. In
  // the guided case it does run: the second hole is chosen, yet the chain ends.
  return index < kPelletsPerPage && moveOn() && !isGuided;
}

/// The player sees the full page before the next one.
void ComponentPellet::onFilled() {
  constexpr double kLook = 0.4;
  // Cleared here as well, in case the chain ended without unveil; the hole would otherwise stay
  // locked.
  filling_ = 0;
  wash_->aim(getQuality());
  requestRefresh();
  // Only a filled last hole leads on to the next page.
  if (place_.index < kPelletsPerPage || getQuality() == 0) return;
  doSthDelay({this,
              [this, full = place_] {
                // During the delay the player may have chosen another hole or started something;
                // then the page stays. moveOn has already changed the place, and choose adds the
                // new aim and the redraw.
                if (place_ == full && !chain_.isBusy() && moveOn()) choose(place_);
              }},
             kLook);
}

// --- washing ---

void ComponentPellet::askToWash(bool isHigh) {
  const engine::Callback go{this, [this, isHigh] { wash(isHigh); }};
  const int quality = getQuality();
  // Only single washes of a purple or orange pellet are confirmed first; a one-key wash starts
  // straight away.
  const bool asks =
      !wash_->isOneKey() && (quality == E_COLOR_TYPE::PURPLE || quality == E_COLOR_TYPE::ORANGE);
  if (!asks) return go();
  const bool isOrange = quality == E_COLOR_TYPE::ORANGE;
  Game->attendantCom->tryShowModalDialog({.content = stringCfgCom.content(isOrange ? "pellet_5" : "pellet_9"),
                                          .callback1 = {this, [] {}},
                                          .callback2 = go},
                                         isOrange ? "2" : "1");
}

void ComponentPellet::wash(bool isHigh) {
  // While a reply is due, another tap does nothing. A chain that runs without waiting for one is
  // stopped and begun afresh, counting from 0.
  if (chain_.isWaiting()) return;
  chain_.stop();
  washes_ = 0;
  chain_.start(
      {.send = {this, [this, isHigh](const RequestChain::Reply& reply) { return washNext(isHigh, reply); }},
       .onAnswer = {this, [this] { pour(); }},
       .onEnd = {this, [this] { onWashed(); }}});
}

bool ComponentPellet::washNext(bool isHigh, const RequestChain::Reply& reply) {
  const AttendantPtr companion = getData();
  const int hole = getHole();
  const Pellet* const pellet = findPellet(*companion, hole);
  if (!pellet) return false;
  // A single wash is good enough after one request. A one-key wash goes on to its target: with
  // target 4, quality 3 is washed again and 4 ends it. The count lets a press send at least one
  // request even if the target is already met.
  const bool isGoodEnough = !wash_->isOneKey() || pellet->quality >= wash_->getTarget();
  if (washes_ > 0 && isGoodEnough) return false;
  if (pellet->percent >= 100) {
    Game->tipMsg(stringCfgCom.content("pellet_4"));
    return false;
  }
  // The count and the moving water change only inside this handler, so if the price check doesn't
  // call it, both stay as they were. The hole is copied, so the one that was priced is the one
  // that is washed.
  const auto send = [this, isHigh, hole, reply] {
    common_util::playSoundByConfig("neidan_cuilian");
    ++washes_;
    washing_ = place_.index;
    Game->attendantCom->reqToWashPellet(getAttendantId(), hole, isHigh, wash_->isSafe(), reply);
    requestRefresh();
  };
  return Game->checkEnoughAndTips(wash_->getCost(*companion, hole, isHigh), {this, send});
}

/// However the wash went, the water comes to rest where the pellet is now.
void ComponentPellet::pour() {
  constexpr double kShine = 0.6;
  // Another choice has been made since the request, so no water is left to bring to rest.
  if (washing_ == 0) return requestRefresh();
  const int index = washing_;
  auto& light = get<Widget>(*panPellet_, formatText("panWash_%d", index));
  showEffect(light, "pellet_1", true);
  // Otherwise the timer of the previous wash would put out this light before its 0.6 seconds are
  // over.
  light.stopAllActions();
  light.doSthDelay({&light, [&light] { showEffect(light, "pellet_1", false); }}, kShine);
  // The index is cleared first, because show skips a hole whose water moves and holds back the
  // lines and the page's quality.
  const auto rest = [this, index] {
    washing_ = 0;
    show(index);
    // The next wash may have been sent while this water was still moving. Its mark, just cleared
    // for the redraw, is put back, so that its result stays hidden and pour finds its hole.
    if (chain_.isWaiting()) washing_ = index;
  };
  PelletHole::of(getHoleWidget(index)).pour(*getData(), getPelletHoleId(place_.page, index), {this, rest});
}

void ComponentPellet::onWashed() {
  // A one-key chain that ended before its first wash, for want of means for example, gets no
  // closing message and keeps its target.
  if (wash_->isOneKey() && washes_ > 0) {
    Game->tipMsg(stringCfgCom.content("pellet_10"));
    wash_->aim(getQuality());
  }
  requestRefresh();
}

}  // namespace

static const ScreenEntry componentPelletEntry("ui.attendant.ComponentPellet", "ComponentPellet", [] {
  Game->attendantCom->openAttendantDetailUI(2101, {}, false, AttendantCom::PELLET);
});

void AttendantCom::openComponentPelletUI(const Shown& shown, engine::Node& host) {
  std::make_shared<ComponentPellet>(shown)->addToPage(host);
}
