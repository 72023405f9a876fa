#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Kept.h"
#include "types/Triple.h"

namespace server {

class Player;
class World;
struct March;
struct TeamOf;

/// What came of an arrival on the map. Both sides read the same record. Players go by their ids.
struct FightReport {
  engine::Value record;  // as the protocol has it, but for the reader's side
  int attacker = 0;
  std::vector<int> defenders = {};
};
KEPT(FightReport, record, attacker, defenders)

/// In their packed form, as there are many.
struct ReportBook {
  std::map<std::int64_t, std::string> spyings;
  std::map<std::int64_t, std::string> fights;
  std::int64_t lastId = 1;
};
KEPT(ReportBook, spyings, fights, lastId)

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
  /// The first report of either kind is about neighbours: every newcomer finds it in his mailbox.
  static constexpr int kTale = 1;

 private:
  ReportBook& book() const;
  engine::Value describeSpying(int pos) const;
  void write(Player& player, const std::string& title, int kind, std::int64_t id, const std::string& link);

  World& world_;
};

/// A team as reports have it.
engine::Value describeReportTeam(World& world, const TeamOf& team);

}  // namespace server
