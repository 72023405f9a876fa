#pragma once

#include <string>

#include "data/BaseCom.h"
#include "engine/core/Geometry.h"
#include "lib/protocol/Commands.h"

/// The world boss, whom all players of the server fight together.
class BossCom : public BaseCom {
 public:
  BossCom();

  // --- requests; the callbacks also hear of a refusal ---
  void reqToSendBossComment(const std::string& text) { request(Cmd::boss_comment, {text}); }
  void reqToBattleForBoss() { request(Cmd::boss_battle, {0}); }
  void reqBossPlayerData() { request(Cmd::boss_members, {20}); }
  /// Where the player stands; at (0, 0) he has left.
  void reqToMove(engine::Vec2 place);
  /// At once for gold, or by itself. One of both is always called.
  enum Revival { ByButton = 1, ByItself = 2 };
  void reqToRevive(Revival way, Done done, engine::Callback timeout);
  void reqToInspire() { request(Cmd::boss_inspire, {0}); }
  void reqToGetBossBaseData(Done done = {}) { request(Cmd::boss_info, {0}, std::move(done)); }

  // --- screens ---
  void openBossUI();
  void openBossSettingUI();
  void openBossResultUI(const engine::Value& result);

 private:
  void showScene();
  void onResult(const engine::Value& result);
};
