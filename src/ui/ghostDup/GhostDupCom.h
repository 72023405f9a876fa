#pragma once

#include <cstdint>
#include <vector>

#include "data/BaseCom.h"
#include "types/Triple.h"

struct GhostSettlement;

/// The league's ghost tower. `GhostDupDB` knows the run; it moves only when the server says so.
class GhostDupCom : public BaseCom {
 public:
  GhostDupCom();
  void clear() override;

  // --- requests; unless it is said, the callbacks only hear of success ---
  static constexpr int kRun = 22110;
  void reqToGetGhostDupData(Done done = {}) { request(kRun, {0}, std::move(done)); }
  static constexpr int kRevive = 22111;
  void reqToGhostDupRelive() { request(kRevive, {0}); }
  /// Fights on a floor with this lineup. The callback also hears of a refusal.
  void reqToGetGhostDupBattle(bool skips, const std::vector<int>& companions,
                              const std::vector<std::int64_t>& talismans, int floor,
                              const engine::Callback& done);
  /// Opens the box of a floor that has been beaten, if it is still closed.
  using Awards = engine::Handler<void(const std::vector<Triple>& awards)>;
  void reqToGetGhostDupBoxAward(const Awards& done);
  bool isClaiming() const { return isClaiming_; }
  /// The cards as they lie, seen through for a price, or other ones for another.
  static constexpr int kOffer = 22114;
  enum Offer { Current = 0, View = 1, Change = 2 };
  void reqToGetGhostDupDrawData(Offer kind, const std::function<void(const engine::Value& offer)>& done) {
    request(kOffer, {static_cast<int>(kind)}, accepted(done));
  }
  /// Turns a card, counted from 1. One of both is always called; the first one also hears of a refusal.
  void reqToGhostDupDraw(int card, Done done, engine::Callback timeout) {
    request(22115, {card}, std::move(done), std::move(timeout));
  }
  static constexpr int kRoster = 22116;
  void reqToGhostDupList(const engine::Callback& done);
  static constexpr int kFirstAward = 22117;
  void reqToGetFirstPassAward(int floor) { request(kFirstAward, {floor}); }
  /// Ends the run and shows how far it has come.
  static constexpr int kEnd = 22118;
  void reqToReset();
  /// Begins a run, and opens it.
  static constexpr int kBegin = 22119;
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
