/*
 * Runs the workbench for skills as a loop around one settings file. The start reads the file and
 * opens a battle, either an endless one that is built here or a test battle that is queried. After
 * each skill comes a pause, then the file is read again: if the same figures take part, the battle
 * goes on, otherwise a new one opens. `battleInfo_` and `timeline_` are replaced together, and the
 * mode itself comes from `battleInfo_`, so the file has to be read before anything is played.
 */
#include "plateform/battle/models/SkillEditorCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/MonsterConfig.h"
#include "data/ModelCfg.h"
#include "engine/Engine.h"
#include "engine/core/Literal.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleCircle.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/Skill.h"

using engine::Value;

namespace {

constexpr int kOwnSkill = -1;  // no table knows the file's skill

Value makeTeam(const Value& leader) {
  return Value::record({{"lead", leader.toNumber()}, {"hp", 1}, {"max_hp", 1}});
}

// Takes the first boss of the table, so that `BattleTeam::isBoss` says yes to this team. The
// leader's model is still the one that the file names.
Value makeBoss(const Value& leader) {
  const auto& monsters = MonsterConfig.getRows();
  const auto boss = std::ranges::find(monsters, 1, &MonsterConfigRow::is_boss);
  Value team = makeTeam(leader);
  team.set("type", BatAttendType::NPC);
  if (boss != monsters.end()) team.set("attend_id", boss->id);
  return team;
}

/// A battle in which one figure attacks round after round, and nobody is beaten.
Value makeEndlessBattle(const Value& info) {
  constexpr std::size_t kRounds = 1000;
  // Anything but "e" lets the player's side attack.
  const bool isMe = info["ES_acker"].toText() != "e";
  // The model's number serves as the companion's id, which `BattleAttendant::getModel` returns as
  // it is when no companion has that id.
  const auto makeFigure = [](const Value& model) {
    return Value::record({{"atd_tid", model.toNumber()}, {"skill_id", Value::list({kOwnSkill})}});
  };
  Value::List enemies;
  for (const char* role : {"ES_emy_role_1", "ES_emy_role_2", "ES_emy_role_3"}) {
    // Places that the file leaves open are passed over, so there may be fewer than three enemies.
    if (info[role].toNumber().isNumber()) enemies.push_back(makeFigure(info[role]));
  }
  // `atd_id` has to be the number that `makeFigure` gave the attacker, or the figure wouldn't be
  // found on its side. There is no list of damage, which is why nobody loses HP.
  const Value attack = Value::record({{"attend_part", isMe ? SideEnum::ME : SideEnum::ENEMY},
                                      {"atd_id", info[isMe ? "ES_my_role" : "ES_emy_role_1"].toNumber()},
                                      {"skill_id", kOwnSkill}});
  const bool isBoss = info["ES_is_boss"].toNumber().toInt() == 1;
  const Value& leader = info["ES_emy_lead"];
  // The keys are those that `readBattleReport` reads, so this battle takes the same way as one
  // from the server. All rounds hold the same single attack.
  return Value::record(
      {{"a_bat_info", makeTeam(info["ES_my_lead"])},
       {"b_bat_info", isBoss ? makeBoss(leader) : makeTeam(leader)},
       {"a_atd_info", Value::list({makeFigure(info["ES_my_role"])})},
       {"b_atd_info", enemies},
       {"round_info", Value::List(kRounds, Value::record({{"dam_settle", Value::list({attack})}}))}});
}

}  // namespace

SkillEditorCom::SkillDebugMode SkillEditorCom::getDebugMode() const {
  return static_cast<SkillDebugMode>(battleInfo_["ES_DEBUG_MODE"].toNumber().toInt<int>());
}

/// A file that is broken, as it may be while somebody edits it, changes nothing.
void SkillEditorCom::refreshSkillEditorData() {
  constexpr const char* kFile = "battle/skillCfg/file_for_show.elua";
  const auto text = engine::files().read(kFile);
  const auto settings = text ? engine::readLiteral(*text) : std::nullopt;
  // Returns before either member is touched, so the last good settings stay in use.
  if (!settings) return engine::printError("%s is missing or broken", kFile);
  battleInfo_ = (*settings)["battle_info"];
  timeline_ = readSkillTimeline(*settings);
  // Comes after `battleInfo_` is set, because the mode is read from there.
  if (isDebugSkForever()) ModelCfg.load();
}

void SkillEditorCom::skillEditorOnStart() {
  refreshSkillEditorData();
  play();
}

void SkillEditorCom::play() const {
  if (isDebugSkForever()) return Game->battleCom->showBattle(makeEndlessBattle(battleInfo_));
  Game->battleCom->queryTestBattle(battleInfo_["ES_list_my_role"].items(),
                                   battleInfo_["ES_list_emy_role"].items());
}

void SkillEditorCom::showGround() const {
  const std::string ground = battleInfo_["ES_scene_id"].print();
  BattleView* const view = Game->battleCom->getBattleView();
  if (view && !ground.empty()) view->getBG().loadTexture("battle/bg/" + ground + ".png");
}

void SkillEditorCom::onSkillFinish(const engine::Callback& next) {
  constexpr double kPause = 1;
  BattleView* const view = Game->battleCom->getBattleView();
  // `next` is captured by value, as the reference may be gone when the pause is over. With no view
  // open, the chain of rounds ends here.
  if (view) view->wait(kPause, {this, [this, next] { skillLogic(next); }});
}

void SkillEditorCom::skillLogic(const engine::Callback& next) {
  BattleView* const view = Game->battleCom->getBattleView();
  if (view) view->getSkill().stopAllSkillAct();  // it plays from what is read anew now
  // The old settings have to be copied before the refresh overwrites them.
  Value before = battleInfo_;
  refreshSkillEditorData();
  // The ground is made equal first, so that it doesn't count as a change. If only the ground goes
  // from 3 to 5, the battle continues and `showGround` swaps the picture; another `ES_my_role`
  // opens a new battle, and `next` isn't called.
  before.set("ES_scene_id", battleInfo_["ES_scene_id"]);
  if (!(before == battleInfo_)) return play();
  showGround();
  next();
}

void SkillEditorCom::onDamage(const TimelineAct& act, SideEnum::Type attacker) const {
  BattleView* const view = Game->battleCom->getBattleView();
  // Only the player's side gets a reaction to its hits; when the enemy attacks, this does nothing.
  if (view && attacker == SideEnum::ME) view->getFigures().getEnemyCircle().enemyHurt(act.hurt);
}
