#pragma once

#include <cstdint>
#include <optional>

#include "data/GameCom.h"
#include "engine/scene/Node.h"
#include "ui/common/PowerBanner.h"

/// The new power of a companion or a talisman. It leaves the scene when its banner has faded.
class CCPowerUpAnimUI : public engine::Node {
 public:
  CCPowerUpAnimUI();
  void playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::Type kind, std::int64_t before, std::int64_t now);

 private:
  std::optional<PowerBanner> banner_;
};
