#include "ui/talisman/TalismanDB.h"

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "config/ColorConfig.h"
#include "config/ItemConfig.h"
#include "data/AttrCom.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "types/CommType.h"

static const GameModule gameModule("ui.talisman.TalismanDB", &GameClass::talismanDB);

namespace {

/// Their frames stand in `AttrTransConfig`, like the quality of what isn't an item.
void show(const Triple& triple, AttrData& data) {
  data.num.clear();
  data.name = BaseTalismanConfig.name(triple.id);
  const auto* row = BaseTalismanConfig.find(triple.id);
  if (!row) return;
  data.icon = ItemConfig.icon(row->item_id);
  data.name_color = ColorConfig.color(triple.type * 10 + row->quality).value_or(WHITE);
}

const TripleEntry talismans(E_ROLE_ATTR_TYPE::TALISMAN, {.show = show});

}  // namespace
