#pragma once

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/Triple.h"

/// The bag's controller.
class ToolCom : public BaseCom {
 public:
  ToolCom();

  void reqToolList(Done done = {}) { request(13000, {0}, std::move(done)); }

  void openToolUI(int /*page*/) { NOT_BUILT(); }
  /// Describes something that the player can own.
  void openToolDescUI(const Triple& /*thing*/) { NOT_BUILT(); }
  /// Tells where to get something; false when it can't be told now.
  bool openGainWayUI(const Triple& /*wanted*/) { NOT_BUILT(false); }
  /// Exchanges an item for one of several things.
  void openToolExchangeUI(int /*tool*/) { NOT_BUILT(); }
};
