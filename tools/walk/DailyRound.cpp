/*
 * Plays a player's day as numbered requests to the server. go() runs through a fixed table and
 * calls the method of each pastime to which walker_ turns; march() and end() stand outside that
 * table. Replies come back from ask(), while does() and fights() just tell whether to go on, so
 * many loops repeat a request until it is refused. The purse of walker_ decides how freely he
 * buys. What was bought today is remembered in bought_ and hasToppedUp_, and yuan_ adds up the
 * money spent.
 */
#include "walk/DailyRound.h"

#include <algorithm>
#include <utility>

#include "config/ActivityContentConfig.h"
#include "config/ActivityLoginConfig.h"
#include "config/ActivitySevenAwardConfig.h"
#include "config/BallonConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/DailyDungeonConfig.h"
#include "config/DungeonConfig.h"
#include "config/EliteDupConfig.h"
#include "config/FishBaitConfig.h"
#include "config/GhostDupConfig.h"
#include "config/RechargeAwardConfig.h"
#include "config/RechargeConfig.h"
#include "config/ShopConfig.h"
#include "config/SteryShopConfig.h"
#include "config/SteryShopTalConfig.h"
#include "config/TalismanStarChipsConfig.h"
#include "config/TaskCoreConfig.h"
#include "config/TravelLevelConfig.h"
#include "config/VipConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "rules/Fishing.h"
#include "rules/Meals.h"
#include "rules/OpeningTimes.h"
#include "server/Cards.h"
#include "server/Deeds.h"
#include "server/DevilTown.h"
#include "server/GameServer.h"
#include "server/Player.h"
#include "server/World.h"
#include "server/world/Encounters.h"
#include "types/ActivityType.h"
#include "types/AttrType.h"
#include "types/BattleType.h"
#include "types/ChatType.h"
#include "types/CommType.h"
#include "types/GhostDupType.h"
#include "types/LingShanType.h"
#include "types/SlgType.h"

using engine::Value;

namespace {

/// What he hunts for his daily task and for equipment.
bool isPrey(const WorldMonsterConfigRow& row, std::int64_t power) {
  // A monster whose recommended power equals his still counts.
  return row.type == SLG_MON_TYPE::Nomarl && row.recom_power <= power;
}

}  // namespace

void DailyRound::go() {
  // The order of the rows is the order of play. Gold from topUp() is there when shop() comes last,
  // and a new pastime needs a row here to be played.
  static constexpr std::pair<int, void (DailyRound::*)()> kRound[] = {
      {Pastime::mail, &DailyRound::readMail},
      {Pastime::welfare, &DailyRound::signIn},
      {Pastime::topUp, &DailyRound::topUp},
      {Pastime::activities, &DailyRound::takeGoals},
      {Pastime::sevenDays, &DailyRound::takeSevenDays},
      {Pastime::chests, &DailyRound::openChests},
      {Pastime::friends, &DailyRound::meetFriends},
      {Pastime::wishes, &DailyRound::makeWish},
      {Pastime::chat, &DailyRound::chat},
      {Pastime::league, &DailyRound::workForLeague},
      {Pastime::leagueSkills, &DailyRound::learnInLeague},
      {Pastime::banquet, &DailyRound::feast},
      {Pastime::hardStages, &DailyRound::fightHardStages},
      {Pastime::halls, &DailyRound::fightInHalls},
      {Pastime::sixWays, &DailyRound::fightSixWays},
      {Pastime::bounties, &DailyRound::fightForBounties},
      {Pastime::tower, &DailyRound::climbTower},
      {Pastime::caves, &DailyRound::climbCaves},
      {Pastime::ladder, &DailyRound::fightOnLadder},
      {Pastime::rankArena, &DailyRound::fightForPlace},
      {Pastime::lingshan, &DailyRound::climbLingshan},
      {Pastime::ghostTower, &DailyRound::followGhosts},
      {Pastime::boss, &DailyRound::fightBoss},
      {Pastime::travel, &DailyRound::travel},
      {Pastime::bubbleGum, &DailyRound::blowBubbles},
      {Pastime::fishing, &DailyRound::fish},
      {Pastime::treasureMaps, &DailyRound::digTreasures},
      {Pastime::mysteryShop, &DailyRound::visitPeddler},
      {Pastime::talismanShop, &DailyRound::visitTalismanShop},
      {Pastime::shops, &DailyRound::shop},
  };
  // He has to be on the server before the first request of the round.
  server_.enter(walker_.player());
  for (const auto& [pastime, play] : kRound) {
    if (walker_.turnTo(pastime)) (this->*play)();
  }
}

// --- what is there for the taking ---

void DailyRound::readMail() { walker_.does(19001, {{"id", 0}}); }

void DailyRound::signIn() {
  constexpr int kLoginDays = 8001;
  constexpr int kDaySeconds = 86400;
  walker_.does(21106);
  // Each day of the table is tried without asking whether it is due; a refusal does no harm to the
  // loop.
  for (const ActivityLoginConfigRow& day : ActivityLoginConfig.getRows())
    walker_.does(21052, {{"id", kLoginDays}, {"day", day.id}});
  // Eight hours are added for the local time, and the remainder is the second of the day. If now()
  // is 64800, 93600 % 86400 gives 7200, two in the morning.
  const auto second = static_cast<std::int64_t>(server_.now() + 8 * 3600) % kDaySeconds;
  // 0 means that no meal is served, and then nothing is sent.
  if (const int meal = mealServedAt(static_cast<int>(second))) walker_.does(21091, {{"index", meal}});
}

// Goals in another state than CanSubmit are passed over.
void DailyRound::takeGoals() {
  for (const Value& goal : walker_.list(21050, "info")) {
    if (goal["state"].toInt() == ActState::CanSubmit) walker_.does(21052, {{"id", goal["content_id"]}});
  }
}

void DailyRound::takeSevenDays() {
  for (const ActivitySevenAwardConfigRow& award : ActivitySevenAwardConfig.getRows())
    walker_.does(21101, {{"id", award.id}});
}

/// The chests of cultivation, one after another, and the box beside the map.
void DailyRound::openChests() {
  enum Action { Start, Claim };
  // Claiming comes before starting, so that a chest emptied in the first pass can be started in
  // the second. The list is asked for anew in each pass, as the first one changes it.
  for (const Action action : {Claim, Start}) {
    for (const Value& chest : walker_.list(31051, "culti_chest"))
      walker_.does(31052, {{"id", chest["id"]}, {"action", int{action}}});
  }
  walker_.does(31132);
}

void DailyRound::meetFriends() {
  walker_.does(24005);
  walker_.does(24006);
}

void DailyRound::makeWish() {
  walker_.does(24018);
  // The wish goes to the first of the team, so the team must not be empty.
  walker_.does(24016, {{"attendant", walker_.team().front()}});
}

void DailyRound::chat() {
  walker_.does(12000, {{"channel", int{E_CHAT_CHANNEL::CN_WORLD}}, {"content", "早"}});
}

// --- the league ---

/// He gives silver, as that costs no gold.
void DailyRound::workForLeague() {
  if (walker_.player().league == 0) {
    // He applies to one league after another. His league is read again before each request, so the
    // applications stop as soon as one has taken him.
    for (const Value& league : walker_.list(27011, "list")) {
      if (walker_.player().league == 0) walker_.does(27007, {{"id", league["leagueId"]}});
    }
  }
  constexpr int kMuchSilver = 2;
  constexpr int kLittleSilver = 1;
  // The smaller gift is tried just when the larger one is refused.
  if (!walker_.does(27009, {{"id", kMuchSilver}})) walker_.does(27009, {{"id", kLittleSilver}});
  for (const Value& gift : walker_.list(27120, "gift_list")) walker_.does(27122, {{"id", gift["id"]}});
}

void DailyRound::learnInLeague() {
  constexpr int kSkills = 5;
  for (int skill = 1; skill <= kSkills; ++skill) {
    // The body is empty on purpose: the request itself learns a level, and its refusal ends the
    // loop and leads to the next skill.
    while (walker_.does(27029, {{"type", skill}})) {
    }
  }
}

void DailyRound::feast() {
  constexpr int kBoxes = 5;
  constexpr int kDesks = 40;
  // Desks are tried from 40 down to 1 until one is granted. He keeps it after this method; end()
  // sends the same request with 0.
  for (int desk = kDesks; desk > 0; --desk) {
    if (walker_.does(27022, {{"pos", Value::list({desk, 0, 0})}})) break;
  }
  for (int box = 1; box <= kBoxes; ++box) walker_.does(27025, {{"id", box}});
}

// Sends the banquet's request with desk 0, which feast() never tries, and then turns to no pastime
// at all. The answer doesn't matter, hence ask() and not does().
void DailyRound::end() {
  if (walker_.turnTo(Pastime::banquet)) walker_.ask(27022, {{"pos", Value::list({0, 0, 0})}});
  walker_.turnTo(0);
}

// --- fights ---

/// First what his companions need for their breakthroughs, then whatever is new.
void DailyRound::fightHardStages() {
  // Request 17003 follows each fight, won or lost, before the result is given back.
  const auto wins = [this](std::int64_t stage) {
    const Value reply = walker_.ask(22013, {{"id", stage}});
    walker_.ask(17003);
    return reply["res"].toInt() == 1;
  };
  // The first pass fights a stage as long as its award is needed. The second fights each open
  // stage at least once, needed or not. beaten() is read for each stage, so one that a win has
  // just opened further down the table is included.
  for (const bool isForAll : {false, true}) {
    for (const DungeonConfigRow& stage : DungeonConfig.getRows()) {
      if (stage.type != BatDungeonType::HARD_DUNGEON || stage.dup_limit > walker_.beaten()) continue;
      if (isForAll) wins(stage.id);
      // Request 22012 is for a heavy purse in the first pass. It stands behind wins() in the
      // condition below, so it is sent just after a fight that wasn't won.
      const auto canGoOn = [&] {
        return walker_.purse == Purse::heavy && !isForAll && walker_.does(22012, {{"id", stage.id}});
      };
      // The need is checked again before each fight, as the award may have met it. Without a win
      // or a request granted by canGoOn() the loop ends too.
      while (walker_.isNeeded(stage.award) && (wins(stage.id) || canGoOn())) {
      }
    }
  }
}

/// A hall at a time, for the fire of souls and the bonus cards.
void DailyRound::fightInHalls() {
  for (const EliteDupConfigRow& hall : EliteDupConfig.getRows()) {
    if (!walker_.does(22101, {{"id", hall.id}})) continue;
    Value state = walker_.ask(22100);
    // The result of a fight isn't looked at: the state asked for after it tells whether the hall
    // is still under way and he has strength left. Without that new state the loop would go on
    // with old numbers.
    while (state["dup_id"].toInt() != 0 && state["hp_left"].toInt() > 0) {
      walker_.fights(22102, {{"id", state["dup_id"]}});
      state = walker_.ask(22100);
    }
    // Sent however the hall ended, before the next one is tried.
    walker_.does(22106);
  }
}

/// The furthest difficulty that he can beat.
void DailyRound::fightDaily(int kind) {
  for (const Value& dungeon : walker_.list(22020, "daily_dup_info")) {
    const int id = dungeon["id"].toInt<int>();
    if (DailyDungeonConfig.type(id) != kind) continue;
    // Two lineups belong to a dungeon: number 3 has 301 and 300.
    walker_.setLineup(id * 100 + 1);
    walker_.setLineup(id * 100);
    const auto wins = [&](int difficulty) {
      const Value reply = walker_.ask(22022, {{"id", id}, {"difficulty", difficulty}});
      walker_.ask(17003);
      return reply["res"].toInt() == 1;
    };
    // He begins one above the hardest that he has passed.
    int difficulty = dungeon["thru_num"].toInt<int>() + 1;
    // Counts the additional tries that a heavy purse gets, one for each request granted.
    int bought = 0;
    while (walker_.purse == Purse::heavy && walker_.does(22023, {{"id", id}})) ++bought;
    // A win uses up a try, a defeat lowers the difficulty instead. With 4 passed and 2 tries he
    // loses at 5, then wins twice at 4 and is done. At difficulty 0 he gives up, whatever is left.
    for (int left = dungeon["left_time"].toInt<int>() + bought; left > 0 && difficulty > 0;) {
      wins(difficulty) ? --left : --difficulty;
    }
  }
}

// Three requests with neighbouring numbers make up a tower: `state` tells how far he is, the next
// number is repeated for the highest floor, and the one after that fights. `passed` names the
// field with the highest floor.
void DailyRound::climb(int state, const char* passed) {
  const auto floor = [&] { return walker_.ask(state)[passed].toInt(); };
  // The fight's own result isn't needed. From floor 7 he fights for 8; after a win the state says
  // 8 and next is 9, so he goes on. After a defeat it still says 7, next is 9 and not 8, and the
  // loop ends.
  for (std::int64_t next = floor() + 1; next == floor() + 1; ++next)
    walker_.fights(state + 2, {{"floor", next}});
  // Repeated for the highest floor until it is refused.
  while (walker_.does(state + 1, {{"floor", floor()}})) {
  }
}

void DailyRound::fightOnLadder() {
  walker_.does(26002);
  // The state is asked for before each fight, the first one included; the first fight without
  // success ends the loop.
  do {
    walker_.ask(26003);
  } while (walker_.fights(26004));
}

/// Against the next one above him.
void DailyRound::fightForPlace() {
  for (bool goesOn = true; goesOn;) {
    const Value state = walker_.ask(26020);
    const int own = state["my_rank"].toInt<int>();
    Value next;
    for (const Value& other : state["ss_opp_info"].items()) {
      // Smaller numbers are better ranks, and 0 means that he has none yet, so that everyone
      // stands above him.
      const bool isAbove = own == 0 || other["rank"].toInt() < own;
      // The largest number among those above him is the nearest: at rank 50, with 20, 45 and 60 on
      // offer, he takes 45.
      if (isAbove && other["rank"].toInt() > next["rank"].toInt()) next = other;
    }
    // Ends when nobody stands above him or the fight brings no success. Otherwise the ranks are
    // asked for again, as they have changed.
    goesOn = !next.isNothing() &&
             walker_.fights(26024, {{"rank", next["rank"]}, {"player_id", next["player_id"].toInt()}});
  }
}

void DailyRound::climbLingshan() {
  constexpr int kTurns = 100;
  // The limit ends the climb even if each step goes on succeeding.
  for (int turn = 0; turn < kTurns; ++turn) {
    const Value state = walker_.ask(26040);
    // A waiting treasure is taken before anything else. If not, he fights, and tries request 26044
    // just when the fight brings no success; when both fail he is done.
    if (state["state"].toInt() == E_LING_SHAN_STATE::UngetTreasure) {
      walker_.does(26042);
    } else if (!walker_.fights(26041) && !walker_.does(26044)) {
      return;
    }
  }
}

/// With the companions that he finds on the way. He turns back when he has lost.
void DailyRound::followGhosts() {
  constexpr int kState = 22110;
  // Id 0 means that no run is under way, so one is begun; a run left from before is simply
  // continued.
  if (walker_.ask(kState)["ghost_id"].toInt() == 0 && !walker_.does(22119)) return;
  for (bool goesOn = true; goesOn;) {
    // Each turn makes one step, chosen by the state that the step before has left: a fight, a box
    // or a card. A step that fails, or a state not named here, ends the run.
    const Value run = walker_.ask(kState);
    switch (run["state"].toInt()) {
      case E_GHOST_DUP_STATE::NORMAL: {
        const Value roster = walker_.ask(22116);
        const auto* const floor = GhostDupConfig.find(run["ghost_id"].toInt());
        Value::List companions;
        for (const Value& each : roster["own_atts"].items()) {
          // The first of the roster come along, up to the number that the floor allows.
          if (std::ssize(companions) < floor->bat_att_num) companions.push_back(each["id"]);
        }
        // 0 stands for an empty place. The first place is sent as the main talisman, the other two
        // as the list beside it, so bat_tal_num must not exceed 3.
        std::array<std::int64_t, 3> talismans{};
        for (const Value& each : roster["own_tals"].items()) {
          // The table counts places from 1, the array from 0. Of two talismans for the same place
          // the later one stays.
          const std::int64_t place = BaseTalismanConfig.pos(each["tid"].toInt()) - 1;
          if (place < floor->bat_tal_num) talismans[static_cast<std::size_t>(place)] = each["tid"].toInt();
        }
        goesOn = walker_.fights(22112, {{"floor", run["ghost_id"]},
                                        {"plays", 1},
                                        {"companions", companions},
                                        {"main_talisman", Value::list({talismans[0]})},
                                        {"talismans", Value::list({talismans[1], talismans[2]})}});
        break;
      }
      case E_GHOST_DUP_STATE::CAN_GET_BOX_AWARD:
        goesOn = walker_.does(22113);
        break;
      case E_GHOST_DUP_STATE::CAN_DRAW_CARD:
        goesOn = walker_.does(22115, {{"card", 1}});
        break;
      default:
        goesOn = false;
    }
  }
  walker_.does(22118);
  for (const GhostDupConfigRow& floor : GhostDupConfig.getRows()) {
    // Floors without an award for the first passage are left out; the others are tried whether or
    // not he has passed them.
    if (!floor.first_thru.empty()) walker_.does(22117, {{"floor", floor.id}});
  }
}

void DailyRound::fightBoss() {
  // He takes up a position before the fight and goes back to 0, 0 afterwards, even if he has lost.
  walker_.ask(29124, {{"pos", Value::list({300, 300})}});
  walker_.fights(29121);
  walker_.ask(29124, {{"pos", Value::list({0, 0})}});
}

// --- further away ---

/// He accepts whatever waits for him, as long as he can pay for it.
void DailyRound::travel() {
  enum Choice { Leave = 1, Accept = 2 };
  for (const TravelLevelConfigRow& level : TravelLevelConfig.getRows())
    walker_.ask(25000, {{"level", level.id}});
  while (walker_.does(25001)) {
    // If accepting fails, he leaves, so that the encounter is answered before the next request to
    // travel.
    if (!walker_.fights(25003, {{"choice", int{Accept}}})) walker_.ask(25003, {{"choice", int{Leave}}});
    for (const int box : {1, 2, 3}) walker_.does(25004, {{"box", box}});
  }
}

/// A gum a day, and those that he has been given. He stops while it is safe.
void DailyRound::blowBubbles() {
  constexpr int kLittle = 60;
  // Bought before the loop, so that the day's gum is there when its row comes up.
  buyForGame(BallonConfig.tid(1));
  for (const BallonConfigRow& gum : BallonConfig.getRows()) {
    const Value::Record blow{{"tid", gum.id}, {"amount", kLittle}};
    // The first request begins a round with this gum, the inner loop repeats it until it is
    // refused, and 29101 closes the round. The outer loop ends when no further round can begin.
    while (walker_.does(29100, blow)) {
      while (walker_.does(29100, blow)) {
      }
      walker_.does(29101);
    }
  }
}

/// The same with baits.
void DailyRound::fish() {
  // Two thirds of the way from the worst score to the best: 10 and 100 would give 210 / 3 = 70.
  constexpr int kWell = (fishing::kWorst + 2 * fishing::kBest) / 3;
  buyForGame(FishBaitConfig.item_id(1));
  for (const FishBaitConfigRow& bait : FishBaitConfig.getRows()) {
    // Request 29110 begins a catch, 29111 is repeated until it is refused, and 29112 ends it; then
    // the same bait is tried again.
    while (walker_.does(29110, {{"bait", bait.id}, {"score", int{kWell}}})) {
      while (walker_.does(29111, {{"bait", bait.id}, {"value", int{kWell}}})) {
      }
      walker_.does(29112);
    }
  }
}

/// Once a day.
void DailyRound::buyForGame(std::int64_t goods) {
  // insert() tells whether the goods are new in today's set. They are entered before the request,
  // so a refused purchase isn't tried again that day either.
  if (bought_.on(server_.today()).insert(goods).second) walker_.does(29002, {{"id", goods}, {"num", 1}});
}

void DailyRound::digTreasures() {
  using namespace E_TREASURE_OPT;
  for (const int map : {int{LOW_MAP}, int{HIGH_MAP}}) {
    // A map that is granted is dug at once; a refusal leads to the next kind.
    while (walker_.does(31160, {{"op", map}})) {
      walker_.does(31160, {{"op", int{DIG}}});
      // Without a choice the request tells which event waits, 0 for none; with choice 1 he fights
      // it. An event that is still there after a success is given up, so that he doesn't meet the
      // same one again and again.
      while (walker_.ask(31161)["event_id"].toInt() != 0 && walker_.fights(31161, {{"choice", 1}})) {
        if (walker_.ask(31161)["event_id"].toInt() != 0) walker_.does(31160, {{"op", int{GIVE_UP}}});
      }
    }
  }
}

/// Monsters bring equipment. He hunts the highest that he can beat, as tasks ask for it, and gathers what his
/// castle needs before he leaves.
void DailyRound::march() {
  static constexpr int kTeam = 1;
  // Nothing below is tried while the world isn't open to him.
  if (!walker_.turnTo(Pastime::world)) return;
  server::Player& player = walker_.player();
  // Position 0 means that his castle isn't on the map yet. It has to be placed before a team can
  // set out from it.
  if (server_.world.castles.posOf(player) == 0) {
    enum Operation { Query, Rebuild, Place };
    walker_.does(31149, {{"op", int{Place}}});
    walker_.does(31200);
  }
  const std::vector<int> team = walker_.team();
  const auto [first, second, third] = walker_.talismans();
  // If the lineup is refused, the team counts as being away and nothing more is sent for it.
  const bool isAtHome = walker_.does(18003, {{"flag", 1},
                                             {"type", kTeam},
                                             {"companions", Value::List(team.begin(), team.end())},
                                             {"main_talisman", Value::list({first})},
                                             {"talismans", Value::list({second, third})}});
  if (!isAtHome) return;
  walker_.does(18020, {{"id", kTeam}});
  walker_.turnTo(Pastime::hunt);
  const std::int64_t power = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
  // Looks for a unit of this kind and sends the team there. It gives false both when none is
  // found, which is position 0, and when the march is refused, so that a caller can try the next.
  const auto goTo = [this](int type, std::int64_t subtype, std::int64_t level) {
    const Value found = walker_.ask(31145, {{"type", type}, {"sub_type", subtype}, {"lv", level}});
    return found["pos"].toInt() != 0 && walker_.does(31101, {{"team", kTeam}, {"pos", found["pos"]}});
  };
  constexpr int kHunts = 5;  // a day; then he gathers
  if (player.of<server::Deeds>().today.on(server_.today())[server::Deed::huntOnMap] < kHunts) {
    // The subtype is stored negated because the set is read backwards: the highest level comes
    // first, and within a level the smallest subtype. Of (12, -3) and (12, -1) the latter is tried
    // first.
    std::set<std::pair<std::int64_t, std::int64_t>> prey;  // level and subtype; not all live in each area
    for (const WorldMonsterConfigRow& row : WorldMonsterConfig.getRows()) {
      // At most one level above what his hunts have reached so far.
      if (isPrey(row, power) && row.lv <= player.of<server::Hunts>().level + 1)
        prey.emplace(row.lv, -row.subtype);
    }
    const auto isFound = [&](const auto& each) {
      return goTo(SLG_UNIT_TYPE::Monster, -each.second, each.first);
    };
    // any_of() stops at the first monster to which the team sets out. As it is then on its way, he
    // must not send it to gather as well.
    if (std::any_of(prey.rbegin(), prey.rend(), isFound)) return;
  }
  // Reached when today's hunts are done or no prey was found; the pastime is still the hunt until
  // here.
  walker_.turnTo(Pastime::world);
  // He gathers what he has less of; when both are equal it is SPRING.
  const bool needsLeaves = player.has(E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::LEAF) <
                           player.has(E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::SPRING);
  std::int64_t resource = needsLeaves ? E_BUILDING_SOURCE::LEAF : E_BUILDING_SOURCE::SPRING;
  const auto* const task = TaskCoreConfig.find(walker_.coreTask());
  // A task counts as one for gathering if it leads to the world first and has two values. The
  // first value is the resource, and it goes before his own need. Without a task the null is
  // caught here.
  const bool asksToGather =
      task && task->value.size() == 2 && !task->Goto.empty() && task->Goto.front() == Pastime::world;
  if (asksToGather) resource = task->value.front();
  const auto& mines = WorldMineConfig.getRows();
  // The first row that fits decides subtype and level. If there is none, the team stays where it
  // is.
  const auto mine = std::ranges::find_if(mines, [resource](const WorldMineConfigRow& row) {
    const Triple product = tripleOf(row.base_speed);
    return row.mine_type == SLG_MINE_TYPE::Nomarl && product.type == E_ROLE_ATTR_TYPE::RESOURCE &&
           product.id == resource;
  });
  if (mine != mines.end()) goTo(SLG_UNIT_TYPE::Mine, mine->type, mine->lv);
}

// --- what he pays for ---

void DailyRound::topUp() {
  // With an empty purse he doesn't ask for the awards and the gifts of the levels below either.
  if (walker_.purse == Purse::empty) return;
  constexpr int kMonthCard = 1;
  constexpr int kWeekCard = 2;
  server::Player& player = walker_.player();
  // The cards are bought again just when they have run out.
  if (!player.of<server::MonthCard>().isActive(server_.now())) buy(kMonthCard);
  if (walker_.purse == Purse::heavy) {
    if (!player.of<server::WeekCard>().isActive(server_.now())) buy(kWeekCard);
    // exchange() sets the mark for today and gives what it was before, so gold is bought once a
    // day even if the round is played more often.
    if (!std::exchange(hasToppedUp_.on(server_.today()), true)) buyGold();
  }
  buyGifts();
  // Asked for after the purchases, so that these can count towards the awards.
  for (const RechargeAwardConfigRow& award : RechargeAwardConfig.getRows())
    walker_.does(15004, {{"id", award.id}});
  const bool buysAll = walker_.purse == Purse::heavy;
  constexpr int kAffordable = 3;
  for (const VipConfigRow& vip : VipConfig.getRows()) {
    if (buysAll || vip.id <= kAffordable) walker_.does(11101, {{"level", vip.id}});
  }
}

// The price is added after the purchase was granted, so yuan_ holds just what was really spent.
bool DailyRound::buy(int product) {
  if (!walker_.does(15000, {{"id", product}})) return false;
  yuan_ += RechargeConfig.rmb(product);
  return true;
}

/// On his first day all that the shop has once, then a little every third day.
void DailyRound::buyGold() {
  constexpr int kOnce[] = {999, 998, 3, 4, 5, 6, 7, 8};
  constexpr int kSevenDays = 998;  // of gold, which can then be bought anew
  constexpr int kLittle = 9;
  const std::int64_t day = server_.openDay();
  // Day 1 brings the whole list and, as 1 % 3 is 1, the little one too. Day 7 brings just the
  // little one, day 8 just the seven days, and day 16 both.
  if (day == 1) {
    for (const int product : kOnce) buy(product);
  }
  if (day % 8 == 0) buy(kSevenDays);
  if (day % 3 == 1) buy(kLittle);
  for (int each = 1; each <= 7; ++each) walker_.does(21057, {{"day", each}});
}

/// Of activities: the first ones that he is offered, or all but those for his league.
void DailyRound::buyGifts() {
  static constexpr int kFirst[] = {90101, 90107, 90102};
  // A heavy purse takes products from 90000 up, without 90301 to 90304; a lighter one keeps to the
  // three in kFirst.
  const auto isWanted = [this](std::int64_t product) {
    const bool isForLeague = product >= 90301 && product <= 90304;
    return walker_.purse == Purse::heavy ? product >= 90000 && !isForLeague
                                         : std::ranges::count(kFirst, product) > 0;
  };
  for (const Value& offer : walker_.list(21050, "info")) {
    const std::int64_t id = offer["content_id"].toInt();
    const auto product = ActivityContentConfig.recharge_id(id);
    // The state that counts here is Got, whereas takeGoals() looks for CanSubmit in the same list.
    if (!isWanted(product) || offer["state"].toInt() != ActState::Got) continue;
    // With a limit of 3 and a progress of 1 he buys twice, or less often if a purchase is refused.
    std::int64_t left = ActivityContentConfig.buy_limit(id) - offer["progress"].toInt();
    while (left-- > 0 && buy(static_cast<int>(product))) {
    }
  }
}

// Besides the opening times it checks that there is a price at all. isWanted() and shop() read the
// first one without looking, so this has to be asked before them.
bool DailyRound::isForSale(const ShopConfigRow& goods) {
  server::Player& player = walker_.player();
  // Goods without a period are open at all times.
  const auto period = periodOf(goods.type, goods.start_time, goods.end_time, server_.openTime());
  const bool isOpen = !period || period->contains(server_.now());
  constexpr int kCaves = 1000;
  return isOpen && goods.page < kCaves && goods.item_id != 0 && !goods.discount_price.empty() &&
         goods.vip_lv <= player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) &&
         goods.dh_lv <= player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID) &&
         (goods.eli_id == 0 ||
          player.of<server::DevilTownHalls>().cleared.contains(static_cast<int>(goods.eli_id)));
}

/// For gold he buys what is reduced, for silver what his companions need and what there is each day. What a
/// feature pays in he spends on all that it offers, but for the luxuries that are there once.
bool DailyRound::isWanted(const ShopConfigRow& goods) {
  constexpr int kForGold = 1;
  constexpr int kForSilver = 2;
  const bool isDaily = goods.reset_type == 1;
  // The daily pages are decided first, before the price is looked at. For silver he holds back
  // while he is saving it.
  if (isDaily && goods.page == kForSilver) return !walker_.savesSilver();
  if (isDaily && goods.page == kForGold && walker_.purse == Purse::heavy) return true;
  const Triple& price = goods.discount_price.front();
  const bool isMoney = price.type == E_ROLE_ATTR_TYPE::ASSETS;
  // Reduced means that the first price is below the usual one: 80 instead of 100 is bought, 100
  // instead of 100 isn't.
  if (isMoney && price.id == E_CURRENCY_ATTR::GOLD_AND_DIAMOND)
    return price.amount < goods.price.front().amount;
  const bool isSilver = isMoney && price.id == E_CURRENCY_ATTR::SILVER;
  if (isSilver) return walker_.isNeeded({{E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(goods.item_id)}});
  // What remains is paid in another way. Left out are goods with reset type 2 that a person gets
  // just once.
  return goods.reset_type != 2 || goods.person_times > 1;
}

/// Half of his gold is for the tavern.
void DailyRound::shop() {
  // Fixed before the first purchase, so it doesn't shrink with his gold: of 1000 he keeps 500,
  // however many goods he buys.
  const std::int64_t reserve = walker_.gold() / 2;
  for (const ShopConfigRow& goods : ShopConfig.getRows()) {
    if (!isForSale(goods) || !isWanted(goods)) continue;
    const Triple& price = goods.discount_price.front();
    const bool isGold =
        price.type == E_ROLE_ATTR_TYPE::ASSETS && price.id == E_CURRENCY_ATTR::GOLD_AND_DIAMOND;
    // Just gold is counted here; for other prices the server's refusal ends the buying.
    const auto canPay = [&] {
      return !isGold || static_cast<double>(walker_.gold() - reserve) >= price.amount;
    };
    // isWanted() is asked again before each purchase, since the last one may have met the need or
    // used up the silver.
    while (canPay() && isWanted(goods) &&
           walker_.does(14000, {{"page", goods.page}, {"id", goods.id}, {"num", 1}})) {
    }
  }
}

/// What raises a talisman's star always is, all else once there is plenty.
bool DailyRound::isWorthStardust(std::int64_t goods, const Triple& price) {
  // Exactly 8000 isn't plenty yet.
  constexpr std::int64_t kPlenty = 8000;
  const bool raisesStars = TalismanStarChipsConfig.find(SteryShopTalConfig.item_id(goods));
  return raisesStars || walker_.player().has(price.type, price.id) > kPlenty;
}

/// Whatever he can pay without gold, as long as the goods change for nothing.
void DailyRound::shopAtRandom(int kind, int page) {
  constexpr int kRefreshTicket = 10029;
  // Each of the two shops has its own count of free refreshes.
  const Triple refresh{E_ROLE_ATTR_TYPE::RECOVER, kind == 0 ? 6 : 7};
  // Refresh 0 shows the goods as they are; 1, further down, changes them.
  Value shop = walker_.ask(14002, {{"type", kind}, {"refresh", 0}});
  for (;;) {
    for (const Value& goods : shop["stery_info"].items()) {
      const std::int64_t id = goods["id"].toInt();
      const auto& price = kind == 0 ? SteryShopConfig.price(id) : SteryShopTalConfig.price(id);
      // One part in gold is enough to rule the goods out, even if the rest is paid otherwise.
      const bool isGold = std::ranges::any_of(
          price, [](const Triple& part) { return part.id == E_CURRENCY_ATTR::GOLD_AND_DIAMOND; });
      // In shop 0 he takes whatever costs no gold, in the other just what is worth its price.
      if (!isGold && (kind == 0 || isWorthStardust(id, price.front()))) {
        walker_.does(14000, {{"page", page}, {"id", goods["pos"]}});
      }
    }
    // He goes on while a free refresh or a ticket is left. Both are read again each time, as the
    // refresh before may have used one up.
    const bool isFree = walker_.player().has(refresh.type, refresh.id) > 0;
    if (!isFree && walker_.player().has(E_ROLE_ATTR_TYPE::TOOL, kRefreshTicket) == 0) return;
    shop = walker_.ask(14002, {{"type", kind}, {"refresh", 1}});
    // A code other than 0 means that the goods weren't changed, and he would go through the same
    // ones again.
    if (shop["code"].toInt() != 0) return;
  }
}
