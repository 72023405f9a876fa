/*
 * Lays out the column with gaps of 20 and keeps the room around it: a sheet of 300 around 200
 * becomes 360 around 260.
 */
#include "ui/common/DialogSheet.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "ui/common/AlignDecorator.h"

void fitDialog(engine::Widget& dialog) {
  constexpr float kGap = 20;
  auto& column = engine::get<engine::Panel>(dialog, "panColumn");
  const float room = dialog.getContentHeight() - column.getContentHeight();
  AlignDecorator::decorate(column, {.dir = Dir::vertical, .d = kGap});
  dialog.setContentHeight(column.getContentHeight() + room);
  dialog.refreshLayout();
}
