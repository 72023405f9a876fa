/*
 * Runs the cards of one side, from the opening in the middle to their places and through each
 * attack. The order of the list is the order of the places: a used card is put at the end, and the
 * others move up. A card that flies out is remembered until cardBack(), and sorting doesn't move
 * it meanwhile.
 */
#include "plateform/battle/views/HeadCards.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/core/Log.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleCircle.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"

namespace action = engine::action;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr float kSmall = 0.6F;  // among the others
constexpr float kBeside = 700;  // the way into the screen
constexpr double kCardStep = 0.33;

}  // namespace

HeadCards::HeadCards(BattleSide& side) : side_(side) {
  const BattleDB& battle = Game->battleCom->getBattleDB();
  const auto widgets = engine::family<Widget>(side.heads, "head_");
  // Widgets beyond the number of heads are left untouched. The lists read below need at least as
  // many entries as the count.
  const std::size_t count = std::min<std::size_t>(battle.getHeadNum(side.side), widgets.size());
  for (std::size_t i = 0; i < count; ++i) {
    if (side.isBoss()) {
      cards_.emplace_back(*widgets[i], side, battle.getEnemyBossSkillList()[i]);
    } else {
      cards_.emplace_back(*widgets[i], side, side.getTeam().attendants[i]);
    }
    // The first card lies on top. The counter goes on falling in putLast(), so a card put last
    // also lies below the rest.
    widgets[i]->setZOrder(z_--);
  }
}

HeadCard* HeadCards::find(int id) {
  const auto found = std::ranges::find(cards_, id, &HeadCard::id);
  return found == cards_.end() ? nullptr : &*found;
}

Vec2 HeadCards::getPlace(std::size_t place) const {
  return side_.at.firstCard + Vec2{0, side_.at.cardStep * static_cast<float>(place)};
}

// --- the opening ---

void HeadCards::putHeadCenter() {
  constexpr float kWidth = 112;
  const Vec2 middle{side_.headArea.getContentWidth() / 2, 0};
  const float half = kWidth * static_cast<float>(cards_.size() - 1) / 2;
  // The middle of the head area, brought into the space of the cards' parent. Three cards stand at
  // -112, 0 and 112 from it, all shifted by 700 for the slide that follows.
  float x = side_.heads.getTransform().inverse().apply(middle).x - half + kBeside;
  for (const HeadCard& head : cards_) {
    head.card.setPosition({x, BattleSide::getY(side_.at.cardRow)});
    head.card.setOpacity(0);
    x += kWidth;
  }
}

// The delay counts only for the player's side. Three enemy cards wait 0.14, 0.07 and 0 seconds;
// the player's start 0.07 apart after the delay. The result, here 0.21, doesn't contain the delay.
double HeadCards::playHeadCenterAction(double delay) {
  constexpr double kBetween = 0.07;
  constexpr double kSlide = 0.1;
  const double all = kBetween * static_cast<double>(cards_.size());
  // The enemy's last card leads.
  double wait = side_.isMe() ? delay : all - kBetween;
  for (const HeadCard& head : cards_) {
    head.card.runSeq(
        {action::delay(wait), action::together({action::moveBy(kSlide, {-kBeside, 0}, action::easeIn(0.1F)),
                                                action::fadeIn(kBetween)})});
    wait += side_.isMe() ? kBetween : -kBetween;
  }
  return all;
}

void HeadCards::allBackHead(const engine::Callback& done) {
  constexpr double kBetween = 0.1;
  constexpr double kMoment = 0.2;
  constexpr float kRaised = 0.7F;
  double wait = 0;
  std::size_t place = 0;
  for (const HeadCard& head : cards_) {
    head.card.runSeq(
        {action::delay(wait),
         action::together({action::moveBy(kCardStep, {0, 30}), action::scaleTo(kCardStep, kRaised)}),
         action::together(
             {action::moveTo(kCardStep, getPlace(place++)), action::scaleTo(kCardStep, kSmall)})});
    wait += kBetween;
  }
  // The wait already has one interval more than the last card's. With three cards the last one
  // lands after 0.86 seconds and the callback comes after 1.16.
  side_.view.wait(wait + 2 * kCardStep + kMoment, done);
}

// --- attacks ---

void HeadCards::cardFlyOut(const BattleAttack& attack, const engine::Callback& arrived) {
  constexpr double kStay = 0.66;
  constexpr double kVanish = 0.2;
  // Whatever the case, the callback is called from one place only: at once for a boss or when no
  // card matches, otherwise when the card has vanished.
  const bool isBoss = side_.isBoss();
  // A boss's cards are known by skill, and the original skill counts before the one in use; other
  // cards are known by companion.
  const int skill = attack.ori_skillid != 0 ? attack.ori_skillid : attack.skill_id;
  const int id = isBoss ? skill : attack.atd_id;
  out_ = find(id);
  if (!out_) engine::printError("no card of side %d shows %d", static_cast<int>(side_.side), id);
  // A boss doesn't wait for its card.
  if (!out_ || isBoss) arrive(arrived);
  if (!out_) return;

  // Holds its own pointer to the card, since cardBack() may clear the member before the later
  // steps run.
  const auto fly = [this, head = out_] {
    const Vec2 middle{display().cx(), BattleSide::getY(side_.at.cardFlight)};
    putLast(*head);
    // Comes after the card was put last, so the others close the gap while it flies.
    sortHead();
    head->setFire(true);
    head->move(0, kCardStep, side_.heads.convertToNode(middle));
  };
  const auto vanish = [this, head = out_, isBoss, arrived] {
    head->setFire(false);
    if (!isBoss) arrive(arrived);
  };
  out_->light();
  const double send = isBoss ? 0 : side_.view.getFigures().sendCard(side_.side);
  out_->card.runSeq(
      {action::delay(send), action::call({this, fly}), action::scaleTo(kCardStep, side_.at.cardFlightScale),
       action::delay(kStay),
       action::together({action::fadeOut(kVanish), action::moveBy(kVanish, {0, -70}, action::easeOut(0.2F))}),
       action::call({this, vanish})});
}

void HeadCards::arrive(const engine::Callback& arrived) {
  constexpr float kDimmed = 0.5F;
  BattleFigures& figures = side_.view.getFigures();
  // Stays dimmed until cardBack() or cardBackTopNode() sets the light to 1 again.
  if (!side_.isBoss()) figures.setLeaderLight(side_.side, kDimmed);
  BattleActor* const enemy = figures.getEnemyCircle().getMainRole();
  if (enemy && !side_.isMe() && !side_.isBoss()) enemy->onAppear();
  arrived();
}

void HeadCards::cardBack() {
  side_.view.getFigures().setLeaderLight(side_.side, 1);
  // Cleared first, so a second call moves nothing and the next sorting includes the card again.
  if (out_) goBack(*std::exchange(out_, nullptr));
}

void HeadCards::cardBackTopNode() {
  constexpr double kUntilOthers = 0.6;
  side_.view.getFigures().setLeaderLight(side_.side, 1);
  if (!cards_.empty()) {
    HeadCard& first = cards_.front();
    putLast(first);
    goBack(first);
    // Sorting comes after goBack() and moves this card too, unless it is the one that is out: its
    // move after 0.6 seconds then replaces the one that goBack() set.
    sortHead(kUntilOthers);
  }
  if (side_.isMe()) {
    lightNext();
  } else {
    side_.view.getFigures().changeMiddleRole(side_.side);
  }
}

void HeadCards::putLast(HeadCard& card) {
  const auto at = std::ranges::find(cards_, card.id, &HeadCard::id);
  // Splicing relinks the element without copying it, so pointers and references to cards stay
  // valid.
  cards_.splice(cards_.end(), cards_, at);
  card.card.setZOrder(z_--);
}

void HeadCards::goBack(HeadCard& head) {
  const auto lightFirst = [this] {
    if (!side_.isMe()) cards_.front().light();
  };
  // Goes to the last place, so the card must already be at the end of the list. It gets visible
  // again while it still waits to move.
  head.move(2 * kCardStep, kCardStep, getPlace(cards_.size() - 1));
  head.card.runSeq({action::delay(kCardStep), action::fadeIn(kCardStep), action::scaleTo(kCardStep, kSmall),
                    action::call({this, lightFirst})});
}

void HeadCards::sortHead(double delay) {
  constexpr double kSeconds = 0.5;
  std::size_t place = 0;
  for (HeadCard& head : cards_) {
    // The card that is out keeps its place in the count, although it isn't moved.
    if (&head != out_) head.move(delay, kSeconds, getPlace(place));
    ++place;
  }
}

// --- whose turn it is ---

void HeadCards::onAtk(int id) {
  HeadCard* const head = find(id);
  if (!head) return;
  lit_ = id;
  head->light();
}

void HeadCards::onAtkFinsh() {
  // The player's next card is looked up from the one that has just attacked. On the enemy's side
  // goBack() lights the first card instead.
  if (lit_ && side_.isMe()) lightNext(lit_);
  lit_.reset();
}

void HeadCards::lightNext(std::optional<int> previous) {
  constexpr double kSeconds = 0.15;
  HeadCard* const next = find(Game->battleCom->getBattleDB().getNextOutAAtdInfo(previous));
  // There may be no card for the next companion, and one that is still out isn't lit.
  if (!next || next == out_) return;
  next->card.runAction(action::fadeIn(kSeconds));
  next->light();
}
