#pragma once

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"

/// What opens every day for a while. The server tells of each change by itself.
class TimeActivityCom : public BaseCom {
 public:
  TimeActivityCom();

  void reqTimeActivityList(Done done = {}) { request(Cmd::activity, {0}, std::move(done)); }

  /// What happens there, in words; open screens are notified of it.
};
