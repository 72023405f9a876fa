#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "walk/DailyRound.h"
#include "walk/Ledger.h"
#include "walk/Walker.h"

/// What a day has brought.
struct Day {
  int stage = 0;          // the last that he has beaten
  std::int64_t yuan = 0;  // that he has paid so far
  std::int64_t power = 0;
  std::int64_t askedPower = 0;  // what the next stage recommends
  int castle = 0;
  std::string rank;
  int level = 0;  // of his best companion
  int victories = 0;
  int defeats = 0;
  double longestWait = 0;           // in seconds, for a stage that he has beaten today or still stands before
  int hardest = 0;                  // the stage
  int chance = 0;                   // of a hundred fights for the next stage: so many are won with that power
  std::vector<int> news;            // systems that have opened
  std::vector<std::string> events;  // that have begun
  std::vector<std::string> left;    // tasks of the day that he hasn't done
  std::map<std::string, std::int64_t> obstacles;
  std::string asked;  // what his core task asks of him
  Ledger::Sums money;
};

/// A new player's first weeks. He comes to look every three hours from the morning on.
class Life {
 public:
  Life(server::GameServer& server, const char* account, Purse purse);

  Day liveADay();
  const Ledger& ledger() { return walker_.ledger(); }

 private:
  void visit(Day& day);
  void fightOn(Day& day);
  void note(Day& day);
  void waitUntil(double time);

  server::GameServer& server_;
  Walker walker_;
  DailyRound round_;
  double lastVictory_;
};
