/*
 * Plans the turn when the effect starts and hands it to `move`, which has `updateView_` called
 * frame by frame.
 */
#include "util/effect_utils/Dial.h"

#include "engine/scene/Node.h"

Dial::Dial(engine::Node& wheel, Args args, engine::Callback callback)
    : MoveEffect(args.dur, std::move(callback)), wheel_(&wheel), args_(std::move(args)) {}

void Dial::execute_() {
  MoveEffect::execute_();
  // From 350 to 10 this is 20 degrees; equal angles give a full turn of 360.
  const double way = args_.to > args_.from ? args_.to - args_.from : args_.to + 360 - args_.from;
  VeloTimeModel model(args_.vertList);
  model.solve(way + 360 * args_.count);
  updateView_(0, 0);
  move(std::move(model));
}

void Dial::updateView_(double steps, double /*lastSteps*/) {
  if (wheel_) wheel_->setRotation(static_cast<float>(args_.from + steps));
}

// Sets the plain target angle, without the whole turns, also when the duration cut the motion
// short.
void Dial::endView_() {
  if (wheel_) wheel_->setRotation(static_cast<float>(args_.to));
}
