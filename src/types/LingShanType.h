#pragma once

/// How far a player's way up the Lingshan has come.
namespace E_LING_SHAN_STATE {
enum Type {
  Invalid = -1,  // there is no Lingshan
  NotStarted = 0,
  Fighting = 1,       // somebody waits for him
  UngetTreasure = 2,  // he has won and hasn't taken the treasure
  Done = 3,           // he has won all rounds, and hasn't left yet
};
}  // namespace E_LING_SHAN_STATE
