/*
 * Checks what the open map shows of monsters, marches, castles and treasures while the server's
 * world changes beneath it. The fixture clears the neighbours, opens the map and notes where the
 * player's castle stands; most tests then change the ground on the server or send requests, play
 * some time, and search the running scene for actors of a type. An actor found this way is a bare
 * pointer, valid only while the scene keeps it. Two tests stand apart: one builds a WorldLine on a
 * layer of its own, and the last does without the fixture.
 */
#include <gmock/gmock.h>

#include <memory>

#include "config/WorldMonsterConfig.h"
#include "engine/draw/FlowingSprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "framework/Display.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/GlobalEvent.h"
#include "ui/common/Spine.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/SlgMapObjPool.h"
#include "ui/slg/slgActor/WorldCastel.h"
#include "ui/slg/slgActor/WorldLine.h"
#include "ui/slg/slgActor/WorldMonster.h"
#include "ui/slg/slgActor/WorldTreasure.h"
#include "ui/slg/slgLayout/SlgHelpLines.h"

namespace {

using engine::Value;
using server::Castles;
using testing::SizeIs;

constexpr int kTeam = 1;
constexpr double kFight = 5;  // with all that follows it

/// What stands on the map while it is open, and what becomes of it.
class WorldObjectsTest : public TapTest {
 protected:
  WorldObjectsTest() {
    server_->neighbours.clear();  // nobody else is on the way
    skipTales();
    Game->slgMapCom->openSlgMap();
    until([] { return Game->slgMapCom->isInSlgMap() && !isOpen("CCTranSceneView"); }, "the map");
    home_ = Castles::posOf(server_.player());
  }

  template <class Kind>
  static std::vector<Kind*> all() {
    std::vector<Kind*> found;
    // Returning true keeps the walk going through the whole tree; the cast also accepts classes
    // derived from Kind.
    engine::director().getRunningScene()->traverseChildren([&](engine::Node& node) {
      if (auto* const one = dynamic_cast<Kind*>(&node)) found.push_back(one);
      return true;
    });
    return found;
  }
  static std::vector<WorldMonster*> monstersAt(int tile) {
    std::vector<WorldMonster*> found = all<WorldMonster>();
    std::erase_if(found, [tile](const WorldMonster* each) { return each->getGridPos() != tile; });
    return found;
  }
  int placeMonster(int npc = 10101) {
    const SlgGrid home = convertKeyToGrid(home_);
    // Where the screen shows it.
    const auto isBeside = [home](const SlgGrid& grid) {
      // Both coordinates must have moved from home by nearly the same amount: offsets of 2 and -1
      // differ by 3 and pass, 2 and -2 differ by 4 and make the loop draw another tile.
      return std::abs((grid.x - home.x) - (grid.y - home.y)) <= 3;
    };
    int tile = 0;
    while (!isBeside(convertKeyToGrid(tile))) tile = world_.ground.findFree(home, 2);
    world_.ground.place(tile, server::Monster{.npc = npc});
    play(0.3);
    return tile;
  }
  /// A team that wins whatever it meets.
  void sendTeam(int tile) {
    server::Player& player = server_.player();
    player.of<server::Lineups>().troops[kTeam] = server::findLineup(player);
    for (auto& [tid, companion] : player.of<server::Companions>().owned) companion.soldier_num = 1000;
    setPower(500'000);
    Game->slgCom->reqWar(tile, kTeam);
    play(0.3);
  }

  server::World& world_ = server_->world;
  int home_ = 0;
};

TEST_F(WorldObjectsTest, ASlainMonsterDiesAndLeavesItsTileToTheNextOne) {
  const int tile = placeMonster();
  ASSERT_THAT(monstersAt(tile), SizeIs(1));
  // Removal and replacement follow without a pause, so the dying actor and the newcomer share one
  // tile key for a while.
  world_.ground.removeMonster(tile, true);
  world_.ground.place(tile, server::Monster{.npc = 10202});
  play(0.5);
  EXPECT_THAT(monstersAt(tile), SizeIs(2)) << "one dies, one has come";
  // Telling of the tile again while the first is dying must neither add an actor nor draw the
  // newcomer into the fight.
  world_.ground.tellMonster(tile);
  play(kFight);
  ASSERT_THAT(monstersAt(tile), SizeIs(1));
  EXPECT_FALSE(monstersAt(tile).front()->isInAck());
  // With false there is no dying to wait for: 0.3 seconds suffice, against kFight above.
  world_.ground.removeMonster(tile, false);
  play(0.3);
  EXPECT_THAT(monstersAt(tile), SizeIs(0));
}

TEST_F(WorldObjectsTest, AMonsterOpensForWhoGoesOnTapping) {
  const int tile = placeMonster();
  // The answer takes 1.5 seconds, longer than the 0.8 seconds of tapping, so the later taps fall
  // while the request is still out. One more second of play brings the total to 1.8, enough for
  // the window to open.
  server_->behaviours[Cmd::spent_spirit] = {.delay = 1.5};
  Game->slgMapCom->jumpToSlgMapPosByKey(tile, {}, {.atOnce = true, .noFinger = true});
  play(1.5);
  const engine::Vec2 middle{display().cx(), display().cy()};
  for (int taps = 0; taps < 4; ++taps) {
    engine::touches().began(0, middle);
    play(0.1);
    engine::touches().ended(0, middle);
    play(0.1);
  }
  play(1);
  EXPECT_TRUE(isOpen("CCSlgMonsterInfo"));
  EXPECT_EQ(server_.requests(Cmd::spent_spirit).size(), 1);
}

TEST_F(WorldObjectsTest, WhoFightsOutOfViewStillComesToAnEnd) {
  const int tile = placeMonster();
  world_.ground.removeMonster(tile, true);
  play(0.3);
  // The view leaves 0.3 seconds after the fight begins; the actor must stay until its fight is
  // over and then go, though nobody sees it.
  Game->slgMapCom->jumpToSlgMapPos(20, 380);
  play(0.5);
  EXPECT_THAT(monstersAt(tile), SizeIs(1));
  play(kFight);
  EXPECT_THAT(monstersAt(tile), SizeIs(0));
}

TEST_F(WorldObjectsTest, AMarchWalksFightsAndComesHome) {
  const int prey = placeMonster();
  sendTeam(prey);
  const auto line = [] { return Game->slgMapCom->getAllWorldLineData(); };
  ASSERT_THAT(line(), SizeIs(1));
  ASSERT_THAT(all<engine::FlowingSprite>(), SizeIs(1));
  // A weak pointer follows this one strip without keeping it alive: it must survive the turn for
  // home and vanish with the march.
  const std::weak_ptr<engine::Node> strip = all<engine::FlowingSprite>().front()->weak_from_this();
  // Copies the entry, so march and info stay usable after the map of lines changes.
  const auto [march, info] = *line().begin();
  play(info.end_time - info.start_time + 0.5);
  ASSERT_THAT(monstersAt(prey), SizeIs(1));
  EXPECT_TRUE(monstersAt(prey).front()->isWaitToDie()) << "attacked when the march arrives";
  play(kFight);
  EXPECT_THAT(monstersAt(prey), SizeIs(0));
  ASSERT_TRUE(line().contains(march)) << "on the way home";
  EXPECT_FALSE(strip.expired());
  play(30);
  EXPECT_FALSE(line().contains(march));
  EXPECT_TRUE(strip.expired());
  EXPECT_EQ(Game->slgCom->getTeamInfo(kTeam).state, SLG_TEAM_STATE::Idle);
}

TEST_F(WorldObjectsTest, WhoHasFoughtSetsOutFromThere) {
  const auto layer = std::make_shared<engine::Node>();
  SlgMapObjPool pool;
  WorldLine line(*layer, pool);
  const double now = TimeUtil->getCurTimeStamp();
  // Five of the ten seconds have passed, so the walker is half way; sent again as one who has
  // fought, it must jump more than 400 units from there.
  const LineInfo march{.start_pos = 150150, .end_pos = 160160, .start_time = now - 5, .end_time = now + 5};
  const auto placeOf = [&] { return layer->getChildren().back()->getPosition(); };
  line.updateInfo(march);
  const engine::Vec2 halfway = placeOf();
  line.updateInfo(march, true);
  EXPECT_GT((placeOf() - halfway).length(), 400);
}

/// The scene that a battle pushes above the map unsubscribes from everything.
TEST_F(WorldObjectsTest, AfterABattleAllStandsThereAgain) {
  const int tile = placeMonster();
  sendTeam(tile);
  const std::size_t castles = all<WorldCastel>().size();
  ASSERT_GT(castles, 0U);
  engine::director().pushScene(std::make_shared<engine::Scene>());
  play(0.5);
  engine::director().popScene();
  play(0.5);
  EXPECT_THAT(all<WorldCastel>(), SizeIs(castles));
  EXPECT_THAT(monstersAt(tile), SizeIs(1));
  // As many strips as marches: none lost, none drawn twice.
  EXPECT_THAT(all<engine::FlowingSprite>(), SizeIs(Game->slgMapCom->getAllWorldLineData().size()));
}

/// Whatever the server answers, the HUD is free afterwards, and the spot is there only while the treasure is.
TEST_F(WorldObjectsTest, ADigEndsWithEveryAnswer) {
  constexpr int kHunt = 31160;
  constexpr double kPatience = 13;
  const auto locks = listen(GlobalEvent::ON_HUDVIEW_LOCK_CHANGE);
  const auto dig = [] { Game->notify(GlobalEvent::ON_DIG_SLGTREASURE); };
  server_.player().grant({{7, TREASURE_MAP_ITEM.front(), 1}});
  Game->slgCom->reqUseTreasureMapId(TREASURE_MAP_ITEM.front());
  play(1);
  Game->slgMapCom->jumpToSlgMapPosByKey(Game->slgCom->getTreasurePos(), {}, {.atOnce = true});
  play(0.5);
  ASSERT_THAT(all<WorldTreasure>(), SizeIs(1));
  // A refusal and no answer at all must end alike: the HUD locked after one second, free after
  // kPatience, and the treasure still there to be dug.
  for (const bool isSilent : {false, true}) {
    server_->behaviours[kHunt] =
        isSilent ? server::GameServer::Behaviour{.silent = true} : server::GameServer::Behaviour{.error = 1};
    dig();
    play(1);
    ASSERT_FALSE(locks->empty());
    EXPECT_TRUE(locks->back()["bLock"].toBool());
    play(kPatience);
    EXPECT_FALSE(locks->back()["bLock"].toBool());
    ASSERT_THAT(all<WorldTreasure>(), SizeIs(1));
    EXPECT_FALSE(all<WorldTreasure>().front()->isDigingTreasure());
  }
  server_->behaviours.clear();
  dig();
  play(kPatience);
  EXPECT_FALSE(locks->back()["bLock"].toBool());
  EXPECT_THAT(all<WorldTreasure>(), SizeIs(0));
}

TEST(SlgHelpLinesTest, LinesAndMarksLastAsOftenAsTheyWereShown) {
  TestEngine engine;
  engine::Node layer;
  SlgHelpLines lines(layer);
  lines.show(100100, 104100);
  lines.show(100100, 104100);
  // Shares the castle 104100 with the first line, so three marks serve two lines.
  lines.show(100104, 104100);
  EXPECT_THAT(layer.getChildren(), SizeIs(5)) << "two lines, three castles";
  lines.hide(100100, 104100);
  EXPECT_THAT(layer.getChildren(), SizeIs(5));
  // The second hide matches the second show: the line and the mark at 100100 go, while 104100 is
  // still held by the other line, leaving one line and two marks.
  lines.hide(100100, 104100);
  EXPECT_THAT(layer.getChildren(), SizeIs(3));
  lines.reset({{100104, 104100}});
  EXPECT_THAT(layer.getChildren(), SizeIs(3));
  lines.hideAll();
  EXPECT_THAT(layer.getChildren(), SizeIs(0));
}

}  // namespace
