#pragma once

#include <string>
#include <vector>

#include "types/Triple.h"

namespace engine {
class Widget;
}

/// What an upgrade changes of one thing, as players read it.
struct BeforeAfter {
  std::string icon = {};
  std::string name;
  std::string now;
  std::string after;
};

/// Shows it in a row, `ui/common/beforeAfter.xml` or another with some of its children: "icon", "txtName",
/// "txtNow" and "txtAfter", which is green where something changes.
void showBeforeAfter(engine::Widget& row, const BeforeAfter& line);
/// The same in the rows "attr1", "attr2" and so on. Those that are left over hide.
void showBeforeAfter(engine::Widget& rows, const std::vector<BeforeAfter>& lines);

/// Attributes now and after the upgrade, which has them in the same order.
std::vector<BeforeAfter> compareAttrs(const std::vector<Triple>& now, const std::vector<Triple>& after);
/// Attributes without an upgrade, but for those that are 0.
std::vector<BeforeAfter> listAttrs(const std::vector<Triple>& attributes);
