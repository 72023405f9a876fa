#pragma once

#include <cstdint>
#include <string>

#include "data/BaseCom.h"
#include "types/ThemeType.h"
#include "ui/theme/BalloonDB.h"

/// The themed mini-games, and their rankings with that of the world boss.
class ThemeCom : public BaseCom {
 public:
  ThemeCom();
  void clear() override { _DB = {}; }
  const BalloonDB& getDB() const { return _DB; }

  void c2sGetOpenList() { request(kOpen, {0}); }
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
  std::int64_t getScore() const { return _DB.getScore(); }
  void setScore(std::int64_t score) { _DB.setScore(score); }
  /// A word of advice, by how far the balloon has grown.
  std::string getSpeak() const;
  /// The player blows this kind next. The server hears of it with the first blow.
  void setCurBalloon(int kind);
  /// The balloon is fuller from now on, unless the server refuses the blow, which is sent once it has been
  /// seen.
  void addFullness(std::int64_t amount) { _DB.addFullness(amount); }
  /// One of both functions is always called.
  void c2sBlow(std::int64_t amount, const Done& done, const engine::Callback& timeout);
  void c2sGetBubbleData() { request(kBalloon, {0}); }
  void c2sDrawAward() { request(kAward, {0}); }
  /// Buys a balloon, which is then the next one.
  void c2sBuyTools(int kind);

  void openBubbleView();
  void openSelectBubble();
  void openSettleView();
  void openPreview();

  static constexpr int kOpen = 29000;
  static constexpr int kBuy = 29002;
  static constexpr int kNews = 29003;
  static constexpr int kBlow = 29100;
  static constexpr int kAward = 29101;
  static constexpr int kBalloon = 29102;
  /// Told when the player has chosen a balloon.
  static constexpr const char* kChosen = "balloon_chosen";

 private:
  BalloonDB _DB;
};
