/*
 * Draws an equipment cell either as a piece or as the outline of an empty slot, and notes in the
 * cell's extra data which piece it drew, so that the same piece isn't drawn twice.
 */
#include "ui/equip/EquipCell.h"

#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "types/CommType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"

using engine::get;
using engine::ImageView;
using engine::Value;
using engine::Widget;

namespace {

constexpr const char* kShown = "equip";  // what a cell shows: it is only drawn anew for something else

}  // namespace

void updateEquipItemPnl(Widget& cell, const EquipData& piece, const engine::Callback& onTap) {
  // The level is part of the mark, so a piece that has been refined is drawn again.
  const Value shown = Value::list({piece.tid, piece.lv});
  if (cell.getExData(kShown) != shown) addToolAttr(cell, piece.toTriple());
  cell.setExData(kShown, shown);
  if (onTap) bindClickFunc(get<Widget>(cell, "imgIcon"), onTap);
}

void updateDefaultEquipItemPnl(Widget& cell, int slot, const engine::Callback& onTap) {
  get<ImageView>(cell, "imgBoard").loadTexture(E_COLOR_ICON[E_COLOR_TYPE::NONE]);
  get<ImageView>(cell, "imgIcon").loadTexture(engine::formatText("gameres/equip/yy%d.png", slot));
  if (Widget* step = engine::find<Widget>(cell, "equipExPnl")) step->setVisible(false);
  auto& glow = get<Widget>(cell, "__itemEffect");
  glow.stopAllActions();
  glow.removeAllChildren();
  // Without this, a cell that gets its former piece back would count as drawn already and keep the
  // outline.
  cell.setExData(kShown, {});
  bindClickFunc(get<Widget>(cell, "imgIcon"), onTap);
}
