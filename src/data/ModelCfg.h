#pragma once

#include <map>

#include "engine/core/Geometry.h"

/// How a figure's model stands on its ground.
struct ModelLayout {
  engine::Vec2 EM_shadow_pos;
  float EM_shadow_x = 1;  // scale
  float EM_shadow_y = 1;
  float EM_pos_black = 1;     // opacity of the shadow
  float EM_size_m = 1;        // scale of the own leader
  double EM_ack_trigger = 0;  // the frame of a leader's attack, 30 a second, at which the card flies out
};

/// The layouts of all models, from a file of the battle tools.
class ModelLayouts {
 public:
  /// Without the file there are none.
  void load();
  /// Null when the model has none.
  const ModelLayout* find(int model) const;

 private:
  std::map<int, ModelLayout> layouts_;
};

extern ModelLayouts ModelCfg;
