#pragma once

#include <fmt/format.h>

#include "engine/core/Guard.h"

namespace server {

/// The row of something that is kept. It may have left the table since: then this request or event fails, and
/// all others go on. Lists pass over what has no row.
template <class Table>
const auto& rowOf(const Table& table, const typename Table::Key& id) {
  if (const auto* row = table.find(id)) return *row;
  throw engine::Error(fmt::format("{} has no row {} any more", table.getName(), id));
}

}  // namespace server
