#pragma once

#include "ui/slg/slgLayout/SlgBaseLayout.h"

namespace engine {
class Widget;
}

/// Buildings of the map that lead into a feature, as `SlgFuncBuildingConfig` places them.
class SlgFuncLayout : public SlgBaseLayout {
 public:
  SlgFuncLayout(engine::Node& node, const engine::Widget& item);

  void updateAppendGridView(int tile) override;
  std::optional<SlgMapHit> onClickGrid(int tile) override;
};
