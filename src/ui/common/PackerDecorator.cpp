/*
 * Folds the children of a button's panel up to its top edge and back, one click each way. The open
 * state and the places of the children live in an object attached to the button. Folding records
 * where a child stood, and unfolding brings back just those that have a record.
 */
#include "ui/common/PackerDecorator.h"

#include "engine/scene/Action.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Clicks.h"
#include "ui/common/WidgetEffects.h"
#include "util/effect_utils/NodeAction.h"

namespace action = engine::action;

PackerDecorator& PackerDecorator::decorate(engine::Button& button) {
  auto& packer = button.attach<PackerDecorator>();
  button.setSwallowTouches(true);
  bindClickFunc(button, {&packer, [&packer] { packer.onClicked(); }});
  return packer;
}

void PackerDecorator::onClicked() {
  constexpr double kOpening = 0.7;
  constexpr double kClosing = 0.53;
  constexpr float kTurn = 225;
  engine::Node* panel = engine::findNode(button_, "panel");
  if (!panel) return;
  // Starts as true, so the first click folds.
  isOpen_ = !isOpen_;
  delayButtonTouch(static_cast<engine::Button&>(button_), kOpening);
  if (engine::Node* picture = engine::findNode(button_, "img")) {
    // The turn back is the same angle negated, so the picture ends where it began.
    picture->runAction(action::rotateBy(isOpen_ ? kOpening : kClosing, isOpen_ ? kTurn : -kTurn));
  }
  int number = 0;
  for (const auto& child : panel->getChildren()) {
    if (isOpen_) {
      const auto place = places_.find(child.get());
      // Only children that unfold are numbered, so hidden ones leave no gap in the rhythm: the
      // first takes 0.30 seconds, the third 0.40.
      if (place != places_.end()) unfold(*child, ++number, place->second);
    } else if (child->isVisible()) {
      // try_emplace keeps an older record, so a child caught halfway through unfolding still
      // returns to its proper place and not to where it was caught.
      fold(*child, places_.try_emplace(child.get(), child->getPosition()).first->second,
           panel->getContentHeight());
    } else {
      // A child that is hidden when the panel folds loses its record, or the next unfolding would
      // show it.
      places_.erase(child.get());
    }
  }
}

void PackerDecorator::unfold(engine::Node& child, int number, engine::Vec2 place) {
  const auto upwards = [] { return engine::Vec2{0, 1}; };
  // Ends a fold still under way, whose last step would hide the child again.
  child.stopAllActions();
  child.runAction(action::sequence({action::show(), action::fadeIn(0.1)}));
  child.runSeq({action::moveTo(0.25 + 0.05 * number, place, action::sineOut),
                decayingShake(3, 5 + 0.3 * number, 0.4, upwards)});
}

void PackerDecorator::fold(engine::Node& child, engine::Vec2 place, float top) {
  constexpr float kAbove = 5;
  child.stopAllActions();
  // Only y changes: in a panel 300 high every child goes to 305. Hiding comes last, after the
  // fade.
  child.runSeq(
      {action::moveTo(0.25, {place.x, top + kAbove}, action::sineOut), action::fadeOut(0.1), action::hide()});
}
