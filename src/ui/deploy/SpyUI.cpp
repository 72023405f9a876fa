/*
 * Shows an opponent's lineup, filled in once by the constructor and not redrawn afterwards.
 * showSpyUI() gets an EnemyLineup from the kind of battle and hands it over; nothing of it is kept
 * as a member. Optional parts, such as power, talismans and halo, hide their panels when they are
 * absent.
 */
#include "GameClass.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/BattleKind.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/EnemyPlaces.h"
#include "ui/deploy/HaloRow.h"

using engine::get;
using engine::Widget;

namespace {

/// Whom the player is going to meet.
class SpyUI : public UIer {
 public:
  explicit SpyUI(const EnemyLineup& enemy);

 private:
  void showFigure(const std::string& path);
};

SpyUI::SpyUI(const EnemyLineup& enemy) : UIer("SpyUI", Game->deployCom) {
  loadFullCsb("ui/deploy/spyUI.csb");
  setViewType(ViewType::partScr);
  auto& panel = get<Widget>(*root_, "panMain");
  write(panel, {{"txtName", enemy.name},
                {"panPower/labPower", std::to_string(enemy.power.value_or(0))},
                {"labUpperHand", std::to_string(enemy.uphand)}});
  if (enemy.nameColor) setTextColor(get<engine::Text>(panel, "txtName"), enemy.nameColor);
  get<Widget>(panel, "panPower").setVisible(enemy.power.has_value());
  showFigure(enemy.figure);

  const auto places = engine::family<Widget>(panel, "panDetail/panItem_");
  // Stops at the shorter side: fighters beyond the last panel are left out, and panels without a
  // fighter stay as the layout has them.
  for (std::size_t i = 0; i < std::min(places.size(), enemy.fighters.size()); ++i) {
    showFighter(*places[i], enemy.fighters[i]);
  }
  get<Widget>(panel, "panTalismanView").setVisible(!enemy.talismans.empty());
  for (const EnemyLineup::Talisman& it : enemy.talismans) {
    // Placed by its own position, not by its order in the list: pos 2 goes to "itemTalisman_2"
    // even if it comes first.
    const std::string place = engine::formatText("panTalismanView/itemTalisman_%d", it.talisman.pos);
    showTalismanOf(get<Widget>(panel, place), it);
  }
  auto& halo = get<Widget>(panel, "panHalo");
  halo.setVisible(enemy.halo.has_value());
  if (enemy.halo) HaloRow(halo).show(*enemy.halo);
}

/// The middle of its chest comes to the middle of the panel.
void SpyUI::showFigure(const std::string& path) {
  auto& panel = get<Widget>(*root_, "panMain/panSpine");
  if (path.empty()) return;
  const auto figure = std::make_shared<Actor>(path, Actor::Params{.ani = "idle", .scale = 0.5F});
  panel.addChild(figure);
  figure->alignCenter();
  // Has to follow alignCenter(), as the shift starts from the centred position. Moving by the
  // negated bone position brings the bone to where the origin was; a figure without a skeleton
  // just stays centred.
  if (auto* skeleton = figure->getSkeleton()) figure->moveVec2(skeleton->getBonePosition("half_body") * -1);
}

}  // namespace

static const ScreenEntry spyUIEntry("ui.deploy.SpyUI", "SpyUI",
                                    [] { Game->deployCom->openSpyUI({.dup_id = 20}); });

void DeployCom::showSpyUI(const DeployParams& params) {
  const BattleKind& kind = battleKind(params.battle_type);
  // If the enemy is not known, a default EnemyLineup is shown instead. The temporary lives until
  // the end of this statement, and the constructor has finished reading it by then.
  std::make_shared<SpyUI>(kind.enemy && kind.isEnemyKnown() ? kind.enemy(params) : EnemyLineup())
      ->addToScene();
}
