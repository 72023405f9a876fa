#pragma once

#include <functional>
#include <map>
#include <type_traits>
#include <vector>

#include "data/tables/Derived.h"

/// Values by key, derived from tables. What isn't there reads as the empty value.
template <class Key, class Value>
class Index : public Derived<std::map<Key, Value>> {
 public:
  using Derived<std::map<Key, Value>>::Derived;

  const Value& operator[](const Key& key) const {
    static const Value none{};
    const auto found = (**this).find(key);
    return found == (**this).end() ? none : found->second;
  }
};

/// What `make` gives for each row, by the row's key.
template <class Table, class Make>
auto mapRows(const Table& table, Make make) {
  std::map<typename Table::Key, std::invoke_result_t<Make, const typename Table::Row&>> made;
  for (std::size_t i = 0; i < table.getIds().size(); ++i)
    made.emplace_hint(made.end(), table.getIds()[i], make(table.getRows()[i]));
  return made;
}

/// The rows of a table by a column, each list in the order of their keys.
template <class Table, class Column>
auto groupBy(const Table& table, Column column) {
  using Row = typename Table::Row;
  std::map<std::decay_t<std::invoke_result_t<Column, const Row&>>, std::vector<const Row*>> groups;
  for (const Row& row : table.getRows()) groups[std::invoke(column, row)].push_back(&row);
  return groups;
}

/// One `value` for all rows that have the same in a column: the one that is `better` than all others.
template <class Table, class Column, class Value, class Better>
auto bestBy(const Table& table, Column column, Value value, Better better) {
  using Row = typename Table::Row;
  std::map<std::decay_t<std::invoke_result_t<Column, const Row&>>,
           std::decay_t<std::invoke_result_t<Value, const Row&>>>
      best;
  for (const Row& row : table.getRows()) {
    const auto [known, isFirst] = best.emplace(std::invoke(column, row), std::invoke(value, row));
    if (!isFirst && better(std::invoke(value, row), known->second)) known->second = std::invoke(value, row);
  }
  return best;
}
template <class Table, class Column, class Value>
auto highestBy(const Table& table, Column column, Value value) {
  return bestBy(table, column, value, std::greater<>());
}
template <class Table, class Column, class Value>
auto lowestBy(const Table& table, Column column, Value value) {
  return bestBy(table, column, value, std::less<>());
}
