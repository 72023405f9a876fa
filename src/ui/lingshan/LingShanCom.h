#pragma once

#include <cstdint>
#include <string>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/LingShanType.h"

/// The player's way up, and whom he meets.
struct LingShanRun {
  LingShanRun() = default;
  explicit LingShanRun(const engine::Value& record);

  int battle_round = 0;  // from 1
  // One pool of HP lasts the player for the whole way.
  std::int64_t hp_left = 0;
  std::int64_t hp_max = 0;
  std::int64_t player_id = 0;  // the opponent
  std::string nick;
  int sex = 0;
  int dh = 0;  // his rank
  std::int64_t opp_hp_left = 0;
  std::int64_t opp_hp_max = 0;
};

/// The way up the Lingshan: other players, one after another, and a treasure after each victory.
class LingShanCom : public BaseCom {
 public:
  LingShanCom();
  void clear() override;

  // --- requests; but for the two of the battle, the callbacks also hear of a refusal ---
  void reqInitInfo(Done done = {}) { request(Cmd::lingshan_info, {0}, std::move(done)); }
  /// Sets out, or fights against the one who waits.
  void reqBattle(Done done = {}) { request(Cmd::lingshan_battle, {0}, std::move(done)); }
  /// Takes the treasure. One of both is always called.
  void reqGainAward(Done done, engine::Callback timeout) {
    request(Cmd::lingshan_treasure, {0}, std::move(done), std::move(timeout));
  }
  /// Asks for the opponent's lineup, and tells it then.
  void reqOtherInfo(std::int64_t player, const engine::Callback& done);
  /// Ends the way. Says why not while a treasure waits, or before it has begun.
  void reqQuit(Done done);
  /// The player has seen how he has won.
  void reqBattleFlag(const engine::Callback& done);

  // --- what the server tells ---
  int GetStatus() const { return state_; }  // an `E_LING_SHAN_STATE`
  /// 0 while the player hasn't seen yet how he has won.
  int GetBatRes() const { return batRes_; }
  const LingShanRun& GetBattleInfo() const { return run_; }
  int GetLeftTime() const { return leftTime_; }
  /// As `enemyPlayer` reads it.
  const engine::Value& GetBattleOtherInfo() const { return other_; }

  int GetRedNum() const;
  /// Whether a treasure can be taken.
  bool CheckHasAwardCanGain() const { return state_ == E_LING_SHAN_STATE::UngetTreasure; }

  void openLingShanUI();

 private:
  void apply(const engine::Value& info);

  int state_ = E_LING_SHAN_STATE::Invalid;
  int batRes_ = 1;
  int leftTime_ = 0;
  LingShanRun run_;
  engine::Value other_;
};
