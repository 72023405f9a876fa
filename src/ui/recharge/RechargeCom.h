#pragma once

#include <optional>
#include <string>

#include "Module.h"
#include "NotBuilt.h"

/// Top-up.
class RechargeCom : public Module {
 public:
  void c2sGetTotalRcg() { NOT_BUILT(); }
  void c2sGetLotteryData() { NOT_BUILT(); }
  void reqRcgLst() { NOT_BUILT(); }
  void reqRcg(int /*product*/, bool /*showWait*/) { NOT_BUILT(); }
  void c2sGetGiftState() { NOT_BUILT(); }

  /// Asks the player to top up, and tells why.
  void showRcgTips(const std::string& content = {}, const std::string& desc = {});
  /// The tab "vip" has pages of its own.
  void openRcgView(const std::string& /*tab*/ = {}, int /*page*/ = 0) { NOT_BUILT(); }
  /// The first top-up.
  void openFrcgView() { NOT_BUILT(); }
  void openMonthWeekCard() { NOT_BUILT(); }

  /// By which prices of recruiting are multiplied: less than 1 with a month card.
  double getDiscount() const { NOT_BUILT(1); }
  /// Whether the server allows to top up.
  bool rcgEnabled() const { NOT_BUILT(true); }
  bool isBoughtMonthCard() const { NOT_BUILT({}); }
  /// Whether something waits for the player on the pages of his VIP level.
  int getRedNum() const { NOT_BUILT({}); }
  /// Whether the first top-up, or the month's card, has something for the player.
  bool getFRcgRed() const { NOT_BUILT({}); }
  bool getMonthCardRed() const { NOT_BUILT({}); }
  /// The gifts of his VIP levels that he hasn't taken, and whether to remind him of them today.
  int getUnGotNum() const { NOT_BUILT({}); }
  bool getVipRed() const { NOT_BUILT({}); }
  /// The player has reached a VIP level.
  void openLvUpView() { NOT_BUILT(); }
  /// Whether the offer for the first top-up still stands.
  bool isOpenFrcg() const { NOT_BUILT({}); }
  /// The next VIP level with a gift that hasn't been taken.
  std::optional<int> getGiftVipLv() const { NOT_BUILT({}); }
};
