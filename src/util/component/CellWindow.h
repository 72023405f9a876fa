#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"

namespace engine {
class ScrollView;
class Widget;
}  // namespace engine

/// How the records of a list lie in its view. The view's own direction says which way they go on.
struct ListShape {
  int perRow = 1;          // cells side by side
  engine::Size cell = {};  // the room that each takes; when not given, that of the cell as it is filled
  /// Shows a cell without a record. With it such cells fill up the last row and the view; without it they
  /// hide.
  engine::Handler<void(engine::Widget& cell)> empty = {};
  /// Shows while there are no records.
  engine::Widget* hint = nullptr;
};

/// Shows any number of records in a scroll view with only as many cells as it has room for: what leaves the
/// view on one side comes in on the other, filled anew. Cells are copies of widgets of the layout, their
/// models, which hide.
///
/// A row is as long as its cell once it has been filled, and until then as long as its model.
class CellWindow : public engine::Object {
 public:
  explicit CellWindow(engine::ScrollView& view);
  ~CellWindow() override;

  /// Goes there at once. At share 0 the record stands at the start of the view, at 1 at its end.
  void jumpToItem(std::size_t index, float share = 0);
  /// Goes to the record with this guide id. False when there is none.
  bool jumpToGuide(const engine::Value& id);
  /// The cells that there are, in the order of their places.
  std::vector<engine::Widget*> getItems() const;

  /// A view keeps the window that fills it.
  static std::shared_ptr<CellWindow> of(const engine::ScrollView& view);
  static void keep(engine::ScrollView& view, std::shared_ptr<CellWindow> window);

 protected:
  void setShape(const ListShape& shape);
  /// Shows so many records, all anew. What the view shows stays in its place when `added` records have come
  /// before it, or have gone.
  void setCount(std::size_t count, std::ptrdiff_t added = 0);
  /// The first record in the view; none while the view stands at its start, where new records are to show.
  std::optional<std::size_t> getPlace() const;
  /// What the record's cell is a copy of.
  virtual std::shared_ptr<engine::Widget> getModel(std::size_t index) = 0;
  virtual void fill(engine::Widget& cell, std::size_t index) = 0;
  virtual bool hasGuide(std::size_t index, const engine::Value& id) const = 0;

 private:
  struct Cell {
    std::shared_ptr<engine::Widget> widget;
    std::size_t kind;                       // which model it is a copy of
    std::optional<std::size_t> index = {};  // of its record; none while it rests
    bool isStale = true;
  };

  // --- along the view's direction ---
  bool isHorizontal() const;
  float along(engine::Size size) const { return isHorizontal() ? size.width : size.height; }
  engine::Vec2 towards(float length) const;
  float getViewLength() const;
  float getOffset() const;

  // --- rows; most hold a single cell ---
  std::size_t getPerRow() const { return static_cast<std::size_t>(shape_.perRow); }
  std::size_t rowAt(float offset) const;
  std::size_t findKind(std::size_t index);
  engine::Size getCellSize(std::size_t kind) const;
  float getModelLength(std::size_t kind) const;
  void placeRows();

  // --- cells ---
  /// `before` is how much has come before what shows, which stays in its place.
  void update(float before = 0);
  void showCells(std::size_t first, std::size_t end);
  Cell& takeCell(std::size_t index);
  Cell makeCell(std::size_t kind) const;
  /// Answers by how much the row has become longer.
  float show(engine::Widget& cell, std::size_t index);
  void place(const Cell& cell) const;

  engine::ScrollView& view_;
  ListShape shape_;
  engine::Weak<engine::Widget> hint_;
  std::size_t count_ = 0;
  std::vector<std::shared_ptr<engine::Widget>> models_;
  std::vector<std::size_t> kinds_;  // of the rows
  std::vector<float> lengths_;
  std::vector<float> starts_;  // and the end of the last one
  float placedFor_ = 0;        // the view's length then
  std::vector<Cell> cells_;
};
