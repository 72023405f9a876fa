#pragma once

#include "data/BaseCom.h"

/// What opens every day for a while. The server tells of each change by itself.
class TimeActivityCom : public BaseCom {
 public:
  TimeActivityCom();

  void reqTimeActivityList(Done done = {}) { request(kList, {0}, std::move(done)); }

  static constexpr int kList = 29004;
  /// What happens there, in words; open screens are notified of it.
  static constexpr int kNotice = 29005;
};
