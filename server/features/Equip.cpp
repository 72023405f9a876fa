/*
 * Moves equipment between a player's bag and the positions that wear it, and refines, raises or
 * takes it apart. The handlers work on the player's Wardrobe, where an id names a piece in the bag
 * and its slot names one at a position. Bag changes are gathered in a Change and pushed once they
 * are done; a change to what is worn goes through tellWorn, which sends the position and updates
 * the power. Requests count positions from 1 and the array from 0, so handlers check the range
 * before they index. The functions at the end add up what is worn.
 */
#include <algorithm>
#include <array>
#include <map>

#include "config/EquipmentConfig.h"
#include "config/EquipmentLvConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/Refining.h"
#include "rules/Remains.h"
#include "server/Deeds.h"
#include "server/Equipment.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "server/fight/Strength.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/EquipData.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kPositions = EquipmentConfigTable::MaxDeployPos;
constexpr int kMostSlots = 300;
constexpr int kBuckle = 10129;  // an item that adds some

struct Piece {
  int tid = 0;
  int level = 0;
};
KEPT(Piece, tid, level)

/// What a player wears, by position and slot, and what lies in his bag.
struct Wardrobe {
  // The index is the position less one, and the key is what slotOf gives for the piece. Taking a
  // piece off erases its entry instead of leaving one with tid 0.
  std::array<std::map<int, Piece>, kPositions> worn;
  std::map<std::int64_t, Piece> bag;
  // Only counts up, so an id isn't given out again after its piece has left the bag. The first one
  // is 1, which leaves 0 for pieces that are worn.
  std::int64_t lastId = 0;
  int slots = 100;
};
KEPT(Wardrobe, worn, bag, lastId, slots)

int slotOf(const Piece& piece) { return static_cast<int>(EquipmentConfig.pos(piece.tid)); }
// A tid without a row in EquipmentConfig counts as ordinary.
bool isGod(int tid) {
  const auto* row = EquipmentConfig.find(tid);
  return row && row->color >= E_COLOR_TYPE::ORANGE;
}

// Worn pieces keep the default id of 0, since requests find them by position and tid.
Value describePiece(const Piece& piece, std::int64_t id = 0) {
  return Value::record({{"id", id}, {"tid", piece.tid}, {"lv", piece.level}});
}

// Adds up what `count` returns for the pieces at all positions: 0 or 1 makes it a tally, the level
// makes it a total.
template <class Count>
int sumOfWorn(Player& player, Count count) {
  int sum = 0;
  for (const auto& set : player.of<Wardrobe>().worn) {
    for (const auto& [slot, piece] : set) sum += count(piece);
  }
  return sum;
}

// The position counts from 1 and must be in range already, as it is used as an index without a
// further test.
Value listPosition(Player& player, int position) {
  Value::List pieces;
  for (const auto& [slot, piece] : player.of<Wardrobe>().worn[position - 1]) {
    pieces.push_back(describePiece(piece));
  }
  return Value::record({{"pos", position}, {"equips", pieces}});
}

/// The equipment that players wear and carry.
class Equip : public Feature {
 public:
  explicit Equip(GameServer& server) : Feature(server) {
    commands<Equip>({
        {Cmd::equip_list, &Equip::listBag},
        {Cmd::equip_decompose, &Equip::takeApart},
        {Cmd::equip_refine_one, &Equip::refineInBag},
        {Cmd::equip_queue, &Equip::tellAllWorn},
        {Cmd::equip_wear, &Equip::wear},
        {Cmd::equip_off, &Equip::takeOff},
        {Cmd::equip_refine, &Equip::refineWorn},
        {Cmd::equip_upstep, &Equip::raiseGod},
    });
  }

  /// Who has come far wears something at each position, and has better things in his bag.
  void begin(Player& player) override {
    if (player.isNewcomer) return;
    constexpr int kFirst = 180111;  // by steps of 100, qualities of 10 and slots
    Wardrobe& wardrobe = player.of<Wardrobe>();
    std::vector<Triple> gains{{E_ROLE_ATTR_TYPE::TOOL, EquipmentConfigTable::GodEquipItemId, 200},
                              {E_ROLE_ATTR_TYPE::TOOL, kBuckle, 2}};
    for (int slot = 0; slot < E_EQUIP_POS_TYPE::Max; ++slot) {
      for (int position = 0; position < kPositions; ++position) {
        // This bypasses wear, so the key has to be the slot that slotOf finds for the tid, or
        // later requests would look elsewhere. For slot 0, position 0 gets 180311 at level 12 and
        // position 1 gets 180321 at level 10.
        wardrobe.worn[position][slot + 1] = {kFirst + 200 + 10 * position + slot, 12 - 2 * position};
      }
      // For slot 0 these are 180111, 180121, 180221, 180331 and 180441.
      for (const int better : {0, 10, 110, 220, 330}) {
        gains.push_back({E_ROLE_ATTR_TYPE::EQUIP, kFirst + better + slot});
      }
    }
    player.grant(gains);
  }

  // Takes out of the gains what belongs in the wardrobe and leaves the rest in the list. The
  // predicate does the work while it decides: whatever it returns true for has been booked and
  // must not stay.
  void takeRecords(Player& player, std::vector<Triple>& gains, int /*source*/) override {
    Wardrobe& wardrobe = player.of<Wardrobe>();
    Change change;
    const int slotsBefore = wardrobe.slots;
    std::erase_if(gains, [&](const Triple& gain) {
      if (gain.type == E_ROLE_ATTR_TYPE::OTHER_2 && gain.id == kSlots) {
        // Room is capped: 290 slots and a gain of 20 make 300, not 310.
        wardrobe.slots = std::min(wardrobe.slots + static_cast<int>(gain.amount), kMostSlots);
        return true;
      }
      if (gain.type != E_ROLE_ATTR_TYPE::EQUIP) return false;
      // The bag doesn't stack, so an amount of 3 becomes three pieces with an id each.
      for (int i = 0; i < gain.amount; ++i) change.add(wardrobe, {gain.id, gain.level});
      return true;
    });
    change.push(player);
    // The update of single pieces has no field for the room, so the whole bag goes out again. At
    // the cap the number stays the same and nothing is sent.
    if (wardrobe.slots != slotsBefore) player.push(Cmd::equip_list, listBag(player, {}));
  }

 private:
  static constexpr int kSlots = 2;  // an `OTHER_2`: room in the bag of equipment

  /// What comes into the bag and leaves it in one go.
  struct Change {
    Value::List added;
    Value::List gone;

    // Puts the piece under a fresh id, also when it comes back from being worn.
    void add(Wardrobe& wardrobe, const Piece& piece) {
      wardrobe.bag[++wardrobe.lastId] = piece;
      added.push_back(describePiece(piece, wardrobe.lastId));
    }
    // The id is taken by value because callers pass the key of the very entry that is erased here.
    void remove(Wardrobe& wardrobe, std::int64_t id) {
      wardrobe.bag.erase(id);
      gone.push_back(Value::record({{"id", id}}));
    }
    void push(const Player& player) const {
      if (added.empty() && gone.empty()) return;
      player.push(Cmd::update_equip, Value::record({{"add_equip", added}, {"del_equip", gone}}));
    }
  };

  // --- what there is ---

  Value listBag(Player& player, const Value&) {
    const Wardrobe& wardrobe = player.of<Wardrobe>();
    Value::List pieces;
    for (const auto& [id, piece] : wardrobe.bag) pieces.push_back(describePiece(piece, id));
    return Value::record({{"max_equip_num", wardrobe.slots}, {"item_list", pieces}});
  }

  Value tellAllWorn(Player& player, const Value&) {
    return Value::record({{"equip_queue", listWorn(player)}});
  }

  /// Something else is worn there, though not all that was asked for may have been done.
  static void tellWorn(Player& player, const Value& position) {
    player.push(Cmd::update_equip_queue, listPosition(player, position.toInt<int>()));
    updatePower(player);
  }

  // Has to come before any access to `worn`, where position 0 would give the index -1.
  static bool isPosition(const Value& position) {
    return position.toInt() >= 1 && position.toInt() <= kPositions;
  }

  // --- putting on and taking off ---

  /// Refining stays with the position: the better level goes to what is worn from now on.
  Value wear(Player& player, const Value& request) {
    if (!isPosition(request["pos"])) return code(kFailed);
    Wardrobe& wardrobe = player.of<Wardrobe>();
    Change change;
    for (const Value& id : request["ids"].items()) {
      const auto found = wardrobe.bag.find(id.toInt());
      // Ids that aren't in the bag are skipped, which also covers one that is named twice.
      if (found == wardrobe.bag.end()) continue;
      // A copy, because the next line erases the entry that `found` points to.
      Piece piece = found->second;
      change.remove(wardrobe, found->first);
      // For an empty slot this creates a piece with tid 0 and level 0, so nothing is swapped below
      // and nothing goes back to the bag.
      Piece& place = wardrobe.worn[request["pos"].toInt() - 1][slotOf(piece)];
      // With level 12 worn and level 5 from the bag, the new piece gets 12 and the old one returns
      // to the bag with 5. The other way round both keep their levels.
      if (place.level > piece.level) std::swap(place.level, piece.level);
      if (place.tid > 0) change.add(wardrobe, place);
      place = piece;
    }
    if (change.gone.empty()) return code(kFailed);
    change.push(player);
    tellWorn(player, request["pos"]);
    return code(0);
  }

  Value takeOff(Player& player, const Value& request) {
    if (!isPosition(request["pos"])) return code(kFailed);
    Wardrobe& wardrobe = player.of<Wardrobe>();
    Change change;
    for (const Value& tid : request["tids"].items()) {
      // Here the level goes along into the bag, unlike in wear, where the position may keep it.
      std::erase_if(wardrobe.worn[request["pos"].toInt() - 1], [&](const auto& worn) {
        if (worn.second.tid != tid.toInt()) return false;
        change.add(wardrobe, worn.second);
        return true;
      });
    }
    if (change.added.empty()) return code(kFailed);
    change.push(player);
    tellWorn(player, request["pos"]);
    return code(0);
  }

  // --- refining, divine pieces, taking apart ---

  int refine(Player& player, Piece& piece) {
    // Rows are keyed by slot and the level to be reached: slot 2 at level 7 looks for 2008. No row
    // means that there is no further level.
    const auto* next = EquipmentLvConfig.find(slotOf(piece) * 1000 + piece.level + 1);
    if (!next || piece.level >= equipLimitOf(player)) return kFailed;
    // Paid before the level rises; any result but 0 is passed on and leaves the piece as it was.
    const int result = player.spend(next->refine_cost, E_SOURCE::EQUIP_REFINE);
    if (result != 0) return result;
    ++piece.level;
    server_.tellDeed(player, Deed::refine);
    return 0;
  }

  Value refineInBag(Player& player, const Value& request) {
    Wardrobe& wardrobe = player.of<Wardrobe>();
    const auto found = wardrobe.bag.find(request["id"].toInt());
    if (found == wardrobe.bag.end()) return code(kFailed);
    if (const int result = refine(player, found->second)) return code(result);
    Change change;
    // The piece never left the bag, so it is sent under the id that it has, without going through
    // Change::add, which would store a second one.
    change.added.push_back(describePiece(found->second, found->first));
    change.push(player);
    return code(0);
  }

  Value refineWorn(Player& player, const Value& request) {
    if (!isPosition(request["pos"])) return code(kFailed);
    // Stays a failure if the first tid isn't worn here, and the loop then ends at once.
    int result = kFailed;
    for (const Value& tid : request["tids"].items()) {
      // Raises by one level for each time a tid is named, so naming it twice asks for two levels.
      for (auto& [slot, piece] : player.of<Wardrobe>().worn[request["pos"].toInt() - 1]) {
        if (piece.tid == tid.toInt()) result = refine(player, piece);
      }
      if (result != 0) break;
    }
    // Sent after a failure too, since pieces before the failing one have been paid for and raised.
    tellWorn(player, request["pos"]);
    return code(result);
  }

  /// A divine piece keeps its level. Any other one that it takes the place of is taken apart.
  Value raiseGod(Player& player, const Value& request) {
    const int target = request["target"].toInt<int>();
    if (!isPosition(request["pos"]) || !isGod(target)) return code(kFailed);
    std::map<int, Piece>& worn = player.of<Wardrobe>().worn[request["pos"].toInt() - 1];
    const auto found = worn.find(slotOf({target}));
    // A copy, because the slot is overwritten before the old piece is needed for its level and
    // remains.
    const Piece before = found == worn.end() ? Piece() : found->second;
    // 0 stands for both an empty slot and an ordinary piece; the client must name the same in
    // `tid`, so a request based on an outdated view fails.
    const int current = isGod(before.tid) ? before.tid : 0;
    if (current != request["tid"].toInt()) return code(kFailed);
    if (current > 0 && EquipmentConfig.step(current) >= EquipmentConfig.step(target)) return code(kFailed);

    const auto stepOf = [](int tid) { return tid > 0 ? static_cast<int>(EquipmentConfig.step(tid)) : 0; };
    const Triple cost = tools(EquipmentConfigTable::GodEquipItemId,
                              calcGodUpgradeCost(stepOf(current), stepOf(target), slotOf({target})));
    if (const int result = player.spend({cost}, E_SOURCE::EQUIP_UPSTEP)) return code(result);
    // A divine piece at level 8 hands the 8 on. An ordinary one at level 8 leaves the new piece at
    // 0, and its level counts towards the remains granted below.
    worn[slotOf({target})] = {target, current > 0 ? before.level : 0};
    tellWorn(player, request["pos"]);
    if (current == 0 && before.tid > 0)
      player.grant(remainsOfEquipment(before.tid, before.level), E_SOURCE::EQUIP_DECOM);
    return code(0);
  }

  Value takeApart(Player& player, const Value& request) {
    Wardrobe& wardrobe = player.of<Wardrobe>();
    Change change;
    std::vector<Triple> remains;
    for (const Value& id : request["ids"].items()) {
      const auto found = wardrobe.bag.find(id.toInt());
      if (found == wardrobe.bag.end()) continue;
      // Has to be worked out before remove, which ends the entry. An id named twice isn't found
      // again, so it yields remains once.
      addTriples(remains, remainsOfEquipment(found->second.tid, found->second.level));
      change.remove(wardrobe, found->first);
    }
    if (change.gone.empty()) return code(kFailed);
    change.push(player);
    player.grant(remains, E_SOURCE::EQUIP_DECOM);
    return code(0);
  }
};

const FeatureEntry<Equip> equipEntry;

}  // namespace

Value listWorn(Player& player) {
  Value::List positions;
  for (int position = 1; position <= kPositions; ++position)
    positions.push_back(listPosition(player, position));
  return positions;
}

// Sums by attribute id over all positions, with the base values and those from refining in the
// same total.
FightAttrs equipmentOf(Player& player) {
  FightAttrs sums;
  for (const auto& set : player.of<Wardrobe>().worn) {
    for (const auto& [slot, piece] : set) {
      for (const Triple& attribute : EquipmentConfig.base_attr(piece.tid))
        sums[attribute.id] += attribute.amount;
      for (const Triple& attribute : calcRefinedAttrs(piece.tid, piece.level)) {
        sums[attribute.id] += attribute.amount;
      }
    }
  }
  return sums;
}

bool hasEquipment(Player& player) {
  // Level 0 lets every worn piece count, as levels start there and only rise.
  return !player.of<Wardrobe>().bag.empty() || countEquipment(player, 0) > 0;
}
int countEquipment(Player& player, int level) {
  return sumOfWorn(player, [level](const Piece& piece) { return piece.level >= level ? 1 : 0; });
}
int countGodEquipment(Player& player) {
  return sumOfWorn(player, [](const Piece& piece) { return isGod(piece.tid) ? 1 : 0; });
}
int refinementOf(Player& player) {
  return sumOfWorn(player, [](const Piece& piece) { return piece.level; });
}

}  // namespace server
