/*
 * Looks a skill up by id and fills the card's widgets from the result, finding them by name so
 * that differing layouts can share it.
 */
#include "ui/deploy/SkillCard.h"

#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/WidgetLooks.h"

using engine::get;
using engine::ImageView;

void showSkill(engine::Widget& card, int skill) {
  const SkillView view = getSkillData(skill);
  fitIconSize(get<ImageView>(card, "imgIcon"), view.icon2);
  // The quality selects from E_QUALITY_ICON_CRICLE, so it has to be one that the table covers.
  get<ImageView>(card, "imgQuality").loadTexture(E_QUALITY_ICON_CRICLE[view.quality]);
  write(card, {{"labLevel", stringCfgCom.contentfmt("common_lv3", view.lv)}, {"labName", view.name}});
  changeColor(get<engine::Text>(card, "labName"), view.name_color, ColorMode::C2);
}
