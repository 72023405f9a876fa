/*
 * Leads the contest over the caves through its evenings and hands out what holding a cave brings.
 * Agenda events take an evening through preview, opening, closing and the midnight after it, when
 * the next one is planned. Meanwhile score(), defend() and supply() collect points in the story of
 * each cave, and a cave with nothing left falls through conquer() to the league with the most
 * damage. Closing pays the places and raises the round. Shares in conquered caves gather levies on
 * a separate chain of events. The course is stored with the server, so start() can go on with an
 * evening already begun.
 */
#include "server/world/Contest.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "config/SystemParamConfig.h"
#include "config/WorldFairyLandAwardConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldFairyLandLvConfig.h"
#include "config/WorldFairyLandSupplyConfig.h"
#include "config/WorldMap.h"
#include "data/tables/Steps.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "rules/CaveAwards.h"
#include "rules/CaveYields.h"
#include "server/Boards.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/RankPay.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

using namespace SLG_CAVE_OPEN_STATE;

constexpr double kDay = 24 * 3600;
// Applied after sorting, so those with the fewest points drop out.
constexpr int kPlaces = 25;  // of those who share in a conquest

// Rows of `LanguageConfig`.
constexpr int kHasOpened = 171;
constexpr int kWasHit = 172;
constexpr int kWasHeld = 173;
constexpr int kWasTaken = 174;

/// When the day begins, or a later one.
double dayStart(double time, int later = 0) { return startOf(dayOf(time) + later); }

/// Wednesday and Saturday.
bool isContestDay(double time) {
  // Weekdays are counted from Sunday as 0, so day 0 is a 4. Day 6 gives (6 + 4) % 7 = 3, a
  // Wednesday.
  constexpr int kThursday = 4;  // the first day of all
  const std::int64_t weekday = (dayOf(time) + kThursday) % 7;
  return weekday == 3 || weekday == 6;
}

bool isFoughtOver(const WorldFairyLandConfigRow& cave, int round) {
  // Rounds that are listed count as they stand. Behind the last of them every other round follows,
  // by its remainder: with 1 and 4 listed and a remainder of 0, rounds 1, 4, 6 and 8 are fought,
  // but not 3 or 5. An empty list gives none.
  if (std::ranges::count(cave.open_round, round) > 0) return true;
  const bool isLater = !cave.open_round.empty() && round > cave.open_round.back();
  return isLater && round % 2 == cave.round_rem;
}

int levelAfter(int cave, int conquests) {
  int level = 1;
  // Rows are keyed by level and cave: 23 is level 2 of cave 3. The climb ends at a missing row or
  // one that asks for more conquests. If level 2 begins at 4, three conquests stay on level 1 and
  // the fourth reaches level 2.
  while (const auto* next = WorldFairyLandLvConfig.find((level + 1) * 10 + cave)) {
    if (next->time_range.empty() || conquests < next->time_range.front()) break;
    ++level;
  }
  return level;
}

std::string nameOf(int cave) { return WorldFairyLandConfig.sName(cave); }

/// Behind the places comes the row for all others.
const WorldFairyLandAwardConfigRow* findAward(CaveBoard board, int cave, std::int64_t place) {
  // The same way of making keys: a board of value 2 and cave 3 give 23.
  const auto& rows = SlgCaveAwardMap[static_cast<int>(board) * 10 + cave];
  if (const auto* row = bracketOf(rows, &WorldFairyLandAwardConfigRow::award_range, place)) return row;
  // A range that begins with 0 marks the row for the rest. Where there is none either, the result
  // is null and pay() sends nothing.
  const auto rest = std::ranges::find_if(
      rows, [](const auto* row) { return !row->award_range.empty() && row->award_range.front() == 0; });
  return rest == rows.end() ? nullptr : *rest;
}

/// `what` says in which way he has earned the place.
void pay(GameServer& server, Player& player, CaveBoard board, int cave, int place, const char* what) {
  const auto* row = findAward(board, cave, place);
  if (!row) return;
  pay(server, player, place,
      {.title = nameOf(cave) + "·" + row->rank_name,
       .sender = "执事堂",
       .content = std::string(what) + nameOf(cave) + "，列第[1]名。薄礼随信，切莫推辞。",
       .gifts = caveAwardsOf(*row, buildingLevelOf(player, E_BUILDING_TYPE::DONGFU))});
}

/// Those who have fought over a cave are paid by their places, and so are all members of their leagues.
void payPlaces(GameServer& server, int cave, const CaveStory& story) {
  // Somebody who stands on both boards is paid for each.
  const auto payPlayers = [&](CaveBoard board, const char* what) {
    for (const Standing& each : standingsOf(server, boardOf(cave, board)))
      pay(server, *each.player, board, cave, each.place, what);
  };
  payPlayers(CaveBoard::Attackers, "此番你攻打");
  payPlayers(CaveBoard::Defenders, "此番你驻守");
  // Here the place is the league's, and members who never fought are paid too, as long as
  // sharesIn() agrees.
  for (const Standing& each : standingsOf(server, boardOf(cave, CaveBoard::Leagues))) {
    for (const auto& [account, player] : server.players()) {
      if (story.sharesIn(*player, each.league))
        pay(server, *player, CaveBoard::Leagues, cave, each.place, "此番贵山门争夺");
    }
  }
}

}  // namespace

bool CaveStory::sharesIn(const Player& player, int league) const {
  // Who has earned points this evening counts for the league he first earned them in, and must
  // still belong to it. Having changed from league 1 to league 2 after a hit, he shares with
  // neither. Who has earned none counts by his present league.
  const auto side = sides.find(player.id);
  return player.league == league && (side == sides.end() || side->second == league);
}

// --- when it takes place ---

double ContestEvening::timeOfNext() const {
  // Indexed by the next step, so the order has to be that of the steps. The last is the midnight
  // after the closing.
  const double times[] = {preview, opening, closing, dayStart(closing, 1)};
  return times[next];
}

ContestCourse& Contest::course() const { return world_.server.of<ContestCourse>(); }

void Contest::start() {
  // Without stories this world has never had a contest. Otherwise the stored evening goes on from
  // its next step; if that is overdue the agenda carries it out soon, and each step plans the one
  // behind it.
  if (course().stories.empty()) {
    settleCaves();
    wait();
  } else {
    planNext();
    sendNeighbours();
  }
  // The bonuses follow from who holds the caves, so they are worked out again for everybody.
  for (const auto& [account, player] : world_.server.players()) refreshOutput(*player);
  yieldLater();
}

/// The strongest of three leagues have been here before.
void Contest::settleCaves() {
  for (auto& [id, cave] : world_.ground.caves()) {
    constexpr int kLeagues = 3;
    // Caves 1, 2 and 3 go to leagues 1, 2 and 3, and cave 4 to league 1 again.
    cave.league = (id - 1) % kLeagues + 1;
    std::vector<Player*> members = world_.server.neighbours;
    std::erase_if(members, [&cave](const Player* each) { return each->league != cave.league; });
    // The strongest come first because the order is that of the places, and describeCave() shows
    // the first few.
    std::ranges::stable_sort(members, std::ranges::greater(), [](const Player* each) {
      return each->has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
    });
    CaveStory& story = storyOf(id);
    story.conquests = 1;
    for (const Player* each : members) story.conquerors.push_back({.player = each->id});
  }
}

double Contest::dayOf(int roundsAhead) const {
  const double now = world_.agenda.now();
  const double today = dayStart(now);
  // In seconds after midnight, like the other hours in this row.
  const double closing = SystemParamConfig.value(157)[2].toReal();
  for (int later = 0;; ++later) {
    const double day = dayStart(now, later);
    const bool isOver = day == today && now >= today + closing;
    // roundsAhead is lowered only on contest days that aren't over, as the conditions before it
    // stop the evaluation. On a Wednesday after the closing, 0 gives Saturday and 1 the next
    // Wednesday; before the closing, 0 is still today.
    if (isContestDay(day) && !isOver && roundsAhead-- == 0) return day;
  }
}

void Contest::wait() {
  const double day = dayOf(0);
  const Value& hours = SystemParamConfig.value(157);
  plan({day + hours[0].toReal(), day + hours[1].toReal(), day + hours[2].toReal()});
}

void Contest::hold(double seconds) {
  constexpr double kPreview = 3;
  const double now = world_.agenda.now();
  // Starts at once in place of the evening that was planned. With 600 seconds at a time of 1000,
  // it opens at 1003 and closes at 1603. After its midnight the usual days come back through
  // rest().
  plan({now, now + kPreview, now + kPreview + seconds});
}

void Contest::plan(const ContestEvening& evening) {
  course().evening = evening;
  // Events can't be taken off the agenda. Those planned earlier carry the old number and do
  // nothing once it has changed; this also ends the old chain of neighbours.
  ++plan_;
  planNext();
}

void Contest::planNext() {
  // The number is copied now and compared when the event falls due.
  const auto act = [this, plan = plan_] {
    if (plan == plan_) step();
  };
  world_.agenda.at(course().evening.timeOfNext(), {this, act});
}

void Contest::step() {
  const int step = course().evening.next;
  // Midnight is the last step and plans a whole new evening itself, so next must not be raised
  // beyond it.
  if (step == ContestEvening::Rest) return rest();
  // The following step is planned before this one acts, so a failure in the act doesn't break off
  // the evening.
  ++course().evening.next;
  planNext();
  if (step == ContestEvening::Preview) announce();
  if (step == ContestEvening::Opening) open();
  if (step == ContestEvening::Closing) close();
}

void Contest::announce() {
  course().state = Preview;
  course().open.clear();
  for (const WorldFairyLandConfigRow& row : WorldFairyLandConfig.getRows()) {
    const int id = static_cast<int>(row.id);
    if (!isFoughtOver(row, course().round)) continue;
    course().open.insert(id);
    CaveStory& story = storyOf(id);
    // Noted before the fight, since the cave's league changes when it is conquered. The points of
    // the last evening go, while conquests and conquerors stay.
    story.defender = world_.ground.caves()[id].league;
    story.attackers.clear();
    story.defenders.clear();
    story.leagues.clear();
    story.sides.clear();
  }
  tellState();
}

void Contest::open() {
  course().state = Open;
  for (const int id : course().open) {
    Cave& cave = world_.ground.caves()[id];
    cave.isOpen = true;
    // Each contest begins with the cave at full strength, whatever the last one left of it.
    cave.left = cave.total;
    world_.watch.tell(cave.pos, Cmd::world_caves,
                      Value::record({{"fairy_land_info", Value::list({describe(cave)})}}));
    log(kHasOpened, {nameOf(id)});
  }
  tellState();
  sendNeighbours();
}

/// Who holds a cave at the end keeps it.
void Contest::close() {
  course().state = NotOpen;
  for (const int id : course().open) {
    Cave& cave = world_.ground.caves()[id];
    // Still open means that nobody has conquered it this evening, because conquer() closes the
    // cave it hands over.
    if (cave.isOpen && cave.league != 0)
      log(kWasHeld, {world_.server.leagues.nameOf(cave.league), nameOf(id)});
    cave.isOpen = false;
    for (const TeamOf& team : world_.marches.garrisonOf(cave.pos)) world_.marches.leave(team);
    payPlaces(world_.server, id, storyOf(id));
  }
  // Raised after the places are paid. The open caves are copied because rest() empties that set at
  // midnight, while the list of conquests stays until the next closing. Until midnight the set
  // goes on keeping these caves from yielding.
  ++course().round;
  course().conquests = course().open;
  tellState();
  for (const auto& [account, player] : world_.server.players()) {
    if (player->session) player->push(Cmd::cave_conquests, describeConquests(*player));
  }
}

/// From midnight on all caves yield again, and the next evening can come.
void Contest::rest() {
  course().open.clear();
  tellState();
  wait();
}

// An unknown cave gives 0. The limit of 10 ends the search for a cave that has no rounds listed.
int Contest::roundsUntil(int cave) const {
  const auto* row = WorldFairyLandConfig.find(cave);
  int ahead = 0;
  while (row && ahead < 10 && !isFoughtOver(*row, course().round + ahead)) ++ahead;
  return ahead;
}

// --- the fight ---

void Contest::score(Player& attacker, int cave, std::int64_t points) {
  constexpr std::int64_t kWorthTelling = 100'000;
  // The damage isn't taken off the cave here: the caller must have lowered what is left before.
  // The points are entered before conquer() is reached, so that the last hit counts for its league
  // too.
  addPoints(&CaveStory::attackers, attacker, cave, points);
  CaveStory::LeagueScore& league = storyOf(cave).leagues[attacker.league];
  ++league.hits;
  league.damage += static_cast<double>(points);
  if (points >= kWorthTelling) log(kWasHit, {attacker.name, nameOf(cave), points});
  if (world_.ground.caves()[cave].left == 0) conquer(cave);
}

void Contest::defend(const Player& defender, int cave, std::int64_t points) {
  addPoints(&CaveStory::defenders, defender, cave, points);
}

void Contest::supply(const Player& player, int cave, std::int64_t points) {
  // Asks who holds the cave at this moment, so after a conquest the new holders' supplies count as
  // defence. Supplies add to a player's points but not to his league's damage, so they can't
  // decide which league wins.
  const bool defends = world_.ground.caves()[cave].league == player.league;
  addPoints(defends ? &CaveStory::defenders : &CaveStory::attackers, player, cave, points);
}

void Contest::addPoints(std::map<int, double> CaveStory::*board, const Player& player, int cave,
                        std::int64_t points) {
  CaveStory& story = storyOf(cave);
  (story.*board)[player.id] += static_cast<double>(points);
  // Keeps the league of his first points; later ones don't change it. sharesIn() relies on this.
  story.sides.try_emplace(player.id, player.league);
}

/// It falls to the league that has done most, and the best of its members share in it.
void Contest::conquer(int id) {
  CaveStory& story = storyOf(id);
  Cave& cave = world_.ground.caves()[id];
  // With equal damage the first entry wins. No entry at all, as after forget() has removed the
  // last one, leaves the cave as it is.
  const auto best =
      std::ranges::max_element(story.leagues, {}, [](const auto& entry) { return entry.second.damage; });
  if (best == story.leagues.end()) return;
  cave.isOpen = false;
  cave.league = best->first;
  // Counted up first, so that this conquest can already raise the level.
  cave.level = levelAfter(id, ++story.conquests);

  story.conquerors.clear();
  // Supplies for the attack count here as well as hits. Players who no longer exist or have
  // changed leagues are passed over.
  for (const auto& [player, points] : story.attackers) {
    const Player* attacker = world_.server.findPlayer(player);
    if (attacker && story.sharesIn(*attacker, cave.league)) story.conquerors.push_back({.player = player});
  }
  // The attackers come sorted by id, and a stable sort keeps that order among equal points.
  std::ranges::stable_sort(story.conquerors, std::ranges::greater(),
                           [&story](const Conqueror& each) { return story.attackers[each.player]; });
  if (story.conquerors.size() > kPlaces) story.conquerors.resize(kPlaces);

  for (const auto& [account, player] : world_.server.players()) {
    const auto found = std::ranges::find(story.conquerors, player->id, &Conqueror::player);
    const int place = found == story.conquerors.end()
                          ? (story.sharesIn(*player, cave.league) ? -1 : 0)
                          : static_cast<int>(found - story.conquerors.begin()) + 1;
    // Places count from 1; -1 stands for a member of the league without a place, and 0 for no part
    // at all. Everybody's is written anew, which takes the share from the former conquerors.
    // Levies already gathered stay.
    player->of<CaveRights>().shares[id].place = place;
    refreshOutput(*player);
    player->push(Cmd::my_caves, describeMine(*player));
  }
  tellCaves();
  log(kWasTaken, {world_.server.leagues.nameOf(cave.league), nameOf(id)});
}

void Contest::forget(int league) {
  for (auto& [id, cave] : world_.ground.caves()) {
    // Without its damage a league that is gone can't win the cave any more. A cave it held belongs
    // to nobody, which is league 0.
    storyOf(id).leagues.erase(league);
    if (cave.league == league) cave.league = 0;
  }
  tellCaves();
}

/// As long as somebody looks, neighbours join in: those of the league that holds a cave to defend it.
void Contest::sendNeighbours() {
  constexpr double kPause = 12;
  // Ends the chain; open() starts it again, and so does start() in the middle of an evening.
  if (course().state != Open) return;
  std::vector<int> fought;
  for (const int id : course().open) {
    if (world_.ground.caves()[id].isOpen) fought.push_back(id);
  }
  std::vector<Player*> ready = world_.server.neighbours;
  std::erase_if(ready,
                [this](Player* each) { return each->league == 0 || !world_.marches.isAtHome(*each, 1); });
  // Neither list may be empty, as any() picks an index from 0 to the size less 1.
  if (!fought.empty() && !ready.empty() && !world_.watch.watched().empty()) {
    const auto any = [](const auto& list) {
      return list[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(list) - 1))];
    };
    world_.roaming.send(*any(ready), world_.ground.caves()[any(fought)].pos);
  }
  const auto again = [this, plan = plan_] {
    if (plan == plan_) sendNeighbours();
  };
  // Goes on even when nobody was sent, since somebody may look later. Waves missed while the clock
  // jumped aren't made up for, unlike the yields.
  world_.agenda.after(kPause, {this, again});
}

CaveSupplies& Contest::suppliesOf(Player& player) const {
  CaveSupplies& supplies = player.of<CaveSupplies>();
  // Emptied at the first look in a new round, so close() needn't go through the players. Purchases
  // have to be read through here, or those of an earlier round would still count.
  if (std::exchange(supplies.round, course().round) != course().round) supplies.bought.clear();
  return supplies;
}

int Contest::boughtFor(Player& player, int cave, const WorldFairyLandSupplyConfigRow& supply) const {
  constexpr int kByLeague = 2;
  const int id = static_cast<int>(supply.id);
  int bought = suppliesOf(player).bought[cave][id];
  // Some limits hold for the whole league, and then what its other members have bought this round
  // is added. A player without a league counts alone.
  if (supply.limit_type != kByLeague || player.league == 0) return bought;
  for (const auto& [account, other] : world_.server.players()) {
    if (other.get() == &player || other->league != player.league) continue;
    bought += suppliesOf(*other).bought[cave][id];
  }
  return bought;
}

double Contest::bonusOf(Player& player, int cave) const {
  double percent = 0;
  for (const WorldFairyLandSupplyConfigRow& row : WorldFairyLandSupplyConfig.getRows()) {
    if (row.award.size() < 2 || row.award.front() != 1) continue;
    // Capped because the sum can exceed the limit when somebody joins who has bought before.
    const std::int64_t bought = std::min<std::int64_t>(boughtFor(player, cave, row), row.limit_num);
    // The award is in hundredths of a percent: 500 bought three times makes 15 percent, and so a
    // factor of 1.15.
    percent += static_cast<double>(row.award.back() * bought) / 100;
  }
  return 1 + percent / 100;
}

// --- what caves yield ---

void Contest::refreshOutput(Player& player) const {
  // Summed from nothing each time and set as a whole, so calling this twice doesn't add twice.
  // Caves with the same kind of yield add up.
  std::map<int, std::int64_t> bonuses;
  for (const auto& [id, cave] : world_.ground.caves()) {
    if (cave.league == 0 || cave.league != player.league) continue;
    bonuses[static_cast<int>(WorldFairyLandConfig.res_type(id))] +=
        WorldFairyLandLvConfig.buff_rate(cave.level * 10 + id);
  }
  setCaveBonuses(player, bonuses, world_.agenda.now());
}

void Contest::yieldLater() {
  const double now = world_.agenda.now();
  const double today = dayStart(now);
  // nextCaveYield() takes and gives seconds after midnight, and must give a later time than it was
  // asked with: during an event now() is the event's own time, and an equal one would fall due
  // again at once.
  world_.agenda.at(today + nextCaveYield(now - today), {this, [this] {
                                                          // The next one is planned first, so a failure in
                                                          // yield() doesn't end the chain. After a long stop
                                                          // the missed yields are carried out one by one.
                                                          yieldLater();
                                                          yield();
                                                        }});
}

/// To everybody who has a part in them, but for those that are fought over.
void Contest::yield() {
  constexpr int kMost = 9;
  for (const auto& [account, player] : world_.server.players()) {
    for (auto& [id, share] : player->of<CaveRights>().shares) {
      // Members without a place have -1 and gather levies as well. Caves of this evening are left
      // out until midnight.
      if (share.place == 0 || course().open.contains(id)) continue;
      // With 9 gathered, a further one is lost.
      share.levies = std::min(share.levies + 1, kMost);
      player->push(Cmd::cave_levy,
                   Value::record({{"code", 0}, {"fairy_land_player", describeShare(*player, id)}}));
    }
  }
}

// --- messages ---

void Contest::tellCaves() {
  for (const auto& [account, player] : world_.server.players()) {
    // Described for each reader, because the record says whether he has praised a conqueror
    // himself.
    if (player->session) player->push(Cmd::contest_caves, describeCaves(*player));
  }
}
void Contest::tellState() const { world_.server.tellAll(Cmd::cave_contest, describeState()); }
void Contest::log(int line, Value::List words) const {
  world_.server.tellAll(Cmd::cave_log, Value::record({{"lan_id", line}, {"content_list", std::move(words)}}));
}

Value Contest::describeState() const {
  return Value::record({{"round", course().round},
                        {"fl_state", course().state},
                        {"open_list", Value::List(course().open.begin(), course().open.end())}});
}

Value Contest::describeCave(int id, const Player& reader) {
  constexpr std::size_t kShown = 3;
  constexpr int kWednesday = 1;
  constexpr int kSaturday = 2;
  const Cave& cave = world_.ground.caves()[id];
  const CaveStory& story = storyOf(id);
  Value::List conquerors;
  for (std::size_t i = 0; i < std::min(kShown, story.conquerors.size()); ++i) {
    const Conqueror& each = story.conquerors[i];
    const Player& player = *world_.server.findPlayer(each.player);
    Value record = player.describe();
    record.set("id", i + 1)
        .set("player_name", player.name)
        .set("liked", each.praisedBy.contains(reader.id) ? 1 : 0)
        .set("liked_num", each.praisedBy.size());
    conquerors.push_back(record);
  }
  // Today, on one of both days, or with the third contest from now on, the fourth and so on.
  const int ahead = roundsUntil(id);
  const double day = dayOf(ahead);
  int when = ahead + 1;
  if (day == dayStart(world_.agenda.now())) {
    when = 0;
  } else if (ahead < 2) {
    // Three days after a Wednesday is a Saturday, again a contest day, while three days after a
    // Saturday is a Tuesday. From two rounds ahead on the number stays as set above: 2 gives 3.
    when = isContestDay(day + 3 * kDay) ? kWednesday : kSaturday;
  }
  const auto* level = WorldFairyLandLvConfig.find(cave.level * 10 + id);
  // Conquests are shown as counted from the beginning of the level: with 6 in all and a level that
  // begins at 4, the client gets 2.
  const std::int64_t first = level && !level->time_range.empty() ? level->time_range.front() : 0;
  return Value::record({{"id", id},
                        {"fl_level", cave.level},
                        {"league_id", cave.league},
                        {"league_name", world_.server.leagues.nameOf(cave.league)},
                        {"def_league_id", story.defender},
                        {"state", when},
                        {"conquered_num", story.conquests - first},
                        {"conquerors", conquerors}});
}

Value Contest::describeCaves(const Player& reader) {
  Value::List caves;
  for (const auto& [id, cave] : world_.ground.caves()) caves.push_back(describeCave(id, reader));
  return Value::record({{"fairy_land_info", caves}});
}

Value Contest::describeConquests(const Player& reader) {
  Value::List caves;
  for (const int id : course().conquests) caves.push_back(describeCave(id, reader));
  return Value::record({{"fairy_land_info", caves}});
}

Value Contest::describeMine(Player& player) {
  Value::List shares;
  for (const auto& [id, share] : player.of<CaveRights>().shares) shares.push_back(describeShare(player, id));
  return Value::record(
      {{"tdy_liked", player.of<Praises>().today.on(world_.server.today())}, {"fairy_land_player", shares}});
}

Value Contest::describeShare(Player& player, int id) {
  const CaveRights::Share& share = player.of<CaveRights>().shares[id];
  return Value::record({{"id", id},
                        {"last_conqueror_id", share.place},
                        {"levy_num", share.levies},
                        {"fl_level", world_.ground.caves()[id].level}});
}

}  // namespace server
