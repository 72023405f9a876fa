#pragma once

#include <string>

#include "data/BaseCom.h"
#include "engine/core/Geometry.h"

/// The world boss, whom all players of the server fight together.
class BossCom : public BaseCom {
 public:
  BossCom();

  // --- requests; the callbacks also hear of a refusal ---
  void reqToSendBossComment(const std::string& text) { request(29120, {text}); }
  void reqToBattleForBoss() { request(29121, {0}); }
  void reqBossPlayerData() { request(kMembers, {20}); }
  /// Where the player stands; at (0, 0) he has left.
  void reqToMove(engine::Vec2 place);
  /// At once for gold, or by itself. One of both is always called.
  enum Revival { ByButton = 1, ByItself = 2 };
  void reqToRevive(Revival way, Done done, engine::Callback timeout);
  void reqToInspire() { request(kInspire, {0}); }
  void reqToGetBossBaseData(Done done = {}) { request(kBoss, {0}, std::move(done)); }

  static constexpr int kMembers = 29122;
  static constexpr int kHp = 29123;
  static constexpr int kRevive = 29125;
  static constexpr int kInspire = 29126;
  static constexpr int kBoss = 29127;

  // --- screens ---
  void openBossUI();
  void openBossSettingUI();
  void openBossResultUI(const engine::Value& result);

 private:
  void showScene();
  void onResult(const engine::Value& result);
};
