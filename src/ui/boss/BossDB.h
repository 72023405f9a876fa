#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "types/BossType.h"

/// The monster that everybody fights.
struct BossMonster {
  int monster_id = 0;
  std::string name;
  std::string icon;
  int sceneId = 1;  // its stage
};

/// Somebody in the boss's scene.
struct BossMember {
  std::int64_t player_id = 0;
  std::string name;
  int gender = 1;
  int dh = 1;  // his rank
  std::int64_t league_id = 0;
  engine::Vec2 place;  // (0, 0) when he has left
  int state = E_BOSS_ROLE_STATE::BATTLE;
  /// He has fought and lost; until then others see him fight.
  double fightsUntil = 0;

  bool hasLeft() const { return place == engine::Vec2(); }
};

/// The world boss as the server tells of him, with all who are there.
class BossDB : public Module {
 public:
  void clear() override { scene_ = {}; }
  void onProtocol(int command, const engine::Value& data);

  // --- the boss ---
  BossMonster getCurMonsterBaseData() const;
  std::int64_t getBossHp() const { return scene_.hp; }
  std::int64_t getBossTotalHp() const { return scene_.totalHp; }

  // --- the player ---
  /// An `E_BOSS_ROLE_STATE`, as the scene shows it.
  int getMyState() const { return scene_.myState; }
  void updateMyState(int state) { scene_.myState = state; }
  double getMyReviveTime() const { return scene_.reviveTime; }
  /// How often he has been inspired.
  int getBossBuffTimes() const { return scene_.inspirations; }

  // --- who is there ---
  const std::vector<BossMember>& getMemberList() const { return scene_.members; }
  void initMemberList() { scene_.members.clear(); }
  static int getShownState(const BossMember& member);
  /// Nobody is of the league of a player without one.
  static bool checkIsInMyLeague(std::int64_t league);

  /// How the player wants the scene to be. It stays so until the client ends.
  struct Settings {
    bool hideLeague = false;  // hides who isn't of his league
    bool autoBattle = false;
    bool autoRevive = false;
  };
  Settings settings;

  /// What the last fight has brought, until the player has seen it; it may end while he is in battle.
  void setResult(const engine::Value& result) { scene_.result = result; }
  engine::Value takeResult() { return std::exchange(scene_.result, {}); }

 private:
  void initBossBaseData(const engine::Value& data);
  void updateMemberList(const engine::Value& entries);
  void updateMember(BossMember member);

  struct Scene {
    int boss = 1;
    std::int64_t hp = 0;
    std::int64_t totalHp = 0;
    int myState = E_BOSS_ROLE_STATE::IDLE;
    double reviveTime = 0;
    int inspirations = 0;
    std::vector<BossMember> members;
    engine::Value result;
  };
  Scene scene_;
};
