/*
 * Fills a panel from a map of attributes, finding the place of each by its number. The layout
 * decides what is seen: a missing place or child is passed over, so panels with fewer parts can
 * share this code.
 */
#include "ui/attendant/AttrPanel.h"

#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantLook.h"

using engine::find;
using engine::formatText;
using engine::Text;
using engine::Value;
using engine::Widget;

void showAttrPanel(Widget& panel, const FightAttrs& attributes, const FightAttrs& gains) {
  for (const auto& [attribute, amount] : attributes) {
    // Attribute 3 goes to "pan_3". Places whose attribute isn't in the map aren't touched, and
    // keep what they showed before.
    auto* const place = find<Widget>(panel, formatText("pan_%d", attribute));
    if (!place) continue;
    if (auto* icon = find<engine::ImageView>(*place, "imgAttr")) icon->loadTexture(E_ATTR_ICON[attribute]);
    if (auto* name = find<Text>(*place, "labAttrName")) name->setString(getAttendantAttrStr(attribute));
    if (auto* number = find<Text>(*place, "labAttrNum")) number->setString(formatText("%s", Value(amount)));
    if (auto* add = find<Text>(*place, "labAttrAdd")) {
      const double gain = valueOf(gains, attribute);
      add->setString(formatText("+%s", Value(gain)));
      // Set on every call, so a gain shown earlier disappears once it is 0 or less.
      add->setVisible(gain > 0);
    }
  }
}
