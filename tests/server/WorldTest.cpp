/*
 * Plays out life on the shared map with two players: hunting, gathering, raiding, moving castles,
 * shields and mutual help. A test gives its orders as numbered requests, where code 0 means
 * accepted, and then moves the server's clock by hand so that the agenda carries out arrivals,
 * fights and returns. Results are read from the world's own objects, from the fight report in a
 * player's letters or, after play(), from the client's map and chat. The order of reading matters:
 * travel times, stocks and prey are noted before the step that changes them.
 */
#include <algorithm>

#include "config/WorldAreaConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Areas.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Letters.h"
#include "server/Lineups.h"
#include "server/World.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/HallBuildingType.h"
#include "ui/chat/ChatDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

using engine::Value;
using server::Castles;
using server::Player;
using testing::Contains;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

/// Two players who live in the same world, with a team each.
class WorldTest : public PlayTest {
 protected:
  static constexpr int kTeam = 1;

  // The member references below are bound before this body runs, so both players can be used here.
  // The attacking and the defending team get the same companions, and the soldiers and spirit are
  // set on the owned companions rather than on a team.
  WorldTest() {
    for (Player* player : {&lin_, &other_}) {
      for (const int team : {kTeam, server::kDefenceTeam}) {
        server::troopOf(*player, team).companions = server::findLineup(*player).companions;
      }
      for (auto& [tid, companion] : player->of<server::Companions>().owned) {
        companion.soldier_num = 1000;
        companion.spirit = 100;
      }
      player->grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 5000}});
    }
  }

  /// His team is as strong as this.
  void setPower(Player& player, double power) {
    // Grants only the difference, so a second call replaces the first instead of adding to it. A
    // team at 3000 that shall have 2000 gets -1000. The power is read from team kTeam.
    const double lacking = power - team(player)["power"].toReal();
    player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, lacking}});
  }
  int perform(Player& player, int command, const Value& request) {
    return server_->perform(player, command, request)["code"].toInt<int>();
  }
  // One request serves for monsters, mines and castles; what stands at the position decides what
  // the march becomes.
  int march(Player& player, int pos) {
    return perform(player, 31101, Value::record({{"pos", pos}, {"team", kTeam}}));
  }
  /// Whatever falls due meanwhile is done with the next request.
  void pass(double seconds) {
    // Added, not set, so successive calls build on each other. The agenda is caught up at once
    // because many tests look at world_ directly, without a request in between that would do it.
    server_->clockAhead += seconds;
    world_.agenda.catchUp();
  }
  /// What he reads of it.
  Value lastFight(Player& player) {
    Value id;
    // There is no break, so the last report in the list wins over earlier ones. Without a report
    // the id stays null and is sent like that, so call this only after a fight.
    for (const server::Letter& letter : player.of<server::Letters>().all) {
      if (letter.type == E_MAIL_TYPE::SLGREPORT) id = letter.params[0]["value"][0].toNumber();
    }
    return server_->perform(player, Cmd::war_report, Value::record({{"id", id}}));
  }
  std::int64_t diamonds() { return lin_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND); }
  Value team(Player& player, int team = kTeam) { return world_.marches.describeTeam(player, team); }
  int stateOf(Player& player) { return team(player)["state"].toInt<int>(); }
  int nearestMonster(int level) {
    // The parameter type of the predicate, Monster here and Mine below, tells findNearest what to
    // look for. Distance counts from the castle of lin_, also when the other player is to march
    // there.
    return world_.ground.findNearest(Castles::posOf(lin_), [level](const server::Monster& monster) {
      return WorldMonsterConfig.lv(monster.npc) == level;
    });
  }
  /// A spring.
  int nearestMine() {
    return world_.ground.findNearest(Castles::posOf(lin_), [](const server::Mine& mine) {
      return tripleOf(WorldMineConfig.base_speed(mine.npc)).id == E_BUILDING_SOURCE::SPRING;
    });
  }
  // Only the shield of other_ is taken down, which makes his castle open to lin_. A test that
  // needs lin_ attacked at home has to clear his shield itself.
  void becomeEnemies() {
    lin_.league = 1;
    other_.league = 2;
    other_.of<server::HomeCity>().shieldEnd = 0;
  }

  Player& lin_ = server_.player();
  Player& other_ = server_->getPlayer("other");
  server::World& world_ = server_->world;
};

TEST_F(WorldTest, EveryWorldGrowsTheSameThings) {
  const auto& plot = world_.ground.plotOf(convetGridToKey(201, 91));
  TestGame& game = game_;
  LocalServer another(game);
  const auto& same = another->world.ground.plotOf(convetGridToKey(201, 91));
  ASSERT_THAT(plot.monsters, Not(IsEmpty()));
  // Equal sizes together with at(), which throws for a missing position, prove that both plots
  // hold monsters on exactly the same tiles; comparing the kinds alone would miss extra ones.
  ASSERT_EQ(same.monsters.size(), plot.monsters.size());
  for (const auto& [pos, monster] : plot.monsters) {
    EXPECT_EQ(same.monsters.at(pos).npc, monster.npc);
    EXPECT_EQ(calcGridAreaIdByKey(pos), WorldMonsterConfig.area(monster.npc));
  }
}

/// Where a treasure may lie, or something rare may appear: nothing does in the innermost area.
TEST_F(WorldTest, EveryAreaHasAFreeTile) {
  constexpr int kTimes = 30;
  for (int area = 1; area < SpeicialAreaId; ++area) {
    // One hit would say little about other picks, so the search is repeated in each area. The loop
    // stops before SpeicialAreaId.
    for (int i = 0; i < kTimes; ++i) ASSERT_EQ(calcGridAreaIdByKey(world_.ground.findFreeIn(area)), area);
  }
}

TEST_F(WorldTest, HuntersBringTheirPreyHome) {
  setPower(lin_, 500'000);
  EXPECT_EQ(march(lin_, nearestMonster(2)), 31101004) << "he begins with the weakest";
  const int prey = nearestMonster(1);
  // Read before the march, since the monster is gone once it is beaten and its kind could no
  // longer be looked up.
  const Triple first = WorldMonsterConfig.first_award(world_.ground.findMonster(prey)->npc).front();
  ASSERT_EQ(march(lin_, prey), 0);
  EXPECT_EQ(march(lin_, prey), 1) << "the team is away";
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Atk);
  // The time left until arrival, taken right after setting out, is the length of one way. The
  // return takes as long, so the same number serves for both legs, with 0.1 seconds added to land
  // just behind each event.
  const double way = team(lin_)["line_state"][0]["end_time"].toReal() - server_->now();

  EXPECT_GT(server_->perform(lin_, 31027, {})["num"].toInt(), 0) << "it takes spirit";
  pass(way + 0.1);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Back);
  EXPECT_EQ(world_.ground.findMonster(prey), nullptr);
  EXPECT_EQ(lin_.of<server::Hunts>().level, 1);
  // Measured after the fight but before the team is home. The later comparison thus shows that the
  // spoils are credited on return and not on victory.
  const std::int64_t silver = lin_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER);
  EXPECT_THAT(gainsOf(lastFight(lin_)["awards"]), Contains(first)) << "for the first of its kind";
  pass(way + 0.1);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Idle);
  EXPECT_GT(lin_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER), silver);
  EXPECT_THAT(world_.marches.all(), IsEmpty());
}

TEST_F(WorldTest, BeatenHuntersLeaveTheMonsterWeaker) {
  setPower(lin_, 2000);
  const int prey = nearestMonster(1);
  const std::int64_t soldiers = team(lin_)["soldier_num"].toInt();
  ASSERT_EQ(march(lin_, prey), 0);
  // An hour covers the way there, the lost fight and the way back, so the team is idle again when
  // it is counted.
  pass(3600);
  ASSERT_NE(world_.ground.findMonster(prey), nullptr);
  EXPECT_GT(world_.ground.findMonster(prey)->lost, 0);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Idle);
  const Value fight = lastFight(lin_);
  // Healing comes in two parts that must be added up. If 900 of 3000 soldiers fall and 300 and 100
  // recover, the team must count 3000 - 900 + 400 = 2500. Healing stays below the losses, so a
  // defeat always costs something.
  const std::int64_t healed = fight["ack_bat_recover"].toInt() + fight["ack_revover_tech"].toInt();
  EXPECT_GT(healed, 0);
  EXPECT_EQ(team(lin_)["soldier_num"].toInt(), soldiers - fight["ack_soldier_dec"].toInt() + healed);
  EXPECT_LT(healed, fight["ack_soldier_dec"].toInt());
}

TEST_F(WorldTest, WhatATeamGathersIsMissingFromTheMine) {
  setPower(lin_, 500'000);
  const int pos = nearestMine();
  // The stock must be noted before the team arrives, because the last check compares it with what
  // is left plus what was carried home.
  const std::int64_t stock = world_.ground.findMine(pos)->left;
  ASSERT_EQ(march(lin_, pos), 0);
  const double way = team(lin_)["line_state"][0]["end_time"].toReal() - server_->now();
  pass(way + 60);
  ASSERT_EQ(stateOf(lin_), SLG_TEAM_STATE::Gatter);
  ASSERT_TRUE(world_.marches.findGatherer(pos));

  // Recalling frees the mine at once, while the load travels with the team. That is why the
  // player's holdings are noted after this request and compared only when the way back is over.
  ASSERT_EQ(perform(lin_, 31103, Value::record({{"team", kTeam}})), 0);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Back);
  EXPECT_FALSE(world_.marches.findGatherer(pos));
  const Triple product = tripleOf(WorldMineConfig.base_speed(world_.ground.findMine(pos)->npc));
  const std::int64_t before = lin_.has(product.type, product.id);
  pass(way + 1);
  const std::int64_t gained = lin_.has(product.type, product.id) - before;
  EXPECT_GT(gained, 0);
  EXPECT_EQ(lin_.of<server::Deeds>().ever[server::Deed::gatherSpring], gained) << "tasks ask for it";
  EXPECT_EQ(world_.ground.findMine(pos)->left, stock - gained);
}

TEST_F(WorldTest, WhoGathersLongInAPreciousMineFindsMore) {
  constexpr int kPrecious = 1901;
  constexpr double kHalfAnHour = 1800;
  setPower(lin_, 500'000);
  const int pos = world_.ground.findFree(convertKeyToGrid(Castles::posOf(lin_)), 4);
  // Placed by hand, as the test needs this very kind. Its end lies four hours ahead, well beyond
  // the half hour of gathering, so the mine does not expire under the team.
  world_.ground.place(pos, server::Mine{.npc = kPrecious, .end = server_->now() + 4 * 3600});
  ASSERT_EQ(march(lin_, pos), 0);
  const double way = team(lin_)["line_state"][0]["end_time"].toReal() - server_->now();
  // Gathering starts on arrival, so the team works for 1801 seconds, one more than half an hour.
  // The three diamonds arrive with the team, hence the count before and after the way back.
  pass(way + kHalfAnHour + 1);
  ASSERT_EQ(perform(lin_, 31103, Value::record({{"team", kTeam}})), 0);
  const std::int64_t before = diamonds();
  pass(way + 1);
  EXPECT_EQ(diamonds() - before, 3);
}

TEST_F(WorldTest, AMineChangesHands) {
  becomeEnemies();
  setPower(lin_, 100'000);
  setPower(other_, 900'000);
  const int pos = nearestMine();
  ASSERT_EQ(march(lin_, pos), 0);
  // Five seconds past arrival, lin_ is gathering and his team can be driven out by the stronger
  // one.
  pass(team(lin_)["line_state"][0]["end_time"].toReal() - server_->now() + 5);
  ASSERT_EQ(stateOf(lin_), SLG_TEAM_STATE::Gatter);

  ASSERT_EQ(march(other_, pos), 0);
  // The list is read from the side of the one attacked: the id is the team of lin_ that is
  // threatened, and the unit info belongs to the attacker. The arrival time in it is used below to
  // stop just behind the fight.
  const Value attacks = world_.marches.listAttacks(lin_)["info"];
  ASSERT_THAT(attacks.items(), SizeIs(1));
  EXPECT_EQ(attacks[0]["id"], kTeam);
  EXPECT_EQ(attacks[0]["unit_info"]["player_id"], other_.id);
  pass(attacks[0]["ack_time"].toReal() - server_->now() + 0.1);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Back);
  EXPECT_EQ(stateOf(other_), SLG_TEAM_STATE::Gatter);
  EXPECT_THAT(world_.marches.listAttacks(lin_)["info"].items(), IsEmpty());
}

TEST_F(WorldTest, RecalledAndHurriedTeamsArriveOnce) {
  setPower(lin_, 500'000);
  const int prey = nearestMonster(1);
  ASSERT_EQ(march(lin_, prey), 0);
  pass(4);
  ASSERT_EQ(perform(lin_, 31103, Value::record({{"team", kTeam}})), 0);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Back);
  pass(4.1);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Idle) << "the way back is as long as the way so far";
  // The original arrival would fall within this hour. If the recall had left it on the agenda, the
  // monster would be beaten by a team that is already home.
  pass(3600);
  EXPECT_NE(world_.ground.findMonster(prey), nullptr) << "nobody has got there";

  ASSERT_EQ(march(lin_, prey), 0);
  const std::int64_t gold = lin_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD);
  // Hurrying costs gold and brings the arrival to about a second from now, so 1.1 seconds suffice
  // for the fight. The team is then on its way back, which shows that it arrived once and was not
  // sent on twice.
  ASSERT_EQ(perform(lin_, 31102, Value::record({{"team", kTeam}})), 0);
  EXPECT_LT(lin_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD), gold);
  pass(1.1);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Back);
  EXPECT_EQ(world_.ground.findMonster(prey), nullptr);
}

TEST_F(WorldTest, RaidsLeaveACastleInRuins) {
  becomeEnemies();
  setPower(lin_, 900'000);
  setPower(other_, 50'000);
  // Each refusal is tried alone: first a shared league with no shield, then different leagues with
  // a shield of 60 seconds. The 61 seconds that follow let the shield run out before the raids.
  lin_.league = other_.league;
  EXPECT_EQ(march(lin_, Castles::posOf(other_)), 31101001) << "they are of one league";
  lin_.league = 1;
  other_.of<server::HomeCity>().shieldEnd = server_->now() + 60;
  EXPECT_EQ(march(lin_, Castles::posOf(other_)), 31101002) << "it is shielded";
  pass(61);

  using enum SLG_MY_CASTLE_STATE::Type;
  const std::int64_t stock = other_.has(E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::SPRING);
  int raids = 0;
  // The castle has to fall on the third raid. The limit of five ends the loop should it never
  // fall, and the count after it then fails.
  for (; world_.castles.stateOf(other_) == Nomarl && raids < 5; ++raids) {
    ASSERT_EQ(march(lin_, Castles::posOf(other_)), 0);
    EXPECT_THAT(world_.marches.listAttacks(other_)["info"].items(), SizeIs(1));
    lin_.of<server::HomeCity>().shieldEnd = server_->now() + 86400;  // raised on the way
    // Two hours take the team there and back. It has to be idle again, or the next march would be
    // refused.
    pass(7200);
  }
  EXPECT_EQ(raids, 3);
  EXPECT_LE(lin_.of<server::HomeCity>().shieldEnd, server_->now()) << "raiders have no shield";
  EXPECT_LE(other_.has(E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::SPRING), stock);

  // Noted before the request, since the castle gets a new place by it and the old tile must be
  // found without an owner. The unary plus on the state turns the enumerator into a plain integer
  // for the comparison.
  const int ruins = Castles::posOf(other_);
  const Value reply = server_->perform(other_, 31149, Value::record({{"op", 1}}));
  EXPECT_EQ(reply["state"], +Nomarl);
  EXPECT_NE(Castles::posOf(other_), ruins);
  EXPECT_EQ(world_.castles.ownerOf(ruins), nullptr);
}

TEST_F(WorldTest, AShieldFallsOnlyForAFight) {
  becomeEnemies();
  setPower(lin_, 900'000);
  ASSERT_EQ(march(lin_, Castles::posOf(other_)), 0);
  const double end = server_->now() + 86400;
  // Both shields go up after the march was accepted, so the target is closed when the team gets
  // there. No fight takes place, and the raider's shield must keep its exact end, unlike in the
  // raids above, where it fell.
  for (Player* each : {&lin_, &other_}) each->of<server::HomeCity>().shieldEnd = end;  // on the way
  pass(7200);
  EXPECT_EQ(stateOf(lin_), SLG_TEAM_STATE::Idle);
  EXPECT_EQ(lin_.of<server::HomeCity>().shieldEnd, end);
}

/// On a page of its own, however many banquets there are.
TEST_F(WorldTest, LeaguesReadOfRaids) {
  constexpr int kFireworks = 17;  // rows of `LeagueLogConfig`
  constexpr int kWasRobbed = 301;
  constexpr int kHasRobbed = 302;
  becomeEnemies();
  setPower(lin_, 900'000);
  setPower(other_, 50'000);
  server::fillWarehouse(other_, 1);
  // The assertion returns from this lambda only, not from the test, and works because the lambda
  // returns nothing.
  const auto raid = [this] {
    ASSERT_EQ(march(lin_, Castles::posOf(other_)), 0);
    pass(7200);
  };
  const auto count = [this](const Player& player, int line) {
    // The projection takes the row id out of each log entry, so entries are counted by kind
    // whatever their other content.
    return std::ranges::count(server_->leagues.leagueOf(player)->log, Value(line),
                              [](const Value& entry) { return entry["id"]; });
  };
  raid();
  // The raid is written first and the hundred others after it. Fewer than a hundred remain, so old
  // entries are dropped, yet the older raid must still be there.
  for (int i = 0; i < 100; ++i) server_->leagues.write(*server_->leagues.leagueOf(lin_), kFireworks, {});
  EXPECT_LT(count(lin_, kFireworks), 100);
  EXPECT_EQ(count(lin_, kHasRobbed), 1);
  EXPECT_EQ(count(other_, kWasRobbed), 1);

  server::fillWarehouse(other_, 0);
  raid();
  EXPECT_EQ(count(other_, kWasRobbed), 1) << "nothing was left to take";
}

TEST_F(WorldTest, NeighboursAreWorthARaidEveryDay) {
  // The first round takes everything as the world begins; the second, a day later, finds four
  // kinds of goods again only if the stock was refilled meanwhile.
  for (const int days : {0, 1}) {
    pass(days * 86400);
    for (Player* const neighbour : server_->neighbours) {
      EXPECT_THAT(server::openStockOf(*neighbour), SizeIs(4)) << neighbour->name;
      neighbour->spend(server::openStockOf(*neighbour));
    }
  }
}

TEST_F(WorldTest, EveryoneSeesWhenALengthenedShieldEnds) {
  constexpr double kHours = 8;
  other_.of<server::HomeCity>().shieldEnd = 0;
  // The castle is moved close to lin_ so that it lies in the part of the map his client asks for;
  // otherwise getWorldCastleData would have nothing to show.
  ASSERT_EQ(world_.castles.move(other_, world_.ground.findFree(convertKeyToGrid(Castles::posOf(lin_)), 3)),
            0);
  Game->slgCom->reqMyMapInfo();
  play();
  Game->slgMapCom->preReqMapInfo();
  play();
  const auto isShielded = [this] {
    play();
    return Game->slgMapCom->getWorldCastleData(Castles::posOf(other_))->safe_state != 0;
  };
  ASSERT_FALSE(isShielded());
  // Two requests of 8 hours add up to 16. One second past the eighth hour the castle must still
  // look shielded, and 8 hours later, one second past the sixteenth, no longer.
  for (int i = 0; i < 2; ++i) {
    other_.grant({{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::FATIGUE, 100}});
    EXPECT_EQ(perform(other_, Cmd::shield_city, Value::record({{"hours", kHours}})), 0);
  }
  pass(kHours * 3600 + 1);
  EXPECT_TRUE(isShielded());
  pass(kHours * 3600);
  EXPECT_FALSE(isShielded());
}

TEST_F(WorldTest, CastlesMoveOnlyWhereTheyMay) {
  const auto moveTo = [this](int pos) { return perform(lin_, 31112, Value::record({{"pos", pos}})); };
  EXPECT_EQ(server::highestAreaOf(lin_), 1);
  // Refused in turn are a tile with a castle on it, an area above the highest one open to him, and
  // position 0, which findFreeIn also returns when it finds nothing.
  EXPECT_EQ(moveTo(Castles::posOf(other_)), 1);
  EXPECT_EQ(moveTo(world_.ground.findFreeIn(2)), 1);
  EXPECT_EQ(moveTo(0), 1);
  const int goal = world_.ground.findFreeIn(1);
  EXPECT_EQ(moveTo(goal), 0);
  EXPECT_EQ(Castles::posOf(lin_), goal);
  EXPECT_EQ(world_.castles.ownerOf(goal), &lin_);
}

TEST_F(WorldTest, TheLastPlaceInAnAreaIsFound) {
  constexpr int kInner = 6;
  const int last = world_.ground.findFreeIn(kInner);
  const SlgGrid tile = convertKeyToGrid(last);
  // Next to each other tile stands a monster.
  const auto& [first, end] = std::pair(WorldAreaConfig.start_pos(kInner), WorldAreaConfig.end_pos(kInner));
  // Monsters go on every second column and row, in step with the free tile, so that any other tile
  // is one or has one beside it. With a start of 11 and tile.x 14, x begins at 11 + 0 - 1 = 10 and
  // meets 14; with tile.x 15 it begins at 11. This needs an odd start. Going one past the end
  // covers the border tiles.
  for (int x = static_cast<int>(first[0]) + tile.x % 2 - 1; x <= end[0] + 1; x += 2) {
    for (int y = static_cast<int>(first[1]) + tile.y % 2 - 1; y <= end[1] + 1; y += 2) {
      if (convetGridToKey(x, y) != last)
        world_.ground.place(convetGridToKey(x, y), server::Monster{.npc = 10101});
    }
  }
  EXPECT_EQ(world_.ground.findFreeIn(kInner), last);
  world_.ground.place(last, server::Monster{.npc = 10101});
  EXPECT_EQ(world_.ground.findFreeIn(kInner), 0);
}

/// Nobody would find them by chance.
TEST_F(WorldTest, TheChatLeadsToRareMonstersAndMines) {
  // Two spots for each area below SpeicialAreaId, monsters and mines taken together.
  constexpr int kAll = 2 * (SpeicialAreaId - 1);
  constexpr double kAway = 600;
  // Lets time pass, then has the client take in what was sent, and reads only the newest system
  // message. The caller must therefore wait long enough for a new one, or the previous tiles come
  // back.
  const auto hear = [this](double seconds) {
    pass(seconds);
    play();
    std::vector<int> tiles;
    for (const RichParam& link : Game->chatDB->getSystemMsg().back().param) {
      EXPECT_EQ(link.type, +E_CONTENT_TYPE::SLG_POS);
      tiles.push_back(link.value[0].toNumber().toInt<int>());
    }
    return tiles;
  };
  perform(lin_, Cmd::rare_spots, {});
  const std::vector<int> tiles = hear(2);
  EXPECT_THAT(tiles, SizeIs(kAll)) << "one message tells of all";
  for (const int tile : tiles) {
    EXPECT_TRUE(world_.ground.findMonster(tile) || world_.ground.findMine(tile)) << tile;
  }
  // The first link is taken to be a monster's. Its successor appears after kAway seconds, and the
  // message about it names that one tile alone, not the whole list again.
  world_.ground.removeMonster(tiles.front(), true);
  const std::vector<int> next = hear(kAway + 2);
  ASSERT_THAT(next, SizeIs(1));
  EXPECT_NE(world_.ground.findMonster(next.front()), nullptr);
}

TEST_F(WorldTest, AlliesDefendEachOther) {
  lin_.league = other_.league = 1;
  const auto help = [this](int pos) {
    return perform(lin_, 31104, Value::record({{"pos", pos}, {"player_id", other_.id}}));
  };
  // The same request is refused with the castle far off and accepted once it stands near, so
  // distance is the only thing that differs.
  const int far = world_.ground.findFree({200, 30}, 3);
  ASSERT_EQ(perform(other_, 31112, Value::record({{"pos", far}})), 0);
  EXPECT_EQ(help(far), 1) << "too far";
  const int near = world_.ground.findFree(convertKeyToGrid(Castles::posOf(lin_)), 4);
  ASSERT_EQ(perform(other_, 31112, Value::record({{"pos", near}})), 0);
  ASSERT_EQ(help(near), 0);
  EXPECT_THAT(world_.helpers.describe(other_)["helpers"].items(), SizeIs(1));
  EXPECT_EQ(world_.helpers.describe(lin_)["help_info"]["player_id"], other_.id);
  EXPECT_THAT(world_.helpers.listLines(other_)["info"].items(), SizeIs(1));

  // Clients see the line follow the castle.
  const int beside = world_.ground.findFree(convertKeyToGrid(near), 1);
  ASSERT_EQ(perform(other_, 31112, Value::record({{"pos", beside}})), 0);
  play();
  EXPECT_EQ(Game->slgMapCom->getHelpersCount(near), 0);
  EXPECT_EQ(Game->slgMapCom->getHelpersCount(beside), 1);
  EXPECT_EQ(Game->slgMapCom->getSelfPlayerHelpPos(), beside);

  ASSERT_EQ(perform(other_, 31112, Value::record({{"pos", far}})), 0);
  EXPECT_THAT(world_.helpers.describe(other_)["helpers"].items(), IsEmpty()) << "it has moved away";
  play();
  EXPECT_THAT(Game->slgMapCom->getAllHelpPosData(), IsEmpty());
}

TEST_F(WorldTest, NeighboursMoveWhileSomebodyLooks) {
  // Nobody has the map open yet, so a minute without marches is the baseline for what follows.
  pass(60);
  EXPECT_THAT(world_.marches.all(), IsEmpty());
  Game->slgCom->reqMyMapInfo();
  play();
  Game->slgMapCom->preReqMapInfo();
  play();
  EXPECT_NE(Game->slgMapCom->getWorldCastleData(Castles::posOf(lin_)), nullptr);
  // Departures come at no fixed moment, so the test looks every 10 seconds for up to a minute and
  // stops at the first line it sees.
  for (int i = 0; i < 6 && Game->slgMapCom->getAllWorldLineData().empty(); ++i) {
    pass(10);
    play();
  }
  EXPECT_THAT(Game->slgMapCom->getAllWorldLineData(), Not(IsEmpty()));

  // An empty request means that the client no longer watches any part of the map. Two hours later
  // the marches under way have ended and no new ones have started.
  Game->slgMapCom->reqMapInfo({});
  play();
  pass(7200);
  EXPECT_THAT(world_.marches.all(), IsEmpty());
}

TEST_F(WorldTest, NeighboursAttackOnlyWhoAsksForIt) {
  // A whole day without an attack comes first, so the one found after the chat message can only be
  // the answer to it.
  pass(86400);
  EXPECT_THAT(world_.marches.listAttacks(lin_)["info"].items(), IsEmpty());
  EXPECT_EQ(perform(lin_, 16000, Value::record({{"text", "raid me"}})), 0);
  EXPECT_THAT(world_.marches.listAttacks(lin_)["info"].items(), SizeIs(1));
}

}  // namespace
