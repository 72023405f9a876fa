/*
 * Directs the figures of both sides through a battle. The player's leader lives here and the
 * enemies in a BattleCircle; the player's companion is built anew for each normal attack. An
 * attack runs through onShowBegin, onAttack, showHurt and onShowEnd, and the kind of attack that
 * the replay reports decides who takes part. The own leader turns faint when a companion comes and
 * recovers when it has left.
 */
#include "plateform/battle/views/BattleFigures.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/SkillConfig.h"
#include "data/ModelCfg.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/models/TurnReplay.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleCircle.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/Buff.h"
#include "plateform/battle/views/HeadCards.h"
#include "plateform/battle/views/HurtNumbers.h"
#include "ui/common/ScreenFit.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr int kUsualModel = 2101;
constexpr float kFigureDimmed = 0.35F;
constexpr double kFigureStep = 0.33;

// How high the player's leader stands: at first below the enemies' cards.
constexpr float kBeforeAll = -230;
constexpr float kHome = -280;

BatDamType getKind() {
  // Without a replay an attack counts as a normal one.
  const TurnReplay* replay = Game->battleCom->getReplay();
  return replay ? replay->getCurAtkType() : BatDamType::Normal;
}

int getDamageKind() {
  const TurnReplay* replay = Game->battleCom->getReplay();
  const BattleAttack* attack = replay ? replay->getCurrentAtkInfo() : nullptr;
  const auto* skill = attack ? SkillConfig.find(attack->skill_id) : nullptr;
  // Falls back to 0 when there is no replay, no current attack or no row for its skill.
  return skill ? static_cast<int>(skill->damage_type) : 0;
}

}  // namespace

BattleFigures::BattleFigures(BattleView& view) : view_(view), circle_(std::make_shared<BattleCircle>(view)) {
  constexpr float kScale = 0.7F;
  constexpr int kTop = 9999;
  engine::get<Widget>(view.getRoot(), "Panel_forclip/Panel_middle/Panel_role/Panel_spine").addChild(circle_);

  const BattleTeam& team = Game->battleCom->getBattleDB().getTeam(SideEnum::ME);
  auto& front = engine::get<Widget>(view.getRoot(), "Panel_forclip/Panel_bottom_head/Panel_front");
  leader_ = std::make_shared<BattleActor>(team.getLeadPath(), Actor::Params{.ani = "idle", .scale = kScale});
  leader_->setPosition({front.getContentWidth() / 2, kBeforeAll});
  leader_->addActorShadow(kScale, ModelCfg.find(team.lead));
  home_ = {front.getContentWidth() / 2, kHome};
  front.addChild(leader_, kTop);
  // This reaches the enemies' leader through circle_, which the initializer list has already
  // built.
  for (const SideEnum::Type side : AllSidesTab) setLeaderLight(side, kFigureDimmed);
}

BattleFigures::~BattleFigures() = default;

BattleActor& BattleFigures::getLeader(SideEnum::Type side) const {
  // Gives the leader even where a boss hides him; getShowPlayer is the one that chooses the boss.
  return side == SideEnum::ME ? *leader_ : *circle_->getPlayer();
}

BattleActor* BattleFigures::getShowPlayer(SideEnum::Type side) const {
  // The leader is always there, but the boss's place may be empty, so callers have to check for
  // null.
  return view_.getSide(side).isBoss() ? circle_->getMainRole() : &getLeader(side);
}

BattleActor* BattleFigures::getMainRoleSpine(SideEnum::Type side) const {
  return side == SideEnum::ME ? companion_.get() : circle_->getMainRole();
}

void BattleFigures::setLeaderLight(SideEnum::Type side, float light) { getLeader(side).setGrayNum(light); }

// --- the opening ---

void BattleFigures::stepAside() {
  // Takes back the dimming that the constructor put on both leaders.
  for (const SideEnum::Type side : AllSidesTab) setLeaderLight(side, 1);
  circle_->stepAside();
  // From before the cards to behind them.
  const auto goBehind = [this] {
    const std::shared_ptr<BattleActor> leader = leader_;
    leader->removeSelf();
    view_.getSide(SideEnum::ME).front.addChild(leader, 0);
  };
  // The move and the wait last equally long, so he changes his parent only when he has arrived.
  // Until then he stays in Panel_front at order 9999; afterwards he is at order 0 in the front of
  // his side.
  leader_->runAction(action::moveTo(kFigureStep, home_));
  view_.wait(kFigureStep, {this, goBehind});
}

void BattleFigures::initMiddleRole() {
  circle_->showFirst();
  view_.getSide(SideEnum::ME).getCards().lightNext();
}

// --- attacks ---

void BattleFigures::changeMiddleRole(SideEnum::Type side) {
  const BattleSide& enemy = view_.getSide(SideEnum::ENEMY);
  // Only enemy companions take turns in the middle. The player's side, a boss and a finished
  // battle leave it as it is.
  if (side != SideEnum::ENEMY || enemy.isBoss() || Game->battleCom->getIsGameFinish()) return;
  // With nobody to take over, the same figure steps out and is kept for its next attack.
  if (enemy.getTeam().attendants.size() <= 1) return circle_->leaveForAWhile();
  // The cards are told only when somebody has really come.
  if (circle_->changeToNext()) enemy.getCards().onAtkFinsh();
}

double BattleFigures::sendCard(SideEnum::Type side) {
  getLeader(side).playOnce("attack");
  // The answer is the moment in the attack animation at which the card goes, turned from a frame
  // into time. A leader without a layout borrows that of kUsualModel, and if that is missing too
  // the answer is 0.
  const ModelLayout* layout = ModelCfg.find(view_.getSide(side).getTeam().lead);
  if (!layout) layout = ModelCfg.find(kUsualModel);
  return layout ? timeFromFrame(layout->EM_ack_trigger) : 0;
}

void BattleFigures::onShowBegin(const BattleAttack& attack, const TimelineAct& act) {
  // Attacks of the other kinds bring nobody forward.
  if (getKind() != BatDamType::Normal) return;
  if (attack.attend_part == SideEnum::ME) return showCompanion(attack, act);
  BattleActor* const enemy = circle_->getMainRole();
  if (!enemy) return;
  // An enemy whose skill goes to his own side makes room for it; otherwise he moves by phase_pos.
  // In both cases stepBack later returns him to the middle and to scale 1.
  if (attack.suffer_part == SideEnum::ENEMY) return makeRoom(*enemy, SideEnum::ENEMY);
  enemy->runAction(action::moveBy(act.phase_time, {0, act.phase_pos}));
}

void BattleFigures::makeRoom(BattleActor& helper, SideEnum::Type side) {
  constexpr double kSeconds = 0.6;
  const bool isMe = side == SideEnum::ME;
  // The goal is given for the screen and converted into the parent of the helper, since the two
  // sides stand in different panels.
  const Vec2 place = helper.getParent()->convertToNode(placeOnScreen({320, isMe ? 480.0F : 460.0F}));
  helper.runSeq({action::delay(isMe ? 0.3 : 0.2),
                 action::together({action::moveTo(kSeconds, place, action::easeIn(0.6F)),
                                   action::scaleTo(kSeconds, isMe ? 0.85F : 1.2F)})});
}

void BattleFigures::showCompanion(const BattleAttack& attack, const TimelineAct& act) {
  constexpr float kAbove = 35;  // the place that skills name
  // The companion before may still be on its way out. It goes now, even if the attacker is then
  // not found in the team.
  if (companion_) companion_->removeSelf();
  const BattleAttendant* who = view_.getSide(SideEnum::ME).getTeam().findAttendant(attack.atd_id);
  if (!who) return;
  const ModelLayout* layout = ModelCfg.find(who->getModel());
  // The size from the layout multiplies the common scale; a model without a layout keeps the
  // common scale.
  const float scale = BATTLE::SELF_SCALE * (layout ? layout->EM_size_m : 1);
  const auto actor =
      std::make_shared<BattleActor>(who->getSpinePath(), Actor::Params{.ani = "idle", .scale = scale});
  auto& stage = engine::get<Widget>(view_.getRoot(), "Panel_forclip/Panel_bottom_player/Panel_show");
  // Centred across the stage. A phase_pos of 100 gives a height of 135, plus half the adapt space.
  actor->setPosition({stage.getContentWidth() / 2, act.phase_pos + kAbove + getAdaptSpaceSize().height / 2});
  actor->addActorShadow(scale, layout);
  stage.addChild(actor);
  // Only a weak pointer is kept. The stage holds the figure, so the companion is gone for this
  // class once it has been removed there.
  companion_ = actor.get();
  leader_->setBehind(true);
  const Buff& buff = view_.getBuff();
  // The figure is new, so it has to be given the state its side is already in.
  actor->setNihility(buff.checkIsSideState(SideEnum::ME, BuffState::Nihility));
  actor->onAppear(act.phase_time);
  if (attack.suffer_part == SideEnum::ME) makeRoom(*actor, SideEnum::ME);
}

void BattleFigures::onAttack(const BattleAttack& attack) {
  const BatDamType kind = getKind();
  if (kind == BatDamType::Fabao) return;
  const bool isLeader = kind == BatDamType::LeadAtk;
  // For a leader's attack the boss strikes if his side has one, otherwise the leader. For the
  // other kinds it is the companion or whoever stands in the middle.
  BattleActor* const attacker =
      isLeader ? getShowPlayer(attack.attend_part) : getMainRoleSpine(attack.attend_part);
  if (attacker) attacker->playOnce("attack");
}

void BattleFigures::onShowEnd(const BattleAttack& attack, const TimelineAct& act) {
  constexpr double kUntilLeaving = 0.22;
  const BatDamType kind = getKind();
  if (kind == BatDamType::LeadAtk || kind == BatDamType::Fabao) return;
  if (attack.attend_part == SideEnum::ME) {
    // The leader stays faint as long as the companion stands before him; the next one may come sooner.
    const engine::Callback bringLeaderBack{this, [this] { leader_->setBehind(false); }};
    // If the companion is already gone, nothing would bring the leader back later, so it happens
    // at once.
    if (!companion_) return bringLeaderBack();
    companion_->leave(kUntilLeaving);
    companion_->doSthDelay(bringLeaderBack, kUntilLeaving);
  } else {
    circle_->stepBack(act.phase_time);
  }
}

void BattleFigures::showHurt(const TimelineAct& act, const BattleDamage& damage) {
  if (damage.damage_part == SideEnum::NONE) return;
  const BattleSide& side = view_.getSide(damage.damage_part);
  // A skill may aim elsewhere when a boss is hit; without such a place the usual aim holds.
  const auto& aim = side.isBoss() && act.boss_aim ? act.boss_aim : act.aim;
  std::optional<Vec2> place;
  // Healing gets no place of its own, and neither does a blow without an aim.
  if (aim && damage.damage_type != DamageType::ADD_HP) {
    const engine::Size area = side.numbersArea.getContentSize();
    // The place is held inside the numbers' area: in one 200 wide, an x of 260 becomes 200 and an
    // x of -10 becomes 0.
    place = side.numbersArea.convertToNode(placeOnScreen(*aim));
    *place = {std::clamp(place->x, 0.0F, area.width), std::clamp(place->y, 0.0F, area.height)};
  }
  side.getNumbers().hpEffect(damage, place);
  if (damage.absorb > 0) side.getNumbers().showAbsorbed(damage.absorb, getDamageKind());
  if (!damage.isDodged()) return;
  if (side.isMe()) {
    leader_->dodge(home_, {100, 0});
  } else {
    circle_->enemyDodge();
  }
}

void BattleFigures::onDie(SideEnum::Type side) {
  // The winner may still be dimmed because one of his cards was out.
  setLeaderLight(getOppositeSide(side), 1);
  if (BattleActor* beaten = getShowPlayer(side)) {
    beaten->onDie();
  } else {
    // With no figure to fall, the battle is finished from here.
    Game->battleCom->onGameFinish();
  }
  // The enemy's number is the last one from the middle, which is known even when nobody stands
  // there any more.
  const int who = side == SideEnum::ME ? view_.getSide(side).getTeam().lead : circle_->getCurrentTid();
  const auto* row = BaseAttendantConfig.find(who);
  // A sound_die of 0 means silence; 101 would play "sound/101.mp3".
  if (row && row->sound_die != 0) common_util::playSound("sound/" + std::to_string(row->sound_die) + ".mp3");
  view_.getBuff().onDie(side);
}
