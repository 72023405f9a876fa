#pragma once

#include <cstdint>
#include <string>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/ThemeType.h"
#include "ui/theme/BalloonDB.h"
#include "ui/theme/FishingDB.h"

/// The themed mini-games, and their rankings with that of the world boss.
class ThemeCom : public BaseCom {
 public:
  ThemeCom();
  void clear() override;
  void onDisconnected() override;
  const BalloonDB& getDB() const { return db_; }
  const FishingDB& getFishingDB() const { return fishingDB_; }

  void c2sGetOpenList() { request(Cmd::theme_activities, {0}); }
  using BaseCom::isOpen;
  /// Whether the server has opened one of `E_THEME_ACTIVITY`.
  bool isOpen(int activity) const;
  /// From when to when it is open.
  static std::string getShowTime(int activity);

  // --- rankings, by their key in `RankConfig` ---
  static constexpr int kPage = 20;
  void c2sGetRankingList(int type, int first = 1, int last = kPage, Done done = {});
  /// By `E_THEME_RANKING`.
  void openCmRanking(int kind, int tab);
  /// What the places of the bubble game's rankings earn; the other games have their own ways.
  void openAwardPreview(int tab);

  // --- bubble gum ---
  bool isOpenBubble() const;
  /// How many balloons the player has, of a kind or of all.
  static std::int64_t getBubbleNum(int kind);
  static std::int64_t getBubbleNum();
  std::int64_t getScore() const { return db_.getScore(); }
  void setScore(std::int64_t score) { db_.setScore(score); }
  /// A word of advice, by how far the balloon has grown.
  std::string getSpeak() const;
  /// The player blows this kind next. The server hears of it with the first blow.
  void setCurBalloon(int kind);
  /// The balloon is fuller from now on, unless the server refuses the blow, which is sent once it has been
  /// seen.
  void addFullness(std::int64_t amount) { db_.addFullness(amount); }
  /// One of both functions is always called.
  void c2sBlow(std::int64_t amount, const Done& done, const engine::Callback& timeout);
  void c2sGetBubbleData() { request(Cmd::balloon, {0}); }
  void c2sDrawAward();
  /// Buys a balloon, which is then the next one.
  void c2sBuyTools(int kind);

  // --- fishing ---
  static std::int64_t getFishBaitNum(int bait);
  bool isFishingStarted() const { return fishingDB_.getBaitId() != 0; }
  /// The player casts with this bait next. The server hears of it with the cast.
  void setCurBait(int bait);
  /// Buys a bait, which is then the next one.
  void c2sBuyBait(int bait);
  /// Calls back once something has bitten, or nothing has. When the server refuses or doesn't answer, the
  /// round goes on where it has it, and screens hear of `kResumed`.
  void c2sCasting(int score, const engine::Callback& done);
  /// In percent of what the line bears. Calls back in the same way.
  void c2sPutUp(int strength, const engine::Callback& done);
  /// Ends the round and shows what it has brought.
  void c2sDrawFishingAward();

  void openFishingView();
  void openSelectTools();
  void openFishingAward(const FishingSettle& settle);
  void openFishingAwardPreview();

  void openBubbleView();
  void openSelectBubble();
  void openSettleView();
  void openPreview();

  /// Told when the player has chosen a balloon.
  static constexpr const char* kChosen = "balloon_chosen";
  /// Told when he has chosen a bait.
  static constexpr const char* kBaitChosen = "bait_chosen";
  /// Told when a round of fishing goes on after an answer that didn't come, and when it has ended.
  static constexpr const char* kResumed = "fishing_resumed";

 private:
  void waitForCast(double patience);
  void resumeRound(const engine::Callback& done = {});
  void endRound(const FishingSettle& settle);

  BalloonDB db_;
  FishingDB fishingDB_;
  engine::Timer cast_;  // how long its answer may take
  engine::Timer draw_;  // the same for the round's award
};
