#pragma once

#include <optional>
#include <vector>

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "ui/activity/ActivityDB.h"

/// The activities.
class ActivityCom : public BaseCom {
 public:
  ActivityCom();
  void clear() override { _DB.clear(); }

  ActivityDB& getDB() { return _DB; }
  /// Takes the reward of an item, a row of `ActivityContentConfig`; the callback also hears of a refusal.
  void c2sGetReward(int content, Done done = {});

  void c2sGetReadList() { NOT_BUILT(); }
  void c2sGetManaData() { NOT_BUILT(); }
  void c2sGetJuData() { NOT_BUILT(); }
  void reqToGetInvestmentData() { NOT_BUILT(); }
  /// The player's account has changed in a way that activities reward.
  void refreshData() { NOT_BUILT(); }

  /// How many rewards wait for the player: of activities, of the welfare page and of the seven-day sign-in.
  int getActRedNum() const { NOT_BUILT({}); }
  int getWelfareRedNum() const { NOT_BUILT({}); }
  int get7CanSubmitNum() const { NOT_BUILT({}); }

  bool isOpenAct(int /*activity*/) const { NOT_BUILT({}); }
  void openActView() { NOT_BUILT(); }
  void openWelfareView() { NOT_BUILT(); }
  void openActById(int /*activity*/) { NOT_BUILT(); }
  void openLotteryView() { NOT_BUILT(); }
  void openSignInView() { NOT_BUILT(); }
  /// The special offers, or one of them.
  void openRmbRcgView(int /*content*/ = 0) { NOT_BUILT(); }

  /// Whether the wheel of an open lottery turns, be it for activities or for top-ups.
  bool isLotteryRolling() const { NOT_BUILT({}); }
  void onLotteryStop(const engine::Callback& /*action*/) { NOT_BUILT(); }
  /// Runs when the open welfare screen has shown how the player takes his mana.
  void onManaTaken(const engine::Callback& /*action*/) { NOT_BUILT(); }

  /// The content of the lottery that is open, if one is.
  std::optional<int> getLotteryContenId() const { NOT_BUILT({}); }
  /// Whether the player takes part in the content now.
  bool isAcContentOpen(int /*content*/) const { NOT_BUILT({}); }
  /// The server time at which the activity ends.
  double getEndTime(int /*activity*/) const { NOT_BUILT({}); }
  /// Whether the content is among the special offers.
  bool hasTehui(int /*content*/) const { NOT_BUILT({}); }
  /// The special offers that can still be taken.
  std::vector<int> getLvGiftLst() const { NOT_BUILT({}); }
  /// Whether a day of the seven-day sign-in is left.
  bool bShowSignInView() const { NOT_BUILT({}); }

 private:
  ActivityDB _DB;
};
