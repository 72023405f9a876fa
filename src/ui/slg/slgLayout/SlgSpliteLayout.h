#pragma once

#include "ui/slg/slgLayout/SlgBaseLayout.h"

struct BorderPiece;

/// The flames along the borders of the areas.
class SlgSpliteLayout : public SlgBaseLayout {
 public:
  explicit SlgSpliteLayout(engine::Node& node) : SlgBaseLayout(SLG_MAP_BASE_ORDER::Bg, node) {}

  void updateAppendGridView(int tile) override;

 private:
  void addSpliteEffect(int tile, const BorderPiece& piece);
};
