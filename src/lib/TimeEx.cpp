#include "lib/TimeEx.h"

#include <cmath>

#include "engine/Engine.h"
#include "engine/core/Clock.h"

TimeEx* TimeUtil = nullptr;

TimeEx::TimeEx() { setCurTimeStamp(std::floor(engine::deviceClock().now())); }

void TimeEx::setCurTimeStamp(double stamp) {
  _stamp = _lastStamp = stamp;
  _preOSTime = engine::deviceClock().now();
}

void TimeEx::update(double) { _stamp = _lastStamp + (engine::deviceClock().now() - _preOSTime); }
