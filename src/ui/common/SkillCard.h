#pragma once

namespace engine {
class Widget;
}

/// Shows a skill on a card of any layout, `ui/common/skillCard.xml` or another with some of its children:
/// "imgQuality", "imgSkill", "labSkillName", "labSkillLv" and "labSkillDes". A tap on the icon describes it.
void showSkill(engine::Widget& card, int skill);
