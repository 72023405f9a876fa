/*
 * Makes an opponent out of a player's own lineup and describes him to others. rivalOf keeps his
 * choice of companions and his talismans but takes the fighters' strength from the wanted power;
 * describeRival then adds what it has to ask the player himself for, such as stars.
 */
#include "server/Rivals.h"

#include "server/Companions.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "types/AttrType.h"
#include "types/CommType.h"

using engine::Value;

namespace server {

Lineup rivalOf(Player& player, std::int64_t power) {
  Lineup lineup = lineupOf(player);
  lineup.power = power;
  // Each place keeps its companion; the rest of the fighter is made anew from the power.
  for (Lineup::Fighter& fighter : lineup.fighters) fighter = companionOf(fighter.companion, power);
  return lineup;
}

Value describeRival(Player& player, const Lineup& lineup) {
  Value::List companions;
  for (const Lineup::Fighter& fighter : lineup.fighters) {
    // Null if he doesn't own it, and then one star is shown.
    const AttendantData* own = findCompanion(player, fighter.companion);
    companions.push_back(Value::record({{"att_id", fighter.companion},
                                        {"lv", fighter.level},
                                        {"star", own ? own->star : 1},
                                        {"breach", fighter.breach}}));
  }
  Value::List talismans;
  for (const Lineup::Talisman& worn : lineup.talismans) {
    // Level and star are taken from the owned talisman of the same tid, the skill from the lineup.
    for (const auto& [id, talisman] : player.of<Talismans>().owned) {
      if (talisman.tid != worn.id) continue;
      talismans.push_back(Value::record({{"tid", talisman.tid},
                                         {"level", talisman.level},
                                         {"star", talisman.star},
                                         {"skill", worn.skill}}));
    }
  }
  return Value::record({{"nick", player.name},
                        {"dh", lineup.rank},
                        {"power", lineup.power},
                        {"uphand", lineup.initiative},
                        {"att_queue", companions},
                        {"tal_info", talismans},
                        {"beat_dup", player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS)},
                        {"skin_id", 0},
                        {"bust", player.worn[E_ROLE_SHAPE_TYPE::FIGURE]}});
}

}  // namespace server
