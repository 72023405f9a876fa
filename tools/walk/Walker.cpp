/*
 * Plays one player's share of a day by sending numbered commands to the server in his name and
 * judging success by the code in the reply. Most steps are greedy: a command is repeated until the
 * server refuses it, so prices and limits are left to the server. Before each activity turnTo()
 * books the previous one in the ledger, and what the player owns is read afresh between commands.
 * prepare() runs the whole round, income first, then growth, then the lineup; team(), isNeeded()
 * and savesSilver() tell the other steps whom to spend on and what to hold back.
 */
#include "walk/Walker.h"

#include <algorithm>
#include <array>
#include <map>
#include <vector>

#include "config/AttCombineAtlasConfig.h"
#include "config/AttrTransConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/BreachConfig.h"
#include "config/DungeonConfig.h"
#include "config/EquipmentConfig.h"
#include "config/GameSystemConfig.h"
#include "config/ItemConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/StoryConfig.h"
#include "config/TalismanStarChipsConfig.h"
#include "config/TalismanStarConfig.h"
#include "config/TaskCoreConfig.h"
#include "server/Companions.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Talismans.h"
#include "types/AttrType.h"
#include "types/BattleType.h"
#include "types/CommType.h"
#include "types/HallBuildingType.h"
#include "types/TaskType.h"
#include "ui/tool/ToolType.h"
#include "walk/Steward.h"

using engine::Value;
using server::Talisman;

namespace {

/// What he asks the server for.
namespace Command {
// Left unscoped, so that the values turn into the plain int that ask() and does() take.
enum Type {
  pray = 11005,
  riseInRank = 11006,
  takeWorship = 11007,
  createRole = 11011,
  listWorship = 11016,
  listSystems = 11040,
  useTools = 13002,
  exchangeTools = 13005,
  listEquipment = 13050,
  listWorn = 13060,
  wear = 13061,
  refine = 13063,
  makeDivine = 13064,
  leaveBattle = 17003,
  breakThrough = 18001,
  raiseLevel = 18002,
  saveLineup = 18003,
  raiseStar = 18009,
  activatePellet = 18010,
  washPellet = 18012,
  beginAnew = 18013,
  raiseAptitude = 18014,
  recruitByBooks = 18050,
  takeAtlasReward = 20007,
  tellTavern = 20100,
  draw = 20101,
  shapeFigurines = 20102,
  listTasks = 21000,
  submitTask = 21001,
  takeBox = 21003,
  listBoxes = 21004,
  listLevels = 21007,
  takeLevel = 21008,
  fightQuickly = 22001,
  challenge = 22003,
  takeIdle = 22006,
  strengthen = 30001,
  raiseTalisman = 30004,
  combineSpirits = 30007,
};
}  // namespace Command

/// How good a piece of equipment is: what it gives, refined or not.
std::int64_t worthOf(const Value& piece) {
  // The step outweighs the colour as long as colours stay below 100: step 4 in colour 2 is worth
  // 402 and beats step 3 in colour 6 at 306.
  return EquipmentConfig.step(piece["tid"].toInt()) * 100 + EquipmentConfig.color(piece["tid"].toInt());
}

}  // namespace

Walker::Walker(server::GameServer& server, const char* account, Purse purse)
    : purse(purse), server_(server), player_(server.getPlayer(account)) {
  does(Command::createRole, {{"sex", 1}, {"name", "行者"}});
}

// Books under the old pastime before it switches, so it has to come before the commands that the
// new one shall answer for. It switches even when the system is still closed; the result only
// tells whether it is open.
bool Walker::turnTo(int pastime) {
  ledger_.book(pastime_);
  pastime_ = pastime;
  return isOpen(pastime);
}

/// Stories open some, as soon as he has come to their stage.
bool Walker::isOpen(int system) {
  // A story that isn't in the table counts as told. One with trigger_id 40 is told once beaten()
  // is at least 40.
  const auto isTold = [this](double id) {
    const auto& stories = StoryConfig.getRows();
    const auto story = std::ranges::find(stories, static_cast<std::int64_t>(id), &StoryConfigRow::story_id);
    return story == stories.end() || story->trigger_id <= beaten();
  };
  // Buildings, technologies and stories have lookups of their own; whatever else a condition names
  // is compared with the amount that the player has.
  const auto isMet = [&](const Triple& need) {
    if (need.type == E_ROLE_ATTR_TYPE::BUILDING)
      return server::buildingLevelOf(player_, need.id) >= need.amount;
    if (need.type == E_ROLE_ATTR_TYPE::SLG_TECH)
      return server::technologyLevelOf(player_, need.id) >= need.amount;
    if (need.type == E_ROLE_ATTR_TYPE::PLAYER && need.id == E_ROLE_ATTR::story_id) return isTold(need.amount);
    return static_cast<double>(player_.has(need.type, need.id)) >= need.amount;
  };
  // A system without conditions is open from the start.
  return std::ranges::all_of(GameSystemConfig.condition(system), isMet);
}

std::vector<int> Walker::takeNews() {
  std::vector<int> news;
  for (const GameSystemConfigRow& system : GameSystemConfig.getRows()) {
    const int id = static_cast<int>(system.id);
    // The order matters: known_ takes in a system only once it is open, so each is reported a
    // single time. Inserting first would swallow those that open later.
    if (isOpen(id) && known_.insert(id).second) news.push_back(id);
  }
  return news;
}

Value Walker::ask(int command, Value::Record request) {
  return server_.perform(player_, command, Value(std::move(request)));
}

// Code 0 means that the server has done it. The many loops over does() end at the first other
// code, so they rely on a command being refused at some point.
bool Walker::does(int command, Value::Record request) {
  return ask(command, std::move(request))["code"].toInt() == 0;
}

// Leaves the battle whether or not it came about. The result says that the command was accepted,
// not that the fight was won.
bool Walker::fights(int command, Value::Record request) {
  const bool isDone = does(command, std::move(request));
  ask(Command::leaveBattle);
  return isDone;
}

std::int64_t Walker::gold() const {
  return player_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD) +
         player_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND);
}

int Walker::beaten() const {
  return static_cast<int>(player_.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS));
}

// Tries the stage right after the highest one beaten. A reply with another code than 0 is a
// refusal and no defeat; only an accepted fight is judged by its res, where 1 is a victory.
Walker::Fight Walker::fightNext() {
  turnTo(Pastime::stages);
  const Value reply = ask(Command::challenge, {{"id", beaten() + 1}});
  ask(Command::leaveBattle);
  if (reply["code"].toInt() != 0) return Fight::refused;
  return reply["res"].toInt() == 1 ? Fight::won : Fight::lost;
}

// Rewards, tasks and the bag come first, so that the later steps can spend what they bring. The
// tavern comes after all other spending, and the lineup last, so that it takes in new companions
// and talismans. Companions are raised whatever turnTo() says; there it serves the booking alone.
void Walker::prepare() {
  takeRewards();
  submitTasks();
  useBag();
  growInRank();
  turnTo(Pastime::companions);
  takeAtlas();
  raiseCompanions();
  if (turnTo(Pastime::equipment)) wearEquipment();
  if (turnTo(Pastime::talismans)) strengthenTalismans();
  Steward(server_, *this).work();
  if (turnTo(Pastime::tavern)) recruit();  // with what his companions leave him
  setLineup();
}

std::map<std::string, std::int64_t> Walker::obstacles() {
  std::map<std::string, std::int64_t> all;
  // Keeps the largest amount under a name, not the sum: if two companions lack 300 and 500 of the
  // same thing, 500 is reported. What isn't lacking is left out.
  const auto add = [&all](const std::string& name, std::int64_t amount) {
    if (amount > 0) all[name] = std::max(all[name], amount);
  };
  // Names of what isn't a tool are looked up by type and id in one number: type 2 with id 3 is
  // 2003.
  const auto addMissing = [&](const Triple& cost) {
    const bool isTool = cost.type == E_ROLE_ATTR_TYPE::TOOL;
    add(isTool ? ItemConfig.name(cost.id) : AttrTransConfig.name(cost.type * 1000 + cost.id),
        static_cast<std::int64_t>(cost.amount) - player_.has(cost.type, cost.id));
  };
  // Reports the level that is wanted, not the difference: a building at level 4 that has to reach
  // 6 is entered with 6. The name is that of its first level.
  const auto addBuilding = [&](int type, std::int64_t level) {
    if (server::buildingLevelOf(player_, type) < level)
      add(SlgBuildLvConfig.name(getBuildingLvidByType(type, 1)), level);
  };
  for (const int tid : team()) {
    const AttendantData& companion = *server::findCompanion(player_, tid);
    const auto* step = BreachConfig.findStep(tid, companion.breach);
    // Passes over whoever can still gain levels or has no further step. The test for a missing
    // step also guards the lines below, which read from it.
    if (server::findLevelObstacle(player_, companion) == 0 || !step) continue;
    if (companion.level < step->att_lv) {
      // He is stuck below the level at which he could break through, so one more level of this
      // building is reported in place of the costs of the step.
      addBuilding(E_BUILDING_TYPE::JULINGTAI,
                  server::buildingLevelOf(player_, E_BUILDING_TYPE::JULINGTAI) + 1);
    } else {
      for (const Triple& cost : step->consume) addMissing(cost);
    }
  }
  const int castle = server::buildingLevelOf(player_, E_BUILDING_TYPE::DONGFU);
  // The row of the present level holds what the step up from it needs.
  const auto* next = SlgBuildLvConfig.find(getBuildingLvidByType(E_BUILDING_TYPE::DONGFU, castle));
  // While something is being built, or when there is no such row, the castle adds nothing to the
  // list.
  if (!next || !player_.of<server::HomeCity>().buildingQueue.empty()) return all;
  for (const Pair& need : next->up_need_builds) addBuilding(static_cast<int>(need.first), need.second);
  for (const Triple& cost : next->up_need_reource) addMissing(cost);
  return all;
}

// --- what comes in ---

void Walker::takeRewards() {
  turnTo(Pastime::stages);
  does(Command::takeIdle);
  // Calls turnTo() in each round, so every quick fight is booked apart from the idle reward above.
  // It ends when the system is closed or the server refuses.
  while (turnTo(Pastime::quickFights) && does(Command::fightQuickly, {{"id", beaten()}})) {
  }
}

void Walker::submitTasks() {
  const std::map<int, const char*> groups{{TaskType::Main, "task_main"},
                                          {TaskType::Daily, "task_daily"},
                                          {TaskType::Achieve, "task_ach"},
                                          {TaskType::Core, "task_core"},
                                          {TaskType::WorldArea, "task_world_area"}};
  turnTo(Pastime::tasks);
  bool goesOn = true;
  // Lists the tasks again after each round that has submitted something, since that can bring new
  // ones or complete others. Only a successful submission keeps it going; counting refused ones
  // too could make it endless.
  while (goesOn) {
    goesOn = false;
    const Value all = ask(Command::listTasks);
    for (const auto& [type, name] : groups) {
      for (const Value& task : all[name]["accept_task"].items()) {
        const bool isDone = task["state"].toInt() == TaskState::CanSubmit;
        if (isDone && does(Command::submitTask, {{"type", type}, {"id", task["id"]}})) goesOn = true;
      }
    }
  }
  for (const Value& box : list(Command::listBoxes, "info")) does(Command::takeBox, {{"id", box["id"]}});
  for (const Value& level : list(Command::listLevels, "info"))
    does(Command::takeLevel, {{"id", level["id"]}});
}

/// Opens what lies there. Of several things to choose from he takes what his team needs, or else each in
/// turn.
void Walker::useBag() {
  turnTo(Pastime::bag);
  // Has to come before the tools are listed, so that the list shows what it has changed.
  shapeFigurines();
  const Value tools = player_.listTools();
  for (const Value& stack : tools.items()) {
    const auto* row = ItemConfig.find(stack["tid"].toInt());
    if (!row) continue;
    if (row->type == E_TOOL_TYPE::UNIVERSAL && !row->effect_param.empty()) {
      // One at a time, because each exchange can fill a need and the next choice is then a
      // different one.
      for (std::int64_t i = 0; i < stack["num"].toInt(); ++i) {
        const auto needed =
            std::ranges::find_if(row->effect_param, [this](const Triple& gain) { return isNeeded({gain}); });
        // choices_ outlives the call, so the turns go on across stacks and visits: with three
        // things to choose from and a count of 4, it is the one at index 1.
        const Triple& choice = needed == row->effect_param.end()
                                   ? row->effect_param[choices_++ % row->effect_param.size()]
                                   : *needed;
        does(Command::exchangeTools,
             {{"tid", row->tid}, {"num", 1}, {"type", choice.type}, {"id", choice.id}});
      }
      continue;
    }
    // For things that are merged, num counts the results and not the pieces: 130 pieces at 50 each
    // make 2. The lower bound of 1 avoids a division by zero.
    const std::int64_t makes =
        row->show_merge == 1 ? stack["num"].toInt() / std::max<std::int64_t>(row->chip_compose[1].toInt(), 1)
                             : stack["num"].toInt();
    if (makes > 0) does(Command::useTools, {{"tid", row->tid}, {"num", makes}});
  }
}

/// They turn into shards of whoever can't break through for want of cards.
void Walker::shapeFigurines() {
  for (const int tid : team()) {
    const auto shard = static_cast<int>(BaseAttendantConfig.chip_id(tid));
    const std::vector<std::int64_t>& figurines = ItemConfig.related_tool(shard);
    if (figurines.empty() || !isNeeded({{E_ROLE_ATTR_TYPE::TOOL, shard}})) continue;
    const std::int64_t held = player_.has(E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(figurines.front()));
    const std::int64_t forACard = ItemConfig.chip_compose(shard)[1].toInt();
    // At most one card's worth for each companion in a call: with 120 held and 50 to a card he
    // asks for 50. With fewer than that he waits.
    if (held >= forACard) does(Command::shapeFigurines, {{"id", tid}, {"num", forACard}});
  }
}

/// For each companion that he has, each star of theirs, and those who belong together.
void Walker::takeAtlas() {
  constexpr int kCombination = 1;
  constexpr int kSingle = 0;
  // Asks for everything each time and lets the server refuse what isn't due. Companion 123 with
  // two stars leads to the ids 123, 12301 and 12302.
  for (const auto& [tid, companion] : player_.of<server::Companions>().owned) {
    does(Command::takeAtlasReward, {{"kind", kSingle}, {"id", tid}});
    for (int star = 1; star <= companion.star; ++star)
      does(Command::takeAtlasReward, {{"kind", kSingle}, {"id", tid * 100 + star}});
  }
  for (const AttCombineAtlasConfigRow& row : AttCombineAtlasConfig.getRows()) {
    does(Command::takeAtlasReward, {{"kind", kCombination}, {"id", row.id}});
  }
}

void Walker::growInRank() {
  constexpr int kCheapIncense = 1;
  if (turnTo(Pastime::prayer)) does(Command::pray, {{"id", kCheapIncense}});
  // With the rank closed, the worship rewards below are skipped too.
  if (!turnTo(Pastime::rank)) return;
  while (does(Command::riseInRank)) {
  }
  for (const Value& rank : list(Command::listWorship, "value")) does(Command::takeWorship, {{"id", rank}});
}

// --- what makes him stronger ---

/// Draws when it is free or he has a ticket, and otherwise with gold, and with silver that he can spare.
void Walker::recruit() {
  constexpr int kUsual = 1;
  constexpr int kBetter = 2;
  constexpr int kOne = 1;
  constexpr int kTen = 2;
  constexpr int kCharmForOne = 10036;
  constexpr int kCharmForTen = 10112;
  constexpr std::int64_t kGoldForHaste = 6000;
  constexpr std::int64_t kReserve = 500'000;
  const Value::List pauses = list(Command::tellTavern, "free_refresh_time");
  // Only a pause of the usual pool that ends in the future stands against it; if the server lists
  // none for that pool, the draw counts as free.
  const bool isFree = std::ranges::none_of(pauses, [this](const Value& pause) {
    return pause["type"].toInt() == kUsual && pause["time"].toReal() > server_.now();
  });
  if (isFree) does(Command::draw, {{"pool", kUsual}, {"kind", kOne}});
  // The reserve is checked before a draw, not after it, so the last one can take him below 500,000
  // by its price. savesSilver() is asked again each time, as a draw can change the team and its
  // needs.
  while (!savesSilver() && player_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER) > kReserve &&
         does(Command::draw, {{"pool", kUsual}, {"kind", kOne}})) {
  }
  const auto holds = [this](int item) { return player_.has(E_ROLE_ATTR_TYPE::TOOL, item) > 0; };
  while (holds(kCharmForTen) && does(Command::draw, {{"pool", kBetter}, {"kind", kTen}})) {
  }
  // Only the heavy purse keeps gold back; the others draw until the server refuses.
  const std::int64_t reserve = purse == Purse::heavy ? kGoldForHaste : 0;
  // A charm lets him draw even when his gold is below the reserve.
  while ((holds(kCharmForOne) || gold() > reserve) &&
         does(Command::draw, {{"pool", kBetter}, {"kind", kOne}})) {
  }
  for (const BaseAttendantConfigRow& row : BaseAttendantConfig.getRows())
    does(Command::recruitByBooks, {{"id", row.id}});
}

/// Shards make the cards that it takes.
bool Walker::isNeeded(const std::vector<Triple>& gains) {
  // The id of a shard is that of its card plus this: card 1234 has shard 3234. A gain of either
  // kind meets the need for the card.
  constexpr int kShardOfCard = 2000;
  for (const int tid : team()) {
    const auto* step = BreachConfig.findStep(tid, server::findCompanion(player_, tid)->breach);
    if (!step) continue;
    for (const Triple& cost : step->consume) {
      // Only tools that he is short of count as a need; currencies are left to savesSilver().
      if (cost.type != E_ROLE_ATTR_TYPE::TOOL || player_.has(cost.type, cost.id) >= cost.amount) continue;
      const auto gives = [&cost](const Triple& gain) {
        return gain.type == cost.type && (gain.id == cost.id || gain.id == cost.id + kShardOfCard);
      };
      if (std::ranges::any_of(gains, gives)) return true;
    }
  }
  return false;
}

/// Who has come far stays. Then the most gifted, and before them those whose shards he can win.
std::vector<int> Walker::team() {
  constexpr int kPositions[] = {43, 44, 45, 46};  // the systems that open them, but for the first one
  const Value::List open = list(Command::listSystems, "func_list");
  // The first position needs no system, so with two of the four open there are three fighters.
  const auto fighters = 1 + std::ranges::count_if(kPositions, [&open](int system) {
                          return std::ranges::count(open, Value(system)) > 0;
                        });
  std::vector<int> all;
  for (const auto& [tid, companion] : player_.of<server::Companions>().owned) all.push_back(tid);
  // Highest first, compared by breach, then supply, then aptitude: breach 3 stays ahead of a more
  // gifted companion at breach 1. Breach 0 counts as 1, so a single breakthrough doesn't yet hold
  // a place against better ones.
  std::ranges::stable_sort(all, std::greater(), [this](int tid) {
    const int breach = server::findCompanion(player_, tid)->breach;
    return std::tuple(std::max(breach, 1), isSupplied(tid), BaseAttendantConfig.aptitude(tid));
  });
  all.resize(std::min(all.size(), static_cast<std::size_t>(fighters)));
  return all;
}

bool Walker::isSupplied(int tid) const {
  // Built once, at the first call, so the stage table has to be loaded by then. Where several hard
  // stages name the same companion, the lowest dup_limit is kept.
  static const std::map<std::int64_t, std::int64_t> opens = [] {  // the first stage that lets him win them
    std::map<std::int64_t, std::int64_t> all;
    for (const DungeonConfigRow& stage : DungeonConfig.getRows()) {
      if (stage.type != BatDungeonType::HARD_DUNGEON) continue;
      std::int64_t& first = all.try_emplace(stage.danmu, stage.dup_limit).first->second;
      first = std::min(first, stage.dup_limit);
    }
    return all;
  }();
  const auto found = opens.find(tid);
  return found != opens.end() && found->second <= beaten();
}

/// Only those who fight grow. Who has to make room gives back what he has cost, as long as that is free.
void Walker::raiseCompanions() {
  turnTo(Pastime::growth);
  std::vector<int> team = this->team();
  for (const auto& [tid, companion] : player_.of<server::Companions>().owned) {
    // The level test spares those who are still at level 1.
    if (std::ranges::count(team, tid) == 0 && companion.level > 1) does(Command::beginAnew, {{"id", tid}});
  }
  const auto levelOf = [this](int tid) { return server::findCompanion(player_, tid)->level; };
  const auto grows = [this](int tid) {
    // The breakthrough is tried first, and a level only when it is refused.
    return does(Command::breakThrough, {{"id", tid}}) ||
           does(Command::raiseLevel, {{"id", tid}, {"mode", 1}});
  };
  // any_of stops at the first success, so after every gain the team is sorted anew and the lowest
  // goes next. If he can't grow, the following ones get their try; the loop ends once a whole pass
  // brings nothing.
  do {
    std::ranges::stable_sort(team, std::less(), levelOf);
  } while (std::ranges::any_of(team, grows));

  for (const int tid : team) {
    const Triple shard{E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(BaseAttendantConfig.chip_id(tid))};
    // Shards that a breakthrough of the team still needs as cards aren't spent on stars or
    // aptitude. This is checked before every step, since the one before may have used some up.
    while (!isNeeded({shard}) &&
           (does(Command::raiseStar, {{"id", tid}}) || does(Command::raiseAptitude, {{"id", tid}}))) {
    }
  }
  if (!turnTo(Pastime::pellets)) return;
  for (const int tid : team) {
    // Holes are opened in order, so their count is also the number of the last one: with two
    // filled he asks for hole 3. The count rises only on success.
    int hole = static_cast<int>(server::findCompanion(player_, tid)->pellet.size());
    while (does(Command::activatePellet, {{"id", tid}, {"hole", hole + 1}})) ++hole;
    washPellets(tid);
  }
}

void Walker::washPellets(int tid) {
  constexpr int kGoodEnough = 70;
  for (const auto& [hole, first] : server::findCompanion(player_, tid)->pellet) {
    // Looks the value up each time, because the washing changes it.
    const auto percent = [&] { return server::findCompanion(player_, tid)->pellet.at(hole).percent; };
    while (percent() < kGoodEnough && does(Command::washPellet, {{"id", tid}, {"hole", hole}})) {
    }
  }
}

bool Walker::savesSilver() {
  return std::ranges::any_of(team(), [this](int tid) {
    const AttendantData& companion = *server::findCompanion(player_, tid);
    const auto* step = BreachConfig.findStep(tid, companion.breach);
    if (!step || companion.level < step->att_lv) return false;
    // Silver is taken to be the last cost of a step. He saves only when that is the single thing
    // lacking: with two costs met and the last one short he does, with two short he doesn't.
    // Exactly one missing also means that the list isn't empty when its last entry is read.
    const auto isShort = [this](const Triple& cost) {
      return static_cast<double>(player_.has(cost.type, cost.id)) < cost.amount;
    };
    const auto missing = std::ranges::count_if(step->consume, isShort);
    return missing == 1 && isShort(step->consume.back());
  });
}

/// The best pieces to the first positions.
void Walker::wearEquipment() {
  for (int position = 1; position <= EquipmentConfigTable::MaxDeployPos; ++position) {
    std::map<std::int64_t, std::pair<std::int64_t, std::int64_t>> best;  // worth and id, by slot; 0 when worn
    // Asked again for every position, since dressing the one before has changed what is worn and
    // what lies in the bag.
    const Value::List positions = list(Command::listWorn, "equip_queue");
    for (const Value& worn : positions[static_cast<std::size_t>(position) - 1]["equips"].items()) {
      best[EquipmentConfig.pos(worn["tid"].toInt())] = {worthOf(worn), 0};
    }
    for (const Value& piece : list(Command::listEquipment, "item_list")) {
      // A slot with nothing in it starts at worth 0. Only a strictly better piece takes the place,
      // so against a worn 305 another 305 changes nothing and 401 does; its id then replaces the
      // 0.
      auto& [worth, id] = best[EquipmentConfig.pos(piece["tid"].toInt())];
      if (worthOf(piece) > worth) std::tie(worth, id) = std::pair(worthOf(piece), piece["id"].toInt());
    }
    Value::List better;
    for (const auto& [slot, piece] : best) {
      if (piece.second != 0) better.emplace_back(piece.second);
    }
    if (!better.empty()) does(Command::wear, {{"pos", position}, {"ids", better}});
  }
  makeDivine();
  if (!savesSilver()) refineEquipment();
}

/// What the blacksmith recommends for each piece, once he has the essence for it.
void Walker::makeDivine() {
  for (const Value& position : list(Command::listWorn, "equip_queue")) {
    for (const Value& piece : position["equips"].items()) {
      const std::int64_t tid = piece["tid"].toInt();
      const std::int64_t recommended = EquipmentConfig.god_recommend(tid);
      const bool isDivine = EquipmentConfig.color(tid) >= E_COLOR_TYPE::ORANGE;
      // No recommendation means nothing to ask for. A piece below orange is sent with tid 0, one
      // of orange or above with its own tid.
      if (recommended > 0)
        does(Command::makeDivine,
             {{"pos", position["pos"]}, {"tid", isDivine ? tid : 0}, {"target", recommended}});
    }
  }
}

/// What is worn, the lowest piece first.
void Walker::refineEquipment() {
  // Holds its own count of the level, which refines() raises on success, so the pieces needn't be
  // listed again after each step.
  struct Worn {
    std::int64_t level;
    Value position;
    Value tid;
  };
  std::vector<Worn> all;
  for (const Value& position : list(Command::listWorn, "equip_queue")) {
    for (const Value& piece : position["equips"].items()) {
      all.push_back({piece["lv"].toInt(), position["pos"], piece["tid"]});
    }
  }
  const auto refines = [this](Worn& worn) {
    const bool isDone = does(Command::refine, {{"pos", worn.position}, {"tids", Value::list({worn.tid})}});
    worn.level += isDone ? 1 : 0;
    return isDone;
  };
  do {
    std::ranges::stable_sort(all, std::less(), &Worn::level);
  } while (std::ranges::any_of(all, refines));
}

/// One of each kind: the one that is furthest.
std::array<std::int64_t, 3> Walker::talismans() {
  // A place stays 0 when he has no talisman of that kind; the callers have to expect it.
  std::array<std::int64_t, 3> best{};
  const auto& owned = player_.of<server::Talismans>().owned;
  // Stars count before quality and quality before level, so two stars at level 1 beat one star at
  // level 50. Of equals the first one found stays.
  const auto growth = [](const Talisman& talisman) {
    return std::tuple(talisman.star, BaseTalismanConfig.quality(talisman.tid), talisman.level);
  };
  for (const auto& [id, talisman] : owned) {
    std::int64_t& place = best[static_cast<std::size_t>(BaseTalismanConfig.pos(talisman.tid) - 1)];
    if (place == 0 || growth(talisman) > growth(owned.at(place))) place = id;
  }
  return best;
}

void Walker::strengthenTalismans() {
  for (const TalismanStarChipsConfigRow& row : TalismanStarChipsConfig.getRows()) {
    while (does(Command::combineSpirits, {{"id", row.id}, {"num", 1}})) {
    }
  }
  // The list is made after the spirits are combined, so that a new talisman can already be among
  // the best.
  for (const std::int64_t talisman : talismans()) {
    // Strengthens until it is refused, then tries for a star, and after each star starts
    // strengthening again.
    do {
      while (does(Command::strengthen, {{"id", talisman}})) {
      }
    } while (raiseTalismanStar(talisman));
  }
}

/// With others that he doesn't use himself.
bool Walker::raiseTalismanStar(std::int64_t id) {
  constexpr int kAnyOfTheKind = 1;
  const auto& owned = player_.of<server::Talismans>().owned;
  // Has to come before the lookup, as at() throws for an id that isn't owned.
  if (id == 0) return false;
  const Talisman& talisman = owned.at(id);
  const std::int64_t kind = BaseTalismanConfig.pos(talisman.tid);
  const auto inUse = talismans();
  // Starts with the best of each kind, so that those are never offered up.
  std::set<std::int64_t> taken(inUse.begin(), inUse.end());
  Value::List same;
  Value::List others;
  // The key joins kind and stars: kind 2 at 3 stars is 103. In each need, id is the number of
  // stars that the offered talismans must have.
  for (const Triple& need : TalismanStarConfig.star_cost((kind - 1) * 100 + talisman.star)) {
    const bool isAny = need.type == kAnyOfTheKind;
    double missing = need.amount;
    for (const auto& [other, candidate] : owned) {
      const bool fits = isAny ? BaseTalismanConfig.pos(candidate.tid) == kind : candidate.tid == talisman.tid;
      // The insertion comes last, because it also marks the talisman as used: earlier, it would
      // lock out one that doesn't fit this need but would fit the next.
      if (missing <= 0 || !fits || candidate.star != need.id || !taken.insert(other).second) continue;
      (isAny ? others : same).emplace_back(other);
      --missing;
    }
  }
  // Goes out even when too few were found; the server's answer decides, and a refusal ends the
  // loop in strengthenTalismans().
  return does(Command::raiseTalisman, {{"id", id}, {"same", same}, {"others", others}});
}

int Walker::coreTask() {
  const Value all = ask(Command::listTasks);
  return all["task_core"]["accept_task"][0]["id"].toInt<int>();
}

void Walker::setLineup(int kind) {
  const std::vector<int> team = this->team();
  // Ordered by kind: the first is the main talisman, the others go beside it. A kind that he lacks
  // is sent as 0.
  const auto [first, second, third] = talismans();
  does(Command::saveLineup, {{"type", kind},
                             {"companions", Value::List(team.begin(), team.end())},
                             {"main_talisman", Value::list({first})},
                             {"talismans", Value::list({second, third})}});
}
