/*
 * Runs test commands sent as a line of text: run() splits it into words in capitals and picks the
 * command by the first. ADD goes on to add(), which grants currencies, things by id or what
 * concerns a league. DUP, BATTLE and ATTBAT build two lineups and end in fight(), while DUEL, RAID
 * and CONTEST turn to the arenas and the world. An unknown command answers with `kFailed`.
 */
#include <algorithm>
#include <cctype>
#include <charconv>
#include <iterator>
#include <map>
#include <span>
#include <sstream>
#include <string>
#include <vector>

#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/EquipmentConfig.h"
#include "config/ItemConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Arenas.h"
#include "server/Battles.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

using Words = std::span<const std::string>;

/// The number at this place; 1 where there is none.
int number(Words words, std::size_t place) {
  // from_chars() leaves `value` alone if the word doesn't start with a number or the number
  // doesn't fit an int, so "ABC" reads as 1 too, while "5X" reads as 5.
  int value = 1;
  if (place < words.size()) {
    const std::string& word = words[place];
    std::from_chars(word.data(), word.data() + word.size(), value);
  }
  return value;
}

/// What "ADD" gives by an amount alone, as in "ADD GOLD 5000".
const std::map<std::string, Triple, std::less<>> kAmounts{
    {"GOLD", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD}},
    {"SILVER", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER}},
    {"SEYEN", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN}},
    {"ACH", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::ACHIEVE}},
    {"LEAVES", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::LEAF}},
    {"FETTER", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FETTER}},
    {"MANA", {E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA}},
    {"FALLEN", {E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::LEAF}},
    {"DH", {E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP}},
};
/// And by the id of a thing, as in "ADD ITEM 10003 10".
struct Thing {
  int type;
  // Asked before the grant, so that an id missing from the config is refused.
  bool (*exists)(int id);
};
const std::map<std::string, Thing, std::less<>> kThings{
    {"ITEM", {E_ROLE_ATTR_TYPE::TOOL, [](int id) { return ItemConfig.find(id) != nullptr; }}},
    {"ATT", {E_ROLE_ATTR_TYPE::ATTENDANT, [](int id) { return BaseAttendantConfig.find(id) != nullptr; }}},
    {"TAL", {E_ROLE_ATTR_TYPE::TALISMAN, [](int id) { return BaseTalismanConfig.find(id) != nullptr; }}},
    {"EQUIP", {E_ROLE_ATTR_TYPE::EQUIP, [](int id) { return EquipmentConfig.find(id) != nullptr; }}},
};

/// Lets testers have what they need. Whoever reaches this server is one: it listens on loopback only.
class TestCommands : public Feature {
 public:
  explicit TestCommands(GameServer& server) : Feature(server) {
    commands<TestCommands>({{Cmd::test_command, &TestCommands::run}});
  }

 private:
  Value run(Player& player, const Value& request) {
    std::string text = request["text"].toText();
    // Commands are compared in capitals, so testers may type either case. The letter is taken as
    // unsigned because std::toupper() is undefined for most negative values, which non-ASCII bytes
    // have where char is signed.
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::toupper(letter); });
    std::istringstream stream(text);
    const std::vector<std::string> all{std::istream_iterator<std::string>(stream), {}};
    // Only a view: `all` has to outlive it and the spans cut from it.
    const Words words(all);
    // Stands before the check for two words because its number is optional: "BOSS" answers 600,
    // "BOSS 30" answers 30.
    if (!words.empty() && words[0] == "BOSS") {  // who hears of it, as the reply goes out
      return Value::record({{"code", 0}, {"boss", words.size() > 1 ? number(words, 1) : 600}});
    }
    // Whatever follows needs a second word, even DUEL and RAID, which don't read it. It also
    // ensures that add() gets at least one word.
    if (words.size() < 2) return code(kFailed);
    if (words[0] == "ADD") return code(add(player, words.subspan(1)) ? 0 : kFailed);
    const int first = number(words, 1);
    const int second = number(words, 2);
    const Lineup own = lineupOf(player);
    // The same number picks the monsters and the scene.
    if (words[0] == "DUP") return code(fight(player, own, monstersOf(first), first));
    if (words[0] == "BATTLE") {
      return code(fight(player, monstersOf(first, own.power), monstersOf(second, own.power)));
    }
    if (words[0] == "DUEL") {
      // Called on a line of its own so that both attacks are made; behind the `||`, a success in
      // the rank arena would skip the ladder.
      const bool isOnLadder = attackOnLadder(server_, player);
      return code(attackInRankArena(server_, player) || isOnLadder ? 0 : kFailed);
    }
    if (words[0] == "RAID") return code(server_.world.roaming.raid(player) ? 0 : kFailed);
    if (words[0] == "CONTEST") {
      server_.world.contest.hold(first);
      return code(0);
    }
    if (words[0] == "ATTBAT") return code(fight(player, alone(own, first), alone(own, second)));
    return code(kFailed);
  }

  bool add(Player& player, Words words) {
    // A bare "ADD LEAGUE" falls through to the two maps, is found in neither and is refused.
    if (words[0] == "LEAGUE" && words.size() > 1) return addToLeague(player, words[1], number(words, 2));
    if (const auto amount = kAmounts.find(words[0]); amount != kAmounts.end()) {
      Triple gain = amount->second;
      gain.amount = number(words, 1);
      player.grant({gain});
      return true;
    }
    const auto thing = kThings.find(words[0]);
    if (thing == kThings.end() || words.size() < 2) return false;
    // Has to come before number(), which would read "ALL" as 1.
    if (words[0] == "ATT" && words[1] == "ALL") return addAllCompanions(player);
    const int id = number(words, 1);
    if (!thing->second.exists(id)) return false;
    // The count may be left out: "ADD ITEM 10003" gives one, "ADD ITEM 10003 10" gives ten.
    player.grant({{thing->second.type, id, static_cast<double>(number(words, 2))}});
    return true;
  }

  /// "DEVOTE" is his own contribution, "EXP" what the league grows by.
  bool addToLeague(Player& player, const std::string& what, int amount) {
    League* league = server_.leagues.leagueOf(player);
    if (!league || (what != "DEVOTE" && what != "EXP")) return false;
    if (what == "EXP") {
      server_.leagues.addExp(*league, amount);
    } else {
      player.grant({{E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE, static_cast<double>(amount)}});
    }
    return true;
  }

  /// Those that can be recruited and aren't his yet.
  static bool addAllCompanions(Player& player) {
    std::vector<Triple> gains;
    for (const BaseAttendantConfigRow& row : BaseAttendantConfig.getRows()) {
      const int id = static_cast<int>(row.id);
      // A row whose `chip_id` is 0 is passed over. If nothing is left to give, the command still
      // succeeds.
      if (row.chip_id != 0 && !findCompanion(player, id))
        gains.push_back({E_ROLE_ATTR_TYPE::ATTENDANT, id, 1});
    }
    player.grant(gains);
    return true;
  }

  /// A companion with the power of the whole lineup.
  static Lineup alone(Lineup lineup, int companion) {
    // Works on a copy, so run() can use `own` for both sides. An unknown companion leaves no
    // fighters, which fight() refuses.
    lineup.fighters.clear();
    if (BaseAttendantConfig.find(companion)) lineup.fighters = {companionOf(companion, lineup.power)};
    return lineup;
  }

  int fight(Player& player, const Lineup& own, const Lineup& other, int scene = BatSceneID::DFT) {
    if (own.fighters.empty() || other.fighters.empty()) return kFailed;
    return server_.battles.start(player, {.challenger = own, .defender = other, .scene = scene}).code;
  }
};

const FeatureEntry<TestCommands> testCommandsEntry;

}  // namespace
}  // namespace server
