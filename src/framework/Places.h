#pragma once

#include <string_view>

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"

/// Shows each record in its own place of a layout, "item1", "item2" and so on for the family "item". Places
/// left over hide.
template <class Records, class Fill>
void fillPlaces(engine::Node& root, std::string_view family, const Records& records, const Fill& fill) {
  const auto places = engine::family<engine::Widget>(root, family);
  for (std::size_t i = 0; i < places.size(); ++i) {
    places[i]->setVisible(i < records.size());
    if (i < records.size()) fill(*places[i], records[i]);
  }
}
