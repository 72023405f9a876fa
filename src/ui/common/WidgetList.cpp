/*
 * Ties the entries of a screen's widget list to its layout. Each entry looks up its widget by
 * path, stores it in the screen's member if it names one, and then sets the click if there is one.
 * Entries are bound in the order of the list.
 */
#include "ui/common/WidgetList.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

// The header declares these five as extern, so each needs its definition here, or screens that use
// it fail to link.
template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::Button>&, engine::Callback,
                                  TouchOptions);
template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::ImageView>&, engine::Callback,
                                  TouchOptions);
template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::ScrollView>&, engine::Callback,
                                  TouchOptions);
template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::Text>&, engine::Callback,
                                  TouchOptions);
template WidgetEntry::WidgetEntry(const char*, std::shared_ptr<engine::Widget>&, engine::Callback,
                                  TouchOptions);

WidgetEntry::WidgetEntry(const char* path, engine::Callback onClick, TouchOptions options)
    : path_(path),
      find_(engine::get<engine::Widget>),
      onClick_(std::move(onClick)),
      options_(std::move(options)) {}

void WidgetEntry::bind(engine::Node& root) const {
  engine::Widget& widget = find_(root, path_);
  if (onClick_) bindClickFunc(widget, onClick_, options_);
}

void bindWidgetList(engine::Node& root, std::initializer_list<WidgetEntry> entries) {
  for (const WidgetEntry& entry : entries) entry.bind(root);
}
