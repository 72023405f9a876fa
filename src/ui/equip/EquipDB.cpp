#include "ui/equip/EquipDB.h"

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/EquipmentConfig.h"
#include "data/AttrCom.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "types/CommType.h"

static const GameModule gameModule("ui.equip.EquipDB", &GameClass::equipDB);

namespace {

void show(const Triple& triple, AttrData& data) {
  data.name = EquipmentConfig.name(triple.id);
  const auto* row = EquipmentConfig.find(triple.id);
  if (!row) return;
  data.desc = row->desc;
  data.icon = EquipmentConfig.icon(triple.id);
  data.quality = static_cast<int>(row->color);
  data.quality_icon = E_COLOR_ICON[data.quality];
  data.name_color = ColorConfig.color(triple.type * 10 + data.quality).value_or(WHITE);
  data.precious = row->precious != 0;
  data.effect_ani = static_cast<int>(row->effect_ani);
}

const TripleEntry equipment(E_ROLE_ATTR_TYPE::EQUIP, {.show = show});

}  // namespace
