#pragma once

#include <functional>
#include <vector>

namespace engine {
class Widget;
}

// Lists in which companions stand in rows of cards below titles. `ui/wards/cardRow.xml` is such a row.

/// The companions in rows.
std::vector<std::vector<int>> splitIntoRows(const std::vector<int>& companions);
/// Fills the cells of a row, "cell1" and so on, and hides those left over.
void fillCardRow(engine::Widget& row, const std::vector<int>& companions,
                 const std::function<void(engine::Widget& cell, int tid)>& fill);
