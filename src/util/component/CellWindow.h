#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {
class ScrollView;
class Widget;
}  // namespace engine

/// How the records of a list lie in its view. The view's own direction says which way they go on.
struct ListShape {
  int perRow = 1;          // cells side by side
  engine::Size cell = {};  // the room that each takes; that of the model when not given
  /// Shows a cell without a record. With it such cells fill up the last row and the view; without it they
  /// hide.
  engine::Handler<void(engine::Widget& cell)> empty = {};
  /// Shows while there are no records.
  engine::Widget* hint = nullptr;
};

/// Shows any number of records in a scroll view with only as many cells as it has room for: what leaves the
/// view on one side comes in on the other, filled anew. Cells are copies of a widget of the layout, the
/// model, which hides.
class CellWindow : public engine::Object {
 public:
  CellWindow(engine::ScrollView& view, engine::Widget& model, ListShape shape);
  ~CellWindow() override;

  /// Goes there at once. At share 0 the record stands at the start of the view, at 1 at its end.
  void jumpToItem(std::size_t index, float share = 0);
  /// The cells that there are, in the order of their places.
  std::vector<engine::Widget*> getItems() const;

  /// A view keeps the window that fills it.
  static std::shared_ptr<CellWindow> of(const engine::ScrollView& view);
  static void keep(engine::ScrollView& view, std::shared_ptr<CellWindow> window);
  bool shows(const engine::Widget& model) const { return model_.get() == &model; }

 protected:
  /// Shows so many records, all anew. What the view shows stays in its place when `added` records have come
  /// before it.
  void setCount(std::size_t count, std::ptrdiff_t added = 0);
  /// The first record in the view; none while the view stands at its start, where new records are to show.
  std::optional<std::size_t> getPlace() const;
  virtual void fill(engine::Widget& cell, std::size_t index) = 0;

 private:
  struct Cell {
    std::shared_ptr<engine::Widget> widget;
    std::optional<std::size_t> index;
  };

  bool isHorizontal() const;
  /// The part of a size that lies along the view's direction.
  float along(engine::Size size) const { return isHorizontal() ? size.width : size.height; }
  float getRowLength() const;
  float getOffset() const;
  void jumpTo(float offset);
  std::size_t getRowCount() const;
  void update();
  void makeCells(std::size_t count);
  void place(const Cell& cell) const;

  engine::ScrollView& view_;
  std::shared_ptr<engine::Widget> model_;
  ListShape shape_;
  engine::Weak<engine::Widget> hint_;
  std::size_t count_ = 0;
  /// Record i shows in cell i modulo their number, so it stays there until it leaves the view.
  std::vector<Cell> cells_;
};
