#pragma once

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

/// Adds to a table that lines beside classes fill as the program begins. Two with one key, as when a line was
/// copied, end it at once with that key.
template <class Table, class Entry>
void registerOnce(Table& table, const typename Table::key_type& key, Entry entry) {
  const bool isNew = table.emplace(key, std::move(entry)).second;
  if (!isNew) throw std::logic_error(fmt::format("{} is registered twice", key));
}
