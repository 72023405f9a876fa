#pragma once

#include "types/FightAttrs.h"

namespace engine {
class Widget;
}

/// Shows attributes in the children "pan_0", "pan_1" and so on of a panel, by `E_FIGHT_ATTR`. Each may have
/// these children; `ui/attendant/attrPanel.xml` has all of them for HP, attack and both kinds of defence:
///
///     imgAttr, labAttrName, labAttrNum   its picture, its name and how much
///     labAttrAdd                         what comes to it, "+46"; hidden when nothing does
void showAttrPanel(engine::Widget& panel, const FightAttrs& attributes, const FightAttrs& gains = {});
