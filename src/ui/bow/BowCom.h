#pragma once

#include <string>

#include "NotBuilt.h"
#include "data/BaseCom.h"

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

  void openBowListUI(int /*page*/) { NOT_BUILT(); }
  /// Plays a battle again.
  void reqToReviewBattle(const engine::Value& /*battle*/) { NOT_BUILT(); }
};
