/*
 * Settles where a team may be sent on the map and what happens when it gets there. `checkTarget`
 * answers beforehand with a result code, and `meet` looks again on arrival and hands the march to
 * the branch for a monster, a mine, a castle or a cave. These branches share one chain: `fight`
 * runs the battle and charges the attacker, while `fightTeam` and `fightGuards` add what the other
 * side has lost. Everything is written into a `FightReport` that is begun before the fight and
 * sent once nothing more is to be added to it. The march then turns back, unless the team stays to
 * gather or to hold a cave.
 */
#include "server/world/Encounters.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "config/WorldFairyLandRoundConfig.h"
#include "config/WorldMap.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Battles.h"
#include "server/Deeds.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Results.h"
#include "server/Rows.h"
#include "server/World.h"
#include "server/fight/Fight.h"
#include "server/world/Army.h"
#include "server/world/Units.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/HallBuildingType.h"

using engine::Value;

namespace server {
namespace {

// Answers of `checkTarget`, where 0 means that the team may go. `meet` uses the same checks but
// only asks whether they give 0.
constexpr int kIsAlly = 31101001;
constexpr int kIsShielded = 31101002;
constexpr int kIsGone = 31101003;
constexpr int kIsTooStrong = 31101004;
constexpr int kIsClosed = 31101005;

/// Of the soldiers, when everything that a team had is lost.
constexpr double kWorstLoss = 0.4;

// The stage only names the monsters. Their strength is that of the map row which the caller has at
// hand.
Lineup guardsOf(std::int64_t stage, std::int64_t power) {
  return monstersOf(static_cast<int>(DungeonConfig.monster_id(stage)), power);
}

// League 0 stands for no league, so two players without one aren't allies. Everybody is his own
// ally, which keeps a player from attacking his own castle or mine.
bool isAlly(const Player& player, const Player& other) {
  return &player == &other || (player.league != 0 && player.league == other.league);
}

}  // namespace

// The spirit spent on marches is kept in `Hunts` too, but isn't part of this message.
Value Hunts::describe() const {
  return Value::record({{"kill_ids", Value::List(killed.begin(), killed.end())}, {"lv", level}});
}

Player& Encounters::ownerOf(const March& march) const { return world_.marches.ownerOf(march); }

// The alliance is looked at first, so a shielded castle of an ally gives `kIsAlly`. A shield that
// ends exactly now no longer counts.
int Encounters::checkCastle(const Player& player, Player& owner) const {
  if (isAlly(player, owner)) return kIsAlly;
  if (world_.castles.stateOf(owner) != SLG_MY_CASTLE_STATE::Nomarl) return kIsGone;
  return owner.of<HomeCity>().shieldEnd > world_.agenda.now() ? kIsShielded : 0;
}

// Monsters, mines, castles and caves are tried in this order, and the first one found decides. A
// position with none of them gives `kIsGone`.
int Encounters::checkTarget(Player& player, int pos) {
  if (const Monster* monster = world_.ground.findMonster(pos)) {
    const auto& row = rowOf(WorldMonsterConfig, monster->npc);
    if (row.type == SLG_MON_TYPE::TreasureBox) return kFailed;
    // Only usual monsters are bound to the level: who has beaten level 4 may go for level 5, but
    // level 6 is too strong.
    return row.type == SLG_MON_TYPE::Nomarl && row.lv > player.of<Hunts>().level + 1 ? kIsTooStrong : 0;
  }
  if (world_.ground.findMine(pos)) {
    const auto gatherer = world_.marches.findGatherer(pos);
    return gatherer && isAlly(player, *gatherer->player) ? kIsAlly : 0;
  }
  if (Player* owner = world_.castles.ownerOf(pos)) return checkCastle(player, *owner);
  const Cave* cave = world_.ground.findCave(pos);
  // `findCave` can answer for a position that isn't the cave's own, but a team can only be sent to
  // the cave's own.
  if (!cave || cave->pos != pos) return kIsGone;
  return canEnter(player, *cave) ? 0 : kIsClosed;
}

/// Its own league can send defenders as soon as the fight is announced.
bool Encounters::canEnter(const Player& player, const Cave& cave) const {
  // The league must also be other than 0 below, or a player without one would match a cave whose
  // league is 0.
  const bool isAnnounced = world_.contest.getState() == SLG_CAVE_OPEN_STATE::Preview &&
                           world_.contest.getOpen().contains(cave.id) && cave.league == player.league;
  return player.league != 0 && (cave.isOpen || isAnnounced);
}

// The order is the order of the fights in `storm`: helpers come first and the owner last. He is
// left out if `helpedBy` finds somebody for him, and teams without companions are dropped, so the
// list can be empty even for a castle.
std::vector<TeamOf> Encounters::defendersOf(int pos) {
  std::vector<TeamOf> defenders;
  if (Player* owner = world_.castles.ownerOf(pos)) {
    world_.roaming.defend(*owner);
    for (Player* helper : world_.helpers.helpersOf(*owner)) defenders.push_back({helper, kDefenceTeam});
    if (!world_.helpers.helpedBy(*owner)) defenders.push_back({owner, kDefenceTeam});
    std::erase_if(defenders,
                  [](const TeamOf& each) { return troopOf(*each.player, each.team).companions.empty(); });
  } else if (const auto gatherer = world_.marches.findGatherer(pos)) {
    defenders.push_back(*gatherer);
  } else if (world_.ground.findCave(pos)) {
    defenders = world_.marches.garrisonOf(pos);
  }
  return defenders;
}

/// What has gone meanwhile is met by nobody. Who fights other players has no shield, whenever he has raised
/// it.
void Encounters::meet(March& march) {
  if (Monster* monster = world_.ground.findMonster(march.to)) return hunt(march, *monster);
  if (world_.ground.findMine(march.to)) return enterMine(march);
  Player* owner = world_.castles.ownerOf(march.to);
  Cave* cave = world_.ground.findCave(march.to);
  // Both are checked anew, because the castle may have been shielded or the cave closed while the
  // team was under way.
  const bool storms = owner && checkCastle(ownerOf(march), *owner) == 0;
  const bool enters = cave && canEnter(ownerOf(march), *cave);
  // The shield falls only if the team really gets in. A missed target leaves it up, and so do
  // monsters and mines, which have returned above. Entering a cave of his own league costs it as
  // well.
  if (storms || enters) world_.castles.dropShield(ownerOf(march));
  if (storms) return storm(march, *owner);
  if (enters) return attackCave(march, *cave);
  missTarget(march);
}

// A report goes out here too, though it tells of no fight, and the team returns with `DirBack`
// instead of `FightBack`.
void Encounters::missTarget(March& march) {
  world_.reports.send(world_.reports.begin(march));
  world_.marches.turnBack(march, SLG_WORLD_LINE_STATE::DirBack);
}

// There must be at least four neighbours. The march exists only here and isn't given to `Marches`,
// and the report is returned instead of sent.
FightReport Encounters::stageRaid() {
  Player& attacker = *world_.server.neighbours[0];
  Player& defender = *world_.server.neighbours[3];
  for (Player* each : {&attacker, &defender}) world_.roaming.defend(*each);
  const March march{.player = attacker.id, .team = kDefenceTeam, .to = Castles::posOf(defender)};
  FightReport report = world_.reports.begin(march);
  fightTeam(march, {&defender, kDefenceTeam}, report);
  // `fight` sets this id only if both sides had fighters, which is why both defence teams are seen
  // to first.
  world_.server.battles.keepLonger(report.record["batt_replay_id"].toInt());
  return report;
}

// --- fights ---

Lineup Encounters::armyAt(int pos, const TeamOf& team) const {
  // Outside of caves the army stays as `armyOf` gives it.
  Lineup army = armyOf(*team.player, team.team);
  if (const Cave* cave = world_.ground.findCave(pos)) {
    army.damage = world_.contest.bonusOf(*team.player, cave->id);
  }
  return army;
}

Encounters::Outcome Encounters::fight(const March& march, const Lineup& defender, FightReport& report) {
  Player& player = ownerOf(march);
  const Lineup army = armyAt(march.to, {&player, march.team});
  report.record.set("ack_queue", Value::list({describeReportTeam(world_, {&player, march.team})}));
  // An attacker without fighters loses before the defender is looked at, so he also loses to an
  // empty defence. The defender keeps everything. Neither of these two exits has a replay or costs
  // the attacker soldiers.
  if (army.fighters.empty()) return {.defenderLeft = 1};
  if (defender.fighters.empty()) {
    report.record.set("bat_result", 1);
    return {.isVictory = true};
  }
  const Value& battle = world_.server.battles.compute({.challenger = army, .defender = defender});
  // The last round tells what both sides have left, so a battle must have at least one round.
  const Value& end = battle["round_info"].items().back();
  // Measured against full strength, not against what the side began with: monsters who start with
  // 600 of 1000 and end with 300 have 0.3 left. The clamp keeps the losses reckoned from it
  // between none and the worst.
  const auto shareOf = [](const Value& left, const Lineup& side) {
    const std::int64_t most = side.hp ? side.hp->most : hpOf(side.power);
    return std::clamp(left.toReal() / static_cast<double>(most), 0.0, 1.0);
  };
  report.record.set("batt_replay_id", battle["id"]).set("bat_result", battle["result"]);
  // An army with a quarter of its strength left loses 0.75 * 0.4, which is 0.3 of its soldiers.
  const Losses lost = loseSoldiers(player, march.team, (1 - shareOf(end["a_hp"], army)) * kWorstLoss);
  report.record.set("ack_soldier_dec", lost.all)
      .set("ack_bat_recover", lost.healed)
      .set("ack_revover_tech", lost.healedByArts);
  return {.isVictory = battle["result"] == 1, .defenderLeft = shareOf(end["b_hp"], defender)};
}

/// Monsters who have lost a part of their strength have lost as many soldiers.
Encounters::Outcome Encounters::fightGuards(const March& march, const Lineup& guards, FightReport& report) {
  // Guards may come in already weakened, and only what this fight took counts. From 0.8 down to
  // 0.5 with 1000 soldiers makes 300. Without `hp` they begin at full strength.
  const double before =
      guards.hp ? static_cast<double>(guards.hp->left) / static_cast<double>(guards.hp->most) : 1;
  const Outcome outcome = fight(march, guards, report);
  const auto& soldiers = MonsterConfig.soldier(guards.id);
  const double all = soldiers.empty() ? 0 : static_cast<double>(soldiers.front().second);
  report.record.set("def_soldier_dec", std::llround((before - outcome.defenderLeft) * all));
  return outcome;
}

// `fight` has charged only the attacker, so the defending player pays here by the same measure. If
// the attacker had no fighters, `defenderLeft` is 1 and the defender loses nothing.
bool Encounters::fightTeam(const March& march, const TeamOf& defender, FightReport& report) {
  report.defenders.push_back(defender.player->id);
  report.record.set("def_queue", Value::list({describeReportTeam(world_, defender)}));
  const Outcome outcome = fight(march, armyAt(march.to, defender), report);
  const Losses lost = loseSoldiers(*defender.player, defender.team, (1 - outcome.defenderLeft) * kWorstLoss);
  report.record.set("def_soldier_dec", lost.all)
      .set("def_bat_recover", lost.healed)
      .set("def_revover_tech", lost.healedByArts);
  world_.marches.tell(*defender.player, defender.team);
  return outcome.isVictory;
}

void Encounters::hunt(March& march, Monster& monster) {
  const int pos = march.to;
  const auto& row = rowOf(WorldMonsterConfig, monster.npc);
  Lineup prey = guardsOf(row.dup_id, row.recom_power);
  const std::int64_t most = hpOf(prey.power);
  // A monster keeps its wounds between hunts: with 1000 at most and 0.25 lost it starts at 750. At
  // least 1 is left, since rounding could otherwise give 0 for one that still stands on the map.
  prey.hp = {.left = std::max<std::int64_t>(std::llround(static_cast<double>(most) * (1 - monster.lost)), 1),
             .most = most};
  FightReport report = world_.reports.begin(march);
  const Outcome outcome = fightGuards(march, prey, report);
  world_.watch.endLine(march, true);
  if (!outcome.isVictory) {
    // Set, not added, because `defenderLeft` is a share of full strength and so already holds the
    // earlier wounds.
    monster.lost = 1 - outcome.defenderLeft;
    world_.ground.tellMonster(pos);
    world_.reports.send(report);
    return world_.marches.turnBack(march, SLG_WORLD_LINE_STATE::FightBack);
  }

  Player& player = ownerOf(march);
  Hunts& hunts = player.of<Hunts>();
  const bool isUsual = row.type == SLG_MON_TYPE::Nomarl;
  std::vector<Triple> award = row.drop_award;
  // The insertion has to stand first in the condition, so that monsters of other types are noted
  // as killed too. The first award is added just once for each row.
  if (hunts.killed.insert(static_cast<int>(row.id)).second && isUsual) addTriples(award, row.first_award);
  // Beating a weaker monster later doesn't lower the level on which `checkTarget` relies.
  if (isUsual) hunts.level = std::max(hunts.level, static_cast<int>(row.lv));
  report.record.set("awards", listGains(award));
  world_.reports.send(report);
  world_.ground.removeMonster(pos, true);
  // The award is loaded before the team turns round, so that it is already with it on the way
  // home.
  world_.marches.load(player, march.team, award);
  world_.marches.turnBack(march, SLG_WORLD_LINE_STATE::FightBack);
  player.push(Cmd::killed_monsters, hunts.describe());
  world_.server.tellDeed(player, Deed::huntOnMap);
}

/// Whoever gathers there defends it; otherwise its guards do.
void Encounters::enterMine(March& march) {
  const int pos = march.to;
  // Copied before the fight, because the mine may vanish when its gatherer leaves.
  const int mine = world_.ground.findMine(pos)->npc;
  FightReport report = world_.reports.begin(march);
  bool isVictory = false;
  if (const auto gatherer = world_.marches.findGatherer(pos)) {
    // The gatherer may have become an ally during the march. The report begun above is dropped, as
    // `missTarget` sends its own.
    if (isAlly(ownerOf(march), *gatherer->player)) return missTarget(march);
    isVictory = fightTeam(march, *gatherer, report);
    if (!isVictory) noteDefence(ownerOf(march), *gatherer->player, mine);
    if (isVictory) world_.marches.leave(*gatherer);
  } else {
    const auto& row = rowOf(WorldMineConfig, mine);
    // No wounds are kept for these guards, unlike those of a monster or a cave.
    isVictory = fightGuards(march, guardsOf(row.dup_id, row.recom_power), report).isVictory;
  }
  world_.watch.endLine(march, true);
  world_.reports.send(report);
  // Whoever was driven out may have left nothing behind.
  if (isVictory && world_.ground.findMine(pos)) return world_.marches.gather(march, mine);
  world_.marches.turnBack(march, SLG_WORLD_LINE_STATE::FightBack);
}

/// The attackers meet one defender after another, and each of these fights has its report. The last one tells
/// what they have taken.
void Encounters::storm(March& march, Player& owner) {
  // This first report stands for a castle that nobody defends: it is won without a fight. With
  // defenders it is replaced in the loop and never sent.
  FightReport report = world_.reports.begin(march);
  report.defenders = {owner.id};
  report.record.set("bat_result", 1);
  bool isVictory = true;
  const std::vector<TeamOf> defenders = defendersOf(march.to);
  for (std::size_t i = 0; i < defenders.size() && isVictory; ++i) {
    // Each report waits until the next fight begins, so the last one is still open for the booty.
    // With two helpers and the owner all beaten, two reports go out here and the third after
    // `plunder`.
    if (i > 0) world_.reports.send(report);
    report = world_.reports.begin(march);
    // `fightTeam` adds the defender himself, so the owner is put in beforehand only when a helper
    // fights for him.
    if (defenders[i].player != &owner) report.defenders = {owner.id};
    isVictory = fightTeam(march, defenders[i], report);
  }
  world_.watch.endLine(march, true);
  // This must come before `noteRaid`, which reads the booty from the report, and before the report
  // is sent.
  if (isVictory) plunder(march, owner, report);
  noteRaid(ownerOf(march), owner, isVictory, report);
  world_.reports.send(report);
  world_.marches.turnBack(march, SLG_WORLD_LINE_STATE::FightBack);
  world_.roaming.avenge(owner, ownerOf(march));
}

// --- what leagues read of it in their records ---

void Encounters::note(const Player& player, int line, Value::List words) const {
  // Nothing is written for a player without a league.
  if (League* league = world_.server.leagues.leagueOf(player))
    world_.server.leagues.write(*league, line, std::move(words));
}

/// Who takes nothing from a castle leaves nothing to tell.
void Encounters::noteRaid(const Player& attacker, const Player& owner, bool isVictory,
                          const FightReport& report) const {
  constexpr int kWasRobbed = 301;  // rows of `LeagueLogConfig`; the next one is for the attackers
  constexpr int kWasHeld = 303;
  const Value::List& booty = report.record["awards"].items();
  if (isVictory && booty.empty()) return;
  Value::List ofOwner{nameOf(owner), nameOf(attacker)};
  Value::List ofAttacker{nameOf(attacker), nameOf(owner)};
  // The line of a castle that was held takes the owner's name once more as its third word, where
  // the other has the booty.
  if (!isVictory) ofOwner.push_back(nameOf(owner));
  for (const Value& gain : booty) {
    const Value thing = param(E_CONTENT_TYPE::ATTR_LIST, {gain["type"], gain["tid"], gain["num"]});
    ofOwner.push_back(thing);
    ofAttacker.push_back(thing);
  }
  // The owner's league gets 301 or 303, and the attacker's the row after it, 302 or 304.
  const int line = isVictory ? kWasRobbed : kWasHeld;
  note(owner, line, std::move(ofOwner));
  note(attacker, line + 1, std::move(ofAttacker));
}

/// Who loses a mine takes home what he has, so only a mine that was held is worth a line.
void Encounters::noteDefence(const Player& attacker, const Player& gatherer, int mine) const {
  constexpr int kWasHeld = 307;
  const Value level = param(E_CONTENT_TYPE::STRING, {std::to_string(WorldMineConfig.lv(mine))});
  const Value name = param(E_CONTENT_TYPE::STRING, {WorldMineConfig.desc(mine)});
  // Both lines take the same four words, but in another order, so they can't share one list.
  note(gatherer, kWasHeld, {nameOf(gatherer), level, name, nameOf(attacker)});
  note(attacker, kWasHeld + 1, {nameOf(attacker), nameOf(gatherer), level, name});
}

/// A raid takes a part of what lies open, and of the castle's prosperity.
void Encounters::plunder(March& march, Player& owner, FightReport& report) {
  constexpr double kTaken = 0.3;
  constexpr double kProsperityLost = 0.2;
  const double now = world_.agenda.now();
  std::vector<Triple> booty = openStockOf(owner);
  // Only whole amounts are taken: 10 gives 3, while 3 gives 0.9 and so nothing, and such entries
  // are removed.
  for (Triple& each : booty) each.amount = std::floor(each.amount * kTaken);
  std::erase_if(booty, [](const Triple& each) { return each.amount <= 0; });
  // The attacker gets the booty only if the owner could be charged for it. Otherwise the report
  // has no awards, and `noteRaid` writes nothing about the victory.
  if (owner.spend(booty) == 0) {
    world_.marches.load(ownerOf(march), march.team, booty);
    report.record.set("awards", listGains(booty));
  }

  settleOutput(owner, now);
  Prosperity& castle = owner.of<HomeCity>().castle;
  // The blow is a fifth of the total, not of what is there now. With a total of 1000 and 900 at
  // present, 100 are missing already and 200 are added, so `lost` becomes 300, reckoned from now
  // on. It can't exceed the total.
  const auto hit = static_cast<std::int64_t>(static_cast<double>(castle.total) * kProsperityLost);
  castle.lost = std::min(castle.total - castle.getCurrent(now) + hit, castle.total);
  castle.since = now;
  report.record.set("def_prosperity_dec", hit);
  tellProsperity(owner);
  world_.castles.refresh(owner);
}

/// Those whose league holds it stay to defend it; all others fight whoever stands there, and behind them the
/// guards, who are too many for one team.
void Encounters::attackCave(March& march, Cave& cave) {
  Player& player = ownerOf(march);
  // `canEnter` has ruled out league 0 before this, so a cave that belongs to nobody isn't taken
  // for his own.
  if (cave.league == player.league) return world_.marches.hold(march);
  FightReport report = world_.reports.begin(march);
  const std::vector<TeamOf> garrison = world_.marches.garrisonOf(cave.pos);
  if (!garrison.empty()) {
    // Each march fights only the first team of the garrison, and a beaten one makes way for the
    // next. The list is a local copy, so this reference outlives `leave`.
    const TeamOf& defender = garrison.front();
    if (fightTeam(march, defender, report)) {
      world_.marches.leave(defender);
    } else {
      // The defender's points are the attacker's power, read after the fight has cost him
      // soldiers.
      world_.contest.defend(*defender.player, cave.id, armyOf(player, march.team).power);
    }
  } else if (const auto* round = findCaveRound(world_.contest.getRound(), cave.id)) {
    Lineup guards = monstersOf(static_cast<int>(round->monster_id), round->commend_power);
    // The cave keeps its wounds from one march to the next, so many teams can wear the guards down
    // together.
    guards.hp = {.left = cave.left, .most = cave.total};
    guards.initiative = 0;  // they wait for the first blow, or none would ever fall
    const Outcome outcome = fightGuards(march, guards, report);
    // With 6000 left of 10000 and a share of 0.45 after the fight, 4500 remain and 1500 points are
    // earned. An attacker without fighters leaves the share at 1, which would give -4000 here, and
    // the clamp below makes that 0.
    const double lost =
        static_cast<double>(cave.left) - outcome.defenderLeft * static_cast<double>(cave.total);
    const std::int64_t points = std::clamp<std::int64_t>(std::llround(lost), 0, cave.left);
    report.record.set("def_prosperity_dec", points);
    world_.ground.hurt(cave, points);
    report.record.set("def_unit", describeUnit(world_, cave.pos));  // with the guards that are left
    world_.contest.score(player, cave.id, points);
  }
  world_.watch.endLine(march, true);
  world_.reports.send(report);
  world_.marches.turnBack(march, SLG_WORLD_LINE_STATE::FightBack);
}

}  // namespace server
