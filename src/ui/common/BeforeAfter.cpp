/*
 * Builds and shows lines that set a value now against the value after an upgrade. compareAttrs
 * turns attribute lists into printable lines, and showBeforeAfter writes them into one row or a
 * numbered set of rows. listAttrs uses the same path for attributes without an upgrade.
 */
#include "ui/common/BeforeAfter.h"

#include <algorithm>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Places.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"

using engine::find;
using engine::Text;
using engine::Widget;

void showBeforeAfter(Widget& row, const BeforeAfter& line) {
  constexpr engine::Color kSame{0x66, 0x58, 0x4A};
  // Children are looked up with find and tested, so a row may lack some of them.
  if (auto* icon = find<engine::ImageView>(row, "icon")) icon->loadTexture(line.icon);
  if (auto* name = find<Text>(row, "txtName")) name->setString(line.name);
  if (auto* now = find<Text>(row, "txtNow")) now->setString(line.now);
  if (auto* after = find<Text>(row, "txtAfter")) {
    after->setString(line.after);
    // The printed texts are compared, not the amounts behind them.
    setTextColor(*after, line.now == line.after ? kSame : colorOfEnough(true));
  }
}

void showBeforeAfter(Widget& rows, const std::vector<BeforeAfter>& lines) {
  fillPlaces(rows, "attr", lines, [](Widget& row, const BeforeAfter& line) { showBeforeAfter(row, line); });
}

std::vector<BeforeAfter> compareAttrs(const std::vector<Triple>& now, const std::vector<Triple>& after) {
  std::vector<BeforeAfter> lines;
  // Entries are paired by index and the longer list is cut to the shorter, so both must have the
  // same order.
  for (std::size_t i = 0; i < std::min(now.size(), after.size()); ++i) {
    const AttrData attribute = Game->attrCom->getAttrData(now[i]);
    lines.push_back({.icon = attribute.icon,
                     .name = attribute.name,
                     .now = engine::Value(now[i].amount).print(),
                     .after = engine::Value(after[i].amount).print()});
  }
  return lines;
}

std::vector<BeforeAfter> listAttrs(const std::vector<Triple>& attributes) {
  std::vector<Triple> some = attributes;
  // Drops negative amounts as well as 0, from a copy that leaves the caller's list as it was.
  std::erase_if(some, [](const Triple& attribute) { return attribute.amount <= 0; });
  // Comparing the list with itself makes both texts equal, so no line is coloured as a change.
  return compareAttrs(some, some);
}
