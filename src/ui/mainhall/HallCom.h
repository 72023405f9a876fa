#pragma once

#include "data/BaseCom.h"

/// The home view and the hall.
class HallCom : public BaseCom {
 public:
  void clear() override { closeView(); }

  /// Builds a home view ahead of time, which brings its pictures into memory.
  void preload();
  /// A new one takes the place of the one that is open.
  void openHomeView(bool withTransition = false);
};
