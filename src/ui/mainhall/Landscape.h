#pragma once

#include <memory>
#include <vector>

namespace engine {
class Node;
class Panel;
class Widget;
}  // namespace engine

/// The layers of the home view, which move at different speeds. All of them have their middle in the middle
/// of the screen at the same time.
class Landscape {
 public:
  /// The layout has a panel for each layer; the foremost is as wide as the whole landscape.
  explicit Landscape(engine::Widget& root);

  /// Moves the foremost layer's left edge there, as far as the landscape reaches, and the others by their
  /// share.
  void moveTo(float x);
  void moveToMiddle();
  /// Brings something that stands in it to the middle of the screen.
  void moveToWidget(const engine::Node& widget);
  /// The buildings' middle layer follows the finger.
  void drag(float way);

  /// What stands in it under this name; null when there is nothing.
  engine::Widget* find(const std::string& name) const;
  /// Where a building stands, from the front: 0 for the foremost layer.
  std::size_t getLayerIndex(const engine::Node& widget) const;

 private:
  struct Layer {
    std::shared_ptr<engine::Panel> panel;
    float share;  // of the way that the foremost one moves
  };
  std::vector<Layer> layers_;  // the foremost first
};
