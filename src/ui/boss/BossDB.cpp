/*
 * Holds the state of the boss's scene that the screens draw from. onProtocol() sorts the messages
 * into it: boss_info sets the boss and the player's fields, boss_hp only the HP, and boss_members
 * goes entry by entry through updateMember(). The player's own state can therefore change in three
 * ways: by boss_info, by a member entry with his id, or by updateMyState().
 */
#include "ui/boss/BossDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BossMonsterConfig.h"
#include "config/MonsterConfig.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "ui/role/PlayerDB.h"

using engine::Value;
using engine::Vec2;
using namespace E_BOSS_ROLE_STATE;

static const GameModule bossDBModule("ui.boss.BossDB", &GameClass::bossDB);

namespace {

Vec2 placeOf(const Value& entry) {
  return {static_cast<float>(entry["pos"][0].toInt<int>()), static_cast<float>(entry["pos"][1].toInt<int>())};
}

// The arguments 1, 1 and BATTLE repeat the defaults of BossMember; keep both the same.
BossMember parseMemberData(const Value& entry) {
  return {.player_id = entry["id"].toInt(),
          .name = entry["name"].toText(),
          .gender = entry["sex"].toInt<int>(1),
          .dh = entry["dh"].toInt<int>(1),
          .league_id = entry["leagueId"].toInt(),
          .place = placeOf(entry),
          .state = entry["state"].toInt<int>(BATTLE)};
}

}  // namespace

void BossDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::boss_members) updateMemberList(data["minfo"]);
  if (command == Cmd::boss_hp) scene_.hp = data["hp"].toInt();
  if (command == Cmd::boss_info) initBossBaseData(data);
}

void BossDB::initBossBaseData(const Value& data) {
  scene_.boss = data["boss_id"].toInt<int>(1);
  scene_.hp = data["hp"].toInt();
  scene_.totalHp = data["maxhp"].toInt();
  scene_.reviveTime = data["r_time"].toReal();
  scene_.inspirations = data["i_times"].toInt<int>();
  scene_.myState = data["state"].toInt<int>(IDLE);
}

BossMonster BossDB::getCurMonsterBaseData() const {
  const auto monster = static_cast<int>(BossMonsterConfig.monster(scene_.boss));
  return {.monster_id = monster,
          .name = MonsterConfig.name(monster),
          .icon = MonsterConfig.icon(monster),
          .sceneId = static_cast<int>(BossMonsterConfig.sceneId(scene_.boss))};
}

// --- who is there ---

/// Several entries are all who are there; a single one is news of somebody.
void BossDB::updateMemberList(const Value& entries) {
  // An empty list changes nothing: it isn't longer than one, and the loop has nothing to add.
  if (entries.size() > 1) scene_.members.clear();
  for (const Value& entry : entries.items()) updateMember(parseMemberData(entry));
}

void BossDB::updateMember(BossMember member) {
  constexpr double kFight = 5;  // seconds that others see of it
  const bool isMe = Game->playerDB->isPlayerSelf(member.player_id);
  const auto known = std::ranges::find(scene_.members, member.player_id, &BossMember::player_id);
  if (known == scene_.members.end()) {
    scene_.members.push_back(member);
  } else {
    // Has to compare before the old entry is overwritten. Somebody IDLE who turns DEAD at stamp
    // 1000 gets fightsUntil 1005, so getShownState() answers BATTLE up to then and DEAD from then
    // on. Who is new to the list gets no such delay.
    const bool hasLost = known->state == IDLE && member.state == DEAD;
    if (hasLost) member.fightsUntil = TimeUtil->getCurTimeStamp() + kFight;
    *known = member;
  }
  // Takes the real state and not the shown one, so the player is offered his revival without those
  // five seconds.
  if (isMe) scene_.myState = member.state;
}

int BossDB::getShownState(const BossMember& member) {
  return TimeUtil->getCurTimeStamp() < member.fightsUntil ? BATTLE : member.state;
}

bool BossDB::checkIsInMyLeague(std::int64_t league) {
  return Game->playerDB->isInLeague() && Game->playerDB->getLeagueID() == league;
}
