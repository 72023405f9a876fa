#pragma once

#include <vector>

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}

struct ThemeNews;

/// What stands around a themed game, by `ui/theme/game.xml`: its days, the player's points and the ways to
/// rules, shops, ranking and awards.
struct GameFrame {
  int activity;              // an `E_THEME_ACTIVITY`
  int ranking;               // an `E_THEME_RANKING::Kind`
  int shop;                  // an `E_SHOP_TYPE`, which takes the points
  const char* rules;         // a key of the language file
  engine::Callback preview;  // shows what can be won
};
void bindGameFrame(engine::Widget& root, const GameFrame& frame);

void showGameNews(engine::Widget& root, const std::vector<ThemeNews>& news);

/// A copy of the widget rises from there and fades away.
engine::Widget& flyUp(const engine::Widget& model);
