#pragma once

#include <string>

#include "data/BaseCom.h"

/// The home view and the hall.
class HallCom : public BaseCom {
 public:
  void clear() override { closeView(); }

  /// Builds a home view ahead of time, which brings its pictures into memory.
  void preload();
  /// A new one takes the place of the one that is open.
  void openHomeView(bool withTransition = false);
  void tryOpenHomeView();

  // --- for stories ---
  /// Scrolls the open home view so far to the right.
  void setOffset(float offset);
  /// What happens to the city in a cut-scene: "treeGrowUp", "leafAppear", "repairDone" or "repairFail".
  void playChange(const std::string& change);
};
