/*
 * Holds what distinguishes the kinds of battle for the deploy screen: which lineup is edited, who
 * the enemy is, which buttons are shown and how the fight is requested. battleKind() looks a kind
 * up in a table that kinds() builds on first use. The entries are functions that receive the
 * parameters or the finished order and pass them on to the module in charge. Nothing is kept here
 * between calls; enemy data is read from the modules at the moment it is asked for.
 */
#include "ui/deploy/BattleKind.h"

#include <map>

#include "GameClass.h"
#include "config/DailyDungeonConfig.h"
#include "ui/boss/BossDB.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/common/UIManager.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/lingshan/LingShanCom.h"
#include "ui/monsterDup/MonsterDupCom.h"
#include "ui/monsterIIDup/MonsterIIDupCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/travel/TravelCom.h"

namespace {

// Gives the constructors of the different rule classes one common signature, so that the table can
// store them as functions. Inside, `Rules` is the template's class, while the return type is the
// pointer from BattleKind.
template <class Rules>
BattleKind::Rules follow(const DeployParams& params) {
  return std::make_unique<Rules>(params);
}

/// Each daily dungeon has a lineup for its first difficulty, and another one for the rest.
int dailyLineup(const DeployParams& params) { return params.dup_id * 100 + (params.hard_idx == 1 ? 1 : 0); }

EnemyLineup dailyEnemy(const DeployParams& params) {
  const auto& stages = DailyDungeonConfig.dup_id_list(params.dup_id);
  // Difficulties count from 1 and stages from 0. A `hard_idx` of 0 becomes -1 and, as an unsigned
  // number, a huge one, so the single comparison below catches both ends and yields an empty
  // lineup.
  const auto index = static_cast<std::size_t>(params.hard_idx - 1);
  return index < stages.size() ? enemyOfStage(static_cast<int>(stages[index])) : EnemyLineup{};
}

// Goes by the boss that bossDB holds at the moment and ignores the parameters.
EnemyLineup bossEnemy(const DeployParams&) {
  const BossMonster boss = Game->bossDB->getCurMonsterBaseData();
  EnemyLineup enemy = enemyOfStage(boss.sceneId, boss.monster_id);
  enemy.halo.reset();
  return enemy;
}

// False both without a match and when the match is a monster. BOW_ATK uses it to choose its
// buttons and as `isEnemyKnown`; its enemy function needs a match to be there.
bool isPlayerMatched() {
  const std::optional<MatchData>& match = Game->bowDB->getMatchData();
  return match && !match->is_monster;
}

/// Computers stand in where there are too few players.
EnemyLineup arenaEnemy(const DeployParams& params) {
  // A player id of 0 stands for a computer, whose lineup comes from the stage and monster in the
  // parameters. A real player's lineup is read from bowDB, and askForArenaEnemy() is the request
  // that belongs to it.
  if (params.player_id == 0) return enemyOfStage(params.dup_id, params.monster_id, true);
  return enemyPlayer(Game->bowDB->getBowSsOtherData());
}

// Hands `done` on to the request, so the caller learns when to go on.
void askForArenaEnemy(std::int64_t player, const engine::Callback& done) {
  Game->bowCom->reqToGetBowSsOtherData(player, done);
}

using Params = const DeployParams&;
using Order = const BattleOrder&;
using Done = const engine::Callback&;

// Built on the first call and kept, so references into it stay valid. Fields that an entry leaves
// out have the defaults of BattleKind, and those it names must stand in the order of their
// declaration, as C++20 demands. Of two entries with the same key the map would silently keep the
// first. `lineupOf` is for a lineup that depends on the parameters: daily dungeon 12 uses 1201 at
// difficulty 1 and 1200 at the others.
const std::map<int, BattleKind>& kinds() {
  static const std::map<int, BattleKind> table{
      {E_BATTLE_TYPE::NORMAL_DUP,
       {
           .hasSoldiers = true,
           .hasAssists = true,
           .challenge = [](Order it) { Game->dungeonCom->reqChallenge(it.params.dup_id, it.assists); },
       }},
      {E_BATTLE_TYPE::HARD_DUP,
       {
           .hasSoldiers = true,
           .hasAssists = true,
           .challenge =
               [](Order it) {
                 // Unlike NORMAL_DUP, this request also says whether the battle is skipped.
                 Game->dungeonCom->c2sChallengeHardDup(it.params.dup_id, it.isSkipped, it.assists);
               },
       }},
      {E_BATTLE_TYPE::DEVIL_TOWN,
       {
           .lineup = E_DEPLOY_TYPE::DEVIL_TOWN,
           .challenge =
               [](Order it) { Game->dvTownCom->c2sChallenge(it.params.dup_id, it.isSkipped, it.assists); },
           .remembersSkip = true,
       }},
      {E_BATTLE_TYPE::BOSS,  // whose scene hears that the lineup is stored, and attacks
       {
           .lineup = E_DEPLOY_TYPE::BOSS,
           .hasSoldiers = true,
           .enemy = bossEnemy,
       }},
      {E_BATTLE_TYPE::BOW,
       {
           .lineup = E_DEPLOY_TYPE::BOW,
           .rules = follow<LadderRules>,
           .title = "deploy_title_bow",
           .buttons = "panBowDefense",
           .enemy = {},
       }},
      {E_BATTLE_TYPE::BOW_ATK,
       {
           .lineup = E_DEPLOY_TYPE::BOW_ATK,
           .rules = follow<LadderRules>,
           .buttonsOf = [](Params) { return isPlayerMatched() ? "panBowAtk" : "panNormal"; },
           .enemy = [](Params) { return enemyPlayer(Game->bowDB->getMatchData()->lineup); },
           .isEnemyKnown = isPlayerMatched,
           .challenge = [](Order) { Game->bowCom->reqToBowBattle(); },
       }},
      {E_BATTLE_TYPE::TRAVEL,
       {
           .hasSoldiers = true,
           .enemy = [](Params params) { return enemyOfStage(params.dup_id, params.monster_id); },
           .challenge = [](Order) { Game->travelCom->reqToFight(); },
       }},
      {E_BATTLE_TYPE::DAILY_DUP,
       {
           .lineupOf = dailyLineup,
           .rules = follow<DailyRules>,
           .hasSoldiers = true,
           .hasAssists = true,
           .buttons = "panDaliyDupBtn",
           .enemy = dailyEnemy,
           .challenge =
               [](Order it) {
                 // The difficulty goes along with the dungeon's id, because `dup_id` alone doesn't
                 // name a stage here.
                 Game->ddCom->c2sChallenge(it.params.dup_id, it.params.hard_idx, false, it.assists);
               },
       }},
      {E_BATTLE_TYPE::BOW_SS_DEF,
       {
           .lineup = E_DEPLOY_TYPE::BOW_SS_DEF,
           .buttons = "panBowDefense",
           .onClose = [](Params) { Game->notify("bow_ss_def_deploy_close"); },
           .enemy = {},
       }},
      {E_BATTLE_TYPE::BOW_SS_ATK,
       {
           .lineup = E_DEPLOY_TYPE::BOW_SS_ATK,
           .buttonsOf =
               [](Params params) {
                 // The rank of the opponent decides whether the buttons with the wipe are shown.
                 return Game->bowDB->isBowssWipeOpen(params.rank) ? "panBowssAtk" : "panNormal";
               },
           .enemy = arenaEnemy,
           .askForEnemy = askForArenaEnemy,
           .challenge =
               [](Order it) { Game->bowCom->reqToGoBowSsBattle(it.params.rank, it.params.player_id); },
       }},
      {E_BATTLE_TYPE::BOW_SS_SIMULATE,
       {
           .lineup = E_DEPLOY_TYPE::BOW_SS_ATK,
           .enemy = arenaEnemy,
           .askForEnemy = askForArenaEnemy,
           .fightAtOnce =
               [](Order it, Done done) {
                 // Sends companions and talismans along with the request, where BOW_SS_ATK sends
                 // just rank and player. The simulation starts from the same lineup,
                 // E_DEPLOY_TYPE::BOW_SS_ATK, and `done` goes on to the request.
                 Game->bowCom->reqToSimulateBowSsBattle(it.params.player_id, it.companions, it.talismans,
                                                        done);
               },
       }},
      {E_BATTLE_TYPE::GHOST_DUP,
       {
           .rules = follow<GhostTowerRules>,
           .fightAtOnce =
               [](Order it, Done done) {
                 // Sends the lineup itself too, and takes the stage from `ghost_dup_id` rather
                 // than `dup_id`.
                 Game->ghostDupCom->reqToGetGhostDupBattle(it.isSkipped, it.companions, it.talismans,
                                                           it.params.ghost_dup_id, done);
               },
           .remembersSkip = true,
       }},
      {E_BATTLE_TYPE::MONSTER_DUP,
       {
           .lineup = E_DEPLOY_TYPE::MONSTER_DUP,
           .hasSoldiers = true,
           .challenge =
               [](Order it) {
                 // Both monster dungeons are named by `monster_dup_id`; whoever opens the deploy
                 // screen for them has to fill that field.
                 Game->monsterDupCom->reqToMonsterDupBattle(it.params.monster_dup_id, it.assists);
               },
       }},
      {E_BATTLE_TYPE::MONSTER_II_DUP,
       {
           .hasSoldiers = true,
           .challenge =
               [](Order it) {
                 Game->monsterIIDupCom->reqToMonsterIIDupBattle(it.params.monster_dup_id, it.assists);
               },
       }},
      {E_BATTLE_TYPE::LING_SHAN,
       {
           .lineup = E_DEPLOY_TYPE::LING_SHAN,
           .enemy = [](Params) { return enemyPlayer(Game->lingshanCom->GetBattleOtherInfo()); },
           .askForEnemy = [](std::int64_t player,
                             Done done) { Game->lingshanCom->reqOtherInfo(player, done); },
           .challenge = [](Order) { Game->lingshanCom->reqBattle(); },
       }},
      {E_BATTLE_TYPE::SLG_TREASURE,
       {
           .lineup = E_DEPLOY_TYPE::SLG_TREASURE,
           .hasSoldiers = true,
           .challenge =
               [](Order) {
                 constexpr int kFight = 1;  // the guardian is still there after a defeat
                 Game->slgCom->reqTreasureMapEvent(kFight);
               },
       }},
      {E_BATTLE_TYPE::SLG_TROOP,
       {
           .isTroop = true,
           .rules = follow<TroopRules>,
           .buttons = "panBowDefense",
           .showsGains = false,
           .onClose = [](Params params) { Game->deployCom->reqSLGDeployTroopsData(params.troop_id); },
           .enemy = {},
       }},
  };
  return table;
}

}  // namespace

const BattleKind& battleKind(int battle) {
  const auto found = kinds().find(battle);
  // A battle type without an entry is treated as a normal dungeon. That entry must therefore stay
  // in the table, or at() would throw for each unknown type.
  return found == kinds().end() ? kinds().at(E_BATTLE_TYPE::NORMAL_DUP) : found->second;
}
