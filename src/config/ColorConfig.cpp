/*
 * Looks colours up by scanning the palette in id order, so the lowest place wins among duplicates.
 */
#include "config/ColorConfig.h"

const ColorConfigRow* ColorConfigTable::findColor(engine::Color color) const {
  for (const Key id : getIds()) {
    const ColorConfigRow* row = find(id);
    if (row && row->color == color) return row;
  }
  return nullptr;
}

engine::Color ColorConfigTable::secondOf(engine::Color color) const {
  const ColorConfigRow* row = findColor(color);
  // The colour itself also comes back when its row has no color2.
  return row ? row->color2.value_or(color) : color;
}
