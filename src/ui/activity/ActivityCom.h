#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/ActivityDB.h"
#include "ui/activity/WaitingGains.h"

/// The activities: what is on for a while or every day, and what it brings.
class ActivityCom : public BaseCom {
 public:
  ActivityCom();
  void clear() override;

  ActivityDB& getDB() { return db_; }
  const ActivityDB& getDB() const { return db_; }

  // --- requests ---
  void c2s_activity_info(Done done = {}) { request(Cmd::act_list, {0}, std::move(done)); }
  /// Takes the reward of an item, a row of `ActivityContentConfig`, or buys it where it costs something; the
  /// callback also hears of a refusal.
  void c2sGetReward(int content, Done done = {});
  /// The reward of a login day.
  void c2sGetSignInReward(int day, Done done = {});
  void c2sExchangeGift(int content, const std::string& code, Done done = {});
  void c2sRead(int activity) { request(Cmd::act_read, {activity}); }
  void c2sGetReadList() { request(Cmd::act_read_list, {0}); }
  /// Only what the player takes part in is asked for.
  void c2sGetFund();
  void reqToGetInvestmentData() { request(Cmd::act_investment, {0}); }
  void reqToGetInvestmentAward(int day) { request(Cmd::act_investment_award, {day}); }
  void c2sGetLotteryData(int content, Done done = {}) { request(Cmd::lottery, {content}, std::move(done)); }
  /// Always ends: by its reply or by the call of `timeout`.
  void c2sDrawAward(int content, Done done, engine::Callback timeout) {
    request(Cmd::lottery_draw, {content}, std::move(done), std::move(timeout));
  }
  void c2sGetJuData();
  void c2sCasting(int content, Done done, engine::Callback timeout) {
    request(Cmd::cornucopia_cast, {content}, std::move(done), std::move(timeout));
  }
  void c2sGetManaData() { request(Cmd::meals, {E_ACT_CONTENT::MEALS}); }
  void c2sGetMana(int meal, Done done, engine::Callback timeout);

  /// The player's account has changed in a way that activities reward.
  void refreshData();

  // --- screens ---
  /// On the page of an activity; without one, or when it isn't on, where something waits.
  void openActView(int activity = 0);
  void openWelfareView(int activity = 0);
  /// Wherever the activity has its page.
  void openActById(int activity);
  void openLotteryView(int content = 0);
  void openSignInView();
  /// What a cast into the cornucopia has brought: the price, multiplied by so many ten-thousandths.
  void openRewardText(std::int64_t amount, std::int64_t tenThousandths);
  /// The special offers, or one of them.
  void openRmbRcgView(int content = 0);

  // --- what is on ---
  bool isOpenAct(int activity) const { return db_.isOpen(activity); }
  /// Whether the player takes part in the content now.
  bool isAcContentOpen(int content) const { return db_.isContentOpen(content); }
  /// When the activity runs, for players; the time that is left for what ends on its own.
  std::string getShowTime(int activity, bool showTime = true, bool isShort = false) const;
  /// The server time at which the activity ends.
  double getEndTime(int activity) const;
  /// The activities of each screen in the order of their tabs.
  std::vector<int> getActIds() const { return listOpen(1); }
  std::vector<int> getWelfareIds() const { return listOpen(2); }
  /// The content of the lottery that is open, if one is.
  std::optional<int> getLotteryContenId() const;

  // --- what waits for the player ---
  /// How many rewards: of activities, of the welfare page and of the seven-day sign-in.
  std::int64_t getActRedNum() const { return countWaiting(getActIds()); }
  std::int64_t getWelfareRedNum() const { return countWaiting(getWelfareIds()); }
  std::int64_t get7CanSubmitNum() const;
  /// Whether a day of the seven-day sign-in is left.
  bool bShowSignInView() const;

  // --- special offers ---
  /// Those that can still be taken, by their contents.
  std::vector<int> getLvGiftLst() const;
  /// The first of them; null when there is none.
  const ActContent* getLvGiftData() const;
  /// Whether the content is among them.
  bool hasTehui(int content) const;

  // --- gains that wait for a show ---
  WaitingGains& lotteryGains() { return lotteryGains_; }
  WaitingGains& mealGains() { return mealGains_; }
  /// Whether the wheel of an open lottery turns, be it for activities or for top-ups.
  bool isLotteryRolling() const { return lotteryGains_.isWaiting(); }
  void onLotteryStop(const engine::Callback& action) { lotteryGains_.tell(action); }
  /// Runs when the open welfare screen has shown how the player takes his mana.
  void onManaTaken(const engine::Callback& action) { mealGains_.tell(action); }

  /// The target of an item: the last of its values.
  static std::int64_t getTotalStep(int content);

 private:
  void update(double dt) override;
  std::vector<int> listOpen(int type) const;
  std::int64_t countWaiting(const std::vector<int>& activities) const;
  bool checkVip(int content) const;

  ActivityDB db_;
  WaitingGains lotteryGains_;
  WaitingGains mealGains_;
  std::vector<std::size_t> lastOpen_;  // what begins and ends on its own
};
