#pragma once

#include "ui/common/WaitView.h"

/// Shows that the client waits for the server, and takes all touches meanwhile. It counts who waits, and goes
/// once nobody does, or when its time is over.
class LoadingWait : public WaitView {
 public:
  explicit LoadingWait(BaseCom* owner);
  void setRemainTime(double seconds) { time_ = seconds; }
  void addCount() { ++refCount_; }
  void cutCount() { --refCount_; }
  void setRefCount(int count) { refCount_ = count; }

 private:
  void updateFunc(double dt);

  double time_ = 5;
  int refCount_ = 0;
};
