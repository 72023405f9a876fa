#pragma once

#include <functional>
#include <vector>

#include "server/Daily.h"
#include "walk/Walker.h"

struct ShopConfigRow;

/// What the game offers beside its main road. He does all that is open to him, as often as it costs no gold.
class DailyRound {
 public:
  DailyRound(server::GameServer& server, Walker& walker) : server_(server), walker_(walker) {}

  /// All that waits for him now.
  void go();
  /// Sends his team out on the map whenever it is back.
  void march();
  /// Before he leaves.
  void end();
  /// What he has paid so far.
  std::int64_t yuan() const { return yuan_; }

 private:
  // --- what is there for the taking ---
  void readMail();
  void signIn();
  void takeGoals();
  void takeSevenDays();
  void openChests();
  void meetFriends();
  void makeWish();
  void chat();
  // --- the league ---
  void workForLeague();
  void learnInLeague();
  void feast();
  // --- fights ---
  void fightHardStages();
  void fightInHalls();
  void fightSixWays() { fightDaily(1); }
  void fightForBounties() { fightDaily(2); }
  void fightDaily(int kind);
  void climbTower() { climb(22150, "ts_id"); }
  void climbCaves() { climb(22155, "mk_id"); }
  void climb(int state, const char* passed);
  void fightOnLadder();
  void fightForPlace();
  void climbLingshan();
  void followGhosts();
  void fightBoss();
  // --- further away ---
  void travel();
  void blowBubbles();
  void fish();
  void buyForGame(std::int64_t goods);
  void digTreasures();
  // --- what he pays for ---
  void topUp();
  bool buy(int product);
  void buyGifts();
  void buyGold();
  void shop();
  void visitPeddler() { shopAtRandom(0, 3); }
  void visitTalismanShop() { shopAtRandom(1, 21); }
  void shopAtRandom(int kind, int page);
  bool isWorthStardust(std::int64_t goods, const Triple& price);
  bool isForSale(const ShopConfigRow& goods);
  bool isWanted(const ShopConfigRow& goods);

  server::GameServer& server_;
  Walker& walker_;
  std::int64_t yuan_ = 0;
  server::Daily<bool> hasToppedUp_;
  server::Daily<std::set<std::int64_t>> bought_;  // for the themed games
};
