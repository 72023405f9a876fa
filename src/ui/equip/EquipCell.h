#pragma once

#include "engine/core/Handler.h"
#include "types/EquipData.h"

namespace engine {
class Widget;
}

// Equipment in cells such as `ui/common/itemCell.xml`.

/// Shows a piece. A tap does what is given, or describes the piece.
void updateEquipItemPnl(engine::Widget& cell, const EquipData& piece, const engine::Callback& onTap = {});
/// Shows the outline of what an empty slot is for.
void updateDefaultEquipItemPnl(engine::Widget& cell, int slot, const engine::Callback& onTap = {});
