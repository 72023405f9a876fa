/*
 * Moves a player round a board of numbered grids and plays out the event he lands on. A roll or a
 * walk sets the grid, then `arrive` draws an event: some kinds pay at once, others are stored on
 * the board and block further moves until `answer` resolves them. Either way the event ends in
 * `finish`, which frees the board and counts it towards the journey with an invited friend. Rolls
 * also fill three boxes. When a journey ends, both friends get a log entry with an award, to be
 * claimed later or sent by letter.
 */
#include <algorithm>
#include <map>
#include <set>

#include "config/BaseAttendantConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TravelBoxConfig.h"
#include "config/TravelConfig.h"
#include "config/TravelEventConfig.h"
#include "config/TravelLevelConfig.h"
#include "data/tables/TableFile.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/system/Files.h"
#include "lib/protocol/Commands.h"
#include "rules/Friendship.h"
#include "server/Battles.h"
#include "server/Chance.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/Journeys.h"
#include "server/Letters.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Rows.h"
#include "types/AttrType.h"
#include "types/BoxState.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

// Result codes.
constexpr int kEventWaits = 25001001;
constexpr int kNobodyComes = 25000001;

constexpr int kDice = 10004;
// Together with the next constant this caps the counted rolls at 3 * 10 = 30, the number that
// opens the last box.
constexpr int kBoxCount = 3;
constexpr int kRollsToABox = 10;

/// The kinds of events, as `TravelEventConfig` numbers them.
enum TravelKind { Find = 1, Chest, Trade, Question, Companion, ForTwo, Alone, Strength, Fight };

/// The right answers by question. They stand in a table of their own, which the client doesn't read.
const std::map<int, int>& answers() {
  // Read at the first call and kept from then on, so a change to the table takes effect after a
  // restart.
  static const std::map<int, int> known = [] {
    std::map<int, int> read;
    const std::string text = engine::files().read("config/idConfig.csv").value_or("");
    TableFile file(text);
    const auto& names = file.getNames();
    // The column is found by its heading, so its position in the table is free. Without such a
    // heading this is the number of headings.
    const auto column = static_cast<std::size_t>(std::ranges::find(names, "corret") - names.begin());
    // A row too short to have the column ends the reading altogether; it isn't skipped.
    for (std::vector<std::string_view> row; file.nextRow(row) && column < row.size();) {
      read[engine::Value(std::string(row[0])).toNumber().toInt<int>()] =
          engine::Value(std::string(row[column])).toNumber().toInt<int>();
    }
    return read;
  }();
  return known;
}

struct TravelEvent {
  // For a question this is a key of `answers()`, for other kinds a row of `TravelEventConfig`.
  // `kind` tells which, so the two must be set together.
  int id = 0;  // 0 for none
  int kind = 0;
  int npc = 0;
};
KEPT(TravelEvent, id, kind, npc)

/// Where a player is on the board.
struct TravelBoard {
  // 0 until the player opens a level; `roll` refuses to move before that.
  int level = 0;
  // Each level keeps its own position, so a player who changes levels and comes back stands where
  // he left off.
  std::map<int, int> grids;  // by level
  TravelEvent waits;         // for his answer
  int rolls = 0;             // since the boxes were last empty
  std::set<int> taken;
  int companion = 0;  // the friend who comes along
  int eventsTogether = 0;
};
KEPT(TravelBoard, level, grids, waits, rolls, taken, companion, eventsTogether)

/// The travel board: a ring of places on which something waits with each roll of the die.
class Travel : public Feature {
 public:
  explicit Travel(GameServer& server) : Feature(server) {
    commands<Travel>({{Cmd::travel, &Travel::open},
                      {Cmd::travel_roll, &Travel::roll},
                      {Cmd::travel_walk, &Travel::walk},
                      {Cmd::travel_answer, &Travel::answer},
                      {Cmd::travel_box, &Travel::takeBox},
                      {Cmd::travel_award, &Travel::takeAward}});
  }

 private:
  /// What waited there may have left the tables since.
  static TravelBoard& boardOf(Player& player) {
    TravelBoard& board = player.of<TravelBoard>();
    const TravelEvent& event = board.waits;
    // Questions are looked up among the answers, other events in their config. An unknown one is
    // dropped, since it would otherwise block each roll and walk. The check also lets `answer` use
    // `at` on a question's id.
    const bool isKnown =
        event.kind == Question ? answers().contains(event.id) : TravelEventConfig.find(event.id) != nullptr;
    if (!isKnown) board.waits = {};
    return board;
  }
  Journeys::Today& journeysOf(Player& player) const {
    return player.of<Journeys>().today.on(server_.today());
  }

  // A level that hasn't been visited starts on grid 1; `try_emplace` leaves a position that is
  // already there alone.
  static int gridOf(TravelBoard& board) { return board.grids.try_emplace(board.level, 1).first->second; }
  static int gridsOf(int level) {
    return static_cast<int>(
        std::ranges::count(TravelConfig.getRows(), std::int64_t{level}, &TravelConfigRow::level));
  }

  static bool isOpen(const Player& player, int level) {
    const auto* const row = TravelLevelConfig.find(level);
    // All conditions must be met; a level with an empty list of them is open to everybody, and an
    // unknown level is closed.
    return row && std::ranges::all_of(row->condition, [&player](const Triple& each) {
             return static_cast<double>(player.has(each.type, each.id)) >= each.amount;
           });
  }

  // --- the board ---

  Value open(Player& player, const Value& request) {
    TravelBoard& board = boardOf(player);
    const int level = request["level"].toInt<int>();
    // Level 0 means that the client names none, and the board stays on its present one.
    if (level != 0 && !isOpen(player, level)) return code(kFailed);
    const int friendly = request["player_id"].toInt<int>();
    // The friend who is already along isn't invited again, so reopening the board with him uses up
    // no invitation.
    if (friendly != 0 && friendly != board.companion && !takeAlong(player, friendly)) {
      return code(kNobodyComes);
    }
    // Set only after the friend has been accepted: a refusal leaves the level as it was.
    if (level != 0) board.level = level;
    return describe(player);
  }

  Value describe(Player& player) {
    TravelBoard& board = boardOf(player);
    const Player* const companion = server_.findPlayer(board.companion);
    return Value::record({{"code", 0},
                          {"level", board.level},
                          {"grid", gridOf(board)},
                          {"event_type", board.waits.kind},
                          {"event_id", board.waits.id},
                          {"box_state", listBoxes(board)},
                          {"dice", board.rolls},
                          {"fri_info", companion ? Value::list({companion->describe()}) : Value::List()},
                          {"fri_time", board.eventsTogether}});
  }

  Value roll(Player& player, const Value&) {
    TravelBoard& board = boardOf(player);
    if (board.level == 0) return code(kFailed);
    // An event that waits would be overwritten by the next one, so the player is reminded of it
    // before he pays for anything.
    if (board.waits.id != 0) return tellWaiting(board);
    const Value& costs = SystemParamConfig.value(60);
    // The costs are listed from level 1 on, so level 3 reads entry 2. An entry that gives no
    // number counts as 1.
    const Triple strength{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::VIT,
                          static_cast<double>(costs[board.level - 1].toInt(1))};
    if (const int missing = player.spend({strength})) return code(missing);
    constexpr int kFaces = 6;
    // `open` is what sets the level, and its reply has put grid 1 in the map by then. A bare `[]`
    // on a level without an entry would start it at 0.
    int& grid = board.grids[board.level];
    const auto steps = static_cast<int>(engine::randomSource().whole(1, kFaces));
    // Grids count from 1, hence the shift down before the remainder and up after it. On a ring of
    // 20, a 5 thrown on grid 18 gives (18 - 1 + 5) % 20 + 1 = 3. The `max` avoids a division by
    // zero for a level without grids.
    grid = (gridOf(board) - 1 + steps) % std::max(gridsOf(board.level), 1) + 1;
    // Rolls beyond 30 are lost, not saved for the next round of boxes, until the player has
    // emptied all three.
    board.rolls = std::min(board.rolls + 1, kBoxCount * kRollsToABox);
    player.push(Cmd::travel_boxes, Value::record({{"box_state", listBoxes(board)}, {"dice", board.rolls}}));
    return arrive(player);
  }

  /// Straight to a named place.
  Value walk(Player& player, const Value& request) {
    TravelBoard& board = boardOf(player);
    const auto* const place = TravelConfig.find(request["place"].toInt());
    // The place must lie on the level he is on and not be marked `is_appoint`. Unlike a roll, a
    // walk doesn't count towards the boxes.
    if (!place || place->level != board.level || place->is_appoint != 0) return code(kFailed);
    if (board.waits.id != 0) return tellWaiting(board);
    if (const int missing = player.spend({tools(kDice)})) return code(missing);
    board.grids[board.level] = static_cast<int>(place->grid);
    return arrive(player);
  }

  static Value tellWaiting(const TravelBoard& board) {
    return Value::record({{"code", kEventWaits},
                          {"event_type", board.waits.kind},
                          {"event_id", board.waits.id},
                          {"npc", board.waits.npc}});
  }

  // --- events ---

  Value arrive(Player& player) {
    TravelBoard& board = boardOf(player);
    const int grid = gridOf(board);
    // Places are keyed by level and grid: grid 7 of level 3 is 307.
    const auto* const place = TravelConfig.find(board.level * 100 + grid);
    if (!place) return code(kFailed);
    const TravelEvent event = chooseEvent(*place, board.companion != 0);
    // These four kinds need a reply, so nothing is granted yet and `answer` settles them. The rest
    // are paid and finished within this call.
    const bool isAsking =
        event.kind == Chest || event.kind == Trade || event.kind == Question || event.kind == Fight;
    std::vector<Triple> award;
    if (isAsking) {
      board.waits = event;
    } else {
      award = giftOf(event, *place, board.level);
      player.grant(award, E_SOURCE::TRAVEL_DICE);
      finish(player, event);
    }
    return Value::record({{"code", 0},
                          {"grid", grid},
                          {"event_type", event.kind},
                          {"event_id", event.id},
                          {"award", listGains(award)},
                          {"npc", event.npc}});
  }

  /// Some events are only for those who are alone, others for two.
  static TravelEvent chooseEvent(const TravelConfigRow& place, bool isTogether) {
    std::vector<Pair> fitting;
    std::ranges::copy_if(place.event, std::back_inserter(fitting), [isTogether](const Pair& each) {
      // An id without a row counts as kind 0 and stays in the draw. So the id that stands for a
      // question needs no row of its own.
      const auto kind = TravelEventConfig.find(each.first) ? TravelEventConfig.type(each.first) : 0;
      return kind != (isTogether ? Alone : ForTwo);
    });
    const auto id = static_cast<int>(drawFrom(fitting, &Pair::second).first);
    // Here the constant is compared with an id, not a kind: this entry stands for questions in
    // general, and the actual one is drawn separately.
    if (id == Question) return chooseQuestion();
    const auto& row = rowOf(TravelEventConfig, id);
    // The companion is named only if he has a chip to give. Otherwise `npc` stays 0, and `giftOf`
    // takes that as a sign to draw an ordinary find.
    const bool isCompanion = row.type == Companion && BaseAttendantConfig.chip_id(row.npc_path) != 0;
    return {.id = id,
            .kind = static_cast<int>(row.type),
            .npc = isCompanion ? static_cast<int>(row.npc_path) : 0};
  }

  static TravelEvent chooseQuestion() {
    constexpr int kAsking[] = {2102, 2103, 2104, 2208, 2211, 2307, 2406, 2504};
    const auto pick = [](const auto& list) {
      return list[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(list) - 1))];
    };
    // The map's keys needn't be consecutive, so the draw is for a position in it and not for an
    // id.
    const auto question =
        std::next(answers().begin(), engine::randomSource().whole(0, std::ssize(answers()) - 1));
    return {.id = question->first, .kind = Question, .npc = pick(kAsking)};
  }

  static std::vector<Triple> giftOf(const TravelEvent& event, const TravelConfigRow& place, int level) {
    constexpr int kFinds = 92000;
    switch (event.kind) {
      case Companion:
        // One chip of the companion met; without one the case falls out of the switch to the drop
        // at the end, 92003 on level 3.
        if (event.npc != 0) return {tools(BaseAttendantConfig.chip_id(event.npc))};
        break;
      case Strength:
        return {{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::VIT, 2}};
      case ForTwo:
      case Alone:
        // Grows with the level: 6000 silver on level 3.
        return {{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 2000.0 * level}};
      default:
        // The same chance for each award that the place shows; a place that shows none falls back
        // to the drop below.
        if (!place.show_award.empty()) return {drawFrom(place.show_award, [](const Triple&) { return 1; })};
    }
    return {drawDrop(kFinds + level)};
  }

  Value answer(Player& player, const Value& request) {
    constexpr int kAccept = 2;
    constexpr int kBought = 92010;
    constexpr int kRight = 91401;
    constexpr int kWrong = 914011;
    // A copy, because `finish` clears the board's event before it looks at the kind. A reference
    // would read 0 there, and events for two or for one alone would be counted.
    const TravelEvent event = boardOf(player).waits;
    const int choice = request["choice"].toInt<int>();
    if (event.id == 0) return code(kFailed);
    // Holds for offers and fights. For a question the choice is the number of an answer, and the
    // result is replaced below.
    bool isGood = choice == kAccept;
    std::vector<Triple> award;
    if (event.kind == Question) {
      isGood = answers().at(event.id) == choice;
      // A wrong answer brings something too, from a drop of its own.
      award = {drawDrop(isGood ? kRight : kWrong)};
    } else if (isGood && event.kind == Fight) {
      return fight(player, event);
    } else if (isGood) {
      // If he can't pay, the event goes on waiting and he may still decline it. Declining reaches
      // `finish` with an empty award and `ret` 1.
      if (const int missing = player.spend(TravelEventConfig.cost(event.id))) return code(missing);
      award = {drawDrop(kBought + boardOf(player).level)};
    }
    player.grant(award, E_SOURCE::TRAVEL);
    finish(player, event);
    return Value::record({{"code", 0}, {"ret", isGood ? 0 : 1}, {"award", listGains(award)}});
  }

  Value fight(Player& player, const TravelEvent& event) {
    constexpr int kSpoils = 92020;
    const int stage = static_cast<int>(TravelEventConfig.scene(event.id));
    const auto outcome = server_.battles.start(player, {.challenger = lineupOf(player),
                                                        .defender = monstersOf(stage),
                                                        .scene = stage,
                                                        .award = {drawDrop(kSpoils + boardOf(player).level)},
                                                        .source = E_SOURCE::TRAVEL});
    // A battle that didn't take place leaves the event waiting. Once fought it is over, even when
    // lost, and `ret` tells which it was.
    if (outcome.code != 0) return code(outcome.code);
    finish(player, event);
    return Value::record({{"code", 0}, {"ret", outcome.isVictory ? 0 : 1}});
  }

  /// The friend comes along for a few events; those that are for two or for one alone don't count.
  void finish(Player& player, const TravelEvent& event) {
    TravelBoard& board = boardOf(player);
    board.waits = {};
    if (board.companion == 0 || event.kind == ForTwo || event.kind == Alone) return;
    // The daily limit on invitations also serves as the length of a journey: the event that
    // reaches it ends the journey.
    if (++board.eventsTogether >= kJourneysADay) part(player);
  }

  // --- boxes ---

  static BoxState stateOf(const TravelBoard& board, int box) {
    // This comes first, because the rolls for a taken box are still there until the whole round is
    // over. Box 2 opens at 20 rolls.
    if (board.taken.contains(box)) return BoxState::Got;
    return board.rolls >= box * kRollsToABox ? BoxState::CanGet : BoxState::CantGet;
  }
  static Value listBoxes(const TravelBoard& board) {
    Value::List states;
    for (int box = 1; box <= kBoxCount; ++box) states.emplace_back(stateOf(board, box));
    return states;
  }

  Value takeBox(Player& player, const Value& request) {
    TravelBoard& board = boardOf(player);
    const int box = request["box"].toInt<int>();
    const auto* const boxes = TravelBoxConfig.find(board.level);
    // The state check refuses both a box that isn't full yet and one that has been taken in this
    // round.
    if (!boxes || box < 1 || box > kBoxCount || stateOf(board, box) != BoxState::CanGet) return code(kFailed);
    int slot = 0;
    if (box < kBoxCount) {
      player.grant(box == 1 ? boxes->award1 : boxes->award2, E_SOURCE::TRAVEL_BOX);
    } else {
      // The fourth number of an award is its weight. The wheel tells it once it has stopped.
      const Triple& award = drawFrom(boxes->award, &Triple::level);
      // The slot is the award's position in the config list, counted from 1, with 0 for the boxes
      // without a wheel. It works because `award` refers into that list; a copy would make the
      // subtraction meaningless.
      slot = static_cast<int>(&award - boxes->award.data()) + 1;
      // Rebuilt from three fields so that the weight doesn't go along as the award's level.
      player.grant({{award.type, award.id, award.amount}}, E_SOURCE::TRAVEL);
    }
    board.taken.insert(box);
    // The third box closes the round whichever one it was: all are empty again and the rolls start
    // from 0. The push below then shows the new round.
    if (board.taken.size() == kBoxCount) {
      board.taken.clear();
      board.rolls = 0;
    }
    player.push(Cmd::travel_boxes, Value::record({{"box_state", listBoxes(board)}, {"dice", board.rolls}}));
    return Value::record({{"code", 0}, {"award_index", slot}});
  }

  // --- friends ---

  bool takeAlong(Player& player, int id) {
    Player* const other = server_.findPlayer(id);
    // The friendship must stand on both sides.
    const bool areFriends = other && player.ties[id].isFriend && other->ties[player.id].isFriend;
    // Inviting and being invited are counted apart, each with its own daily limit. All refusals
    // come before the present journey is touched.
    if (!areFriends || journeysOf(player).invited >= kJourneysADay ||
        journeysOf(*other).wasInvited >= kJourneysADay) {
      return false;
    }
    TravelBoard& board = boardOf(player);
    // The earlier friend is paid off first, while his id and the shared events are still on the
    // board.
    if (board.companion != 0) part(player);
    board.companion = id;
    board.eventsTogether = 0;
    ++journeysOf(player).invited;
    ++journeysOf(*other).wasInvited;
    return true;
  }

  /// The journey is over: both have come closer, and each finds something that it has brought. It is more for
  /// close friends.
  void part(Player& player) {
    TravelBoard& board = boardOf(player);
    Player* const other = server_.findPlayer(board.companion);
    // Count and friend are cleared before anything is paid, so the same events can't be rewarded
    // twice. A journey without events ends silently and brings neither silver nor intimacy.
    const int events = std::exchange(board.eventsTogether, 0);
    board.companion = 0;
    if (!other || events == 0) return;
    const int intimacy = SystemParamConfig.value(50).toInt<int>();
    const auto remember = [&](Player& one, Player& companion, bool wasInvited) {
      // The closeness after the increase, so this journey already counts towards its own bonus.
      const int closeness = one.ties[companion.id].intimacy += intimacy;
      // With 4 events and a factor of 10 this is 30 * 4 * 110 = 13200 silver.
      const double silver = 30.0 * events * static_cast<double>(100 + getAddIntimateFac(closeness));
      const Triple found{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, silver};
      // The silver is noted here and not granted. State 0 marks it as unclaimed for `takeAward`
      // and for the letter.
      keepJourney(one, Value::record({{"time", static_cast<std::int64_t>(server_.now())},
                                      {"type", wasInvited ? 1 : 0},
                                      {"otherinfo", companion.describe()},
                                      {"award", listGains({found})},
                                      {"state", 0},
                                      {"times", 1},
                                      {"intimate", closeness}}));
      one.push(Cmd::friend_news, {});
    };
    remember(player, *other, false);
    remember(*other, player, true);
  }

  /// An award that nobody has taken by the time its line goes comes by letter.
  void keepJourney(Player& player, Value journey) const {
    constexpr std::size_t kMost = 30;
    Value::List& log = player.of<Journeys>().log;
    log.push_back(std::move(journey));
    if (log.size() <= kMost) return;
    // Each call adds one line, so at most the oldest has to go, here when a 31st comes in. Its
    // award must be sent before the line is forgotten.
    if (log.front()["state"] == 0) sendLeft(player, "同游", gainsOf(log.front()["award"]), server_.now());
    forgetOldest(log, kMost);
  }

  Value takeAward(Player& player, const Value& request) {
    for (Value& journey : player.of<Journeys>().log) {
      // Finds the oldest unclaimed journey with that friend. Several with the same friend take one
      // request each.
      if (journey["otherinfo"]["player_id"] != request["player_id"] || journey["state"] != Value(0)) continue;
      player.grant(gainsOf(journey["award"]), E_SOURCE::TRAVEL_BOX);
      // Without this mark the award could be claimed again, and would also go out by letter later.
      journey.set("state", 1);
      return code(0);
    }
    return code(kFailed);
  }
};

const FeatureEntry<Travel> travelEntry;

}  // namespace
}  // namespace server
