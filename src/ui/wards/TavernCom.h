#pragma once

#include <cstdint>

#include "data/BaseCom.h"
#include "data/TapRequest.h"
#include "lib/protocol/Commands.h"

/// Pools whose ids have a name.
namespace E_LUCK_TYPE {
enum Type {
  TAIJI = 2,
  WUDI = 3,
};
}  // namespace E_LUCK_TYPE

/// Recruitment: the pools that companions are drawn from.
class TavernCom : public BaseCom {
 public:
  TavernCom();

  /// Brings the state of the pools and of the atlas.
  void reqTavernData(Done done = {}) { request(Cmd::tavern, {0}, std::move(done)); }
  /// How many draws a button stands for.
  enum DrawCount { ONE = 1, TEM = 5 };
  /// One draw, or five at once. Open screens are notified of `Cmd::draw` with the reply, whose `draw_type` is
  /// 1 or 2; the pools are as before the draw until they are notified of `Cmd::tavern`.
  void reqToLotteryDraw(int pool, int count, Done done = {}) {
    request(Cmd::draw, {pool, count == 1 ? 1 : 2}, std::move(done));
  }
  /// The player has asked for a draw, whose answer is on its way.
  static bool isDrawing() { return TapRequest::isUnanswered(Cmd::draw); }
  /// A draw has changed the pools, and what the next one costs isn't known yet.
  bool arePoolsOutdated() const { return arePoolsOutdated_; }
  /// Makes chips of a companion of chips for everybody.
  void reqToExchangeChip(int tid, std::int64_t count, Done done = {}) {
    request(Cmd::exchange_chips, {tid, count}, std::move(done));
  }

  enum Page { POOLS = 1, RANKS = 2 };
  void openTavernUI(int page = RANKS);
  /// What a draw has brought, from its reply.
  void openDivtGetRewardsUI(const engine::Value& reply);
  /// The same by toasts, for who doesn't see it there.
  static void tellDraw(const engine::Value& reply);
  /// Which companions a pool can bring.
  void openLuckPreviewUI(int pool);

 private:
  void onDrawn(const Reply& reply);
  /// Adds the recruitment hall.
  void addHall(int page);

  bool arePoolsOutdated_ = false;
};
