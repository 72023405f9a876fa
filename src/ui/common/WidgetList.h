#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/Clicks.h"

/// A widget that a screen works with: where it lies in the layout, the member that holds it, and what a click
/// on it does. Members share their widgets, so that one can be taken out of the layout and come back.
class WidgetEntry {
 public:
  template <class T>
  WidgetEntry(const char* path, std::shared_ptr<T>& member, engine::Callback onClick = {},
              TouchOptions options = {})
      : WidgetEntry(path, std::move(onClick), std::move(options)) {
    find_ = [&member](engine::Node& root, const char* at) -> engine::Widget& {
      T& widget = engine::get<T>(root, at);
      member = std::static_pointer_cast<T>(widget.shared_from_this());
      return widget;
    };
  }
  WidgetEntry(const char* path, engine::Callback onClick, TouchOptions options = {});

  void bind(engine::Node& root) const;

 private:
  const char* path_;
  std::function<engine::Widget&(engine::Node& root, const char* path)> find_;
  engine::Callback onClick_;
  TouchOptions options_;
};

// Compiled once, not in each screen.
extern template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::Button>&, engine::Callback,
                                         TouchOptions);
extern template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::ImageView>&, engine::Callback,
                                         TouchOptions);
extern template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::ScrollView>&, engine::Callback,
                                         TouchOptions);
extern template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::Text>&, engine::Callback,
                                         TouchOptions);
extern template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::Widget>&, engine::Callback,
                                         TouchOptions);

/// Finds the widgets of a screen in its layout. The log names those that are missing.
///
///     bindWidgetList(*root, {
///         {"panMain/txtName", txtName_},
///         {"panMain/btnOk", btnOk_, {this, [this] { confirm(); }}},
///         {"btnClose", {this, [this] { destroy(); }}},
///     });
void bindWidgetList(engine::Node& root, std::initializer_list<WidgetEntry> entries);
