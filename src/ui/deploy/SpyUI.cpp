#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/BattleKind.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/HaloRow.h"
#include "ui/talisman/TalismanCard.h"

using engine::get;
using engine::Widget;

namespace {

/// Whom the player is going to meet.
class SpyUI : public UIer {
 public:
  explicit SpyUI(const EnemyLineup& enemy);

 private:
  void showFigure(const std::string& path);
  static void showFighter(Widget& place, const EnemyLineup::Fighter& fighter);
  static void showTalismanOf(Widget& place, const EnemyLineup::Talisman& shown);
};

/// A tap anywhere on the place tells what the skill does.
void explain(Widget& place, int skill) {
  bindClickFunc(place, {&place, [skill] { Game->attendantCom->openSkillDescUI(skill); }});
}

SpyUI::SpyUI(const EnemyLineup& enemy) : UIer("SpyUI", Game->deployCom) {
  loadFullCsb("ui/deploy/spyUI.csb");
  setViewType(ViewType::partScr);
  auto& panel = get<Widget>(*_root, "panMain");
  write(panel, {{"txtName", enemy.name},
                {"panPower/labPower", std::to_string(enemy.power.value_or(0))},
                {"labUpperHand", std::to_string(enemy.uphand)}});
  if (enemy.nameColor) setTextColor(get<engine::Text>(panel, "txtName"), enemy.nameColor);
  get<Widget>(panel, "panPower").setVisible(enemy.power.has_value());
  showFigure(enemy.figure);

  const auto places = engine::family<Widget>(panel, "panDetail/panItem_");
  for (std::size_t i = 0; i < std::min(places.size(), enemy.fighters.size()); ++i) {
    showFighter(*places[i], enemy.fighters[i]);
  }
  get<Widget>(panel, "panTalismanView").setVisible(!enemy.talismans.empty());
  for (const EnemyLineup::Talisman& it : enemy.talismans) {
    const std::string place = engine::formatText("panTalismanView/itemTalisman_%d", it.talisman.pos);
    showTalismanOf(get<Widget>(panel, place), it);
  }
  auto& halo = get<Widget>(panel, "panHalo");
  halo.setVisible(enemy.halo.has_value());
  if (enemy.halo) HaloRow(halo).show(*enemy.halo);
}

/// The middle of its chest comes to the middle of the panel.
void SpyUI::showFigure(const std::string& path) {
  auto& panel = get<Widget>(*_root, "panMain/panSpine");
  if (path.empty()) return;
  const auto figure = std::make_shared<Actor>(path, Actor::Params{.ani = "idle", .scale = 0.5F});
  panel.addChild(figure);
  figure->alignCenter();
  if (auto* skeleton = figure->getSkeleton()) figure->moveVec2(skeleton->getBonePosition("half_body") * -1);
}

void SpyUI::showFighter(Widget& place, const EnemyLineup::Fighter& fighter) {
  const AttendantPtr& companion = fighter.companion;
  auto& card = get<Widget>(place, "panCard");
  card.setVisible(companion || fighter.skill != 0);
  get<Widget>(card, "panShow").setVisible(companion != nullptr);
  get<Widget>(card, "panSkill").setVisible(!companion);
  if (companion) {
    showCompanionCard(card, *companion, {.line = getLevelStr(*companion), .isOther = true});
  } else if (fighter.skill != 0) {
    showSkill(get<Widget>(card, "panSkill"), fighter.skill);
    explain(get<Widget>(card, "panTouch"), fighter.skill);
  }
}

void SpyUI::showTalismanOf(Widget& place, const EnemyLineup::Talisman& shown) {
  get<Widget>(place, "panShow").setVisible(!shown.showsSkill);
  get<Widget>(place, "panSkill").setVisible(shown.showsSkill);
  if (shown.showsSkill) {
    showSkill(get<Widget>(place, "panSkill"), shown.talisman.skill);
  } else {
    showTalisman(get<Widget>(place, "panShow"), shown.talisman);
  }
  explain(place, shown.talisman.skill);
}

}  // namespace

static const ScreenEntry screenEntry("ui.deploy.SpyUI", "SpyUI",
                                     [] { Game->deployCom->openSpyUI({.dup_id = 20}); });

void DeployCom::showSpyUI(const DeployParams& params) {
  const BattleKind& kind = battleKind(params.battle_type);
  std::make_shared<SpyUI>(kind.enemy && kind.isEnemyKnown() ? kind.enemy(params) : EnemyLineup())
      ->addToScene();
}
