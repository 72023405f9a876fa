#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ui/common/PowerBanner.h"
#include "ui/common/UIer.h"

/// Icons on their way into the HUD, and the banner with the player's new power.
class PerformView : public UIer {
 public:
  explicit PerformView(BaseCom* owner);
  void flyTools(const std::vector<std::string>& icons, engine::Widget& target);
  void playPowerUp(std::int64_t before, std::int64_t now);
  /// No icon flies and no banner plays.
  bool isIdle() const;

 private:
  std::optional<PowerBanner> banner_;
};
