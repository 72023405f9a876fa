/*
 * Draws help lines between castles and a mark at each end, both counted by how often they were
 * asked for. Showing creates a node at the first request, and hiding removes it when the count is
 * back at zero. Lines are counted by their pair of tiles and marks by castle, so a castle with two
 * lines keeps its mark until both are gone.
 */
#include "ui/slg/slgLayout/SlgHelpLines.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Engine.h"
#include "engine/draw/FlowingSprite.h"
#include "types/SlgType.h"

using engine::Vec2;

namespace {

constexpr int kGround = calcMapObjZorder(SLG_MAP_BASE_ORDER::Actor);  // below all that stands there

/// From the edge of one castle's tile to that of the other, so that neither hides it.
std::shared_ptr<engine::FlowingSprite> makeLine(int start, int end) {
  constexpr Vec2 kFlow{0.4F, 0};
  const Vec2 middle{0, static_cast<float>(TANS_SLG_GRID_HEI)};
  const Vec2 from = converMapGridKeyToLayout(start) + middle;
  const Vec2 way = converMapGridKeyToLayout(end) + middle - from;
  // How far the edge of a tile lies from its middle, in this direction.
  const float edge = 1 / (std::abs(way.x) / static_cast<float>(TANS_SLG_GRID_WID) +
                          std::abs(way.y) / static_cast<float>(TANS_SLG_GRID_HEI));
  auto line = std::make_shared<engine::FlowingSprite>();
  line->setPicture(engine::pictures().load("gameres/slg/map/help_line.png"));
  // With a grid of 100 by 50 and a way of (400, 200), `edge` is 1 / (4 + 4), an eighth. The line
  // then starts an eighth along the way and covers three quarters of it. Where the tiles touch,
  // `edge` is a half and nothing is left, and the maximum keeps the length from falling below
  // zero.
  line->setContentSize({std::max(way.length() * (1 - 2 * edge), 0.0F), line->getContentHeight()});
  line->setAnchorPoint({0, 0.5F});
  line->setPosition(from + way * edge);
  line->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
  line->setFlow(kFlow);
  return line;
}

}  // namespace

void SlgHelpLines::show(int start, int end) {
  // Equal ends would make the way zero and `edge` a division by zero.
  if (start == end) return;
  for (const int castle : {start, end}) {
    Shown& mark = marks_[castle];
    if (mark.count++ > 0) continue;
    const auto sprite = std::make_shared<engine::Sprite>("gameres/slg/map/frame_free.png");
    sprite->setAnchorPoint({0.5F, 0});
    sprite->setPosition(converMapGridKeyToLayout(castle));
    node_.addChild(mark.node = sprite, kGround + 1);
  }
  // The pair has a direction, so help from A to B and from B to A are two lines.
  Shown& line = lines_[{start, end}];
  if (line.count++ == 0) node_.addChild(line.node = makeLine(start, end), kGround);
}

void SlgHelpLines::hide(int start, int end) {
  hide(marks_, start);
  hide(marks_, end);
  hide(lines_, std::pair{start, end});
}

template <class Key>
void SlgHelpLines::hide(std::map<Key, Shown>& shown, const Key& key) {
  const auto found = shown.find(key);
  if (found == shown.end() || --found->second.count > 0) return;
  found->second.node->removeSelf();
  shown.erase(found);
}

void SlgHelpLines::hideAll() {
  // A copy, because hiding erases entries of `lines_` during the walk.
  const auto lines = lines_;
  for (const auto& [ends, line] : lines) hide(ends.first, ends.second);
}

// `hideAll` takes each line back only once, so a line shown three times needs three rounds before
// the new set is drawn.
void SlgHelpLines::reset(const std::map<int, int>& lines) {
  while (!lines_.empty()) hideAll();
  for (const auto& [start, end] : lines) show(start, end);
}
