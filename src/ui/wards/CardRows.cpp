#include "ui/wards/CardRows.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"

using engine::Widget;

std::vector<std::vector<int>> splitIntoRows(const std::vector<int>& companions) {
  constexpr std::size_t kPerRow = 3;
  std::vector<std::vector<int>> rows;
  for (const int tid : companions) {
    if (rows.empty() || rows.back().size() == kPerRow) rows.emplace_back();
    rows.back().push_back(tid);
  }
  return rows;
}

void fillCardRow(Widget& row, const std::vector<int>& companions,
                 const std::function<void(Widget& cell, int tid)>& fill) {
  const std::vector<Widget*> cells = engine::family<Widget>(row, "cell");
  for (std::size_t i = 0; i < cells.size(); ++i) {
    cells[i]->setVisible(i < companions.size());
    if (i < companions.size()) fill(*cells[i], companions[i]);
  }
}
