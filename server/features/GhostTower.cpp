/*
 * Runs a climb through numbered floors with companions and talismans that are lent for that climb.
 * The run's state decides which command is accepted: a won fight opens the box, the box deals
 * cards, and drawing a card leads up to the next floor, while a lost fight waits for a revival.
 * After the last floor's box the run can only be ended. The run is wiped at its end, but the first
 * awards taken and the best floor lie outside it and remain. Commands that change the run push its
 * new description to the player, apart from the card offer, which is told in the reply.
 */
#include <algorithm>
#include <set>
#include <vector>

#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/GhostDupConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/GhostCards.h"
#include "rules/LineupPower.h"
#include "server/Battles.h"
#include "server/Boards.h"
#include "server/Chance.h"
#include "server/Companions.h"
#include "server/EventRecords.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Neighbours.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/fight/Strength.h"
#include "types/AttrType.h"
#include "types/GhostDupType.h"
#include "types/LineupPlaces.h"
#include "types/Tools.h"

using engine::Value;

KEPT(LineupPlaces, pos, talisman_list)

namespace server {
namespace {

// These numbers go to the client as the offer's type.
enum GhostGift { GiftCompanion = 0, GiftTalisman = 1 };

/// Cards that lie face down.
struct Offer {
  int kind = GiftCompanion;
  std::vector<int> tids;
  // Changes and views are counted for the whole offer and survive a new deal, while isSeen belongs
  // to the cards that lie there now.
  int changes = 0;
  int views = 0;
  bool isSeen = false;
};
KEPT(Offer, kind, tids, changes, views, isSeen)

/// A way along the ghost road, with those whom the player has found on it.
struct GhostRun {
  int floor = 0;  // 0 while there is none
  int last = 0;   // that is open to him
  int state = E_GHOST_DUP_STATE::NORMAL;
  int revivals = 0;
  // Holds each tid once, since draw adds nobody who is already here; lineups refer to these
  // entries by tid.
  std::vector<AttendantData> companions;
  std::vector<int> talismans;
  // The places of the latest accepted fight, or the three first companions before it.
  LineupPlaces lineup;
  Offer offer;
};
KEPT(GhostRun, floor, last, state, revivals, companions, talismans, lineup, offer)

struct GhostBook {
  GhostRun run;
  // Stands outside the run so that a new climb can't earn the same first award twice.
  std::set<int> taken;  // first awards, by floor
};
KEPT(GhostBook, run, taken)

/// The league's ghost tower: floors that are fought with those whom the cards bring.
class GhostTower : public Feature {
 public:
  explicit GhostTower(GameServer& server) : Feature(server) {
    commands<GhostTower>({
        {Cmd::ghost_run, &GhostTower::show},
        {Cmd::ghost_revive, &GhostTower::revive},
        {Cmd::ghost_battle, &GhostTower::fight},
        {Cmd::ghost_box, &GhostTower::openBox},
        {Cmd::ghost_offer, &GhostTower::offerCards},
        {Cmd::ghost_draw, &GhostTower::draw},
        {Cmd::ghost_roster, &GhostTower::listRoster},
        {Cmd::ghost_first_award, &GhostTower::takeFirstAward},
        {Cmd::ghost_end, &GhostTower::end},
        {Cmd::ghost_begin, &GhostTower::setOut},
    });
  }

 private:
  static GhostRun& runOf(Player& player) { return player.of<GhostBook>().run; }

  static Value describe(Player& player) {
    const GhostBook& book = player.of<GhostBook>();
    const GhostRun& run = book.run;
    Value::List queue;
    // Empty places hold 0 and are left out of the queue.
    const auto add = [&queue](int place, std::int64_t id) {
      if (id != 0) queue.push_back(Value::record({{"pos", place}, {"tid", id}}));
    };
    for (int i = 0; i < std::ssize(run.lineup.pos); ++i)
      add(i + 1, run.lineup.pos[static_cast<std::size_t>(i)]);
    // Client numbers of the talisman places, in the order of talisman_list: the main one first,
    // then the two others, just as fight fills them.
    constexpr int kPlaces[] = {11, 21, 22};
    for (std::size_t i = 0; i < std::size(kPlaces); ++i) add(kPlaces[i], run.lineup.talisman_list[i]);
    return Value::record({{"code", 0},
                          {"ghost_id", run.floor},
                          {"state", run.state},
                          {"bat_queue", queue},
                          {"max_ghost_id", run.floor == 0 ? 0 : run.last},
                          {"got_ids", Value::List(book.taken.begin(), book.taken.end())},
                          {"relived", run.revivals},
                          {"all_thru", player.of<EventRecords>().ghostFloor}});
  }
  static void tell(Player& player) { player.push(Cmd::ghost_run, describe(player)); }
  Value show(Player& player, const Value&) { return describe(player); }

  // --- the run ---

  static int lastFloorOf(const Player& player) {
    // Goes through all rows without stopping, so the last row whose limit the player meets wins,
    // and the table has to be in ascending order. It stays 0 if he meets none.
    std::int64_t last = 0;
    for (const GhostDupConfigRow& floor : GhostDupConfig.getRows()) {
      if (floor.dh_limit <= player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)) last = floor.id;
    }
    return static_cast<int>(last);
  }

  static AttendantData makeGhost(int tid) {
    // Training comes as level, star, breach, but makeCompanion takes breach before star; keep the
    // two orders apart when changing either.
    const auto [level, star, breach] = ghostTraining();
    return makeCompanion(tid, level, breach, star);
  }

  /// The first three are nobody special.
  Value setOut(Player& player, const Value&) {
    constexpr std::size_t kFirst = 3;
    constexpr std::int64_t kPlain = 2;  // gradation
    GhostRun& run = runOf(player);
    // Needs a league, and a run that is still going has to be ended first.
    if (player.league == 0 || run.floor != 0) return code(kFailed);
    const Triple attempt{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::GHOST_DUP_TIMES, 1};
    // The attempt is paid before the run is touched, so a failed payment leaves everything as it
    // was.
    if (const int result = player.spend({attempt})) return code(result);
    // Replaces the whole run, which also resets state, revivals, lineup and offer.
    run = {.floor = 1, .last = lastFloorOf(player)};
    while (run.companions.size() < kFirst) {
      const int tid = drawCompanion(run, {}, kPlain);
      // The size before the push is the index of the next place, so the three fill places 0, 1 and
      // 2. Each one counts as known in the next draw, which keeps them different while there are
      // new ones to draw.
      run.lineup.pos[run.companions.size()] = tid;
      run.companions.push_back(makeGhost(tid));
    }
    tell(player);
    return code(0);
  }

  Value revive(Player& player, const Value&) {
    GhostRun& run = runOf(player);
    if (run.state != E_GHOST_DUP_STATE::DEAD || run.revivals >= kRevivals) return code(kFailed);
    // Judged by the revivals before this one: with kFreeRevivals at 1, the first would be free and
    // the second would cost gold.
    const bool isFree = run.revivals < kFreeRevivals;
    const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, kRevivalPrice};
    if (const int result = isFree ? 0 : player.spend({price})) return code(result);
    // Free revivals count towards kRevivals too. The floor stays the same, so the player fights it
    // again.
    ++run.revivals;
    run.state = E_GHOST_DUP_STATE::NORMAL;
    tell(player);
    return code(0);
  }

  Value end(Player& player, const Value&) {
    constexpr int kBoard = 20;
    GhostRun& run = runOf(player);
    if (run.floor == 0) return code(kFailed);
    // Works in whatever state the run is. Floor 0 marks that there is none, which lets setOut
    // begin another.
    run = {};
    tell(player);
    return Value::record({{"code", 0}, {"rank", rankOf(server_, kBoard, player)}});
  }

  // --- fights ---

  static bool isPossible(const GhostRun& run, const LineupPlaces& lineup) {
    const auto* floor = GhostDupConfig.find(run.floor);
    std::set<int> seen;
    for (int i = 0; i < std::ssize(lineup.pos); ++i) {
      const int tid = lineup.pos[static_cast<std::size_t>(i)];
      if (tid == 0) continue;
      const bool isThere = std::ranges::count(run.companions, tid, &AttendantData::tid) > 0;
      // Refuses companions who aren't in the run, the same one twice, and places beyond the
      // floor's number: with bat_att_num at 3, only indices 0 to 2 may be filled.
      if (!isThere || !seen.insert(tid).second || i >= floor->bat_att_num) return false;
    }
    for (int i = 0; i < std::ssize(lineup.talisman_list); ++i) {
      const auto tid = static_cast<int>(lineup.talisman_list[static_cast<std::size_t>(i)]);
      if (tid == 0) continue;
      const bool isThere = std::ranges::count(run.talismans, tid) > 0;
      // A talisman fits just one place, the one in its row, counted from 1. That also keeps the
      // same talisman from standing in two places.
      if (!isThere || BaseTalismanConfig.pos(tid) != i + 1 || i >= floor->bat_tal_num) return false;
    }
    // Talismans alone are no lineup; at least one companion has to fight.
    return !seen.empty();
  }

  /// As strong as the lineup screen says.
  static Lineup lineupFor(Player& player) {
    constexpr int kFloorOfResonance = 10;
    const GhostRun& run = runOf(player);
    // Starts from the player's ordinary lineup to keep its other fields, then replaces fighters,
    // talismans, power, attributes, initiative and resonance with those of the run.
    Lineup lineup = lineupOf(player);
    lineup.fighters.clear();
    lineup.talismans.clear();
    LineupParts parts = basicsOf(player);
    // Everyone gets the tower's fixed equipment, so the player's own doesn't count here.
    parts.equipment = ghostEquipment();
    std::vector<int> companions;
    for (const int tid : run.lineup.pos) {
      const auto found = std::ranges::find(run.companions, tid, &AttendantData::tid);
      // Empty places hold tid 0, which matches no companion and is skipped here.
      if (found == run.companions.end()) continue;
      // Points into run.companions, so that vector mustn't change before the power has been
      // calculated.
      parts.members.push_back({.companion = &*found});
      lineup.fighters.push_back(fighterOf(*found));
      companions.push_back(tid);
    }
    for (const std::int64_t id : run.lineup.talisman_list) {
      using Table = BaseTalismanConfigTable;
      const int tid = static_cast<int>(id);
      if (tid == 0) continue;
      parts.talismans.push_back({tid, Table::MaxStrengLv, Table::MaxStartLv});
      // The skill table is keyed by tid and star together: tid 12 at star 5 would be row 12005.
      // Tower talismans have the highest star and level.
      const auto skill = TalismanExAttrConfig.skill_id(tid * 1000 + Table::MaxStartLv);
      lineup.talismans.push_back(
          {.id = tid, .skill = static_cast<int>(skill), .step = Table::MaxStrengLv / 20});
    }
    const LineupPower strength = calcLineupPower(parts);
    lineup.power = strength.power;
    lineup.attributes = strength.chances;
    lineup.initiative = static_cast<int>(strength.initiative);
    // Below floor 10 there is no resonance, whoever fights together.
    lineup.resonance = run.floor >= kFloorOfResonance ? resonanceOf(companions) : 0;
    return lineup;
  }

  Value fight(Player& player, const Value& request) {
    GhostRun& run = runOf(player);
    const bool isSkipped = request["plays"].toInt() == 0;
    // The client names the floor it means to fight, so a late or repeated request can't start a
    // fight on another floor. The state has to be NORMAL, which shuts out fights before the box,
    // the card or the revival is dealt with.
    if (run.floor == 0 || request["floor"] != run.floor || run.state != E_GHOST_DUP_STATE::NORMAL)
      return code(kFailed);
    LineupPlaces lineup;
    // Request entries count from 0 and places from 1.
    for (std::int64_t i = 0; i < std::ssize(lineup.pos); ++i)
      lineup.put(i + 1, request["companions"][i].toInt());
    lineup.talisman_list = {request["main_talisman"][0].toInt(), request["talismans"][0].toInt(),
                            request["talismans"][1].toInt()};
    // Checked before any ticket is spent or the stored lineup is replaced.
    if (!isPossible(run, lineup)) return code(kFailed);
    if (isSkipped) {
      // How far fights may be skipped depends on the best floor ever reached, not on this run.
      const bool isAllowed = run.floor <= GhostDupConfig.dh_fast_bat(player.of<EventRecords>().ghostFloor);
      if (!isAllowed) return code(kFailed);
      if (const int result = player.spend({tools(kSweepTicket)})) return code(result);
    }
    // Has to be stored before the battle starts, because lineupFor reads the places from the run
    // and not from the request.
    run.lineup = lineup;
    const int stage = static_cast<int>(GhostDupConfig.dup_id(run.floor));
    const auto outcome = server_.battles.start(player, {.challenger = lineupFor(player),
                                                        .defender = monstersOf(stage),
                                                        .scene = stage,
                                                        .isSkipped = isSkipped});
    // A battle that didn't take place leaves the state alone, so it counts neither as won nor as
    // lost.
    if (outcome.code != 0) return code(outcome.code);
    if (outcome.isVictory) {
      int& best = player.of<EventRecords>().ghostFloor;
      // Never goes down, so a later and shorter climb doesn't lower the rank or lock first awards.
      best = std::max(best, run.floor);
    }
    run.state = outcome.isVictory ? E_GHOST_DUP_STATE::CAN_GET_BOX_AWARD : E_GHOST_DUP_STATE::DEAD;
    tell(player);
    return code(0);
  }

  // --- awards ---

  /// Soul fire and silver, and on every third floor shards of somebody from the roster.
  static std::vector<Triple> boxOf(const GhostRun& run) {
    using namespace E_ROLE_ATTR_TYPE;
    // Both amounts grow with the floor: floor 6 gives 15 + 6 = 21 soul fire and 2000 * 6 = 12000
    // silver.
    std::vector<Triple> box{{ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT, 15.0 + run.floor},
                            {ASSETS, E_CURRENCY_ATTR::SILVER, 2000.0 * run.floor}};
    const auto& extra = GhostDupConfig.ex_award(run.floor);
    // The floor's row decides whether there is an extra; an empty list or a first number that
    // isn't positive means none.
    if (!extra.empty() && extra.front() > 0) {
      // Equal weights give everyone in the roster the same chance. The roster isn't empty, since
      // setOut puts three into it and nothing but the end of the run removes them.
      const AttendantData& found = drawFrom(run.companions, [](const AttendantData&) { return 1; });
      box.push_back(tools(BaseAttendantConfig.chip_id(found.tid), 2));
    }
    return box;
  }

  Value openBox(Player& player, const Value&) {
    GhostRun& run = runOf(player);
    if (run.state != E_GHOST_DUP_STATE::CAN_GET_BOX_AWARD) return code(kFailed);
    // Drawn once and kept, because the shards are random: the granted box and the one told in the
    // reply have to be the same.
    const std::vector<Triple> box = boxOf(run);
    player.grant(box, E_SOURCE::GHOST_DUP);
    const bool isLast = run.floor >= run.last;
    run.state = isLast ? E_GHOST_DUP_STATE::FINISHED : E_GHOST_DUP_STATE::CAN_DRAW_CARD;
    // Dealt and stored now, so asking for the offer again shows the same cards. The floor still
    // has its old number here, and makeOffer relies on that.
    if (!isLast) run.offer = makeOffer(run);
    tell(player);
    return Value::record({{"code", 0}, {"award_list", listGains(box)}});
  }

  Value takeFirstAward(Player& player, const Value& request) {
    const int floor = request["floor"].toInt<int>();
    const std::vector<Triple>& award = GhostDupConfig.first_thru(floor);
    // Compares with the best floor ever reached, so awards can be taken without a run. Floors
    // whose award is empty are refused.
    if (award.empty() || floor > player.of<EventRecords>().ghostFloor) return code(kFailed);
    // Inserting is both the check and the mark, so a second request for the same floor fails
    // before anything is granted.
    if (!player.of<GhostBook>().taken.insert(floor).second) return code(kFailed);
    tell(player);
    player.grant(award, E_SOURCE::GHOST_FIRST_PASS);
    return Value::record({{"code", 0}, {"award_list", listGains(award)}});
  }

  // --- cards ---

  /// One of these who isn't on the other cards, and is new as long as anybody is.
  static int drawNew(const std::vector<int>& all, const std::vector<int>& known,
                     const std::vector<int>& drawn) {
    const auto isIn = [](const std::vector<int>& list, int tid) { return std::ranges::count(list, tid) > 0; };
    std::vector<int> fresh;
    std::vector<int> others;
    for (const int tid : all) {
      if (!isIn(drawn, tid)) (isIn(known, tid) ? others : fresh).push_back(tid);
    }
    return drawFrom(fresh.empty() ? others : fresh, [](int) { return 1; });
  }
  static int drawCompanion(const GhostRun& run, const std::vector<int>& drawn, std::int64_t gradation) {
    std::vector<int> all;
    for (const BaseAttendantConfigRow& row : BaseAttendantConfig.getRows()) {
      // The gradation is an upper limit, so lower ones are drawn as well.
      if (row.can_recruit == 1 && row.gradation <= gradation) all.push_back(static_cast<int>(row.id));
    }
    std::vector<int> known;
    for (const AttendantData& each : run.companions) known.push_back(each.tid);
    return drawNew(all, known, drawn);
  }
  static int drawTalisman(const GhostRun& run, const std::vector<int>& drawn) {
    std::vector<int> all;
    for (const BaseTalismanConfigRow& row : BaseTalismanConfig.getRows())
      all.push_back(static_cast<int>(row.id));
    return drawNew(all, run.talismans, drawn);
  }

  /// Talismans where the next place for one is near, and now and then later.
  static Offer makeOffer(const GhostRun& run) {
    constexpr std::size_t kCards = 4;
    constexpr int kTurns = 4;
    constexpr std::int64_t kAnybody = 4;  // the highest gradation
    // Floors 3, 7, 11 and so on give talismans, the others companions.
    Offer offer{.kind = run.floor % kTurns == kTurns - 1 ? GiftTalisman : GiftCompanion};
    while (offer.tids.size() < kCards) {
      // The cards dealt so far are passed along, which makes the four differ from each other.
      const int tid = offer.kind == GiftTalisman ? drawTalisman(run, offer.tids)
                                                 : drawCompanion(run, offer.tids, kAnybody);
      offer.tids.push_back(tid);
    }
    return offer;
  }

  /// Faces are told once he has paid for them or has chosen.
  static Value describe(const GhostRun& run, bool isOpen) {
    const Offer& offer = run.offer;
    std::int64_t gradation = 0;
    for (const AttendantData& each : run.companions) gradation += BaseAttendantConfig.gradation(each.tid);
    const bool isSeen = offer.isSeen || isOpen;
    Value record =
        Value::record({{"code", 0},
                       {"type", offer.kind},
                       {"ids", isSeen ? Value(Value::List(offer.tids.begin(), offer.tids.end())) : Value()},
                       {"change_times", offer.changes},
                       {"view_times", offer.views}});
    if (!isOpen) record.set("ttl_gradation", gradation);
    return record;
  }

  // Serves three requests: to view the faces, to change the cards, or just to see how the offer
  // stands. A view of cards already seen falls through to the plain description and costs nothing.
  Value offerCards(Player& player, const Value& request) {
    constexpr int kView = 1;
    constexpr int kChange = 2;
    constexpr int kPriceOfChange = 83;
    constexpr int kPriceOfView = 84;
    GhostRun& run = runOf(player);
    Offer& offer = run.offer;
    if (run.state != E_GHOST_DUP_STATE::CAN_DRAW_CARD) return code(kFailed);
    const std::int64_t kind = request["kind"].toInt();
    // The price is the number of a system parameter, whose first triple is what has to be paid.
    const auto pay = [&player](int price) {
      return player.spend({triplesOf(SystemParamConfig.value(price)).front()});
    };
    if (kind == kView && !offer.isSeen) {
      if (offer.views >= kGhostViews) return code(kFailed);
      if (const int result = pay(kPriceOfView)) return code(result);
      ++offer.views;
      offer.isSeen = true;
    } else if (kind == kChange) {
      if (offer.changes >= kGhostChanges) return code(kFailed);
      if (const int result = pay(kPriceOfChange)) return code(result);
      // A new deal starts with zero counts and hidden faces. The counts are brought over so that
      // the limits hold across deals, but the new faces have to be paid for again.
      const Offer before = std::exchange(offer, makeOffer(run));
      offer.changes = before.changes + 1;
      offer.views = before.views;
    }
    return describe(run, false);
  }

  Value draw(Player& player, const Value& request) {
    GhostRun& run = runOf(player);
    const std::int64_t card = request["card"].toInt();
    // Cards are counted from 1, so card 1 is index 0 in the offer.
    if (run.state != E_GHOST_DUP_STATE::CAN_DRAW_CARD || card < 1 || card > std::ssize(run.offer.tids))
      return code(kFailed);
    // Built before the offer is cleared below, since it shows all the faces.
    const Value reply = describe(run, true);
    const int tid = run.offer.tids[static_cast<std::size_t>(card - 1)];
    // Someone already in the run isn't added twice; such a card brings nothing, but the player
    // still moves on.
    const bool isKnown = run.offer.kind == GiftTalisman
                             ? std::ranges::count(run.talismans, tid) > 0
                             : std::ranges::count(run.companions, tid, &AttendantData::tid) > 0;
    if (!isKnown && run.offer.kind == GiftTalisman) run.talismans.push_back(tid);
    if (!isKnown && run.offer.kind == GiftCompanion) run.companions.push_back(makeGhost(tid));
    run.offer = {};
    run.state = E_GHOST_DUP_STATE::NORMAL;
    // The floor rises here and not when the fight is won, so the box and the cards still belong to
    // the floor just beaten.
    ++run.floor;
    tell(player);
    return reply;
  }

  Value listRoster(Player& player, const Value&) {
    using Table = BaseTalismanConfigTable;
    const GhostRun& run = runOf(player);
    Value::List companions;
    // Qualified because the class's own describe methods would hide the one for companions.
    for (const AttendantData& each : run.companions) companions.push_back(server::describe(each));
    Value::List talismans;
    for (const int tid : run.talismans) {
      // Lent talismans have no id of their own, hence 0. Level and star are the same highest
      // values that lineupFor fights with.
      talismans.push_back(Value::record(
          {{"id", 0}, {"tid", tid}, {"level", int{Table::MaxStrengLv}}, {"star", int{Table::MaxStartLv}}}));
    }
    return Value::record({{"code", 0}, {"own_atts", companions}, {"own_tals", talismans}});
  }
};

const FeatureEntry<GhostTower> ghostTowerEntry;
// The number has to match kBoard in end, which asks for the rank on this board. Players without a
// league score 0, however high they have climbed.
const BoardEntry ghostTowerBoardEntry(20, [](Player& player) {
  const int floor = player.league == 0 ? 0 : player.of<EventRecords>().ghostFloor;
  return Standing{
      .score = static_cast<double>(floor), .value = player.of<Membership>().league, .second = floor};
});

}  // namespace
}  // namespace server
