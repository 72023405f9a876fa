#pragma once

#include <cstdint>

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/ThemeType.h"
#include "ui/theme/BalloonDB.h"

/// The themed mini-games, and their rankings with that of the world boss.
class ThemeCom : public BaseCom {
 public:
  ThemeCom();
  void clear() override { _DB = {}; }
  const BalloonDB& getDB() const { return _DB; }

  void c2sGetOpenList() { request(29000, {0}); }
  using BaseCom::isOpen;
  /// Whether the server has opened one of `E_THEME_ACTIVITY`.
  bool isOpen(int activity) const;

  static constexpr int kPage = 20;
  /// A page of a ranking, by its key in `RankConfig`.
  void c2sGetRankingList(int type, int first = 1, int last = kPage, Done done = {});
  /// By `E_THEME_RANKING`.
  void openCmRanking(int kind, int tab);
  /// What the places of the bubble game's rankings earn; the other games have their own ways.
  void openAwardPreview(int tab);

  void openBubbleView() { NOT_BUILT(); }
  bool isOpenBubble() const { NOT_BUILT({}); }
  /// How many soap bubbles the player can blow.
  std::int64_t getBubbleNum() const { NOT_BUILT({}); }
  /// The score in the bubble game.
  std::int64_t getScore() const { NOT_BUILT({}); }
  void setScore(std::int64_t /*score*/) { NOT_BUILT(); }

 private:
  BalloonDB _DB;
};
