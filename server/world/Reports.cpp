/*
 * Keeps what spying and fights have brought to light, and lets the players concerned read it
 * later. Spying describes a tile, takes the price and stores the description. A fight starts with
 * a record from begin, which must hold the outcome by the time it goes to send. Both kinds are
 * stored packed, under ids from one shared counter, and a letter carries the id to its reader.
 * With it, findSpying and findFight fetch the report again.
 */
#include "server/world/Reports.h"

#include <algorithm>
#include <string>

#include "config/SlgSoldierConfig.h"
#include "config/SystemParamConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldFairyLandRoundConfig.h"
#include "config/WorldMap.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "engine/core/Format.h"
#include "rules/LineupPower.h"
#include "server/Battles.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Letters.h"
#include "server/Lineups.h"
#include "server/Neighbours.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Results.h"
#include "server/World.h"
#include "server/world/Units.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

// The limit holds for spyings and for fights separately.
constexpr std::size_t kKept = 1000;

/// What letters call it.
std::string nameOf(const Value& unit) {
  const auto id = unit["id"].toInt();
  switch (unit["opp_type"].toInt()) {
    case SLG_UNIT_TYPE::Monster:
      return WorldMonsterConfig.name(id);
    case SLG_UNIT_TYPE::Mine:
      return WorldMineConfig.desc(id);
    case SLG_UNIT_TYPE::Castle:
      return unit["name"].toText() + "的洞府";
    case SLG_UNIT_TYPE::Cave:
      // The last digit of the id picks the row: cave 23 is named by row 3.
      return WorldFairyLandConfig.sName(id % 10);
    default:
      return "空地";
  }
}

/// What there is to be had in a cave shrinks with its guards.
Value describePool(const World& world, const Cave& cave) {
  const auto* round = findCaveRound(world.contest.getRound(), cave.id);
  // Without a matching round, or while the cave is closed, there is nothing to be had.
  const double all = round && cave.isOpen ? static_cast<double>(round->res_num) : 0;
  // With 30 of 40 guards left the share is 0.75, so a pool of 1000 shows 750. A total of 0 gives
  // no share instead of a division by zero.
  const double share = cave.total > 0 ? static_cast<double>(cave.left) / static_cast<double>(cave.total) : 0;
  return Value::record(
      {{"id", WorldFairyLandConfig.res_type(cave.id)}, {"num", static_cast<std::int64_t>(all * share)}});
}

}  // namespace

// Extends the team's usual description by what only reports show. The two levels come from the
// owner's soldier grade and are 0 where the grade has no such attribute.
Value describeReportTeam(World& world, const TeamOf& team) {
  const auto grade = describeAllowances(*team.player)["soldier_lv"].toInt();
  const auto levelOf = [grade](int attribute) {
    const std::vector<Triple>& levels = SlgSoldierConfig.level_attr(grade);
    const auto found = std::ranges::find(levels, attribute, &Triple::id);
    return found == levels.end() ? 0 : found->amount;
  };
  Value record = world.marches.describeTeam(*team.player, team.team);
  record.set("name", team.player->name)
      .set("restain_open", resonanceOf(troopOf(*team.player, team.team).companions) != 0 ? 1 : 0)
      .set("dam_level", levelOf(E_FIGHT_ATTR::DAM_LEVEL))
      .set("resist_level", levelOf(E_FIGHT_ATTR::RESIST_LEVEL));
  return record;
}

ReportBook& Reports::book() const { return world_.server.of<ReportBook>(); }

// --- spying ---

int Reports::spy(Player& player, int pos) {
  // The tile is described before anything is paid, so that an empty one costs nothing. If the
  // player can't pay, the code from spend goes back and nothing is stored or written.
  const Value report = describeSpying(pos);
  const Value& unit = report["unit_info"];
  if (unit["opp_type"].toInt() == SLG_UNIT_TYPE::Empty) return kNobody;
  if (const int missing = player.spend(triplesOf(SystemParamConfig.value(117)))) return missing;
  const std::int64_t id = ++book().lastId;
  // The packed copy shows the tile as it was at this moment, whatever happens there before the
  // letter is read.
  book().spyings[id] = packValue(report);
  forgetOldest(book().spyings, kKept);
  // He hears of it after the reply.
  const auto tell = [this, &player, id, name = nameOf(unit)] {
    write(player, "探报：" + name, E_CONTENT_TYPE::SLG_SPY_ID, id, "【" + name + "探报】");
  };
  world_.server.at(world_.server.now(), {this, tell});
  return 0;
}

Value Reports::describeSpying(int pos) const {
  Value::List stock;
  std::string league;
  // The first match decides: a castle, then a mine, then a cave. On other tiles the stock and the
  // league stay empty.
  if (Player* owner = world_.castles.ownerOf(pos)) {
    for (const Triple& each : openStockOf(*owner)) {
      stock.push_back(Value::record({{"id", each.id}, {"num", each.amount}}));
    }
    league = world_.server.leagues.nameOf(owner->league);
  } else if (const Mine* mine = world_.ground.findMine(pos)) {
    const Triple product = tripleOf(WorldMineConfig.base_speed(mine->npc));
    if (mine->end == 0) {  // precious ones never run out
      stock.push_back(Value::record({{"id", product.id}, {"num", world_.marches.leftIn(pos)}}));
    }
    if (const auto gatherer = world_.marches.findGatherer(pos))
      league = world_.server.leagues.nameOf(gatherer->player->league);
  } else if (const Cave* cave = world_.ground.findCave(pos)) {
    league = world_.server.leagues.nameOf(cave->league);
    stock.push_back(describePool(world_, *cave));
  }
  Value::List names;
  Value::List teams;
  // Names and teams grow in the same loop, so that equal places in both lists mean the same
  // defender.
  for (const TeamOf& team : world_.encounters.defendersOf(pos)) {
    names.push_back(Value::record({{"name", team.player->name}}));
    teams.push_back(describeReportTeam(world_, team));
  }
  return Value::record({{"code", 0},
                        {"unit_info", describeUnit(world_, pos)},
                        {"league_name", league},
                        {"time", static_cast<std::int64_t>(world_.agenda.now())},
                        {"guider_info", names},
                        {"resource_info", stock},
                        {"def_queue", teams}});
}

Value Reports::findSpying(std::int64_t id) {
  // This id stands for no stored report: it describes the first neighbour's castle as it is now,
  // and needs at least one neighbour. Other ids that are unknown or already forgotten give an
  // empty value.
  if (id == kTale) return describeSpying(Castles::posOf(*world_.server.neighbours.front()));
  const auto found = book().spyings.find(id);
  return found == book().spyings.end() ? Value() : unpackValue(found->second);
}

// --- fights ---

FightReport Reports::begin(const March& march) const {
  // Both sides are described as they stand when this is called, so it belongs before the fight
  // changes them. The result, the replay and the prosperity start at 0, and no defenders are
  // listed yet.
  return {.record = Value::record({{"code", 0},
                                   {"bat_result", 0},
                                   {"time", static_cast<std::int64_t>(world_.agenda.now())},
                                   {"batt_replay_id", 0},
                                   {"ack_unit", describeCastleUnit(world_, world_.marches.ownerOf(march))},
                                   {"def_unit", describeUnit(world_, march.to)},
                                   {"ack_prosperity_add", 0},
                                   {"def_prosperity_dec", 0}}),
          .attacker = march.player};
}

/// Neighbours fight each other without a word.
void Reports::send(const FightReport& report) {
  std::vector<Player*> readers{world_.server.findPlayer(report.attacker)};
  for (const int defender : report.defenders) readers.push_back(world_.server.findPlayer(defender));
  // If only neighbours took part, no reader is left: no id is used up, nothing is stored, and the
  // replay isn't kept any longer.
  std::erase_if(readers, [this](const Player* reader) { return world_.server.isNeighbour(*reader); });
  if (readers.empty()) return;
  const std::int64_t id = ++book().lastId;
  book().fights[id] = pack(report);
  forgetOldest(book().fights, kKept);
  // The report refers to the replay by its id, so the replay has to last beyond its usual time.
  world_.server.battles.keepLonger(report.record["batt_replay_id"].toInt());
  const std::string target = nameOf(report.record["def_unit"]);
  const bool isWon = report.record["bat_result"].toInt() == 1;
  for (Player* reader : readers) {
    // Defenders read that the target was raided, whoever won. Only the attacker's title depends on
    // the result, which counts as won at exactly 1.
    const std::string title =
        reader->id != report.attacker ? target + "遇袭" : (isWon ? "捷报：" : "战报：") + target;
    write(*reader, title, E_CONTENT_TYPE::SLG_BAT_ID, id, "【" + target + "战报】");
  }
}

Value Reports::findFight(std::int64_t id, const Player& reader) {
  constexpr int kAttacked = 1;
  constexpr int kDefended = 2;
  auto& fights = book().fights;
  // The staged raid is made when somebody first asks for it, then stored, so later readers get the
  // same fight.
  if (id == kTale && !fights.contains(id)) fights[id] = pack(world_.encounters.stageRaid());
  const auto found = fights.find(id);
  if (found == fights.end()) return {};
  FightReport fight;
  unpack(found->second, fight);
  // Whoever reads what an ally has shared sees it with his eyes.
  const auto isOurs = [this, &reader](int player) {
    const Player* each = world_.server.findPlayer(player);
    // League 0 means no league, so two players without one don't count as allies.
    return each == &reader || (reader.league != 0 && each && each->league == reader.league);
  };
  // The attacker sees his own side even if an ally defended. For others one defender from their
  // league is enough: a reader of league 3 gets 2 if somebody of league 3 defended, and otherwise
  // 1.
  const bool isDefender = fight.attacker != reader.id && std::ranges::any_of(fight.defenders, isOurs);
  // The side is set on the unpacked copy only, as the stored report serves readers of both sides.
  return fight.record.set("bat_report_part", isDefender ? kDefended : kAttacked);
}

void Reports::write(Player& player, const std::string& title, int kind, std::int64_t id,
                    const std::string& link) {
  // The link's parameter holds the id as text, followed by the words to show. The letter bears the
  // agenda's time, like the reports themselves.
  deliver(player,
          {.type = E_MAIL_TYPE::SLGREPORT,
           .title = title,
           .sender = "斥候",
           .params = {param(kind, {std::to_string(id), link})}},
          world_.agenda.now());
}

}  // namespace server
