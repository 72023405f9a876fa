#pragma once

#include "engine/core/Geometry.h"

/// Keeps the place of the floating button and opens the panel behind it. There is none here: a build that
/// shows the button brings its own and puts it into `Game`.
class EsqCom {
 public:
  virtual ~EsqCom() = default;
  virtual engine::Vec2 getEsqPos() const = 0;
  virtual void setEsqPos(engine::Vec2 position) = 0;
  virtual void openEsqUI() = 0;
};
