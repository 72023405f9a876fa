#pragma once

#include "ui/slg/slgLayout/SlgBaseLayout.h"

struct SlgMapElementConfigRow;

/// The scenery, as `SlgWorldMapConfig` has it for each tile.
class SlgElemLayout : public SlgBaseLayout {
 public:
  explicit SlgElemLayout(engine::Node& node) : SlgBaseLayout(SLG_MAP_BASE_ORDER::Elem, node) {}

  void updateAppendGridView(int tile) override;

 private:
  /// What may play about a piece of scenery, such as butterflies.
  void addLife(int tile, const SlgMapElementConfigRow& row, engine::Vec2 place);
};
