#pragma once

#include "config/ColorConfigBase.h"

class ColorConfigTable : public ColorConfigBase {
 public:
  /// The first row of this colour; null when the palette hasn't got it.
  const ColorConfigRow* findColor(engine::Color color) const;
  /// What stands for the colour on light grounds: itself, when the palette hasn't got it.
  engine::Color secondOf(engine::Color color) const;
};

extern ColorConfigTable ColorConfig;
