#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "types/Triple.h"

/// What a balloon or a cast has brought.
struct GameResult {
  struct Fact {
    std::string name;
    std::string value;
  };
  const char* screen;  // its name
  std::string title;
  std::array<Fact, 3> facts;
  std::vector<Triple> awards;
  engine::Callback take = {};   // the player agrees,
  engine::Callback close = {};  // or puts it off
};
void openGameResult(const GameResult& result);
