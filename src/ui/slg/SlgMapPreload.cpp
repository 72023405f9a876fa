#include "ui/slg/SlgMapPreload.h"

#include "config/EffMgrConfig.h"
#include "engine/Engine.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Clock.h"

void SlgMapPreload::addSkeleton(const std::string& effect) {
  const EffMgrConfigRow* const row = EffMgrConfig.find(effect);
  if (row && !row->file_name.empty()) skeletons_.push_back(row->file_name);
}

void SlgMapPreload::start(const engine::Callback& done) {
  done_ = done;
  tick_ = engine::realTimeScheduler().every(0, {this, [this](double) { readSome(); }});
}

void SlgMapPreload::readSome() {
  constexpr double kAFrame = 0.008;
  const double end = engine::deviceClock().steady() + kAFrame;
  while (engine::deviceClock().steady() < end) {
    if (!pictures_.empty()) {
      keptPictures_.push_back(engine::pictures().load(pictures_.back()));
      pictures_.pop_back();
    } else if (!skeletons_.empty()) {
      keptSkeletons_.push_back(engine::skeletons().load(skeletons_.back()));
      skeletons_.pop_back();
    } else {
      tick_.stop();
      return done_();
    }
  }
}
