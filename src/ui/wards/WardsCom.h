#pragma once

#include <cstdint>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/AttendantData.h"

/// How a new companion is shown.
struct Reveal {
  bool is_show_chip = false;       // the player had it already and gets chips
  engine::Callback callBack = {};  // once the player has seen it
  AttendantPtr companion = {};     // null: as players get it
};

/// Companions that the player gains, whatever brings them; their atlas, and exchanges for recruiting.
class WardsCom : public BaseCom {
 public:
  WardsCom();

  // --- requests ---
  enum AtlasKind { COMBINATION = 1, SINGLE = 2 };
  /// Takes the reward of a combination, or of a companion.
  void reqToGetAtlasRewards(AtlasKind kind, int id, Done onSuccess = {}) {
    request(Cmd::atlas_reward, {kind, id}, std::move(onSuccess));
  }
  /// Chips of a companion. Nothing in the client leads to them yet, and the local server sells none.
  void reqToBuyChip(int tid, std::int64_t count) { request(Cmd::buy_chips, {tid, count}); }
  /// By a row of `LingbaoExchangeConfig`, so many times.
  void reqToExchangeLB(int row, std::int64_t times) { request(Cmd::exchange_draw_items, {row, times}); }

  /// The server has given companions: brings what has changed by it, and then notifies open screens of the
  /// command. Each new one shows itself, unless it was drawn from a pool or the player is on a journey.
  void onGained(int command, const engine::Value& data);

  // --- screens ---
  /// Shows a new companion.
  void openRecruitSucceedUI(int tid, const Reveal& reveal = {});

  enum RecruitMode { RECRUIT = 1, BUY_CHIP = 2, SHOW_GAIN_WAY = 3 };
  /// A companion that the player doesn't have. To recruit it, he needs the rank.
  void openRecruitUI(int tid, RecruitMode mode = SHOW_GAIN_WAY, int needDh = 0);
  /// What the atlas gives for each star of a companion.
  void openAtlasGetRewardsUI(int tid);
  void openExchangeUI();
  /// Whoever waits for the choice hears `ON_LINGBAO_SELECTED`.
  void openWardsSelectUI(int direction);
};
