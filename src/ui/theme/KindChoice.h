#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "types/Triple.h"

/// Something that a themed game is played with: a balloon or a bait.
struct GameKind {
  int id = 0;
  int item = 0;  // of the bag
  std::string name;
  std::string note;
  std::vector<Triple> price;
  std::vector<Triple> awards;  // what it can bring

  bool operator==(const GameKind&) const = default;
};

/// Which kind the player takes next: one that he has, or a new one, which is then used at once.
struct KindChoice {
  const char* screen;  // its name
  int game;            // an `E_THEME_ACTIVITY`, with which it closes
  std::string title;
  const char* chosen;  // told once he has chosen
  std::vector<GameKind> kinds;
  std::function<void(int kind)> choose;
  std::function<void(int kind)> buy;
};
void openKindChoice(const KindChoice& choice);
