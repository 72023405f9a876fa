#include "util/component/CellWindow.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"

using engine::Size;
using engine::Vec2;
using engine::Widget;

namespace {

/// The part by which a view keeps its window.
struct Filling : engine::Object {
  Filling(engine::Node&, std::shared_ptr<CellWindow> keeps) : window(std::move(keeps)) {}
  std::shared_ptr<CellWindow> window;
};

std::size_t ceilOf(float quotient) { return static_cast<std::size_t>(std::ceil(std::max(quotient, 0.0F))); }

}  // namespace

std::shared_ptr<CellWindow> CellWindow::of(const engine::ScrollView& view) {
  const auto* filling = view.getPart<Filling>();
  return filling ? filling->window : nullptr;
}

void CellWindow::keep(engine::ScrollView& view, std::shared_ptr<CellWindow> window) {
  view.attach<Filling>(std::move(window));
}

CellWindow::CellWindow(engine::ScrollView& view, Widget& model, ListShape shape)
    : view_(view),
      model_(std::static_pointer_cast<Widget>(model.shared_from_this())),
      shape_(std::move(shape)),
      hint_(shape_.hint) {
  if (shape_.cell == Size()) shape_.cell = model.getContentSize();
  model.setVisible(false);
  view.setFillFunction({this, [this] { update(); }});
}

CellWindow::~CellWindow() {
  for (const Cell& cell : cells_) cell.widget->removeSelf();
}

bool CellWindow::isHorizontal() const { return view_.getDirection() == engine::ScrollDirection::Horizontal; }

float CellWindow::getRowLength() const { return std::max(along(shape_.cell), 1.0F); }

float CellWindow::getOffset() const { return isHorizontal() ? view_.getOffset().x : view_.getOffset().y; }

void CellWindow::jumpTo(float offset) { view_.jumpTo(isHorizontal() ? Vec2{offset, 0} : Vec2{0, offset}); }

std::size_t CellWindow::getRowCount() const {
  const auto perRow = static_cast<std::size_t>(shape_.perRow);
  const std::size_t rows = (count_ + perRow - 1) / perRow;
  return shape_.empty ? std::max(rows, ceilOf(along(view_.getContentSize()) / getRowLength())) : rows;
}

void CellWindow::setCount(std::size_t count, std::ptrdiff_t added) {
  const float offset = getOffset();
  count_ = count;
  for (Cell& cell : cells_) cell.index.reset();
  if (hint_) hint_->setVisible(count == 0);
  update();
  const std::ptrdiff_t rows = added / shape_.perRow;
  if (rows != 0) jumpTo(offset + static_cast<float>(rows) * getRowLength());
}

std::optional<std::size_t> CellWindow::getPlace() const {
  if (getOffset() <= 0) return {};
  return static_cast<std::size_t>(getOffset() / getRowLength()) * static_cast<std::size_t>(shape_.perRow);
}

void CellWindow::jumpToItem(std::size_t index, float share) {
  const auto row = static_cast<float>(index / static_cast<std::size_t>(shape_.perRow));
  jumpTo(row * getRowLength() - share * (along(view_.getContentSize()) - getRowLength()));
}

std::vector<Widget*> CellWindow::getItems() const {
  std::vector<const Cell*> cells;
  for (const Cell& cell : cells_) cells.push_back(&cell);
  std::ranges::sort(cells, {}, &Cell::index);
  std::vector<Widget*> items;
  for (const Cell* cell : cells) items.push_back(cell->widget.get());
  return items;
}

void CellWindow::update() {
  const float length = getRowLength();
  const float viewLength = along(view_.getContentSize());
  const std::size_t rows = getRowCount();
  const float all = static_cast<float>(rows) * length;
  if (along(view_.getInnerSize()) != std::max(all, viewLength)) {
    view_.setInnerSize(isHorizontal() ? Size{all, 0} : Size{0, all});  // calls this function
    return;
  }

  // One row more than fit, as the first and the last can show in part.
  const std::size_t shown = std::min(rows, ceilOf(viewLength / length) + 1);
  const std::size_t passed = std::max<std::size_t>(ceilOf(getOffset() / length), 1) - 1;
  const auto perRow = static_cast<std::size_t>(shape_.perRow);
  makeCells(shown * perRow);
  const std::size_t first = std::min(passed, rows - shown) * perRow;
  for (std::size_t i = first; i < first + shown * perRow; ++i) {
    Cell& cell = cells_[i % cells_.size()];
    const bool isNew = cell.index != i;
    cell.index = i;
    place(cell);
    if (!isNew) continue;
    cell.widget->setVisible(i < count_ || shape_.empty);
    if (i < count_) {
      fill(*cell.widget, i);
    } else {
      shape_.empty(*cell.widget);
    }
  }
}

void CellWindow::makeCells(std::size_t count) {
  if (count == cells_.size()) return;
  for (std::size_t i = count; i < cells_.size(); ++i) cells_[i].widget->removeSelf();
  cells_.resize(count);
  for (Cell& cell : cells_) {
    cell.index.reset();
    if (cell.widget) continue;
    cell.widget = engine::copyOf(*model_);
    // The place along the view is ours; across it a single row may follow rules of its own.
    engine::LayoutRules rules;
    if (shape_.perRow == 1) {
      rules = cell.widget->getLayoutRules();
      (isHorizontal() ? rules.left : rules.top).reset();
      (isHorizontal() ? rules.right : rules.bottom).reset();
      (isHorizontal() ? rules.percentX : rules.percentY).reset();
    }
    cell.widget->setLayoutRules(rules);
    view_.getContainer().addChild(cell.widget);
  }
  view_.refreshLayout();
}

void CellWindow::place(const Cell& cell) const {
  const auto perRow = static_cast<std::size_t>(shape_.perRow);
  const float before = static_cast<float>(*cell.index / perRow) * getRowLength();
  const auto column = static_cast<float>(*cell.index % perRow);
  const Size size = cell.widget->getContentSize();
  const Vec2 anchor = cell.widget->getAnchorPoint();
  const engine::LayoutRules& rules = cell.widget->getLayoutRules();
  Vec2 position = cell.widget->getPosition();
  if (isHorizontal()) {
    position.x = before + size.width * anchor.x;
    if (!rules.giveY()) position.y = column * shape_.cell.height + size.height * anchor.y;
  } else {
    position.y = view_.getInnerSize().height - before - getRowLength() + size.height * anchor.y;
    if (!rules.giveX()) position.x = column * shape_.cell.width + size.width * anchor.x;
  }
  cell.widget->setPosition(position);
}
