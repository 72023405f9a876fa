#include "util/effect_utils/Dial.h"

#include "engine/scene/Node.h"

Dial::Dial(engine::Node& wheel, Args args, engine::Callback callback)
    : MoveEffect(args.dur, std::move(callback)), wheel_(&wheel), args_(std::move(args)) {}

void Dial::_execute() {
  MoveEffect::_execute();
  const double way = args_.to > args_.from ? args_.to - args_.from : args_.to + 360 - args_.from;
  VeloTimeModel model(args_.vertList);
  model.solve(way + 360 * args_.count);
  _updateView(0, 0);
  move(std::move(model));
}

void Dial::_updateView(double steps, double /*lastSteps*/) {
  if (wheel_) wheel_->setRotation(static_cast<float>(args_.from + steps));
}

void Dial::_endView() {
  if (wheel_) wheel_->setRotation(static_cast<float>(args_.to));
}
