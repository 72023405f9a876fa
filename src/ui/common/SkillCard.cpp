/*
 * Fills a card with what `getSkillData` knows of a skill. Each child is looked up by itself and
 * passed over when the layout lacks it, so cards with different children can share the function.
 */
#include "ui/common/SkillCard.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/Clicks.h"

using engine::find;
using engine::ImageView;
using engine::Text;

void showSkill(engine::Widget& card, int skill) {
  const SkillView view = getSkillData(skill);
  if (auto* frame = find<ImageView>(card, "imgQuality")) frame->loadTexture(view.quality_icon);
  if (auto* icon = find<ImageView>(card, "imgSkill")) {
    icon->loadTexture(view.icon);
    // The handler keeps the skill's id and not `view`, which is gone by the time of a tap.
    bindClickFunc(*icon, {&card, [skill] { Game->attendantCom->openSkillDescUI(skill); }});
  }
  if (auto* name = find<Text>(card, "labSkillName")) {
    name->setString(view.name);
    changeColor(*name, view.name_color);
  }
  if (auto* level = find<Text>(card, "labSkillLv")) {
    level->setString(stringCfgCom.contentfmt("skill_level", view.lv));
  }
  if (auto* text = find<Text>(card, "labSkillDes")) text->setString(view.desc);
}
