#pragma once

#include "types/Triple.h"
#include "ui/common/UIer.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

/// What lies over the home view and the world map: who the player is, what he has, and the ways to all
/// features.
class HudView : public UIer {
 public:
  HudView();
  void addToScene(int z = UIZorder::Hud) { UIer::addToScene(z); }

  /// Where a gain flies to; null for those that have no place here.
  engine::Widget* getWidget(const Triple& gain) const;

 private:
  void showPlayer();
  void showMoney();
  void showNext();
  static void openNext();
  void flyItemsIn(const engine::Value& gain);

  std::shared_ptr<engine::ImageView> _imgHead;
  std::shared_ptr<engine::Text> _txtName;
  std::shared_ptr<engine::Text> _txtRank;
  std::shared_ptr<engine::Text> _txtPower;
  std::shared_ptr<engine::Text> _txtSilver;
  std::shared_ptr<engine::Text> _txtDiamonds;
  std::shared_ptr<engine::Text> _txtStrength;
};
