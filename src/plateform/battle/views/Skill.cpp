/*
 * Turns the timeline of an attack's skill into a sequence of delays and calls on a node of its
 * own. Each call goes to `doAct`, which shakes the camera, starts effects and sound, and then
 * passes the act to the handler for its kind. Handlers drive the figures, cards, banners, camera
 * and replay. The skill is over when a "next_skill" act calls `end`, or half a second after the
 * last act through `endUnfinished`. `finished_` is set as long as the end hasn't been reported,
 * which keeps it from being reported twice.
 */
#include "plateform/battle/views/Skill.h"

#include <algorithm>
#include <map>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/widgets/Lookup.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/models/SkillEditorCom.h"
#include "plateform/battle/models/TurnReplay.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleCamera.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/HeadCards.h"
#include "plateform/battle/views/SkillBanners.h"
#include "ui/common/ScreenFit.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::Vec2;

namespace {

constexpr int kEffectsOrder = 999;

// Needs a replay to exist. `doAct` and `endUnfinished` check this before anything they call comes
// here.
TurnReplay& replay() { return *Game->battleCom->getReplay(); }

/// On taller screens what lies at the own leader's feet lies lower, as he does.
Vec2 fitPlace(Vec2 place, const BattleAttack& attack) {
  constexpr float kLeader = 200;
  const BatDamType kind = replay().getCurAtkType();
  const bool isFollowUp = kind == BatDamType::LeadAtk || kind == BatDamType::Fabao;
  // Only places below 200 move, by half of the extra height: with 120 extra, 150 becomes 90, while
  // 200 stays.
  if (place.y < kLeader && (attack.attend_part == SideEnum::ENEMY || isFollowUp))
    place.y -= getAdaptSpaceSize().height / 2;
  return place;
}

/// The attacker's voice: not in chained attacks, and a boss speaks half of the time.
void playVoice(const BattleAttack& attack) {
  const BattleDB& battle = Game->battleCom->getBattleDB();
  const BattleTeam& team = battle.getTeam(attack.attend_part);
  const auto flipCoin = [] { return engine::randomSource().real(0, 1) < 0.5; };
  const BatDamType kind = replay().getCurAtkType();
  const bool isBoss = battle.checkEnemyIsBoss() && attack.attend_part == SideEnum::ENEMY;
  // The coin is tossed only for a boss, as the conditions before it decide the other cases.
  if (kind == BatDamType::Double || (isBoss && flipCoin())) return;
  int speaker = attack.atd_id;
  // In the leader's attack `atd_id` isn't used. The team's leader speaks, or for a boss its first
  // companion, if it has one.
  if (kind == BatDamType::LeadAtk)
    speaker = isBoss && !team.attendants.empty() ? team.attendants[0].atd_tid : team.lead;
  const auto* row = BaseAttendantConfig.find(speaker);
  if (!row) return;
  const std::string shout = row->sound_battle == 0 ? "" : std::to_string(row->sound_battle);
  // Another toss picks one of two clips. A `sound_battle` of 0 gives an empty name, so the
  // attacker then stays silent in that half of the cases.
  const std::string& clip = flipCoin() ? row->sound_normal : shout;
  if (!clip.empty()) common_util::playSound("sound/" + clip + ".mp3");
}

}  // namespace

Skill::Skill(BattleView& view)
    : view_(view),
      scene_(engine::get<engine::Widget>(view.getRoot(), "Panel_forclip/Panel_scene")),
      acts_(std::make_shared<engine::Node>()) {
  // A node of its own, so that stopping the acts touches no other actions in the view.
  view.getRoot().addChild(acts_);
}

void Skill::doSkill(const BattleAttack& attack, const engine::Callback& finished) {
  constexpr double kPatience = 0.5;
  // The old acts must go first, or they would run on among the new ones. The `finished` of a skill
  // that is replaced this way is not called.
  stopAllSkillAct();
  finished_ = finished;
  hasShownEnd_ = false;
  std::vector<const TimelineAct*> acts;
  if (const SkillTimeline* timeline = Game->battleCom->getSkillData(attack.skill_id)) {
    const SideEnum::Type target =
        attack.suffer_part == SideEnum::NONE ? getOppositeSide(attack.attend_part) : attack.suffer_part;
    const bool isAtEnemy = target == SideEnum::ENEMY;
    for (const TimelineAct& act : isAtEnemy ? timeline->self_timelines : timeline->enemy_timelines)
      acts.push_back(&act);
  }
  // The delays below are differences between neighbours, so the acts must be in order of time.
  // Acts at the same time keep their order from the timeline.
  std::ranges::stable_sort(acts, {}, &TimelineAct::time);

  std::vector<engine::ActionPtr> steps;
  double now = 0;
  for (const TimelineAct* act : acts) {
    // Times of 0, 0.4, 0.4 and 1 give delays of 0, 0.4, 0 and 0.6.
    steps.push_back(action::delay(act->time - now));
    // The steps hold a reference to the attack and pointers into the timeline, so both must live
    // until the acts have run or are stopped.
    steps.push_back(action::call({this, [this, &attack, act] { doAct(attack, *act); }}));
    now = act->time;
  }
  // A skill without a timeline has just these two steps: it waits half a second, then its damage
  // is applied.
  steps.push_back(action::delay(kPatience));
  steps.push_back(action::call({this, [this] { endUnfinished(); }}));
  acts_->runSeq(std::move(steps));
}

void Skill::stopAllSkillAct() { acts_->stopAllActions(); }

void Skill::doAct(const BattleAttack& attack, const TimelineAct& act) {
  if (Game->battleCom->getIsGameFinish() || !Game->battleCom->getReplay()) return;
  if (act.shake_screen) view_.getCamera().bigShake(*act.shake_screen);
  // Seen from the attacker: `own` is the enemy's side when the enemy attacks.
  const BattleSide& own = view_.getSide(attack.attend_part);
  const BattleSide& other = view_.getSide(getOppositeSide(attack.attend_part));
  runEffects(act.role_effct, own.front, attack, act.act);
  runEffects(act.role_effct_back, own.back, attack, act.act);
  runEffects(act.enemy_effct, other.front, attack, act.act);
  runEffects(act.enemy_effct_back, other.back, attack, act.act);
  runEffects(act.scene_effect, scene_, attack, act.act);
  // The name "0" isn't a file but asks for the attacker's voice.
  if (act.sound == "0") {
    playVoice(attack);
  } else if (act.sound) {
    common_util::playSound("sound/" + *act.sound + ".mp3");
  }
  // This comes last because "next_skill" calls `finished_`, which may already start another skill.
  if (const ActHandler handler = getHandler(act.act)) (this->*handler)(attack, act);
}

void Skill::end() {
  if (!finished_) return;
  // A skill whose attacker never leaves hasn't handed over to the chained attack yet.
  if (!hasShownEnd_ && replay().playChained()) return;
  // Emptied before the call: the callback may call `doSkill`, and clearing it afterwards would
  // wipe out the new skill's callback.
  std::exchange(finished_, {})();
}

void Skill::endUnfinished() {
  // After a "next_skill" that reported the end, `finished_` is empty and nothing is applied a
  // second time.
  if (!finished_ || Game->battleCom->getIsGameFinish() || !Game->battleCom->getReplay()) return;
  replay().setFuryValue();
  replay().applyAllDamage();
  end();
}

// --- kinds of acts ---

Skill::ActHandler Skill::getHandler(const std::string& kind) {
  static const std::map<std::string, ActHandler> handlers{
      {"showBegin", &Skill::handleShowBegin},
      {"showEnd", &Skill::handleShowEnd},
      {"pullBegin", &Skill::handlePullBegin},
      {"pullEnd", &Skill::handlePullEnd},
      {"atk", &Skill::handleAtk},
      {"hurt", &Skill::handleHurt},
      {"controller", &Skill::handleControler},
      {"next_skill", &Skill::handleNextSkill},
  };
  const auto found = handlers.find(kind);
  // A kind without a handler is allowed: "onlyForShow_atk", for one, has just its effects, sound
  // and shaking.
  return found == handlers.end() ? nullptr : found->second;
}

void Skill::handleShowBegin(const BattleAttack& attack, const TimelineAct& act) {
  const BatDamType kind = replay().getCurAtkType();
  if (kind == BatDamType::Fabao) return view_.getBanners().onShowFabaoSkillName(attack);
  // Chained attacks and the leader's own bring no new attacker to the field, so nothing is shown
  // for them.
  if (kind != BatDamType::Normal) return;
  const BattleSide& side = view_.getSide(attack.attend_part);
  view_.getFigures().onShowBegin(attack, act);
  // A boss has its skills as cards, other sides their companions, so the id must be of the
  // matching sort.
  side.getCards().onAtk(side.isBoss() ? attack.skill_id : attack.atd_id);
  // Copies the three values instead of holding the attack, as for the player it runs only after
  // `phase_time`.
  const auto showName = [this, side = attack.attend_part, who = attack.atd_id, skill = attack.skill_id] {
    view_.getBanners().onShowSkillName(side, who, skill);
  };
  if (!side.isMe()) return showName();
  view_.wait(act.phase_time, {this, showName});
}

void Skill::handleShowEnd(const BattleAttack& attack, const TimelineAct& act) {
  const BatDamType kind = replay().getCurAtkType();
  // Set before any of the returns, since `end` relies on it for every kind of attack.
  hasShownEnd_ = true;
  if (kind == BatDamType::LeadAtk) return;
  if (kind == BatDamType::Fabao) return view_.getBanners().onHideFabaoSkillName(attack.attend_part);
  // When a chained attack follows, the attacker, its card and the skill's name stay as they are.
  if (replay().playChained()) return;
  const BattleSide& side = view_.getSide(attack.attend_part);
  view_.getFigures().onShowEnd(attack, act);
  if (side.isMe() || side.isBoss()) side.getCards().onAtkFinsh();
  view_.getBanners().onHideSkillName(attack.attend_part);
}

void Skill::handlePullBegin(const BattleAttack& /*attack*/, const TimelineAct& act) {
  // Without a size the camera goes to 1.3, and `handlePullEnd` brings it back to 1.
  view_.getCamera().zoomIn(act.phase_time, act.pull_size.value_or(1.3F));
}
void Skill::handlePullEnd(const BattleAttack& /*attack*/, const TimelineAct& act) {
  view_.getCamera().zoomOut(act.phase_time, act.pull_size.value_or(1));
}

void Skill::handleAtk(const BattleAttack& attack, const TimelineAct& /*act*/) {
  replay().setFuryValue();
  // The fury is set for every kind of attack, but a talisman's moves no figure.
  if (replay().getCurAtkType() != BatDamType::Fabao) view_.getFigures().onAttack(attack);
}

/// Never slows the battle down.
void Skill::handleControler(const BattleAttack& /*attack*/, const TimelineAct& act) {
  // At a speed of 1.5 an act that asks for 2 sets 2, while one that asks for 1.2 changes nothing.
  if (act.controller && BattleRules::getCurrentSpeed() < *act.controller)
    engine::director().setTimeScale(*act.controller);
}

void Skill::handleHurt(const BattleAttack& attack, const TimelineAct& act) {
  const SkillEditorCom* editor = Game->battleCom->getSkillEditor();
  // In this mode the editor takes the damage and the replay doesn't get it.
  if (editor && editor->isDebugSkForever()) return editor->onDamage(act, attack.attend_part);
  replay().onDamage(act);
}
void Skill::handleNextSkill(const BattleAttack& /*attack*/, const TimelineAct& /*act*/) { end(); }

// --- effects ---

void Skill::runEffects(const std::vector<SkillEffect>& effects, engine::Node& layer,
                       const BattleAttack& attack, const std::string& kind) {
  const bool isAimed = kind == "hurt" || kind == "atk" || kind == "onlyForShow_atk";
  const bool isAtBoss = isAimed && Game->battleCom->getBattleDB().checkEnemyIsBoss();
  for (const SkillEffect& effect : effects) {
    if (effect.isParticle) {
      runParticleEffect(effect, layer);
      continue;
    }
    // Against a boss, aimed acts use `boss_pos` alone. If it is missing, the effect isn't moved at
    // all, and `pos` doesn't step in. Particles, handled above, know only `pos` and aren't fitted
    // to the screen.
    std::optional<Vec2> place = isAtBoss ? effect.boss_pos : effect.pos;
    if (place) place = fitPlace(*place, attack);
    runEffect(effect, layer, place);
  }
}

void Skill::runEffect(const SkillEffect& effect, engine::Node& layer, std::optional<Vec2> place) {
  const auto actor = BattleActor::playEffect(layer, effect.path, {}, effect.ani, kEffectsOrder);
  // This and the settings below are optional: one that is absent, or a brightness of 0, leaves the
  // actor as `playEffect` made it.
  if (place) actor->setPosFromEditor(*place);
  if (actor->getSkeleton()) actor->getSkeleton()->setTimeScale(effect.speed);
  if (effect.transp) actor->doActOpacity(effect.transp->seconds, static_cast<int>(effect.transp->value));
  if (effect.size) actor->runAction(action::scaleTo(effect.size->seconds, effect.size->value));
  actor->setFlip(effect.flip);
  if (effect.rotat) actor->runAction(action::rotateTo(effect.rotat->seconds, effect.rotat->value));
  if (effect.bright != 0) actor->look().setBright(effect.bright);
  if (effect.color) actor->look().changeSpineColor(*effect.color);
}

void Skill::runParticleEffect(const SkillEffect& effect, engine::Node& layer) {
  const auto particles = std::make_shared<Actor>(effect.path, Actor::Params{.animType = ActorType::particle});
  layer.addChild(particles, kEffectsOrder);
  // `pos` isn't in the layer's own coordinates, so it has to be converted for the layer that holds
  // the particles.
  if (effect.pos) particles->setPosition(layer.convertToNode(*effect.pos));
}
