#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Value.h"
#include "server/Player.h"
#include "types/DeployType.h"
#include "walk/Ledger.h"
#include "walk/Purse.h"

namespace server {
class GameServer;
}

/// What he turns to, as rows of `GameSystemConfig` name it.
namespace Pastime {
enum Type {
  mail = 3,
  chat = 4,
  bag = 5,
  tasks = 6,
  companions = 7,
  tavern = 8,
  league = 9,
  stages = 12,
  activities = 15,
  welfare = 16,
  shops = 17,
  topUp = 20,
  travel = 21,
  ladder = 22,
  halls = 24,
  hardStages = 27,
  prayer = 30,
  bubbleGum = 36,
  fishing = 38,
  rank = 53,
  rankArena = 54,
  pellets = 55,
  quickFights = 58,
  friends = 62,
  talismans = 64,
  tower = 65,
  sixWays = 66,
  bounties = 67,
  boss = 84,
  sevenDays = 85,
  ghostTower = 86,
  leagueSkills = 88,
  equipment = 91,
  caves = 92,
  mysteryShop = 94,
  talismanShop = 95,
  lingshan = 98,
  growth = 99,
  chests = 404,
  castle = 1007,
  research = 1016,
  soldiers = 1017,
  hunt = 1020,
  banquet = 1032,
  wishes = 1035,
  training = 1036,
  world = 2001,
  treasureMaps = 2016,
};
}  // namespace Pastime

/// A newcomer who does what players do, by the requests that their clients send.
class Walker {
 public:
  Walker(server::GameServer& server, const char* account, Purse purse);

  const Purse purse;

  /// From here on he is at this; false while the game keeps it closed to him.
  bool turnTo(int pastime);
  bool isOpen(int system);
  /// The systems that have opened since the last call.
  std::vector<int> takeNews();
  Ledger& ledger() { return ledger_; }

  engine::Value ask(int command, engine::Value::Record request = {});
  /// What a question without parameters is answered with, in one of its lists.
  engine::Value::List list(int command, const char* field) { return ask(command)[field].items(); }
  bool does(int command, engine::Value::Record request = {});
  /// A battle, of which he only sees the end.
  bool fights(int command, engine::Value::Record request = {});

  /// He sets out with what he has: his best companions and talismans.
  void setLineup(int kind = E_DEPLOY_TYPE::ATTENDANT);
  /// Takes what the game has for him, and makes himself as strong as he can with it.
  void prepare();
  /// What came of an attack on the next stage.
  enum class Fight { won, lost, refused };
  Fight fightNext();
  server::Player& player() { return player_; }
  /// Diamonds stand in for it.
  std::int64_t gold() const;
  /// The last stage of the main dungeon that he has beaten.
  int beaten() const;
  /// What he is asked to do now, a key of `TaskCoreConfig`; 0 for nothing.
  int coreTask();
  /// What keeps his companions and his castle from growing, as far as it isn't mere essence or time: things
  /// with how many more it takes, buildings with the level.
  std::map<std::string, std::int64_t> obstacles();
  /// Those who fight for him, and his talismans.
  std::vector<int> team();
  std::array<std::int64_t, 3> talismans();
  /// Whether his team can't break through without one of these.
  bool isNeeded(const std::vector<Triple>& gains);
  /// Somebody could break through if only there were the silver: he spends none on anything else.
  bool savesSilver();

 private:
  // --- what comes in ---
  void takeRewards();
  void submitTasks();
  void useBag();
  void shapeFigurines();
  void growInRank();
  void takeAtlas();
  // --- what makes him stronger ---
  void recruit();
  void raiseCompanions();
  void washPellets(int tid);
  void wearEquipment();
  void makeDivine();
  void refineEquipment();
  void strengthenTalismans();
  bool raiseTalismanStar(std::int64_t id);
  bool isSupplied(int tid) const;

  server::GameServer& server_;
  server::Player& player_;
  Ledger ledger_{player_};
  int pastime_ = 0;
  std::set<int> known_;      // systems that are open to him
  std::size_t choices_ = 0;  // things that he has chosen one of
};
