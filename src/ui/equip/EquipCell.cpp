#include "ui/equip/EquipCell.h"

#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr const char* kShown = "equip";  // what the cell shows, so that it is only drawn anew for another

}  // namespace

void updateEquipItemPnl(Widget& cell, const EquipData& piece, const engine::Callback& onTap) {
  const Value shown = Value::list({piece.tid, piece.lv});
  if (cell.getExData(kShown) != shown) addToolAttr(cell, piece.toTriple());
  cell.setExData(kShown, shown);
  if (onTap) bindClickFunc(get<Widget>(cell, "imgIcon"), onTap);
}

void updateDefaultEquipItemPnl(Widget& cell, int slot, const engine::Callback& onTap) {
  addToolAttr(cell, {}, ItemTap::nothing);
  get<engine::ImageView>(cell, "imgIcon").loadTexture(engine::formatText("gameres/equip/yy%d.png", slot));
  cell.setExData(kShown, slot);
  bindClickFunc(get<Widget>(cell, "imgIcon"), onTap);
}
