#pragma once

#include <vector>

#include "ui/common/UIer.h"

namespace engine {
class Panel;
}

/// The home city in its landscape. The layers of the landscape move at different speeds.
class HomeView : public UIer {
 public:
  HomeView();
  void addToScene(int z = UIZorder::interLayer) { UIer::addToScene(z); }

  /// Brings a widget of the landscape to the middle of the screen, as far as the landscape reaches.
  void moveToWidget(const engine::Node& widget);
  /// The same for a building, an `E_BUILDING`, that the landscape has.
  void moveToBuilding(int building);
  /// Moves the foremost layer's left edge there, and the others by their share.
  void moveToPosX(float x);

 protected:
  void onEnter() override;

 private:
  struct Layer {
    std::shared_ptr<engine::Panel> panel;
    float share;  // of the way that the foremost layer moves
  };
  void bindBuildings();
  void open(int building) const;
  void drag(const engine::Touch& touch);
  float front() const;

  std::vector<Layer> layers_;  // the foremost first
  bool isDragged_ = false;
};
