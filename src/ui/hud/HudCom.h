#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "engine/core/Geometry.h"
#include "types/HudType.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

/// The main HUD. What steers it does nothing while it isn't open, such as during a battle.
class HudCom : public BaseCom {
 public:
  HudCom();

  /// What has locked the HUD won't hear of its end any more.
  void onDisconnected() override;

  void showHudView();
  void hideHud();
  void show();
  /// "top" and "bottom", until it next decides what shows.
  void hide(const std::vector<std::string>& parts);

  /// What the HUD lies over from now on.
  void changeHudShowType(E_HUD_VIEW_TYPE::Type type);
  /// The same for a while: `popdHudShowType` goes back. One step is kept.
  void pushdHudShowType(E_HUD_VIEW_TYPE::Type type);
  void popdHudShowType();
  /// Rebuilds the overlay of the world map.
  void forSlgViewDebug();

  /// Lets what has come into the city's stock fly to the places of another screen. They are in the order of
  /// `E_BUILDING_SOURCE`; the start is in world coordinates.
  void playAddResAnimation(engine::Node& layer, engine::Vec2 start,
                           const std::vector<engine::Widget*>& targets);

  /// The sub-packages are fetched once, when the HUD first shows.
  bool getIsFinishSubPkg() const { return isFinishSubPkg_; }
  void setIsFinishSubPkg(bool isFinished) { isFinishSubPkg_ = isFinished; }

 private:
  void onForeground();

  bool isFinishSubPkg_ = false;
  std::optional<double> lastOnBackTime_;
};
