/*
 * Turns the scroll offset into a range of rows and keeps cells only for those. `setCount` rebuilds
 * the rows' kinds and lengths, `placeRows` adds the lengths up to starts, and `update` brings the
 * view's inner size in line before `showCells` takes, places and fills cells. The view calls
 * `update` again through its fill function. Filling can change a row's length, which sends control
 * back through `placeRows` and `update`; cells already filled are no longer stale, so they aren't
 * filled twice.
 */
#include "util/component/CellWindow.h"

#include <algorithm>
#include <map>
#include <numeric>

#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/LayoutBinding.h"

using engine::Size;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr float kShortest = 16;  // a missing model would give thousands of cells

/// The part by which a view keeps its window.
struct Filling : engine::Object {
  Filling(engine::Node&, std::shared_ptr<CellWindow> keeps) : window(std::move(keeps)) {}
  std::shared_ptr<CellWindow> window;
};

}  // namespace

std::shared_ptr<CellWindow> CellWindow::of(const engine::ScrollView& view) {
  const auto* filling = view.getPart<Filling>();
  return filling ? filling->window : nullptr;
}

void CellWindow::keep(engine::ScrollView& view, std::shared_ptr<CellWindow> window) {
  view.attach<Filling>(std::move(window));
}

// `starts_` holds one number more than there are rows, even with no rows at all, so its `back()`
// and `end() - 1` are valid from the beginning.
CellWindow::CellWindow(engine::ScrollView& view) : view_(view), starts_{0} {
  view.setFillFunction({this, [this] { update(); }});
}

CellWindow::~CellWindow() {
  // The cells are children of the view's container and would stay there without this.
  for (const Cell& cell : cells_) cell.widget->removeSelf();
}

void CellWindow::setShape(const ListShape& shape) {
  shape_ = shape;
  hint_ = shape.hint;
}

// --- places along the view ---

bool CellWindow::isHorizontal() const { return view_.getDirection() == engine::ScrollDirection::Horizontal; }

float CellWindow::getViewLength() const { return along(view_.getContentSize()); }

float CellWindow::getOffset() const { return isHorizontal() ? view_.getOffset().x : view_.getOffset().y; }

Vec2 CellWindow::towards(float length) const { return isHorizontal() ? Vec2{length, 0} : Vec2{0, length}; }

std::size_t CellWindow::rowAt(float offset) const {
  // The last number is the end of the rows, not a start, and is left out. With starts 0, 100, 200
  // and end 300, offset 150 gives row 1; offsets before the start give row 0, those past the end
  // the last row.
  const auto after = std::upper_bound(starts_.begin(), starts_.end() - 1, offset);
  return after == starts_.begin() ? 0 : static_cast<std::size_t>(after - starts_.begin()) - 1;
}

std::optional<std::size_t> CellWindow::getPlace() const {
  if (getOffset() <= 0) return {};
  return rowAt(getOffset()) * getPerRow();
}

void CellWindow::jumpToItem(std::size_t index, float share) {
  if (count_ == 0) return;
  constexpr int kMost = 10;
  const std::size_t row = std::min(index, count_ - 1) / getPerRow();
  // With start 500, length 100, view 300 and share 0.5 this is 500 - 0.5 * 200 = 400, which puts
  // the row in the middle. It is worked out anew after each jump, as `lengths_` and `starts_` may
  // have changed.
  const auto getTarget = [&] { return starts_[row] - share * (getViewLength() - lengths_[row]); };
  // Rows that show for the first time can turn out longer than their models.
  for (int i = 0; i < kMost; ++i) {
    const float target = getTarget();
    view_.jumpTo(towards(target));
    if (getTarget() == target) return;
  }
}

bool CellWindow::jumpToGuide(const engine::Value& id) {
  for (std::size_t index = 0; index < count_; ++index) {
    if (!hasGuide(index, id)) continue;
    constexpr float kMiddle = 0.5F;
    jumpToItem(index, kMiddle);
    return true;
  }
  return false;
}

// --- rows ---

void CellWindow::setCount(std::size_t count, std::ptrdiff_t added) {
  const auto kinds = std::exchange(kinds_, {});
  const auto lengths = std::exchange(lengths_, {});
  // Copied, not emptied like the two above, because `rowAt` below still needs the old starts.
  const auto starts = starts_;
  const auto perRow = static_cast<std::ptrdiff_t>(getPerRow());
  const auto place = static_cast<std::ptrdiff_t>(rowAt(getOffset()));
  // Only whole rows count: 3 records added at 5 per row shift nothing.
  const std::ptrdiff_t addedRows = added / perRow;
  count_ = count;
  for (std::size_t index = 0; index < count; index += getPerRow()) {
    const std::size_t kind = findKind(index);
    // The row's number before the change, so that lengths already measured are kept. With 2 rows
    // added, new row 2 was row 0, while new row 0 gives -2, which wraps to a huge number and
    // counts as unknown.
    const auto old = static_cast<std::size_t>(static_cast<std::ptrdiff_t>(kinds_.size()) - addedRows);
    const bool isKnown = old < kinds.size() && kinds[old] == kind;
    kinds_.push_back(kind);
    lengths_.push_back(isKnown ? lengths[old] : getModelLength(kind));
  }
  for (Cell& cell : cells_) {
    cell.isStale = true;
    // A negative `added` wraps round and so subtracts. An index that would fall below 0 becomes
    // huge and is reset by the check against `count`.
    if (cell.index) *cell.index += static_cast<std::size_t>(added);
    if (cell.index && (*cell.index >= count || kinds_[*cell.index / getPerRow()] != cell.kind)) {
      cell.index.reset();
    }
  }
  if (hint_) hint_->setVisible(count == 0);
  placeRows();
  const auto now = static_cast<std::size_t>(place + addedRows);
  const bool stays = addedRows != 0 && now < lengths_.size();
  // Moves the offset by as much as the first row in view has moved: from start 300 to 500 makes
  // 200.
  update(stays ? starts_[now] - starts[static_cast<std::size_t>(place)] : 0);

  // Comes after `update`, which may have given resting cells a new record; those still without one
  // leave the view.
  std::erase_if(cells_, [](const Cell& cell) {
    if (!cell.index) cell.widget->removeSelf();
    return !cell.index;
  });
}

// A kind is a place in `models_`, which only grows, so kinds held by rows and cells stay valid.
// Models are told apart by pointer, and a new one is hidden here.
std::size_t CellWindow::findKind(std::size_t index) {
  const auto model = getModel(index);
  const auto known = std::ranges::find(models_, model);
  if (known != models_.end()) return static_cast<std::size_t>(known - models_.begin());
  model->setVisible(false);
  models_.push_back(model);
  return models_.size() - 1;
}

Size CellWindow::getCellSize(std::size_t kind) const {
  return shape_.cell == Size() ? models_[kind]->getContentSize() : shape_.cell;
}

float CellWindow::getModelLength(std::size_t kind) const {
  return std::max(along(getCellSize(kind)), kShortest);
}

void CellWindow::placeRows() {
  placedFor_ = getViewLength();
  // Rounds up: 11 records at 5 per row need 3 rows. The resizing below also cuts off the empty
  // rows of an earlier call, which are then counted anew for the present view length.
  const std::size_t needed = (count_ + getPerRow() - 1) / getPerRow();
  kinds_.resize(needed);
  lengths_.resize(needed);
  if (shape_.empty) {
    const std::size_t kind = findKind(count_);
    float length = std::accumulate(lengths_.begin(), lengths_.end(), 0.0F);
    // Ends because each added row is at least `kShortest` long.
    for (; length < placedFor_; length += lengths_.back()) {
      kinds_.push_back(kind);
      lengths_.push_back(getModelLength(kind));
    }
  }
  const float gap = engine::getGapToShowMore(lengths_, placedFor_);
  starts_ = {0};
  for (const float length : lengths_) starts_.push_back(starts_.back() + length + gap);
  // No gap follows the last row.
  if (!lengths_.empty()) starts_.back() -= gap;
}

// --- cells ---

void CellWindow::update(float before) {
  if (placedFor_ != getViewLength()) placeRows();
  const float all = starts_.back();
  // Rows shorter than the view are compared by the view's length, so a short list doesn't ask for
  // a new size each time.
  if (before != 0 || along(view_.getInnerSize()) != std::max(all, getViewLength())) {
    const Vec2 size = towards(all);
    view_.setInnerSize({size.x, size.y}, towards(before));  // calls this function
    return;
  }
  if (lengths_.empty()) return;

  // One row more than fit, as the first and the last can show in part.
  const std::size_t first = rowAt(getOffset());
  // With rows of 100, no gap, a view of 300 and offset 250, the first row is 2 and the end 200 +
  // 100 + 300 = 600, so rows 2 to 5 get cells.
  const float end = starts_[first] + lengths_[first] + getViewLength();
  const auto last =
      static_cast<std::size_t>(std::lower_bound(starts_.begin(), starts_.end() - 1, end) - starts_.begin());
  showCells(first * getPerRow(), last * getPerRow());
}

void CellWindow::showCells(std::size_t first, std::size_t end) {
  for (Cell& cell : cells_) {
    if (!cell.index || (*cell.index >= first && *cell.index < end)) continue;
    cell.index.reset();
    cell.widget->setVisible(false);
  }
  const std::size_t known = cells_.size();
  // All cells are taken before any is filled, so new ones go through a single layout pass and the
  // loop below finds each in place.
  for (std::size_t index = first; index < end; ++index) takeCell(index);
  if (cells_.size() != known) view_.refreshLayout();

  bool hasGrown = false;
  float grownBefore = 0;  // of rows that begin before what shows
  for (std::size_t index = first; index < end; ++index) {
    Cell& cell = takeCell(index);
    place(cell);
    if (!std::exchange(cell.isStale, false)) continue;
    const float more = show(*cell.widget, index);
    hasGrown |= more != 0;
    // Growth of a row that starts before the offset would push what shows along, so it is handed
    // to `update` to make up for it.
    if (starts_[index / getPerRow()] < getOffset()) grownBefore += more;
  }
  if (!hasGrown) return;
  placeRows();
  update(grownBefore);
}

CellWindow::Cell& CellWindow::takeCell(std::size_t index) {
  const auto shown = std::ranges::find(cells_, index, &Cell::index);
  if (shown != cells_.end()) return *shown;
  const std::size_t kind = kinds_[index / getPerRow()];
  // A resting cell serves only rows of its own kind, as it is a copy of that model.
  const auto isFree = [kind](const Cell& cell) { return !cell.index && cell.kind == kind; };
  const auto free = std::ranges::find_if(cells_, isFree);
  Cell& cell = free == cells_.end() ? cells_.emplace_back(makeCell(kind)) : *free;
  cell.index = index;
  cell.isStale = true;
  return cell;
}

CellWindow::Cell CellWindow::makeCell(std::size_t kind) const {
  const auto widget = cloneAndBind(*models_[kind]);
  // The place along the view is ours; across it a single row may follow rules of its own.
  engine::LayoutRules rules;
  if (shape_.perRow == 1) {
    rules = widget->getLayoutRules();
    (isHorizontal() ? rules.left : rules.top).reset();
    (isHorizontal() ? rules.right : rules.bottom).reset();
    (isHorizontal() ? rules.percentX : rules.percentY).reset();
  }
  widget->setLayoutRules(rules);
  view_.getContainer().addChild(widget);
  return {widget, kind};
}

float CellWindow::show(Widget& cell, std::size_t index) {
  cell.setVisible(index < count_ || shape_.empty);
  if (index < count_) {
    fill(cell, index);
  } else {
    shape_.empty(cell);
  }
  // Rows of a grid and cells of a given size keep their length. Otherwise `lengths_` can be read
  // by the record's index, as each row holds one cell: from 80 to 120 answers 40.
  if (shape_.perRow > 1 || shape_.cell != Size()) return 0;
  const float length = std::max(along(cell.getContentSize()), kShortest);
  return length - std::exchange(lengths_[index], length);
}

void CellWindow::place(const Cell& cell) const {
  const std::size_t row = *cell.index / getPerRow();
  const Size room = getCellSize(cell.kind);
  const auto column = static_cast<float>(*cell.index % getPerRow());
  const Size size = cell.widget->getContentSize();
  const Vec2 anchor = cell.widget->getAnchorPoint();
  const engine::LayoutRules& rules = cell.widget->getLayoutRules();
  Vec2 position = cell.widget->getPosition();
  if (isHorizontal()) {
    position.x = starts_[row] + size.width * anchor.x;
    if (!rules.giveY()) position.y = column * room.height + size.height * anchor.y;
  } else {
    // Heights count from the bottom while rows go down from the top. With inner height 1000, start
    // 200 and length 100 the row's lower edge is at 700, so `update` must have set the inner size
    // before.
    position.y = view_.getInnerSize().height - starts_[row] - lengths_[row] + size.height * anchor.y;
    if (!rules.giveX()) position.x = column * room.width + size.width * anchor.x;
  }
  cell.widget->setPosition(position);
}

std::vector<Widget*> CellWindow::getItems() const {
  // Reuse leaves `cells_` in no particular order; the map sorts them by index.
  std::map<std::size_t, Widget*> shown;
  for (const Cell& cell : cells_) {
    if (cell.index) shown[*cell.index] = cell.widget.get();
  }
  std::vector<Widget*> items;
  for (const auto& [index, widget] : shown) items.push_back(widget);
  return items;
}
