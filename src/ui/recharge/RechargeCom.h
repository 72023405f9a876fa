#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "rules/CardFavours.h"
#include "ui/recharge/RechargeDB.h"

struct Product;

/// Top-up: what is bought for real money, with its cards and VIP levels. The client only starts a purchase;
/// what comes of it the server pushes.
class RechargeCom : public BaseCom {
 public:
  RechargeCom();
  void clear() override;

  RechargeDB& getDB() { return db_; }
  const RechargeDB& getDB() const { return db_; }
  /// What is sold now.
  static const std::vector<Product>& getRechargeConfig();

  // --- buying ---
  /// Starts a purchase: with the publisher's payment service, on the desktop with the maker's test way, and
  /// where there is neither with the game server, of whose reply the callback hears.
  void reqRcg(int product, bool showWait = false, Done done = {});
  /// A card that still runs for long isn't prolonged yet.
  static bool canBuyCard(const Product& card);
  void buyCard(const Product& card);
  /// The gift of a VIP level, for diamonds.
  void c2sDrawGift(int vip, Done done = {}) { request(Cmd::vip_award, {vip}, std::move(done)); }
  /// An award for what the player has topped up so far; those after it follow.
  void c2sGetAward(int award, Done done = {}) { request(Cmd::top_up_award, {award}, std::move(done)); }

  // --- what the player has; the server's answers come as pushes do ---
  void reqRcgLst(Done done = {}) { request(Cmd::top_up_state, {0}, std::move(done)); }
  void c2sGetTotalRcg(Done done = {}) { request(Cmd::top_up_sum, {0}, std::move(done)); }
  void c2sGetGiftState(Done done = {}) { request(Cmd::vip_log, {0}, std::move(done)); }
  void c2sGetLotteryData(Done done = {});

  // --- cards ---
  bool isBoughtMonthCard() const;
  bool isBoughtWeekCard() const;
  /// By which prices of recruiting, and amounts of some goods, are multiplied: with a month card they are
  /// better.
  double getDiscount() const { return getCardDiscount(isBoughtMonthCard()); }
  double getMult() const { return getCardBonus(isBoughtMonthCard()); }
  /// Whether the server allows to top up.
  bool rcgEnabled() const { return db_.rcgEnabled(); }

  // --- gifts of VIP levels ---
  /// The next great one that hasn't been taken.
  std::optional<int> getGiftVipLv() const;
  /// The player's levels whose gift he hasn't taken, from the highest.
  std::vector<int> getNotGotIds() const;
  int getUnGotNum() const { return static_cast<int>(getNotGotIds().size()); }

  // --- the first top-up ---
  std::optional<int> getCanGetAwardId() const;
  /// Whether the offer for it still stands.
  bool isOpenFrcg() const;
  /// How much waits there, with a reminder until he has looked.
  int getRedNum() const;
  bool getFRcgRed() const { return frcgRed_ && isOpenFrcg(); }
  void setFRcgRed(bool isRed);

  // --- reminders of the day ---
  bool getVipRed() const;
  void setVipRed();
  bool getMonthCardRed() const;
  void setMonthCardRed();

  // --- screens ---
  /// Asks the player to top up, and tells why.
  void showRcgTips(const std::string& content = {}, const std::string& desc = {});
  /// The tab "rcg" sells, "vip" has a page for each VIP level; without one the player's own.
  void openRcgView(const std::string& tab = {}, std::optional<int> vip = {});
  /// The first top-up, or after it the VIP gifts.
  void openFrcgView();
  void openFirstRcgView();
  void openMonthWeekCard();
  /// The player has reached a VIP level.
  void openLvUpView();
  void openRcgWaitingView();

 private:
  void onAwardTaken(const Reply& reply);

  RechargeDB db_;
  bool frcgRed_ = true;
  int paid_ = 0;  // payments that have reached the game
};
