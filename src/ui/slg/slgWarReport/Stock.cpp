/*
 * Shows the amounts of four chosen resources and adds them up.
 */
#include "ui/slg/slgWarReport/Stock.h"

#include <algorithm>
#include <string>

#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/ItemCell.h"
#include "util/common_util/Numbers.h"

using engine::Widget;

// Entries of the same resource are added together, and those not in the order count nowhere. Two
// entries of 300 and 200 show as 500, with a minus if lost, yet the total grows by plus 500. A
// zero gets no minus.
double showStockOf(Widget& item, const std::vector<Triple>& stock, const std::array<int, 4>& order,
                   bool isLost) {
  double total = 0;
  fillPlaces(item, "res", order, [&](Widget& place, int resource) {
    Triple shown{E_ROLE_ATTR_TYPE::RESOURCE, resource, 0};
    for (const Triple& each : stock) {
      if (each.type == shown.type && each.id == resource) shown.amount += each.amount;
    }
    total += shown.amount;
    initTinyIconAndTips(engine::get<engine::ImageView>(place, "imgRes"), shown);
    const std::string sign = isLost && shown.amount > 0 ? "-" : "";
    write(place, {{"lanResCount", sign + common_util::unitConvert(shown.amount)}});
  });
  return total;
}
