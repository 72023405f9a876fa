#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "types/Triple.h"

namespace server {

class Player;
class World;
struct March;
struct TeamOf;

/// What came of an arrival on the map. Both sides read the same record.
struct FightReport {
  engine::Value record;  // as the protocol has it, but for the reader's side
  Player* attacker = nullptr;
  std::vector<Player*> defenders = {};
};

/// What players learn of the map without being there: what their scouts have seen, and how their teams have
/// fought. A letter leads to each report, and so does the chat.
class Reports : public engine::Object {
 public:
  explicit Reports(World& world) : world_(world) {}

  /// Has a look at what stands on the tile, for a price. Gives a result code.
  int spy(Player& player, int pos);

  /// Begins with both sides as they are now.
  FightReport begin(const March& march) const;
  /// Keeps the report, with its battle, and writes to those whom it concerns.
  void send(const FightReport& report);

  // --- as the reader sees them; nothing when there is no such report any more ---
  engine::Value findSpying(std::int64_t id);
  engine::Value findFight(std::int64_t id, const Player& reader);
  /// The first ones are about neighbours. Every newcomer reads of a raid among them.
  static constexpr int kTale = 1;

 private:
  engine::Value describeSpying(int pos) const;
  void write(Player& player, const std::string& title, int kind, std::int64_t id, const std::string& link);

  World& world_;
  std::map<std::int64_t, engine::Value> spyings_;
  std::map<std::int64_t, FightReport> fights_;
  std::int64_t lastId_ = kTale;
};

/// A team as reports have it.
engine::Value describeReportTeam(World& world, const TeamOf& team);

}  // namespace server
