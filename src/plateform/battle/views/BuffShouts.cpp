/*
 * Builds a label from a template, then lets it appear, stay and vanish in one sequence that ends
 * by removing it, so no label is kept here. Both kinds start from the same transparent, enlarged
 * label and differ in where it stands and how it moves.
 */
#include "plateform/battle/views/BuffShouts.h"

#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/HurtNumbers.h"

namespace action = engine::action;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr double kShoutAppears = 0.4;
constexpr double kShoutVanishes = 0.5;

}  // namespace

std::shared_ptr<Widget> BuffShouts::makeLabel(const std::string& text) {
  constexpr float kStartScale = 1.2F;
  auto label =
      engine::copyOf(engine::get<Widget>(side_.view.getRoot(), "Panel_forclip/templates/temp_shout_txt"));
  engine::get<engine::Text>(*label, "txt").setString(text);
  label->setOpacity(0);
  label->setScale(kStartScale);
  side_.numbersArea.addChild(label, 999);
  return label;
}

void BuffShouts::slideIn(const std::string& text) {
  constexpr int kSlots = 6;
  constexpr float kStep = 50;
  constexpr float kFromEdge = 20;
  constexpr float kMenu = 90;  // the buttons beside the player's figures
  const auto label = makeLabel(text);
  const float width = engine::get<engine::Text>(*label, "txt").getContentWidth();
  const float edge = side_.numbersArea.convertToNode({display().size.width, 0}).x;
  // Six heights in turn, 0 to 250, and the seventh label is at 0 again. The count just runs on,
  // whether or not earlier labels still show.
  label->setPosition({edge + width / 2, static_cast<float>(slides_++ % kSlots) * kStep});
  // The same way leads in and out again. A text 200 wide moves by 220 on the enemy's side and by
  // 310 on the player's, where the menu needs room.
  const Vec2 way{width + kFromEdge + (side_.isMe() ? kMenu : 0), 0};
  label->runSeq({action::together({action::moveBy(kShoutAppears, way * -1, action::easeIn(0.4F)),
                                   action::fadeIn(kShoutAppears), action::scaleTo(kShoutAppears, 1)}),
                 action::delay(1.3),
                 action::together({action::moveBy(kShoutVanishes, way, action::easeIn(2)),
                                   action::fadeOut(kShoutVanishes)}),
                 action::removeSelf()});
}

void BuffShouts::popUp(const std::string& text) {
  constexpr Vec2 kNudge{10, 0};
  constexpr Vec2 kRise{0, 50};
  const auto label = makeLabel(text);
  label->setPosition(side_.getNumbers().getRandomPos());
  // The two nudges cancel out, so the rise starts from the random place where the label appeared.
  // From start to removal it takes 1.9 seconds.
  label->runSeq({action::together({action::fadeIn(kShoutAppears), action::scaleTo(kShoutAppears, 1)}),
                 action::moveBy(0.05, kNudge), action::moveBy(0.05, kNudge * -1), action::delay(0.9),
                 action::together({action::moveBy(kShoutVanishes, kRise, action::easeIn(2)),
                                   action::fadeOut(kShoutVanishes)}),
                 action::removeSelf()});
}
