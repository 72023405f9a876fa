#pragma once

#include "ui/slg/slgLayout/SlgBaseLayout.h"

/// The ground: the sea under everything, and each area's own ground over those around it.
class SlgBgLayout : public SlgBaseLayout {
 public:
  explicit SlgBgLayout(engine::Node& node) : SlgBaseLayout(SLG_MAP_BASE_ORDER::Bg, node) {}

  void onProLoadComplete() override;

 private:
  void addBgSprite();
  void addAreanSurface();
};
