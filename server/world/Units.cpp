/*
 * Builds the record that names what stands on a tile. describeUnit() tries castle, monster, mine
 * and cave in turn, and the first match decides; if there is none, the unit is Empty and has no
 * id. Where a player holds the place, addOwner() adds his fields to the same record.
 */
#include "server/world/Units.h"

#include "server/Player.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

void addOwner(Value& unit, const Player& player) {
  unit.set("player_id", player.id);
  unit.set("name", player.name);
  unit.set("dh", player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID));
}

}  // namespace

Value describeCastleUnit(World& world, Player& player) {
  const Value castle = world.castles.describe(player);
  // A castle's level serves as its id.
  Value unit = Value::record({{"opp_type", SLG_UNIT_TYPE::Castle},
                              {"id", castle["lv"]},
                              {"pos", castle["pos"]},
                              {"totle_prosperity", castle["totle_prosperity"]},
                              {"reduce_prosperity", castle["reduce_prosperity"]}});
  addOwner(unit, player);
  return unit;
}

Value describeUnit(World& world, int pos) {
  if (Player* owner = world.castles.ownerOf(pos)) return describeCastleUnit(world, *owner);
  if (const Monster* monster = world.ground.findMonster(pos)) {
    return Value::record({{"opp_type", SLG_UNIT_TYPE::Monster}, {"id", monster->npc}, {"pos", pos}});
  }
  if (const Mine* mine = world.ground.findMine(pos)) {
    Value unit = Value::record({{"opp_type", SLG_UNIT_TYPE::Mine}, {"id", mine->npc}, {"pos", pos}});
    // Without a gatherer the record has no player fields at all.
    if (const auto gatherer = world.marches.findGatherer(pos)) addOwner(unit, *gatherer->player);
    return unit;
  }
  const Cave* cave = world.ground.findCave(pos);
  // A tile for which a cave is found, but which isn't the cave's own pos, counts as Empty.
  if (cave && cave->pos == pos) {
    // The id joins level and cave id: level 3 and id 2 give 32.
    Value unit = Value::record({{"opp_type", SLG_UNIT_TYPE::Cave},
                                {"id", cave->level * 10 + cave->id},
                                {"pos", pos},
                                {"lv", cave->level},
                                {"totle_prosperity", cave->total},
                                {"reduce_prosperity", cave->left}});
    // The first team of the garrison names the owner; an empty garrison leaves the cave without
    // one.
    const std::vector<TeamOf> garrison = world.marches.garrisonOf(pos);
    if (!garrison.empty()) addOwner(unit, *garrison.front().player);
    return unit;
  }
  return Value::record({{"opp_type", SLG_UNIT_TYPE::Empty}, {"pos", pos}});
}

}  // namespace server
