/*
 * Runs the effects that change a value in small steps: bars, rolling numbers, random pictures and
 * the wheel. Each is laid out beforehand as a sequence of calls and waits, or as a tween for the
 * counting label, and handed to the node that carries it. Values that grow from step to step live
 * inside the step functions, so nothing is stored in the class. Rounded or random steps needn't
 * hit the wanted result, which is why a separate call after them sets or reports it.
 */
#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Node.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "lib/ActionEx.h"

namespace action = engine::action;
using engine::ActionPtr;

namespace {

/// Calls so many times, with a wait after each.
ActionPtr steps(engine::Node& owner, int count, double wait, std::function<void()> step) {
  // The steps take `count` times `wait` in all, so 10 steps of 0.05 seconds last half a second,
  // including the wait after the last one.
  return action::repeat(count,
                        action::sequence({action::call({&owner, std::move(step)}), action::delay(wait)}));
}

ActionPtr callOn(engine::Node& owner, std::function<void()> function) {
  return action::call({&owner, std::move(function)});
}

void showChild(engine::Node& slot, const char* name, bool visible) {
  if (auto* child = engine::findNode(slot, name)) child->setVisible(visible);
}

void setChildOpacity(engine::Node& slot, const char* name, int opacity) {
  if (auto* child = engine::findNode(slot, name)) child->setOpacity(opacity);
}

// Sets every slot anew, so it needn't know which one was lit before, and also clears what the end
// of an earlier spin left showing. `lit` counts from 1 while the index counts from 0; a number
// without a slot leaves all of them dark.
void light(engine::Node& panel, int lit) {
  const auto slots = engine::family<engine::Node>(panel, "pan_");
  for (std::size_t i = 0; i < slots.size(); ++i) {
    const bool isLit = static_cast<int>(i) + 1 == lit;
    showChild(*slots[i], "imgChunkLight", false);
    showChild(*slots[i], "pan", false);
    showChild(*slots[i], "imgLight", isLit);
    setChildOpacity(*slots[i], "imgArr", isLit ? 255 : 0);
  }
  if (auto* pointer = engine::findNode(panel, "img_bagua")) {
    // One slot is 45 degrees: slot 1 points to 0 and slot 3 to 90.
    pointer->setRotation(45 * (static_cast<float>(lit) - 1));
  }
}

}  // namespace

void ActionEx::runLoadingBar(engine::LoadingBar& bar, const Fill& fill) {
  constexpr double kStep = 0.016;
  const int count = static_cast<int>(fill.action_time / kStep);
  // Every reset adds a full 100 to the way. From 0 to 50 with one reset that is 150, and 1.2
  // seconds give 75 steps of 2.
  const double increment = (fill.reset_times * 100 + fill.target_percent - fill.ori_precent) / count;
  const auto show = [&bar, tell = fill.callBack](double percent) {
    bar.setPercent(static_cast<float>(percent));
    tell(percent);
  };
  bar.stopAllActions();
  bar.runSeq({steps(bar, count, kStep,
                    [show, increment, percent = fill.ori_precent]() mutable {
                      percent += increment;
                      // What goes beyond 100 is dropped, so the steps can fall short. In the
                      // example above, step 51 turns 102 into 0 and the remaining 24 steps reach
                      // 48; the call after the delay then sets 50.
                      if (percent > 100) percent = 0;
                      show(percent);
                    }),
              action::delay(fill.delay_reset_time),
              callOn(bar, [show, target = fill.target_percent] { show(target); }),
              action::call(fill.endFunc)});
}

void ActionEx::runLoadingBar2(Node& node, engine::Size ori_size, const Fill& fill) {
  constexpr double kStep = 0.025;
  // A bar that is full already takes no steps, and `std::max` below keeps the division from
  // meeting a zero.
  const int count = fill.ori_precent == 100 ? 0 : static_cast<int>(fill.action_time / kStep);
  const double increment =
      (fill.reset_times * 100 + fill.target_percent - fill.ori_precent) / std::max(count, 1);
  node.stopAllActions();
  node.runSeq(
      {steps(node, count, kStep,
             [&node, ori_size, increment, tell = fill.callBack, percent = fill.ori_precent]() mutable {
               // Stops at 100 instead of starting over, so the width never exceeds that of
               // `ori_size`. At 25 percent of a width of 200 the node is 50 wide.
               percent = std::min(percent + increment, 100.0);
               node.setContentSize({static_cast<float>(percent) * ori_size.width / 100, ori_size.height});
               tell(percent);
             }),
       callOn(node, [tell = fill.callBack, target = fill.target_percent] { tell(target); }),
       action::call(fill.endFunc)});
}

void ActionEx::runLoadingBar3(Node& panel, double target_percent, double time, const Callback& callBack) {
  auto& bar = engine::get<engine::LoadingBar>(panel, "loadingBar");
  auto& arrow = engine::get<Node>(panel, "imgArr");
  // All three are stopped because an earlier run may be in either phase: the arrow still moving,
  // or the bar already sinking.
  for (Node* node : {&panel, static_cast<Node*>(&bar), &arrow}) node->stopAllActions();
  target_percent = std::clamp(target_percent, 0.0, 100.0);
  const double start = bar.getPercent();
  // One step for each percent, rounded up. From 80 down to 30.5 there are 50 steps, which end on
  // 30, and the last call puts the bar on 30.5. If the target isn't below the start there are no
  // steps and the bar jumps to it.
  const int count = std::max(static_cast<int>(std::ceil(start - target_percent)), 0);
  const auto sink = [&bar, start, target_percent, time, count, callBack] {
    // The bar sinks in half the time the arrow took: with `time` 2 and 50 steps each wait is 0.02
    // seconds, 1 second in all.
    bar.runSeq({steps(bar, count, time / std::max(count, 1) / 2,
                      [&bar, percent = start]() mutable { bar.setPercent(static_cast<float>(--percent)); }),
                callOn(bar, [&bar, target_percent] { bar.setPercent(static_cast<float>(target_percent)); }),
                action::call(callBack)});
  };
  const auto x = static_cast<float>(panel.getContentWidth() * target_percent / 100);
  arrow.runSeq({action::moveTo(time, {x, arrow.getPositionY()}), callOn(bar, sink)});
}

// With the defaults, random numbers show for 0.5 seconds, then `value` stands for 0.1 before
// `callBack` runs. `value` is shown as given, whether or not it lies between `start_num` and
// `end_num`.
void ActionEx::runLabelNumber(engine::Text& label, const Roll& roll) {
  label.stopAllActions();
  label.runSeq({steps(label, roll.times, roll.time,
                      [&label, from = roll.start_num, to = roll.end_num] {
                        label.setString(std::to_string(engine::randomSource().whole(from, to)));
                      }),
                callOn(label, [&label, value = roll.value] { label.setString(std::to_string(value)); }),
                action::delay(2 * roll.time), action::call(roll.callBack)});
}

void ActionEx::runRandomPic(Node& carrier, const std::vector<Picks>& tData, double time,
                            const Callback& callBack) {
  constexpr int kTimes = 10;
  // The place is drawn from the length of the first list, so `tData` and that list mustn't be
  // empty and the other lists must be at least as long; `at` throws otherwise. The list is copied,
  // but the `sender` pointers aren't owned and must stay valid until the end.
  const auto pick = [tData] {
    const auto last = static_cast<std::int64_t>(tData.front().pic_list.size()) - 1;
    const auto place = static_cast<std::size_t>(engine::randomSource().whole(0, last));
    for (const Picks& picks : tData) picks.sender->loadTexture(picks.pic_list.at(place));
  };
  const auto end = [tData] {
    for (const Picks& picks : tData) picks.sender->loadTexture(picks.final_pic);
  };
  carrier.runSeq({steps(carrier, kTimes, time, pick), callOn(carrier, end), action::delay(2 * time),
                  action::call(callBack)});
}

void ActionEx::runChangeNum(engine::Text& label, const Count& count) {
  const auto begin = [count](Node&) -> action::Progress {
    return [count](Node& node, float progress) {
      // Rounds down in both directions: halfway from 0 to 5 it shows 2, and halfway from 5 to 0 as
      // well.
      const double value = std::floor(std::lerp(count.from, count.to, static_cast<double>(progress)));
      dynamic_cast<engine::Text&>(node).setString(count.prefix + engine::Value(value).print());
    };
  };
  // Shows the start value at once, without waiting for the tween's first progress.
  label.setString(count.prefix + engine::Value(count.from).print());
  label.runSeq({action::tween(count.dur, begin), action::call(count.callback)});
}

void ActionEx::runWheelAction(Node& panel, const Wheel& wheel) {
  showChild(panel, "img_bagua", true);
  // The number of lightings: all cycles but the last run through every slot, the last one only up
  // to `end_index`. The defaults give 8 * 8 + 1 = 65.
  const double lit = (wheel.max_index - wheel.start_index + 1) * (wheel.cycle_times - 1) + wheel.end_index;
  const double third = lit / 3;
  const double base = wheel.total_time / lit;
  const double speedsUp = wheel.cycle_times / 3.0;
  std::vector<ActionPtr> turns;
  for (int cycle = 1; cycle <= wheel.cycle_times; ++cycle) {
    const int last = cycle < wheel.cycle_times ? wheel.max_index : wheel.end_index;
    for (int slot = wheel.start_index; slot <= last; ++slot) {
      const double step = (cycle - 1) * wheel.max_index + slot;
      double wait = base;
      // The first third of the cycles starts at nearly twice the base wait and gets shorter. With
      // the defaults, step 1 waits about 1.95 times the base and step 24 about 0.89 times.
      if (cycle <= speedsUp) wait = base * (2 - step / third);
      // From two thirds on the wait grows again. With the defaults that begins in cycle 6, where
      // step 41 waits about 0.68 times the base, and the final step 65 waits about 1.78 times.
      if (cycle >= 2 * speedsUp) wait = base * (1 + (step - 2 * speedsUp * wheel.max_index) / third);
      turns.push_back(callOn(panel, [&panel, slot] { light(panel, slot); }));
      turns.push_back(action::delay(wait));
    }
  }
  // On the slot where it rests, the arrow gives way to the markings that `light` keeps hidden
  // during the spin. If the slot isn't found, `endFunc` still runs, being an action of its own.
  turns.push_back(callOn(panel, [&panel, end = wheel.end_index] {
    auto* slot = engine::findNode(panel, "pan_" + std::to_string(end));
    if (!slot) return;
    setChildOpacity(*slot, "imgArr", 0);
    showChild(*slot, "imgChunkLight", true);
    showChild(*slot, "pan", true);
  }));
  turns.push_back(action::call(wheel.endFunc));
  panel.runSeq(std::move(turns));
}
