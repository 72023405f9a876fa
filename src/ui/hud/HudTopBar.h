#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"
#include "types/Triple.h"

namespace engine {
class Widget;
}
class DhAddExpEffectCtrl;

/// Who the player is and what he has, along the HUD's upper edge. A tap on what he has tells how to get more.
class HudTopBar : public engine::Object {
 public:
  explicit HudTopBar(engine::Widget& bar);
  ~HudTopBar() override;

  /// Name, rank, power and VIP level.
  void showPlayer();
  void initAvatar();
  /// What waits on the player's own page, and whether he can rise in rank.
  void initAvatarRed();
  void showCurrencies();
  /// The city's resources, and how full the warehouse is.
  void showResources();
  /// How far the next rank is.
  void initDhExp();
  /// Pearls fly from there, in world coordinates, and then the bar fills.
  void showGetDhExpAnim(engine::Vec2 start);
  /// The features that open later, and the reminder of gifts.
  void showOpen();

  /// The place of a currency or resource; null for all that has none here.
  engine::Widget* getPlace(const Triple& thing) const;

 private:
  void showExpText(std::int64_t tenths, bool isFull);

  engine::Widget& bar_;
  std::unique_ptr<DhAddExpEffectCtrl> expGains_;
};
