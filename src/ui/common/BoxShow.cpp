/*
 * Plays a box that opens and throws out its rewards. playBoxShow puts the box on the stage, lets
 * it fly in if a start is given, and then starts two things side by side: the opening animation,
 * which ends in `onClosed`, and flyOut, which ends in `onTaken` by its own clock. The two
 * callbacks don't wait for each other.
 */
#include "ui/common/BoxShow.h"

#include "GameClass.h"
#include "config/EffMgrConfig.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/ItemCell.h"

namespace action = engine::action;
using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

/// From the box below to its place at the upper edge.
void flyOut(Widget& stage, const BoxShow& show) {
  constexpr double kUntilOpen = 1.2;
  constexpr double kFlight = 0.5;
  constexpr double kRest = 1;
  Widget& panel = get<Widget>(stage, "panRewards");
  panel.removeAllChildren();
  const engine::Size size = panel.getContentSize();
  // One step more than there are rewards leaves equal margins: a width of 400 with three rewards
  // puts them at 100, 200 and 300.
  const float step = size.width / static_cast<float>(show.rewards.size() + 1);
  for (std::size_t i = 0; i < show.rewards.size(); ++i) {
    const auto cell = engine::copyOf(get<Widget>(stage, "item"));
    addToolAttr(*cell, show.rewards[i]);
    cell->setPosition({size.width / 2, 0});
    // Hidden until the show action, so that nothing is seen before the box is open.
    cell->setVisible(false);
    panel.addChild(cell);
    const Vec2 place{step * static_cast<float>(i + 1), size.height};
    cell->runSeq({action::delay(kUntilOpen), action::show(),
                  action::moveTo(kFlight, place, action::bounceOut), action::delay(kRest),
                  action::removeSelf()});
  }
  // The sum of the cells' own steps, 1.2 + 0.5 + 1 = 2.7 seconds. It is set outside the loop, so
  // an empty list of rewards still leads to `onTaken`.
  stage.doSthDelay(show.onTaken, kUntilOpen + kFlight + kRest);
}

}  // namespace

void playBoxShow(Widget& stage, const BoxShow& show) {
  constexpr double kFlight = 0.5;
  Widget& place = get<Widget>(stage, "panBox");
  place.removeAllChildren();
  const auto box = Actor::create(show.box, {.isLoop = false});
  place.addChild(box);
  // Takes a copy of `show`, because after a flight this runs when the caller's object may be gone.
  // The stage is held by reference and has to outlive the show.
  const auto open = [&stage, show, actor = box.get()] {
    flyOut(stage, show);
    const auto close = [actor, closed = show.onClosed] {
      actor->removeSelf();
      closed();
    };
    actor->playSeq({EffMgrConfig.anim_name(show.box)}, {actor, close});
  };
  if (show.from) {
    // A scene position becomes one within "panBox", whose origin is where the flight ends.
    box->setPosition(place.convertToNode(*show.from));
    box->runSeq({action::moveTo(kFlight, {}), action::call({box.get(), open})});
  } else {
    open();
  }
}
