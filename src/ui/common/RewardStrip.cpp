/*
 * Fills the cells that a row already has and hides those left over; rewards beyond the last cell
 * don't show.
 */
#include "ui/common/RewardStrip.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ItemCell.h"

void showRewardStrip(engine::Node& strip, const std::vector<Triple>& rewards) {
  const auto cells = engine::family<engine::Widget>(strip, "item");
  for (std::size_t i = 0; i < cells.size(); ++i) {
    cells[i]->setVisible(i < rewards.size());
    if (i < rewards.size()) addToolAttr(*cells[i], rewards[i]);
  }
}
