#pragma once

#include <algorithm>
#include <concepts>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/widgets/ScrollView.h"
#include "util/component/CellWindow.h"

/// Shows one record in its cell, written `{this, [this](Widget& cell, const MailRecord& mail) { ... }}`. The
/// function may also ask for the record's index. Cells are used again, so it sets all that differs, clicks
/// included.
template <class Record>
class CellFill {
 public:
  CellFill() = default;
  template <class Function>
  CellFill(const engine::Object* owner, Function function)
      : fill_(owner, [function](engine::Widget& cell, const Record& record, std::size_t index) {
          if constexpr (std::invocable<Function, engine::Widget&, const Record&, std::size_t>) {
            function(cell, record, index);
          } else {
            function(cell, record);
          }
        }) {}

  void operator()(engine::Widget& cell, const Record& record, std::size_t index) const {
    fill_(cell, record, index);
  }

 private:
  engine::Handler<void(engine::Widget&, const Record&, std::size_t)> fill_;
};

/// The widget of the layout that cells are copies of: the same one for all records, or the one that a
/// function chooses, written `{this, [this](const Rank& rank) { return rank.place == 1 ? first_ : other_;
/// }}`.
template <class Record>
class CellModel {
 public:
  CellModel() = default;
  CellModel(engine::Widget& model)  // NOLINT: is meant to convert
      : usual_(std::static_pointer_cast<engine::Widget>(model.shared_from_this())) {}
  template <class Function>
  CellModel(const engine::Object* owner, Function function) : choose_(owner, std::move(function)) {}

  std::shared_ptr<engine::Widget> operator()(const Record& record) const {
    const auto chosen = choose_(record);
    return chosen ? chosen : usual_;
  }
  const std::shared_ptr<engine::Widget>& getUsual() const { return usual_; }

 private:
  engine::Handler<std::shared_ptr<engine::Widget>(const Record&)> choose_;
  std::shared_ptr<engine::Widget> usual_ = std::make_shared<engine::Widget>();
};

/// The records of a scroll view and how one of them shows. Screens call `showList` below.
template <class Record>
class RecordList : public CellWindow {
 public:
  using CellWindow::CellWindow;

  void setLook(CellModel<Record> model, CellFill<Record> fill, const ListShape& shape) {
    model_ = std::move(model);
    fill_ = std::move(fill);
    setShape(shape);
  }

  /// Lets guides point at records that are out of view, by what gives a record's guide id, such as
  /// `&ToolData::tool_tid`. A function may also tell whether a row has one of these ids.
  template <class Function>
  void setGuide(Function guideOf) {
    if constexpr (std::predicate<Function, const Record&, const engine::Value&>) {
      hasGuide_ = guideOf;
    } else {
      hasGuide_ = [guideOf](const Record& record, const engine::Value& id) {
        return id == engine::Value(std::invoke(guideOf, record));
      };
    }
  }

  /// Who has scrolled down keeps what he reads in its place when records are added before it.
  void setDataList(std::vector<Record> records) {
    const std::ptrdiff_t added = countAdded(records);
    records_ = std::move(records);
    setCount(records_.size(), added);
  }
  /// Without an index the record goes before the last one.
  void addItem(Record record) { addItem(std::move(record), std::max<std::size_t>(records_.size(), 1) - 1); }
  void addItem(Record record, std::size_t index) {
    auto records = records_;
    const std::size_t place = std::min(index, records.size());
    records.insert(records.begin() + static_cast<std::ptrdiff_t>(place), std::move(record));
    setDataList(std::move(records));
  }
  /// The first one that equals it.
  void removeItem(const Record& record) {
    removeItemByIndex(static_cast<std::size_t>(std::ranges::find(records_, record) - records_.begin()));
  }
  void removeItemByIndex(std::size_t index) {
    if (index >= records_.size()) return;
    records_.erase(records_.begin() + static_cast<std::ptrdiff_t>(index));
    setCount(records_.size());
  }
  /// Shows a record as it is now, in the same place; nothing happens when the old one has gone.
  void updateItem(const Record& old, Record now) {
    const auto found = std::ranges::find(records_, old);
    if (found == records_.end()) return;
    *found = std::move(now);
    setCount(records_.size());
  }
  void updateItemData(Record record, std::size_t index) {
    if (index >= records_.size()) {
      engine::printError("index longer than data_lst!!!");
      return;
    }
    records_[index] = std::move(record);
    setCount(records_.size());
  }

 private:
  std::shared_ptr<engine::Widget> getModel(std::size_t index) override {
    return index < records_.size() ? model_(records_[index]) : model_.getUsual();
  }
  void fill(engine::Widget& cell, std::size_t index) override { fill_(cell, records_[index], index); }
  bool hasGuide(std::size_t index, const engine::Value& id) const override {
    return hasGuide_ && hasGuide_(records_[index], id);
  }

  /// How many records have come before the first one that shows now, or below 0 have gone. A record that has
  /// only changed its place, away from the next one, takes nobody with it.
  std::ptrdiff_t countAdded(const std::vector<Record>& records) const {
    if constexpr (std::equality_comparable<Record>) {
      const auto place = getPlace();
      if (!place || *place >= records_.size()) return 0;
      const auto first = records_.begin() + static_cast<std::ptrdiff_t>(*place);
      const auto found = std::ranges::find(records, *first);
      if (found == records.end()) return 0;
      const bool isFollowed =
          first + 1 == records_.end() || (found + 1 != records.end() && found[1] == first[1]);
      if (isFollowed) return found - records.begin() - static_cast<std::ptrdiff_t>(*place);
    }
    return 0;
  }

  std::vector<Record> records_;
  CellModel<Record> model_;
  CellFill<Record> fill_;
  std::function<bool(const Record&, const engine::Value& id)> hasGuide_;
};

/// Shows records in a scroll view, each in a copy of the model, a widget of the same layout. Called again it
/// fills the same cells anew.
///
///     showList(*scvMails_, *mail_, mails, {this, [](Widget& cell, const MailRecord& mail) {
///                get<Text>(cell, "txtTitle").setString(mail.title);
///              }});
///
/// Their number costs nothing. Rows are as high as their cells, which the function may make higher or lower.
/// With `.perRow = 5` the cells form a grid.
template <class Record>
RecordList<Record>& showList(engine::ScrollView& view, std::type_identity_t<CellModel<Record>> model,
                             std::vector<Record> records, std::type_identity_t<CellFill<Record>> fill,
                             const ListShape& shape = {}) {
  auto list = std::dynamic_pointer_cast<RecordList<Record>>(CellWindow::of(view));
  if (!list) {
    list = std::make_shared<RecordList<Record>>(view);
    CellWindow::keep(view, list);
  }
  list->setLook(std::move(model), std::move(fill), shape);
  list->setDataList(std::move(records));
  return *list;
}
