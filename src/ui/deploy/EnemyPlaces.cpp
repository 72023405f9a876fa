/*
 * Fills the places of an enemy's lineup by switching between two child panels, one for the
 * companion or talisman itself and one for a skill, and binds the tap that explains the skill.
 */
#include "ui/deploy/EnemyPlaces.h"

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/Clicks.h"
#include "ui/common/SkillCard.h"
#include "ui/talisman/TalismanCard.h"

using engine::get;
using engine::Widget;

namespace {

/// A tap anywhere on the place tells what the skill does.
void explain(Widget& place, int skill) {
  bindClickFunc(place, {&place, [skill] { Game->attendantCom->openSkillDescUI(skill); }});
}

}  // namespace

void showFighter(Widget& place, const EnemyLineup::Fighter& fighter) {
  const AttendantPtr& companion = fighter.companion;
  auto& card = get<Widget>(place, "panCard");
  // With neither companion nor skill the whole card disappears, so the state of its children no
  // longer matters.
  card.setVisible(companion || fighter.skill != 0);
  get<Widget>(card, "panShow").setVisible(companion != nullptr);
  get<Widget>(card, "panSkill").setVisible(!companion);
  if (companion) {
    // A companion takes precedence, and a skill stored beside it isn't shown or explained.
    showCompanionCard(card, *companion, {.line = getLevelStr(*companion), .isOther = true});
  } else if (fighter.skill != 0) {
    showSkill(get<Widget>(card, "panSkill"), fighter.skill);
    explain(get<Widget>(card, "panTouch"), fighter.skill);
  }
}

void showTalismanOf(Widget& place, const EnemyLineup::Talisman& shown) {
  get<Widget>(place, "panShow").setVisible(!shown.showsSkill);
  get<Widget>(place, "panSkill").setVisible(shown.showsSkill);
  if (shown.showsSkill) {
    showSkill(get<Widget>(place, "panSkill"), shown.talisman.skill);
  } else {
    showTalisman(get<Widget>(place, "panShow"), shown.talisman);
  }
  // Bound in both cases, so a talisman shown as itself explains its skill too.
  explain(place, shown.talisman.skill);
}
