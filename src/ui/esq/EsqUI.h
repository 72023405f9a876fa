#pragma once

#include <memory>

#include "engine/scene/Node.h"
#include "types/CommType.h"

namespace engine {
class ImageView;
}

/// A button that floats over everything. The player drags it where he likes; released, it slides to the
/// nearest edge of the screen. A tap asks `Game->esqCom` for its panel. It is no `UIer`, which would hide the
/// screens below it.
class EsqUI : public engine::Node {
 public:
  EsqUI();
  void addToScene(int z = UIZorder::Highest);

 private:
  void drag(const engine::Touch& touch);
  void release(const engine::Touch& touch);
  void slideToEdge();

  std::shared_ptr<engine::ImageView> button_;
  bool isSliding_ = false;
};
