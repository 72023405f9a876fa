/*
 * Adds up what widgets and the gaps between them take along one axis, then sets their positions
 * from a running edge. Each public function measures the row first, and all but the centring one
 * can resize the parent by that length. Only the coordinate along the row is written. An empty
 * list places nothing and gives 0.
 */
#include "util/common_util/Rows.h"

#include "engine/widgets/Text.h"

using engine::Node;

namespace common_util {
namespace {

using Widgets = std::vector<Node*>;

// A text is measured from its string and style, without the scale that other widgets are
// multiplied by.
float extentOf(const Node& widget, bool isColumn) {
  engine::Size size{widget.getContentWidth() * widget.getScaleX(),
                    widget.getContentHeight() * widget.getScaleY()};
  if (const auto* text = dynamic_cast<const engine::Text*>(&widget)) {
    size = engine::measureText(text->getString(), text->getLabel().getStyle());
  }
  return isColumn ? size.height : size.width;
}

/// Between the widget of this number, counting from 1, and the next one.
float gapAfter(std::size_t number, const RowOptions& options) {
  // The size is checked first, as a remainder by 0 is undefined. With gap 5, groups of 2 and group
  // gap 10, widget 1 is followed by 5 and widget 2 by 15.
  const bool endsGroup = options.groupSize > 0 && number % static_cast<std::size_t>(options.groupSize) == 0;
  return options.gap + (endsGroup ? options.groupGap : 0);
}

float lengthOf(const Widgets& widgets, const RowOptions& options, bool isColumn = false) {
  float length = 0;
  for (std::size_t i = 0; i < widgets.size(); ++i) {
    length += extentOf(*widgets[i], isColumn) + (i > 0 ? gapAfter(i, options) : 0);
  }
  return length;
}

void placeFromLeft(const Widgets& widgets, const RowOptions& options, float x) {
  for (std::size_t i = 0; i < widgets.size(); ++i) {
    Node& widget = *widgets[i];
    widget.setPositionX(x + widget.getContentWidth() * widget.getScaleX() * widget.getAnchorPoint().x);
    x += extentOf(widget, false) + gapAfter(i + 1, options);
  }
}

}  // namespace

float compose_and_center_widgets(const Widgets& widgets, const Node& parent, const RowOptions& options) {
  const float length = lengthOf(widgets, options);
  placeFromLeft(widgets, options, (parent.getContentWidth() - length) / 2);
  return length;
}

float compose_widgets_leftAlign(const Widgets& widgets, Node& parent, const RowOptions& options) {
  const float length = lengthOf(widgets, options);
  placeFromLeft(widgets, options, options.margin);
  if (options.extra) parent.setContentWidth(*options.extra + length);
  return length;
}

float compose_widgets_rightAlign(const Widgets& widgets, Node& parent, const RowOptions& options) {
  const float length = lengthOf(widgets, options);
  // Has to come before the parent's width is read below, since the row hangs from the new right
  // edge.
  if (options.extra) parent.setContentWidth(*options.extra + length);
  float x = parent.getContentWidth() - options.margin;
  for (std::size_t i = widgets.size(); i-- > 0;) {
    Node& widget = *widgets[i];
    widget.setPositionX(x - widget.getContentWidth() * widget.getScaleX() * (1 - widget.getAnchorPoint().x));
    // Index i is also the number, counted from 1, of the widget to the left, so this is the same
    // gap that `lengthOf` counted.
    x -= extentOf(widget, false) + gapAfter(i, options);
  }
  return length;
}

float compose_widgets_botAlign(const Widgets& widgets, Node& parent, const RowOptions& options) {
  const float length = lengthOf(widgets, options, true);
  if (options.extra) parent.setContentHeight(*options.extra + length);
  float y = options.margin;
  for (std::size_t i = 0; i < widgets.size(); ++i) {
    Node& widget = *widgets[i];
    widget.setPositionY(y + widget.getContentHeight() * widget.getScaleY() * widget.getAnchorPoint().y);
    y += extentOf(widget, true) + gapAfter(i + 1, options);
  }
  return length;
}

}  // namespace common_util
