/*
 * Spins the list so that the winner comes to the mark. `execute_` draws a random motion first,
 * since its length decides where `arrange` must put the winner, and then starts it. In each frame
 * `updateView_` shifts the items left and brings those that leave the ring back in on the right.
 */
#include "util/effect_utils/ScrollEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Value.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ListView.h"
#include "types/GlobalEvent.h"
#include "util/common_util/Random.h"

namespace {

constexpr float kRingStart = 1100;  // how far left of its first item the ring begins
constexpr std::size_t kMark = 5;    // how many items before the end of the way the winner stands

}  // namespace

ScrollEffect::ScrollEffect(engine::ListView& list, const Args& args, engine::Callback callback)
    : MoveEffect({}, std::move(callback)), list_(&list), winner_(args.to), count_(args.count) {}

void ScrollEffect::execute_() {
  MoveEffect::execute_();
  if (!list_ || !winner_ || count_ == 0 || count_ > list_->getItems().size()) return end_();
  VeloTimeModel model = chooseModel();
  const auto steps = static_cast<std::size_t>(model.getStep(model.getDuration()));
  // A way of 61.25 items with 10 on the ring puts the winner at (61 - 5) % 10 = 6. The way is at
  // least 53.75, so the subtraction can't wrap.
  arrange((steps - kMark) % count_);
  move(std::move(model));
}

VeloTimeModel ScrollEffect::chooseModel() {
  while (true) {
    const double hold = engine::randomSource().real(1, 2);
    const double stop = engine::randomSource().real(7, 10);
    // Items a second.
    const VeloTimeModel model({{3.0, 10}, {hold, 10}, {1.5, 5}, {stop, 0}});
    // Three seconds into the last slowdown, which leaves 4 to 7 until the stop.
    willStop_ = model.getDuration() - stop + 3;
    // The edge of an item never comes to stand right on the mark.
    const double steps = model.getStep(model.getDuration());
    if (std::abs(steps - std::round(steps)) > 0.1) return model;
  }
}

void ScrollEffect::arrange(std::size_t target) {
  const auto items = list_->getItems();
  const auto middle = items.begin() + static_cast<std::ptrdiff_t>(count_);
  const auto winner = std::static_pointer_cast<engine::Widget>(winner_->shared_from_this());
  upsetList_.assign(items.begin(), middle);
  emptyLst_.assign(middle, items.end());
  // The winner has to be among the first `count_` items; then taking it out and putting it back
  // leaves the ring at that size.
  std::erase(upsetList_, winner);
  upsetList_ = common_util::shuffle(std::move(upsetList_));
  const std::size_t place = std::min(target, upsetList_.size());
  upsetList_.insert(upsetList_.begin() + static_cast<std::ptrdiff_t>(place), winner);

  list_->removeAllItems();
  for (const auto& item : emptyLst_) list_->pushBackCustomItem(item);
  for (const auto& item : upsetList_) list_->pushBackCustomItem(item);
  list_->jumpTo({0, 0});
  itemWidth_ = upsetList_.front()->getContentWidth();
  minX_ = upsetList_.front()->getPositionX() - kRingStart;
  maxX_ = upsetList_.back()->getPositionX() - kRingStart;
}

void ScrollEffect::updateView_(double /*steps*/, double lastSteps) {
  // The acceleration doesn't change at this moment, so `handleEvent` wouldn't tell of it.
  if (hasPassed(willStop_)) {
    engine::events().dispatch(
        GlobalEvent::ACCELERATION_CHANGE_EVENT,
        engine::Value::record({{"state", AccelerationState::WillStop}, {"sender", this}}));
  }
  const float way = static_cast<float>(lastSteps) * itemWidth_;
  for (const auto& item : emptyLst_) item->moveVec2({-way, 0});
  for (const auto& item : upsetList_) {
    const float x = item->getPositionX() - way;
    // Keeps the overshoot, so the gaps stay even: with `minX_` 0, `maxX_` 900 and a width of 100,
    // -3 becomes 997, one ring length further right.
    item->setPositionX(x > minX_ ? x : maxX_ - (minX_ - x) + itemWidth_);
  }
}
