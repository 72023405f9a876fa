/*
 * Puts the enemy's figures on the field and passes on what happens to them. The leader is built
 * once, while showFirst and changeToNext build a new figure for the middle through addRole.
 * Whether there is a boss is settled at construction and decides who takes blows and dodges;
 * lasting states go to every figure that is there.
 */
#include "plateform/battle/views/BattleCircle.h"

#include "GameClass.h"
#include "data/ModelCfg.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/Buff.h"

namespace action = engine::action;
using engine::Vec2;

namespace {

constexpr Vec2 kMiddle{320, 0};
constexpr Vec2 kLeaderBefore{320, 20};
constexpr Vec2 kLeaderHome{320, 225};
constexpr float kLeaderScale = 0.6F;  // of the skeleton
constexpr float kFarScale = 0.56F;    // of the leader, once he stands behind
constexpr double kCircleStays = 0.16;

}  // namespace

BattleCircle::BattleCircle(BattleView& view)
    : view_(view), isBoss_(Game->battleCom->getBattleDB().checkEnemyIsBoss()) {
  const BattleTeam& team = Game->battleCom->getBattleDB().getTeam(SideEnum::ENEMY);
  // The leader is built even when a boss hides him, so callForAll and the owner of the circle can
  // use him without a null check.
  player_ =
      std::make_shared<BattleActor>(team.getLeadPath(), Actor::Params{.ani = "idle", .scale = kLeaderScale});
  player_->setPosition(kLeaderBefore);
  player_->addActorShadow(kLeaderScale, ModelCfg.find(team.lead));
  player_->setVisible(!isBoss_);
  addChild(player_);
}

void BattleCircle::stepAside() {
  constexpr double kSeconds = 0.33;
  player_->runSeq(
      {action::together({action::moveTo(kSeconds, kLeaderHome), action::scaleTo(kSeconds, kFarScale)})});
}

// --- who stands in the middle ---

void BattleCircle::addRole(const BattleAttendant& enemy) {
  main_ = std::make_shared<BattleActor>(enemy.getSpinePath(),
                                        Actor::Params{.ani = "idle", .scale = BATTLE::ENEMY_SCALE});
  main_->addActorShadow(BATTLE::ENEMY_SCALE, ModelCfg.find(enemy.getModel()));
  main_->setPosition(kMiddle);
  addChild(main_, 1);
  const Buff& buff = view_.getBuff();
  // A newcomer takes over the states that his side already has, because enemyNihility and
  // enemyFreeze reach only the figures present when they are called.
  main_->setNihility(buff.checkIsSideState(SideEnum::ENEMY, BuffState::Nihility));
  main_->setFreeze(buff.checkIsSideState(SideEnum::ENEMY, BuffState::Freeze));
  main_->setVisible(false);
  if (isBoss_) main_->onAppear();
  // The number outlives the figure: changeToNext drops main_ but leaves this, so it still tells
  // who stood there last.
  companion_ = enemy.atd_tid;
}

void BattleCircle::showFirst() {
  BattleDB& battle = Game->battleCom->getBattleDB();
  const BattleAttendant* first = battle.getNextEnemy();
  const auto& companions = battle.getTeam(SideEnum::ENEMY).attendants;
  // When no enemy is due, the first companion of the team stands in; an empty team leaves the
  // middle empty.
  if (!first && !companions.empty()) first = &companions.front();
  if (first) addRole(*first);
}

const BattleAttendant* BattleCircle::changeToNext() {
  // The old figure is told to leave before the pointer is dropped, since nothing here can reach it
  // afterwards.
  if (main_) main_->leave(kCircleStays);
  main_.reset();
  const BattleAttendant* const next = Game->battleCom->getBattleDB().getNextEnemy();
  if (next) addRole(*next);
  return next;
}

void BattleCircle::stepBack(double seconds) {
  if (main_)
    main_->runAction(action::together({action::moveTo(seconds, kMiddle), action::scaleTo(seconds, 1)}));
}

void BattleCircle::leaveForAWhile() {
  // Unlike in changeToNext, main_ is kept, so the same figure can be used for the next attack.
  if (main_) main_->leave(kCircleStays, true);
}

// --- what happens to them ---

void BattleCircle::callForAll(const std::function<void(BattleActor&)>& function) const {
  function(*player_);
  if (main_) function(*main_);
}

void BattleCircle::enemyHurt(const HurtLook& look) {
  if (BattleActor* target = getTarget()) target->onHurt(look);
}

void BattleCircle::enemyDodge() {
  constexpr Vec2 kAside{50, 70};
  constexpr float kSmaller = 0.9F;
  const Vec2 home = isBoss_ ? kMiddle : kLeaderHome;
  // The dodge ends at the scale the target rests at. A boss shrinks to 0.9 and returns to 1; the
  // leader shrinks to 0.9 * 0.56 = 0.504 and returns to 0.56.
  const float scale = isBoss_ ? 1 : kFarScale;
  if (BattleActor* target = getTarget()) target->dodge(home, kAside, kSmaller * scale, scale);
}

void BattleCircle::enemyNihility(bool on, double seconds) {
  callForAll([=](BattleActor& actor) { actor.setNihility(on, seconds); });
}

void BattleCircle::enemyFreeze(bool on) {
  callForAll([on](BattleActor& actor) { actor.setFreeze(on); });
}
