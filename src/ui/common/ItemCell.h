#pragma once

#include "types/Triple.h"

namespace engine {
class ImageView;
class Widget;
}  // namespace engine

/// What a tap on the icon of a thing opens.
enum class ItemTap {
  detail,   // its description
  getWay,   // where to get it
  nothing,  // it only clicks
};

/// Shows something that the player can own in a cell of any layout, and answers with the cell. Cells have
/// those of these children that they need; `ui/common/itemCell.xml` is the usual one:
///
///     txtName, labName, txt           the name in the colour of its quality
///     txtNum, labNum                  how many
///     panNum                          how many the player has, "txt1", of how many he needs, "txt2"
///     imgIcon, img                    the icon, which answers taps; "imgTool" doesn't
///     imgBoard, imgColor, imgQuality  the frame of its quality
///     __itemEffect                    the glow of precious things
engine::Widget& addToolAttr(engine::Widget& cell, const Triple& thing, ItemTap tap = ItemTap::detail,
                            bool glows = true);

/// The small icon of a thing, such as a currency beside its price, with the same taps.
void initTinyIconAndTips(engine::ImageView& image, const Triple& thing, ItemTap tap = ItemTap::detail);
