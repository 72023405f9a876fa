#pragma once

struct TalismanData;
namespace engine {
class Node;
class Widget;
}  // namespace engine

/// Shows a talisman on a card of any layout, by those of these children that it has:
///
///     labName             its name in the colour of its quality
///     txtLv, txtPower
///     panType             its kind: `ui/talisman/kind.xml`
///     panStar             its stars: `ui/talisman/stars.xml`, or a picture "imgStar" with a number "txtStar"
///     panTalisman         its figure: `ui/talisman/figure.xml`
///     imgColor, imgIcon   a frame and an icon, where there is no room for a figure
///
/// Whatever else a screen shows of it, such as locks and boxes, is the screen's own.
void showTalisman(engine::Widget& card, const TalismanData& talisman);

/// How many of its chips the player has, on a progress bar that hides while there are none.
void showTalismanChips(engine::Node& progress, const TalismanData& talisman);

/// The figure alone; 0 takes it away. From the sixth star on, or if it is forced to, more flows around it. A
/// figure that shows already goes on moving.
void createTalismanSpine(engine::Node& figure, int tid, int star = 1, bool isForced = false);
/// Up to five stars of one sort, then up to four of the next, and at last a single one.
void updateStarPanel(engine::Node& panel, int star);
