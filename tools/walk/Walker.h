#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/core/Value.h"
#include "server/Player.h"
#include "types/DeployType.h"

namespace server {
class GameServer;
struct Upgrade;
}  // namespace server

/// A newcomer who does what players do, by the requests that their clients send. He pays nothing but his
/// time.
class Walker {
 public:
  Walker(server::GameServer& server, const char* account);

  /// He sets out with what he has: his best companions and talismans.
  void setLineup(int kind = E_DEPLOY_TYPE::ATTENDANT);
  /// Takes what the game has for him, and makes himself as strong as he can with it.
  void prepare();
  /// What came of an attack on the next stage.
  enum class Fight { won, lost, refused };
  Fight fightNext();
  /// Hard stages and daily dungeons, for what his companions break through with.
  void fightAside();

  server::Player& player() { return player_; }
  /// The last stage of the main dungeon that he has beaten.
  int beaten() const;
  /// What he is asked to do now, a key of `TaskCoreConfig`; 0 for nothing.
  int coreTask();

 private:
  engine::Value ask(int command, engine::Value::Record request = {});
  /// What a question without parameters is answered with, in one of its lists.
  engine::Value::List list(int command, const char* field) { return ask(command)[field].items(); }
  bool does(int command, engine::Value::Record request = {}) {
    return ask(command, std::move(request))["code"].toInt() == 0;
  }

  void fightInHalls();

  // --- what comes in ---
  void takeRewards();
  void submitTasks();
  void useBag();
  void growInRank();
  void takeAtlas();
  // --- what makes him stronger ---
  void recruit();
  void raiseCompanions();
  void washPellets(int tid);
  void wearEquipment();
  void refineEquipment();
  void strengthenTalismans();
  void buildCity();
  void research();
  void finish(int command, const std::vector<server::Upgrade>& queue, const std::array<int, 3>& tools);
  /// The building or technology that the core task asks for; 0 for none.
  int askedFor(int kind);
  std::vector<int> team();
  bool isSupplied(int tid) const;
  bool isNeeded(const std::vector<Triple>& gains);
  std::array<std::int64_t, 3> talismans();

  server::GameServer& server_;
  server::Player& player_;
  std::size_t choices_ = 0;  // things that he has chosen one of
};
