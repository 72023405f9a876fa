/*
 * Shows a card lying on either side and plays the turn between them: turn starts the back's
 * animation, and 0.7 seconds later reveal lays the card face up and fades its item in.
 */
#include "ui/common/TurningCard.h"

#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Spine.h"

using engine::get;
using engine::Widget;

TurningCard::TurningCard(engine::Node& card)
    : card_(card), item_(get<Widget>(card, "item")), back_(Spine::create("card")) {
  get<Widget>(card, "back/panAnim").addChild(back_);
}

void TurningCard::lie(bool isFaceUp) {
  back_->keepPlaying(isFaceUp ? "animation2" : "animation");
  back_->setOpacity(255);
  item_.setVisible(isFaceUp);
  item_.setOpacity(255);
}

void TurningCard::peek() {
  constexpr int kPale = 100;
  lie(true);
  // Has to follow lie, which sets the back to full opacity.
  back_->setOpacity(kPale);
}

void TurningCard::turn(const engine::Callback& onFace) {
  constexpr double kTurn = 0.7;
  isTurning_ = true;
  card_.setZOrder(1);
  lie(false);
  back_->changeAnimation("animation1", false, "animation2");
  card_.doSthDelay({this, [this, onFace] { reveal(onFace); }}, kTurn);
}

void TurningCard::reveal(const engine::Callback& onFace) {
  constexpr double kFade = 1;
  isTurning_ = false;
  card_.setZOrder(0);
  playEffect(get<Widget>(card_, "front"), "card", {.ani = "animation3"});
  lie(true);
  // lie has just made the item opaque, so the fade needs a new start from 0; onFace then fills it
  // while it is still unseen.
  item_.setOpacity(0);
  item_.runAction(engine::action::fadeIn(kFade));
  onFace();
}
