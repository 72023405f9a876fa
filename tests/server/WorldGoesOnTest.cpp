/*
 * Ends the server in the middle of something, starts it again from what it has packed, and checks
 * that the world has gone on as if it had never stopped. Each test sets something going, calls
 * startAgain() with the seconds that pass meanwhile, and then looks at the new server. A short gap
 * shows that a state is kept, a long one that all that fell due in between is made up for. Players
 * and other objects belong to one server, so they have to be fetched anew after each restart.
 */
#include <gmock/gmock.h>

#include <asio/io_context.hpp>

#include "config/WorldMonsterConfig.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Protocol.h"
#include "rules/Pairing.h"
#include "server/Battles.h"
#include "server/Companions.h"
#include "server/GameServer.h"
#include "server/Hall.h"
#include "server/HomeCity.h"
#include "server/KeptWorld.h"
#include "server/Leagues.h"
#include "server/Letters.h"
#include "server/Lineups.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/World.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "types/AttrType.h"

namespace {

using engine::Value;
using server::Castles;
using server::Player;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

constexpr int kTeam = 1;
// One second: enough to get past a point in time, and also the tolerance when times are compared.
constexpr double kMoment = 1;
constexpr double kWeeks = 21 * 86400;

/// The server ends while something is under way, and starts again a moment later or after three weeks.
class WorldGoesOnTest : public testing::Test {
 protected:
  // The protocol and the tables are loaded before the first server is built. It gets an empty
  // KeptWorld and so begins a new world.
  WorldGoesOnTest() {
    protocol.load(engine::files());
    loadShippedTables();
    open({});
  }

  void open(const server::KeptWorld& kept) {
    server_ = std::make_unique<server::GameServer>(context_, engine::deviceClock(),
                                                   engine::realTimeScheduler(), 0, "0123456789abcdef", kept);
  }
  // The world goes through its packed form and back, so only what is really written survives. The
  // old server is destroyed before the clock moves, which leaves the time between to the new one.
  // References into the old server, such as a Player or a Cave, dangle from here on.
  void startAgain(double later) {
    server::KeptWorld kept;
    server::unpack(server::pack(server_->pack()), kept);
    server_.reset();
    engine_.clock().setNow(engine_.clock().now() + later);
    open(kept);
  }

  // Looks the player up by account on the present server, which is why the tests call it again and
  // again instead of keeping the reference over a restart.
  Player& player(const char* account = "lin") { return server_->getPlayer(account); }
  Value ask(Player& who, int command, const Value& request = {}) {
    return server_->perform(who, command, request);
  }
  server::World& world() { return server_->world; }

  /// His best companions march and defend, as strong as this.
  void arm(Player& who, double power) {
    for (const int team : {kTeam, server::kDefenceTeam}) {
      server::troopOf(who, team).companions = server::findLineup(who).companions;
    }
    for (auto& [tid, companion] : who.of<server::Companions>().owned) {
      companion.soldier_num = 1000;
      companion.spirit = 100;
    }
    // Has to come after the companions are set and filled, as the team's power is read here and
    // only the difference is granted. If the team has 30,000 and 50,000 are asked for, 20,000 are
    // added; if it has more, the grant is negative.
    const double lacking = power - team(who)["power"].toReal();
    who.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, lacking}});
  }
  Value team(Player& who) { return world().marches.describeTeam(who, kTeam); }
  int stateOf(Player& who) { return team(who)["state"].toInt<int>(); }

  TestEngine engine_;
  asio::io_context context_;
  std::unique_ptr<server::GameServer> server_;
};

TEST_F(WorldGoesOnTest, HuntersArriveAndComeHome) {
  arm(player(), 500'000);
  // Takes the nearest monster of level 1, so that the hunt is won and the level in Hunts, checked
  // at the end, is 1.
  const int prey = world().ground.findNearest(Castles::posOf(player()), [](const server::Monster& monster) {
    return WorldMonsterConfig.lv(monster.npc) == 1;
  });
  ASSERT_EQ(world().marches.setOut(player(), kTeam, prey), 0);
  const Value way = team(player())["line_state"];
  const std::int64_t silver = player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER);

  startAgain(kMoment);
  EXPECT_EQ(stateOf(player()), SLG_TEAM_STATE::Atk);
  EXPECT_EQ(team(player())["line_state"], way);
  EXPECT_NE(world().ground.findMonster(prey), nullptr);
  // The end_time of the first leg is a time of the world, so subtracting now gives what is left of
  // the way. The moment on top puts the restart just after the arrival, when the fight is over and
  // the team is on its way back.
  startAgain(way[0]["end_time"].toReal() - server_->now() + kMoment);
  EXPECT_EQ(stateOf(player()), SLG_TEAM_STATE::Back);
  startAgain(kWeeks);
  EXPECT_EQ(stateOf(player()), SLG_TEAM_STATE::Idle);
  EXPECT_EQ(player().of<server::Hunts>().level, 1);
  EXPECT_GT(player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER), silver);
  // The march itself has to be gone as well, not only the team's state.
  EXPECT_THAT(world().marches.all(), IsEmpty());
}

TEST_F(WorldGoesOnTest, GatherersFillTheirBags) {
  arm(player(), 500'000);
  const auto anyMine = [](const server::Mine&) { return true; };
  const int pos = world().ground.findNearest(Castles::posOf(player()), anyMine);
  const std::int64_t stock = world().ground.findMine(pos)->left;
  ASSERT_EQ(world().marches.setOut(player(), kTeam, pos), 0);
  // Restarts just after the arrival at the mine, as the team's first leg ends then.
  startAgain(team(player())["line_state"][0]["end_time"].toReal() - server_->now() + kMoment);
  ASSERT_EQ(stateOf(player()), SLG_TEAM_STATE::Gatter);
  startAgain(60);
  ASSERT_TRUE(world().marches.findGatherer(pos));
  // While somebody gathers, what is left is asked of the marches, and it has to shrink over the
  // minute in which no server ran.
  EXPECT_LT(world().marches.leftIn(pos), stock);
  startAgain(kWeeks);
  EXPECT_EQ(stateOf(player()), SLG_TEAM_STATE::Idle);
  const server::Mine* mine = world().ground.findMine(pos);
  // After three weeks the mine may be gone. If one is still there, it must hold less than at
  // first.
  EXPECT_TRUE(!mine || mine->left < stock);
}

TEST_F(WorldGoesOnTest, HeReadsOfARaidThatHeHasMissed) {
  Player& ally = player("ally");
  arm(player(), 50'000);
  arm(ally, 50'000);
  ally.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 5000}});
  // The ally moves next to the player and helps him before the raid sets out, so that the restart
  // has to keep three things at once: the raid, the help and whom it is for.
  const int near = world().ground.findFree(convertKeyToGrid(Castles::posOf(player())), 4);
  ASSERT_EQ(world().castles.move(ally, near), 0);
  ASSERT_EQ(world().helpers.help(ally, Castles::posOf(player())), 0);
  ASSERT_TRUE(world().roaming.raid(player()));

  startAgain(kMoment);
  // A moment later the raid is still on its way and is listed once; after the weeks it has struck
  // and is listed no more.
  EXPECT_THAT(world().marches.listAttacks(player())["info"].items(), SizeIs(1));
  EXPECT_EQ(world().helpers.helpedBy(player("ally")), &player());
  startAgain(kWeeks);
  EXPECT_THAT(world().marches.listAttacks(player())["info"].items(), IsEmpty());
  const auto& letters = player().of<server::Letters>().all;
  const auto report = std::ranges::find_if(
      letters, [](const server::Letter& letter) { return letter.title.ends_with("遇袭"); });
  ASSERT_NE(report, letters.end());
  // A report dated at the restart would be about as old as now, one dated at the raid almost three
  // weeks. Half of that time tells them apart.
  EXPECT_LT(report->time, server_->now() - kWeeks / 2) << "it was written when it happened";
  // The first parameter of the letter is the number of the report, and the report names the
  // replay. Following both shows that the fight itself has been kept too.
  const Value fight =
      ask(player(), Cmd::war_report, Value::record({{"id", report->params[0]["value"][0].toNumber()}}));
  EXPECT_EQ(fight["bat_report_part"], 2);
  EXPECT_FALSE(server_->battles.find(fight["batt_replay_id"].toInt()).isNothing());
}

/// Evenings on which nobody plays are counted all the same.
TEST_F(WorldGoesOnTest, AContestEndsAndOthersFollow) {
  arm(player(), 500'000);
  const int cave = player().league;  // each league holds one
  // Opens the contest for an hour, so it still runs after the restarts of 10 and 1800 seconds. In
  // that half hour the team reaches the cave and defends it.
  world().contest.hold(3600);
  startAgain(10);
  ASSERT_EQ(world().contest.getState(), SLG_CAVE_OPEN_STATE::Open);
  ASSERT_EQ(world().marches.setOut(player(), kTeam, world().ground.caves()[cave].pos), 0);
  startAgain(1800);
  ASSERT_EQ(world().contest.getState(), SLG_CAVE_OPEN_STATE::Open);
  EXPECT_EQ(stateOf(player()), SLG_TEAM_STATE::FLDef);
  startAgain(kWeeks);
  EXPECT_EQ(world().contest.getState(), SLG_CAVE_OPEN_STATE::NotOpen);
  // A new world is in round 1, as the next test shows, so the rounds have gone on during the weeks
  // without a server.
  EXPECT_EQ(world().contest.getRound(), 7);
  EXPECT_EQ(stateOf(player()), SLG_TEAM_STATE::Idle);
}

/// The fourth cave has its first turn in the fifth round.
TEST_F(WorldGoesOnTest, ACaveSaysHowFarAwayItsContestIs) {
  constexpr int kCave = 4;
  for (int round = 1; round <= 3; ++round) {
    ASSERT_EQ(world().contest.getRound(), round);
    // The state is one more than the rounds still to wait: in round 1 the fifth is four away,
    // which gives 5, then 4 and 3.
    EXPECT_EQ(world().contest.describeCave(kCave, player())["state"], 6 - round);
    // Goes to one day after the start of the contest's day, wherever the clock stands now.
    // catchUp() then ends the round, which the assertion at the top of the loop relies on.
    engine_.clock().advance(world().contest.dayOf(0) + 86400 - server_->now());
    world().agenda.catchUp();
  }
}

// Rounds and heat are already counted after 100 seconds, but the contribution must not change
// until the banquet is over. It ends during the weeks without a server, so the pay has to be made
// up for at the next start.
TEST_F(WorldGoesOnTest, WhoLeavesABanquetIsPaidAtItsEnd) {
  const auto contribution = [this] {
    return player().has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE);
  };
  const std::int64_t before = contribution();
  const Value desk = Value::record({{"pos", Value::list({1, 0, 0})}});
  ASSERT_EQ(ask(player(), Cmd::league_party_move, desk)["code"], 0);
  startAgain(100);
  const Value feast = ask(player(), Cmd::league_party)["info"];
  EXPECT_EQ(feast["member"][0]["times"], 3) << "rounds";
  EXPECT_GT(feast["heat"].toInt(), 0);
  EXPECT_EQ(contribution(), before);
  startAgain(kWeeks);
  EXPECT_GT(contribution(), before);
  EXPECT_GT(server_->leagues.leagueOf(player())->banquetEnd, server_->now()) << "there is another one";
}

TEST_F(WorldGoesOnTest, TwoWhoSitTogetherStayAPair) {
  Player& other = player("other");
  // Both have to stand at the same place in the grounds of their league before they can sit down
  // together.
  for (Player* each : {&player(), &other}) {
    const Value place = Value::list({300, 100, 1});
    ask(*each, Cmd::move, Value::record({{"scene", server::groundOf(each->league)}, {"pos", place}}));
  }
  const auto step = [this](Player& who, const Player& with, int number) {
    const Value seat = Value::list({400, 100, 1});
    return ask(who, Cmd::league_pair_step,
               Value::record(
                   {{"player_id", with.id}, {"step", number}, {"seat", seat}, {"other_seat", seat}}))["code"];
  };
  // One asks with step 0 and the other answers with step 1; only after both is there a pair. The
  // reference to the other player is used for the last time here, since the restart below ends its
  // server.
  ASSERT_EQ(step(player(), other, 0), 0);
  ASSERT_EQ(step(other, player(), 1), 0);
  startAgain(600);
  const Value pair = ask(player(), Cmd::league_pair);
  EXPECT_EQ(pair["opp_id"], player("other").id);
  // The time without a server counts as time spent sitting.
  EXPECT_NEAR(pair["used_time"].toReal(), 600, 1);

  const auto gathered = [this] { return ask(player(), Cmd::chest_value)["value"].toInt(); };
  const std::int64_t before = gathered();
  // With the 600 seconds before, more than the full length has passed, so step 2 may end the
  // pairing. The chest then has to hold 300 more for each of the kPairAwards boxes, also for those
  // that fell due while no server ran.
  startAgain(getPairLength());
  EXPECT_EQ(step(player(), player("other"), 2), 0);
  EXPECT_EQ(gathered(), before + kPairAwards * 300) << "all boxes fill his chest";
}

TEST_F(WorldGoesOnTest, TheWorldBossLeavesAndPaysByLetter) {
  arm(player(), 500'000);
  startAgain(6 * 3600);  // past noon
  ask(player(), Cmd::boss_move, Value::record({{"pos", Value::list({300, 300})}}));
  ASSERT_EQ(ask(player(), Cmd::boss_battle)["code"], 0);
  // The damage of the battle is in these hit points, so the same number after the restart shows
  // that it hasn't been healed or dealt twice.
  const Value hp = ask(player(), Cmd::boss_info)["hp"];
  startAgain(kMoment);
  EXPECT_EQ(ask(player(), Cmd::boss_info)["hp"], hp);
  // An hour less than the weeks makes it five hours later in the day than at the beginning of the
  // test, which is before noon, whereas six hours were past it.
  startAgain(kWeeks - 3600);  // he isn't awake yet
  EXPECT_EQ(ask(player(), Cmd::boss_info)["hp"], 0);
  const auto letters =
      std::ranges::count(player().of<server::Letters>().all, "上古魔神", &server::Letter::sender);
  EXPECT_EQ(letters, 2) << "for his place and for that of his league";
}

TEST_F(WorldGoesOnTest, TheNextUpgradeBeginsOnceThereIsAPlace) {
  // Returns a reference, so that push_back reaches the queue itself, and looks the player up each
  // time, so that it also works after a restart.
  const auto queue = [this]() -> auto& { return player().of<server::HomeCity>().buildingQueue; };
  const double end = queue().front().end;
  // The second order has a duration but no end, because it waits until the first one is done.
  queue().push_back({.id = 11, .duration = 600});
  startAgain(kMoment);
  startAgain(end - server_->now() + kMoment);
  // It counts from the end of the first order and not from the restart, which comes a moment
  // later. Otherwise each stop of the server would cost the player time.
  EXPECT_EQ(queue().back().end, end + 600);
}

TEST_F(WorldGoesOnTest, CavesYieldAMinuteAfterMidnight) {
  const auto share = [this]() -> auto& { return player().of<server::CaveRights>().shares[1]; };
  share().place = 1;
  constexpr double kHalfAMinute = 30;
  // Restarts 30 seconds after midnight, when nothing is due yet, and takes the count there. The
  // next 30 seconds make the minute full, and exactly one levy has to be added.
  startAgain(server::startOf(server_->today() + 1) + kHalfAMinute - server_->now());
  const int before = share().levies;
  startAgain(kHalfAMinute);
  EXPECT_EQ(share().levies, before + 1);
}

TEST_F(WorldGoesOnTest, RareMonstersAndMinesAreThereWhenSomebodyComesBack) {
  const auto count = [this] {
    // Monsters and mines are added up, so it is their sum that has to be the same before and after
    // the weeks.
    const Value spots = ask(player(), Cmd::rare_spots);
    return spots["spec_monster"].size() + spots["spec_mine"].size();
  };
  constexpr int kAll = 2 * (SpeicialAreaId - 1);
  EXPECT_EQ(count(), kAll);
  startAgain(kWeeks);
  EXPECT_EQ(count(), kAll);
}

TEST_F(WorldGoesOnTest, AMidnightThatFailsIsFollowedByOthers) {
  int midnights = 0;
  // The count goes up before the first call throws, so the failed midnight is one of the three. If
  // the error ended the series, the count would stay at 1.
  server::eachMidnight(*server_, {server_.get(), [&midnights] {
                                    if (++midnights == 1) throw std::runtime_error("a bad dream");
                                  }});
  engine_.clock().advance(3 * 86400);
  world().agenda.catchUp();
  EXPECT_EQ(midnights, 3);
}

TEST_F(WorldGoesOnTest, ALeagueLeavesNothingToTheNext) {
  Player& founder = player("new");
  const int first = server_->leagues.found(founder, "旧雨").id;
  server::Cave& cave = world().ground.caves().at(1);
  // The cave is given to the league by hand, to see that it is freed when the founder leaves and
  // the league ends with him.
  cave.league = first;
  server_->of<server::LeagueBook>().lastLeague = 0;  // as in worlds from before it was counted
  server_->leagues.leave(founder);
  EXPECT_EQ(cave.league, 0);
  startAgain(kMoment);
  // With its counter at 0 the server could give the old number again, and the new league would
  // then take over what is still kept under it.
  EXPECT_NE(server_->leagues.found(player("new"), "新知").id, first);
}

/// The clock leaps by so much between two runs of the server, or during one, and so much time passes in the
/// world.
TEST_F(WorldGoesOnTest, TimePassesAsItShouldWhateverHappensToTheClock) {
  constexpr double kDay = 86400;
  constexpr double kNight = kDay / 3;
  constexpr bool kRunning = true;
  // The step of the device's clock, the step of the world's time expected from it, and whether it
  // happens while the server runs or between two runs.
  struct Leap {
    double clock;
    double world;
    const char* reason;
    bool isRunning = false;
  };
  // The world never goes back; it waits until the clock has caught up with it. In the second
  // course the clock falls back three days and the world stands still, then both gain a day. Set
  // forward by three days less 20 seconds, the clock is still 20 seconds behind the world, so the
  // world doesn't move, and of the next five days it gains all but those 20 seconds. A day ahead
  // counts between two runs, where it looks like a day without a player, but not while the server
  // runs.
  const std::vector<Leap> courses[] = {{{100 * kDay, 100 * kDay, "nobody can know that it is wrong"},
                                        {-100 * kDay, 0, "it is right again"},
                                        {kDay, kDay, "a day without a player"},
                                        {kNight, kNight, "a night"}},
                                       {{-3 * kDay, 0, "it is set back"},
                                        {kDay, kDay, "a day without a player"},
                                        {3 * kDay - 20, 0, "it is put right by hand"},
                                        {5 * kDay, 5 * kDay - 20, "some days"}},
                                       {{-3 * kDay, 0, "it is set back"},
                                        {10 * kDay, 7 * kDay, "and then too far ahead"},
                                        {-7 * kDay, 0, "and back again"},
                                        {kDay, kDay, "a day without a player"}},
                                       {{120, 120, "it is a little ahead"},
                                        {-120, 0, "it is right again"},
                                        {-400 * kDay, 0, "its battery is flat"},
                                        {400 * kDay, 0, "it is right again"},
                                        {-kNight, 0, "it is set back"},
                                        {kNight, 0, "it is right again"},
                                        {kNight, kNight - 120, "a night"}},
                                       {{30 * kDay, 30 * kDay, "nobody can know that it is wrong"},
                                        {-60 * kDay, 0, "it is as far behind"},
                                        {30 * kDay + kNight, 0, "a night later it is right"}},
                                       {{-3 * kDay, 0, "it is set back", kRunning},
                                        {kNight, kNight, "a night"},
                                        {3 * kDay, 0, "it is right again", kRunning},
                                        {kNight, kNight, "a night"},
                                        {kDay, 0, "it is ahead", kRunning},
                                        {-kDay, 0, "it is right again", kRunning},
                                        {kNight, kNight, "a night"}}};
  for (const std::vector<Leap>& course : courses) {
    // The old server goes before open() builds the next, so that two never exist at once. Each
    // course begins with a new world, at the time where the clock was left by the one before.
    server_.reset();
    open({});
    for (const Leap& leap : course) {
      SCOPED_TRACE(leap.reason);
      const double before = server_->now();
      if (leap.isRunning) {
        engine_.clock().setNow(engine_.clock().now() + leap.clock);
      } else {
        startAgain(leap.clock);
      }
      EXPECT_NEAR(server_->now() - before, leap.world, kMoment);
    }
  }
}

TEST_F(WorldGoesOnTest, AClockThatWasSetBackHarmsNothingNorDoesPuttingItRight) {
  constexpr double kDays = 3 * 86400;
  const double before = server_->now();
  const std::size_t letters = player().of<server::Letters>().all.size();
  startAgain(-kDays);
  EXPECT_GE(server_->now(), before);
  // No day is lived through twice, so the box neither gains nor loses a letter.
  EXPECT_THAT(player().of<server::Letters>().all, SizeIs(letters));
  // The clock is three days behind, so this leap puts it three weeks past its first time. The
  // world must gain just the weeks; the three days only bring the clock back to where the world
  // has waited.
  startAgain(kDays + kWeeks);
  EXPECT_NEAR(server_->now(), before + kWeeks, kMoment) << "it was right before, and is again";
}

}  // namespace
