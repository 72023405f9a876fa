#pragma once

#include "ui/common/UIer.h"

/// A screen that stands in front of a place of the home view, an `E_BUILDING`. As it closes, the view shows
/// that place again, in the middle.
class BuildingScreen : public UIer {
 public:
  BuildingScreen(const std::string& className, int place, BaseCom* owner);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  int place_;
};
