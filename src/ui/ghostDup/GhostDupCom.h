#pragma once

#include <cstdint>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/Triple.h"

struct GhostSettlement;

/// The league's ghost tower. `GhostDupDB` knows the run; it moves only when the server says so.
class GhostDupCom : public BaseCom {
 public:
  GhostDupCom();
  void clear() override;

  // --- requests; unless it is said, the callbacks only hear of success ---
  void reqToGetGhostDupData(Done done = {}) { request(Cmd::ghost_run, {0}, std::move(done)); }
  void reqToGhostDupRelive() { request(Cmd::ghost_revive, {0}); }
  /// Fights on a floor with this lineup. The callback also hears of a refusal.
  void reqToGetGhostDupBattle(bool skips, const std::vector<int>& companions,
                              const std::vector<std::int64_t>& talismans, int floor,
                              const engine::Callback& done);
  /// Opens the box of a floor that has been beaten, if it is still closed.
  using Awards = engine::Handler<void(const std::vector<Triple>& awards)>;
  void reqToGetGhostDupBoxAward(const Awards& done);
  bool isClaiming() const { return isClaiming_; }
  /// The cards as they lie, seen through for a price, or other ones for another.
  enum Offer { Current = 0, View = 1, Change = 2 };
  void reqToGetGhostDupDrawData(Offer kind, const std::function<void(const engine::Value& offer)>& done) {
    request(Cmd::ghost_offer, {static_cast<int>(kind)}, accepted(done));
  }
  /// Turns a card, counted from 1. One of both is always called; the first one also hears of a refusal.
  void reqToGhostDupDraw(int card, Done done, engine::Callback timeout) {
    request(Cmd::ghost_draw, {card}, std::move(done), std::move(timeout));
  }
  void reqToGhostDupList(const engine::Callback& done);
  void reqToGetFirstPassAward(int floor) { request(Cmd::ghost_first_award, {floor}); }
  /// Ends the run and shows how far it has come.
  void reqToReset();
  /// Begins a run, and opens it.
  void reqToGetStart();

  /// Once after each start.
  bool takeJustBegun() { return std::exchange(hasJustBegun_, false); }

  // --- screens ---
  /// The entry, or the run that is under way.
  void openGhostDup();
  /// Each of both closes the other.
  void openGhostDupUI();
  void openGhostDupDetailUI();
  void openGhostDupFirstPassAwardUI();
  /// Nothing while no card waits.
  void openGhostDrawUI();
  void openGhostGetAttendantUI();
  void openGhostAttendantUI();

 private:
  void openGhostSettleAccounts(int rank, const GhostSettlement& settlement);

  bool hasJustBegun_ = false;
  bool isClaiming_ = false;
  bool isEnding_ = false;
};
