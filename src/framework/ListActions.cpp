/*
 * Lets the first items of a list appear in a staggered way. The list is laid out first, because
 * the positions read then are the places to which the items or their grounds return after being
 * shifted. Each delay grows with the item's index, and touches stay off for a time worked out from
 * the same constants.
 */
#include "framework/ListActions.h"

#include <algorithm>

#include "engine/scene/Action.h"
#include "engine/widgets/ListView.h"

namespace action = engine::action;
using engine::ListView;
using engine::Vec2;

namespace {

std::vector<std::shared_ptr<engine::Widget>> firstItems(ListView& list, std::size_t most) {
  list.refreshLayout();
  auto items = list.getItems();
  // The smaller number counts, since a larger one would pad a short list with null items that the
  // callers dereference.
  items.resize(std::min(items.size(), most));
  return items;
}

void takeNoTouchesFor(ListView& list, double seconds, const engine::Callback& onDone) {
  list.setTouchEnabled(false);
  const auto end = [&list, onDone] {
    list.setTouchEnabled(true);
    onDone();
  };
  list.doSthDelay({&list, end}, seconds);
}

engine::ActionPtr arrive(double seconds, Vec2 place) {
  return action::together({action::moveTo(seconds, place), action::fadeIn(seconds)});
}

}  // namespace

void onAction(ListView& list, const engine::Callback& onDone) {
  constexpr double kStagger = 0.15;
  constexpr double kSeconds = 0.2;
  constexpr float kStep = 10;
  const auto items = firstItems(list, 8);
  for (std::size_t i = 1; i <= items.size(); ++i) {
    engine::Widget& item = *items[i - 1];
    const Vec2 place = item.getPosition();
    item.setOpacity(0);
    // Earlier items start further to the left: of eight, the first is shifted by 70 and the last
    // not at all.
    item.moveVec2({-kStep * static_cast<float>(items.size() - i), 0});
    item.runSeq({action::delay(kStagger * static_cast<double>(i)), arrive(kSeconds, place)});
  }
  // Ends with the last item's flight: eight items take 0.15 * 8 + 0.2 = 1.4 seconds.
  takeNoTouchesFor(list, kStagger * static_cast<double>(items.size()) + kSeconds, onDone);
}

void onAction2(ListView& list) {
  constexpr double kSeconds = 0.25;
  constexpr double kGrounds = 0.2;   // from one item's ground to the next
  constexpr double kContents = 0.3;  // from one item's content to the next
  constexpr float kRise = 30;
  const auto items = firstItems(list, 5);
  for (std::size_t i = 0; i < items.size(); ++i) {
    for (const auto& child : items[i]->getChildren()) {
      child->setOpacity(0);
      if (child->getName() != "imgBg") {
        // Contents start after their own ground has settled: the first ground moves from 0 to 0.25
        // seconds, and its contents begin to fade in at 0.3.
        child->runSeq({action::delay(kContents * static_cast<double>(i + 1)), action::fadeIn(kSeconds)});
        continue;
      }
      const Vec2 place = child->getPosition();
      child->moveVec2({0, -kRise});
      child->runSeq({action::delay(kGrounds * static_cast<double>(i)), arrive(kSeconds, place)});
    }
  }
  // Counted by the grounds: five items give 0.2 * 4 + 0.25 = 1.05 seconds. The size becomes a
  // double before 1 is taken off, so an empty list gives 0.05 and no unsigned wraparound.
  takeNoTouchesFor(list, kGrounds * (static_cast<double>(items.size()) - 1) + kSeconds, {});
}
