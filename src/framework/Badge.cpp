/*
 * Changes a badge widget in place: its visibility, its number and its size, or its scale alone for
 * the dot.
 */
#include "framework/Badge.h"

#include <algorithm>
#include <string>

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"

void showBadge(engine::Widget& badge, std::int64_t count) {
  badge.setVisible(count > 0);
  auto& number = engine::get<engine::Text>(badge, "txt");
  number.setString(count > 99 ? "99+" : std::to_string(count));
  constexpr float kMargin = 16;
  const float height = badge.getContentSize().height;
  // The mark is never narrower than it is high: at height 26 a number 8 wide leaves 26, one 30
  // wide gives 46.
  badge.setContentSize({std::max(height, number.getContentSize().width + kMargin), height});
  badge.refreshLayout();
}

void showDot(engine::Widget& badge, bool isShown) {
  constexpr float kSize = 18.0F / 26;  // of the mark with a number
  badge.setVisible(isShown);
  badge.setScale(kSize);
}
