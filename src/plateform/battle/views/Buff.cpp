/*
 * Plays the buff steps of a turn on the side each one names. A step first changes HP and shows the
 * number, then adds, removes or announces the buff through that side's icons, effects and shouts.
 * Each side remembers which buffs it shows and which states hold, so that removals match additions
 * and `checkIsSideState` can answer.
 */
#include "plateform/battle/views/Buff.h"

#include "GameClass.h"
#include "config/BuffConfig.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleBars.h"
#include "plateform/battle/views/BattleCircle.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/BuffEffects.h"
#include "plateform/battle/views/BuffIcons.h"
#include "plateform/battle/views/BuffShouts.h"
#include "plateform/battle/views/HurtNumbers.h"

Buff::Side::Side(BattleSide& side)
    : widgets(side),
      icons(std::make_unique<BuffIcons>(side)),
      effects(std::make_unique<BuffEffects>(side)),
      shouts(std::make_unique<BuffShouts>(side)) {}
// Defined where the icons, effects and shouts are complete types, which `unique_ptr` needs to
// delete them.
Buff::Side::~Side() = default;

Buff::Buff(BattleView& view)
    : view_(view),
      sides_{std::make_unique<Side>(view.getSide(SideEnum::ME)),
             std::make_unique<Side>(view.getSide(SideEnum::ENEMY))} {}
Buff::~Buff() = default;

void Buff::play(const std::vector<BuffStep>& steps) {
  for (const BuffStep& step : steps) {
    if (step.buff_part == SideEnum::NONE) continue;
    Side& side = getSide(step.buff_part);
    handleBuffDamage(side, step);
    handleBuffOP(side, step);
  }
}

void Buff::handleBuffDamage(const Side& side, const BuffStep& step) {
  const bool isHurt = step.damage_type == BuffHpKind::HurtHP;
  // A harmful buff that is removed with damage 0 shows no number; removed with damage 50, it still
  // shows that last hit.
  const bool isEnd = isHurt && step.op == BuffOp::Remove && step.damage == 0;
  if ((!isHurt && step.damage_type != BuffHpKind::AddHP) || isEnd) return;
  const BattleDamage damage{.damage_part = step.buff_part,
                            .damage_type = isHurt ? DamageType::HURT_HP : DamageType::ADD_HP,
                            .damage = step.damage};
  // The database takes the damage before the number appears.
  Game->battleCom->getBattleDB().onDamage(damage);
  HurtNumbers& numbers = side.widgets.getNumbers();
  numbers.hpEffect(damage, numbers.getRandomPosInRect());
  const auto* row = BuffConfig.find(step.buff_tid);
  if (step.absorb > 0 && row) numbers.showAbsorbed(step.absorb, static_cast<int>(row->damage_type));
}

void Buff::handleBuffOP(Side& side, const BuffStep& step) {
  // Stands before the row check, so a new first-attack value counts even for a buff without a
  // config row.
  if (step.new_uphand) side.widgets.getBars().setAtkSpeed(*step.new_uphand);
  const auto* row = BuffConfig.find(step.buff_tid);
  if (!row) return;
  if (step.op == BuffOp::Remove) handleRemoveBuff(side, step.buff_tid);
  // Replace refreshes the visual and the icon like Add, but isn't announced.
  if (step.op == BuffOp::Add || step.op == BuffOp::Replace) handleAddStateBuff(side, step);
  if (step.op == BuffOp::Add) side.shouts->slideIn(row->announce);
  if (step.op == BuffOp::EffcShow) side.shouts->popUp(row->announce);
}

void Buff::handleAddStateBuff(Side& side, const BuffStep& step) {
  showOnFigures(side, BuffConfig.spine_anim(step.buff_tid), true);
  side.buffs.insert(step.buff_tid);
  side.icons->show(step.buff_tid, step.last_round);
}

void Buff::handleRemoveBuff(Side& side, int buff) {
  // A buff that was not added here, or is already gone, leaves effects, states and icons
  // untouched.
  if (side.buffs.erase(buff) == 0) return;
  showOnFigures(side, BuffConfig.spine_anim(buff), false);
  side.icons->remove(buff);
}

void Buff::showOnFigures(Side& side, const std::string& visual, bool on) {
  // "b2003" is shown by the state alone and gets no effect, whereas "b2002" gets both its effect
  // and the Freeze state.
  if (visual == "b2003") return setState(side, BuffState::Nihility, on);
  if (on) {
    side.effects->add(visual);
  } else {
    side.effects->remove(visual);
  }
  if (visual == "b2002") setState(side, BuffState::Freeze, on);
}

void Buff::setState(Side& side, BuffState state, bool on) {
  constexpr double kVanish = 1;
  // The state is recorded before any figure is touched, so it holds even when the player's leader
  // is absent and nothing can be shown.
  if (on) {
    side.states.insert(state);
  } else {
    side.states.erase(state);
  }
  BattleFigures& figures = view_.getFigures();
  if (!side.widgets.isMe()) {
    if (state == BuffState::Freeze) return figures.getEnemyCircle().enemyFreeze(on);
    return figures.getEnemyCircle().enemyNihility(on, kVanish);
  }
  BattleActor* leader = figures.getShowPlayer(SideEnum::ME);
  if (!leader) return;
  if (state == BuffState::Freeze) return leader->setFreeze(on);
  leader->setNihility(on, kVanish);
}

bool Buff::checkIsSideState(SideEnum::Type side, BuffState state) const {
  return getSide(side).states.contains(state);
}

// Fades the effects only; the recorded buffs and states stay.
void Buff::onDie(SideEnum::Type side) { getSide(side).effects->fadeOut(); }
