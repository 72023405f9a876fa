#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "NotBuilt.h"
#include "data/BaseCom.h"

struct DeployParams;

/// The arenas' controller.
class BowCom : public BaseCom {
 public:
  BowCom();

  void reqToGetBowData() { NOT_BUILT(); }
  /// What the player calls out in the rank arena: one of the stock slogans, and words of his own.
  void reqToGetMySloganData(Done done = {}) { request(26021, {0}, std::move(done)); }
  void reqToSetMySloganData(int slogan, const std::string& words, Done done = {}) {
    request(26022, {slogan, words}, std::move(done));
  }

  // --- fights ---
  void reqToBowBattle() { NOT_BUILT(); }
  /// The ladder's screen, if it is open, looks for another opponent.
  void setStartMathch(bool /*starts*/) { NOT_BUILT(); }
  /// Asks for the lineup of a player in the rank arena, and tells it then.
  void reqToGetBowSsOtherData(std::int64_t /*player*/, engine::Callback done) { NOT_BUILT(, done); }
  void reqToGoBowSsBattle(int /*rank*/, std::int64_t /*player*/) { NOT_BUILT(); }
  /// Practises with this lineup. The callback only hears of success.
  void reqToSimulateBowSsBattle(std::int64_t /*player*/, const std::vector<int>& /*companions*/,
                                const std::vector<std::int64_t>& /*talismans*/, engine::Callback done) {
    NOT_BUILT(, done);
  }
  /// Beats an opponent of the rank arena again and again, without a look.
  void openBowssWipeOutUI(const DeployParams& /*params*/) { NOT_BUILT(); }

  void openBowListUI(int /*page*/) { NOT_BUILT(); }
};
