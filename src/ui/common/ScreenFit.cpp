/*
 * Moves and stretches a layout drawn for the design size until it suits the actual screen.
 * `adapterSceen` makes two passes: first over the root's direct children by their tags, then, if
 * `takesCss` allows it, over the whole tree by the "CSS" entries in user data. Both work with the
 * spare room, which is the screen minus the design size. The second pass starts from the positions
 * and sizes that the first one has left.
 */
#include "ui/common/ScreenFit.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "config/AdapteConfig.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"

namespace {

using engine::Node;
using engine::Size;
using engine::Vec2;
using engine::Widget;

/// Tags with a meaning of their own. In all others the hundreds name a corner and the rest a stretch.
enum SpecialTag {
  // As -15 has 0 hundreds, it would land in the middle without a case of its own.
  kStays = -15,
  kCoversScreen = -1666,
  kFillsScreen = -1667,
  kStaysToo = -1668,
  kTop = -1669
};

Vec2 placeByTag(Vec2 position, int tag) {
  const Size spare = getAdaptSpaceSize();
  const Vec2 up{0, spare.height};
  if (tag == kStays || tag == kStaysToo) return position;
  if (tag == kTop) return position + up;
  // Tag -301 gives 3 here, the full spare width and height, and 1 in `stretchByTag`, the screen's
  // width. Tags from -99 upwards match no case and move by half of the spare room.
  switch (-tag / 100) {
    case 1:
      return position + up;
    case 3:
      return position + up + Vec2{spare.width, 0};
    case 6:
      return position;
    default:
      return position + Vec2{spare.width, spare.height} * 0.5F;
  }
}

void resize(Node& node, Size size) {
  node.setContentSize(size);
  if (auto* widget = dynamic_cast<Widget*>(&node)) widget->refreshLayout();
}

void stretchByTag(Node& child, int tag) {
  const int stretch = -tag % 100;
  const Size screen = display().size;
  if (stretch != 1 && stretch != 2) return;
  resize(child, {screen.width, stretch == 2 ? screen.height : child.getContentHeight()});
  for (const auto& grandchild : child.getChildren()) {
    if (grandchild->getTag() == -1) resize(*grandchild, {screen.width, grandchild->getContentHeight()});
  }
}

/// Makes the node as large as the screen by its scale, around its centre.
void scaleToScreen(Node& node, int tag) {
  const Size size = node.getContentSize();
  if (size.width <= 0 || size.height <= 0) return;
  const Vec2 anchor = node.getAnchorPoint();
  // Moving the anchor to the centre would shift the picture, so the node first moves by the same
  // distance: with anchor 0 and width 200 that is 100.
  node.moveVec2({(0.5F - anchor.x) * size.width, (0.5F - anchor.y) * size.height});
  node.setAnchorPoint({0.5F, 0.5F});
  const float x = display().size.width / size.width;
  const float y = display().size.height / size.height;
  if (tag == kFillsScreen) {
    node.setScale(x, y);
  } else {
    // The larger ratio leaves no gap and lets the other side run over: 1.2 and 1.5 give 1.5 for
    // both.
    node.setScale(std::max(x, y));
  }
}

void adaptChild(Node& child) {
  const int tag = child.getTag();
  const Vec2 position = placeByTag(child.getPosition(), tag);
  stretchByTag(child, tag);
  child.setPosition(position);
  // Scaling comes last, because it shifts the node from its final position, and a later
  // `setPosition` would undo that.
  if (tag == kCoversScreen || tag == kFillsScreen) scaleToScreen(child, tag);
}

/// "CSS" and up to three digits: the edge that the widget keeps to, how it stretches, and an option.
struct CssCode {
  int edge = 0;
  int stretch = 0;
  int option = 0;

  // A missing character or one that is no digit counts as 0: "CSS52" gives edge 5, stretch 2 and
  // option 0.
  explicit CssCode(const std::string& entry) {
    const auto digit = [&entry](std::size_t i) {
      return i < entry.size() && entry[i] >= '0' && entry[i] <= '9' ? entry[i] - '0' : 0;
    };
    edge = digit(3);
    stretch = digit(4);
    option = digit(5);
  }
};

void applyCss(Widget& widget, const CssCode& code) {
  enum Stretch { kY = 1, kXY = 2, kX = 3 };
  enum Option { kFullRight = 1, kOnlyInSpareRoom = 2 };
  /// Towards which edges each code moves a widget, in halves of the spare room.
  constexpr std::array<Vec2, 10> kEdges{
      {{}, {-1, 1}, {0, 1}, {1, 1}, {}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}, {}}};

  const Size spare = getAdaptSpaceSize();
  // The 0.01 keeps a rounding error from becoming a whole unit: 0.005 gives 0, while 20.3 gives
  // 21.
  const float dx = std::ceil(spare.width - 0.01F);
  const float dy = std::ceil(spare.height - 0.01F);
  const Vec2 anchor = widget.getAnchorPoint();
  // A share of the parent's width has moved the widget already.
  const bool moves = !widget.getLayoutRules().percentX;

  const Vec2 edge = kEdges[static_cast<std::size_t>(code.edge)];
  Vec2 position = widget.getPosition() + Vec2{0, edge.y * dy / 2};
  // With 100 to spare, edge 3 moves the widget by 50, and edge 5 with option 1 by the full 100.
  if (moves) position.x += edge.x * dx / (code.edge == 5 && code.option == kFullRight ? 1 : 2);

  if ((code.stretch == kY || code.stretch == kXY) && dy > 1) {
    resize(widget, {widget.getContentWidth(), widget.getContentHeight() + dy});
    // Growth raises the top edge by `dy * (1 - anchor.y)`; taking that back leaves it where the
    // edge's move has put it.
    if (moves && anchor.y != 0.5F && code.edge <= 3) position.y -= dy * (1 - anchor.y);
    if (moves && anchor.y != 0.5F && code.edge >= 6) position.y -= dy * anchor.y;
  }
  if ((code.stretch == kX || code.stretch == kXY) && dx > 1) {
    resize(widget, {widget.getContentWidth() + dx, widget.getContentHeight()});
    // Growth pushes the left edge out by `dx * anchor.x`; this brings it back.
    if (moves) position.x += dx * anchor.x;
  }
  if (code.option == kOnlyInSpareRoom) widget.setVisible(dx > 1 || dy > 1);
  widget.setPosition(position);
}

void applyCssBelow(Node& node) {
  if (auto* widget = dynamic_cast<Widget*>(&node)) {
    for (const std::string& entry : widget->getUserData()) {
      // Several entries on one widget add up, as each starts from the position and size that the
      // one before has left.
      if (entry.size() > 3 && entry.starts_with("CSS")) applyCss(*widget, CssCode(entry));
    }
  }
  for (const auto& child : node.getChildren()) applyCssBelow(*child);
}

/// Much wider screens only get it where the table says so.
bool takesCss(const std::string& layout) {
  constexpr float kWide = 40;
  const auto isMarked = [](const std::string& name) {
    const auto* row = AdapteConfig.find(name);
    return row && row->wideadp == "wide-adp";
  };
  // From 40 units of spare width on, the layout's own row or the one for all layouts has to be
  // marked.
  return getAdaptSpaceSize().width < kWide || isMarked(layout) || isMarked("AllAdp_USE_GM");
}

}  // namespace

Size getAdaptSpaceSize() {
  const Size screen = display().size;
  // A side is negative where the screen is smaller than the design.
  return {screen.width - kDesignSize.width, screen.height - kDesignSize.height};
}

Vec2 getAdaptSpaceScale() {
  const Size screen = display().size;
  return {screen.width / kDesignSize.width, screen.height / kDesignSize.height};
}

void adapterSceen(Widget& root) {
  for (const auto& child : root.getChildren()) adaptChild(*child);
  if (takesCss(root.getLayoutName())) applyCssBelow(root);
}
