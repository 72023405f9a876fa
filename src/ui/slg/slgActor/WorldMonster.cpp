/*
 * Shows a monster or chest and runs its fight. updateAckAction starts the attack animation and a
 * timer; endFight then returns the figure to idle or plays the death, and either way over_ is
 * called with this actor. isWaitToDie_ stays set from the fatal call until onReturn, which keeps
 * isInAck true and so prevents a new fight on a dying monster.
 */
#include "ui/slg/slgActor/WorldMonster.h"

#include "GameClass.h"
#include "config/WorldMonsterConfig.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "types/SlgType.h"
#include "ui/common/Spine.h"
#include "ui/slg/SlgBaseCom.h"

using engine::get;
using engine::Widget;

bool WorldMonster::canShow(const MonsterInfo& monster) {
  return WorldMonsterConfig.find(monster.npc_id) != nullptr;
}

void WorldMonster::updateInfo(const MonsterInfo& monster) {
  if (!canShow(monster)) return;
  monster_ = monster;
  updateWithConfig();
}

/// A chest that opens already has nothing more to tell.
engine::Callback WorldMonster::getClick() const {
  return {this, [this] {
            const bool isOpened = kind_ == SLG_MON_TYPE::TreasureBox && isWaitToDie_;
            if (!isOpened) Game->slgCom->openSlgMonsterInfo(monster_);
          }};
}

void WorldMonster::updateWithConfig() {
  // The row is taken unchecked, so monster_ must have passed canShow, as updateInfo sees to.
  const WorldMonsterConfigRow& row = *WorldMonsterConfig.find(monster_.npc_id);
  constexpr int kFirstPlate = 97;
  constexpr int kLocatePlate = 103;
  kind_ = static_cast<int>(row.type);
  setActorSpine(row.spine_name);
  if (Spine* const figure = getActorSpine()) {
    figure->setVisible(true);
    // A record that arrives during a fight mustn't break off the attack animation; endFight
    // restores the idle one.
    if (!isInAck()) figure->keepPlaying(row.idle);
  }
  // Subtype 2 gives icon_99; the Locate kind has its own plate whatever its subtype.
  const auto plate =
      kind_ == SLG_MON_TYPE::Locate ? kLocatePlate : kFirstPlate + static_cast<int>(row.subtype);
  setNameBg(engine::formatText("gameres/slg/map/icon_%d.png", plate));
  setName(row.name);
  setLevel(static_cast<int>(row.lv));
  setNamePos(static_cast<float>(row.name_pos));
  get<Widget>(top(), "panName").setVisible(true);
  adjustNamePosX();
  addAperture(kind_ == SLG_MON_TYPE::Locate || kind_ == SLG_MON_TYPE::TreasureMon);
}

/// The ring below rare ones.
void WorldMonster::addAperture(bool isShown) {
  constexpr float kHeight = -22;
  constexpr float kScale = 1.5F;
  if (isShown && !halo_) {
    halo_ =
        Spine::create("slg_mon_hallo", {.x = item().getContentWidth() / 2, .y = kHeight, .scale = kScale});
    if (halo_) item().addChild(halo_, -1);
  }
  if (halo_) halo_->setVisible(isShown);
}

void WorldMonster::updateDir(bool isFromLeft) {
  if (Spine* const figure = getActorSpine()) figure->setFlippedX(isFromLeft);
}

void WorldMonster::updateAckAction(bool dies) {
  // Read before the flag is set: isInAck also looks at isWaitToDie_, so a first call with a death
  // would otherwise take itself for a running fight and never start the timer.
  const bool fights = isInAck();
  // A later call without a death doesn't take back an earlier one.
  isWaitToDie_ |= dies;
  if (fights) return;
  constexpr double kFight = 3;
  constexpr double kChest = 1.2;
  const WorldMonsterConfigRow* const row = WorldMonsterConfig.find(monster_.npc_id);
  if (Spine* const figure = getActorSpine(); figure && row && !row->attack.empty()) {
    const auto first = engine::randomSource().whole(1, static_cast<std::int64_t>(row->attack.size()));
    figure->loopPlayAnimation(row->attack, static_cast<std::size_t>(first));
  }
  const double seconds = kind_ == SLG_MON_TYPE::TreasureBox ? kChest : kFight;
  fight_ = engine::scheduler().after(seconds, {this, [this] { endFight(); }}, this);
}

void WorldMonster::endFight() {
  if (isWaitToDie_) return showDieEffect();
  changeActorSpineAnimation(WorldMonsterConfig.idle(monster_.npc_id));
  over_(*this);
}

void WorldMonster::showDieEffect() {
  const engine::Callback die{this, [this] { over_(*this); }};
  if (Spine* const figure = getActorSpine()) figure->setVisible(false);
  get<Widget>(top(), "panName").setVisible(false);
  addAperture(false);
  // A chest leaves no dust, and when the dust can't be created the owner must still be told, so
  // both call back at once.
  if (kind_ == SLG_MON_TYPE::TreasureBox) return die();
  if (!dust_) {
    dust_ = Spine::create("slgmondie", {.ani = "", .x = item().getContentWidth() / 2});
    if (!dust_) return die();
    item().addChild(dust_, 30);
  }
  dust_->setVisible(true);
  dust_->playAnimationOnce("animation", false, die);
}

void WorldMonster::onReturn() {
  // Stopping the timer drops the fight without calling over_. The rest undoes what a death and a
  // direction left on the actor; updateWithConfig shows the plate again.
  fight_.stop();
  isWaitToDie_ = false;
  if (dust_) dust_->setVisible(false);
  updateDir(false);
  if (Spine* const figure = getActorSpine()) figure->setVisible(true);
  BaseActor::onReturn();
}
