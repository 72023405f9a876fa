/*
 * Plays the celebration for an atlas entry as a chain of timed steps. The view joins the scene
 * first; then play() shakes the card on the page and waits as long as tremble() says. lift() fades
 * the view in and moves its own card from the page card's place to its target, and shine() ends
 * the chain with the effects and the hint. isOver_ is set there, and until then a tap does
 * nothing.
 */
#include "ui/attendant/AtlasGain.h"

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/perform/PerformMgr.h"
#include "util/Hold.h"
#include "util/common_util/Nodes.h"

using engine::Vec2;
using engine::Widget;
namespace action = engine::action;

namespace {

/// To both sides, farther and faster each time. Answers how long that takes.
double tremble(Widget& card) {
  constexpr double kSwing = 0.086;
  constexpr struct {
    int swings;
    float reach;
    double seconds;
  } kPhases[] = {
      {2, 2, kSwing}, {2, 3, kSwing / 2}, {4, 3, kSwing / 3}, {4, 5, kSwing / 4}, {1, 5, kSwing / 5}};
  // The targets are counted from this place and not from the swing before, so the offsets don't
  // add up and the last move ends exactly where the card stood.
  const Vec2 place = card.getPosition();
  std::vector<engine::ActionPtr> swings;
  double total = 0;
  float side = -1;
  const auto swing = [&](double seconds, float x) {
    swings.push_back(action::moveTo(seconds, {place.x + x, place.y}));
    total += seconds;
  };
  for (const auto& phase : kPhases) {
    // The side flips across the phases as well: -2, 2, -3, 3, then four swings of 3, four of 5 and
    // a last one to -5. With the way back this takes about 0.49 seconds.
    for (int i = 0; i < phase.swings; ++i, side = -side) swing(phase.seconds, side * phase.reach);
  }
  swing(kSwing / 5, 0);
  card.runAction(action::sequence(std::move(swings)));
  return total;
}

/// From the start it takes all touches, so that the card stays where it is.
class AtlasGainView : public UIer {
 public:
  explicit AtlasGainView(const AttendantData& companion);
  void play(Widget& card);

 private:
  void onTouchEnded(const engine::Touch& touch) override;
  void lift();
  void shine();

  // Weak, because the page's card may go while the view waits; lift() then leaves its own card
  // where the layout has it.
  engine::Weak<Widget> source_;
  Hold messages_;
  bool isOver_ = false;
  std::shared_ptr<Widget> panTarget_;
  std::shared_ptr<Widget> card_;
  std::shared_ptr<Widget> txtHint_;
};

AtlasGainView::AtlasGainView(const AttendantData& companion) : UIer("AtlasGainView", Game->attendantCom) {
  loadFullCsb("ui/attendant/atlasGain.csb");
  setViewType(ViewType::modal);
  setDark(false);
  bindWidgetList(*root_, {{"panTarget", panTarget_}, {"panTarget/card", card_}, {"txtHint", txtHint_}});
  const engine::Callback close(this, [this] { onTouchEnded({}); });
  showCompanionCard(*card_, companion,
                    {.line = getAtlasAttrStr(companion.tid), .isMarked = false, .tap = close});
  root_->setOpacity(0);
}

void AtlasGainView::play(Widget& card) {
  source_ = &card;
  runAction(action::sequence({action::delay(tremble(card)), action::call({this, [this] { lift(); }})}));
}

/// The card appears in the place of the one on the page, and moves to the middle.
void AtlasGainView::lift() {
  constexpr int kFirstOpacity = 60;
  constexpr double kStep = 0.2;
  constexpr double kRest = 0.3;
  // Messages are held back from here until shine() releases them, so that none comes up during the
  // flight.
  messages_ = Game->pfmMgr->holdMsg();
  root_->setOpacity(kFirstOpacity);
  root_->runAction(action::fadeIn(kStep));

  // The target has to be read before the next line moves the card away from it.
  const Vec2 target = card_->getPosition();
  if (source_) card_->setPosition(panTarget_->convertToNode(common_util::worldMiddleOf(*source_.get())));
  card_->setVisible(true);
  card_->runAction(action::sequence({action::delay(kStep), action::moveTo(kStep, target),
                                     action::delay(kRest), action::call({this, [this] { shine(); }})}));
}

void AtlasGainView::shine() {
  // A burst before the card, and then flames on both sides of it.
  playEffect(*panTarget_, "atlas_act", {.ani = "shang1", .scale = 2, .z = 1000});
  showEffect(*panTarget_, "atlas_act", true, {.ani = "shang2", .scale = 3.8F, .z = 10});
  txtHint_->setVisible(true);
  messages_.release();
  isOver_ = true;
}

void AtlasGainView::onTouchEnded(const engine::Touch&) {
  if (isOver_) destroy();
}

}  // namespace

static const ScreenEntry atlasGainViewEntry("ui.attendant.AtlasGainView", "AtlasGainView", [] {
  const auto card = std::make_shared<Widget>();
  playAtlasGain(*card, *Game->attendantDB->getAttendantDataByTid(2101));
});

void playAtlasGain(Widget& card, const AttendantData& companion) {
  const auto view = std::make_shared<AtlasGainView>(companion);
  // The scene keeps the view from here on, as the local pointer ends with this function.
  view->addToScene();
  view->play(card);
}
