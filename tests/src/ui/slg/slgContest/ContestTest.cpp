/*
 * Plays an evening on which leagues fight over caves, with client and server driven from the same
 * code. The fixture puts the player into a league with a manned team and starts the contest. The
 * tests then act through the client's screens or call server commands directly, and compare what
 * the client shows with what the server holds. Marches, the end of the contest and the yield of a
 * cave come about when passTime moves the server's clock, while play lets the client take in the
 * news.
 */
#include <string>

#include "config/WorldFairyLandSupplyConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Letters.h"
#include "server/Lineups.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "util/common_util/Numbers.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;

constexpr const char* kHub = "CCSlgContestMain";
constexpr const char* kCave = "CCSlgCaveInfo";
constexpr const char* kSupply = "CCSlgSupply";
constexpr const char* kLevy = "CCSlgZhengShou";
constexpr const char* kReport = "CCSlgWarReport";
constexpr const char* kBoard = "CCSlgRank";
constexpr int kOwn = 1;      // held by the player's league
constexpr int kForeign = 2;  // fought over in the same round
constexpr int kTeam = 1;

/// A member of a league on the evening of a contest.
class ContestTest : public TapTest {
 protected:
  // The league, the lineup and the soldiers are set on the server before the client asks for its
  // map info, so the answer already holds them. The contest is held for 3600 seconds, of which 10
  // are over when a test begins.
  ContestTest() {
    skipTales();
    server::Player& player = server_.player();
    player.league = kOwn;
    player.of<server::Lineups>().troops[kTeam] = server::findLineup(player);
    for (auto& [tid, companion] : player.of<server::Companions>().owned) companion.soldier_num = 1000;
    setPower(500'000);
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 100'000);
    setAmount(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE, 100'000);
    server_->world.contest.hold(3600);
    passTime(10);
    Game->slgCom->reqMyMapInfo();
    play(1);
  }

  // Moving the clock is not enough: the agenda must catch up before anything that has fallen due
  // is done, and the client then needs a moment to hear of it.
  void passTime(double seconds) {
    server_->clockAhead += seconds;
    server_->world.agenda.catchUp();
    play(1);
  }
  server::Cave& cave(int id) { return server_->world.ground.caves()[id]; }
  void openHub(int id) {
    Game->slgCom->openContestMainUi(id);
    untilOpen(kHub);
  }
  void openMap() {
    Game->slgMapCom->openSlgMap(cave(kForeign).pos);
    until([] { return Game->slgMapCom->isInSlgMap() && !isOpen("CCTranSceneView"); }, "the map");
    play(2);
  }
  // Goes past the client's screens straight to the server, then lets 900 seconds go by for the
  // march and the fight. A failed ASSERT leaves this helper but not the test that called it.
  void attack(int id) {
    const Value request = Value::record({{"pos", cave(id).pos}, {"team", kTeam}});
    ASSERT_EQ(server_->perform(server_.player(), 31101, request)["code"], 0);
    passTime(900);
  }
  void agree() {
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  }
};

TEST_F(ContestTest, TheHubBeginsWithAnOpenCaveAndPraisesOnce) {
  openHub(0);
  EXPECT_TRUE(find<Widget>(kHub, "panMain/panInfo/panFight").isVisible());
  const auto praise = [this] { clickOn(kHub, "panMain/panScene/slot1/panPlate/btnLike"); };
  const auto isDone = [] {
    return !find<Widget>(kHub, "panMain/panScene/slot1/panPlate/btnLike").isEnabled();
  };
  ASSERT_FALSE(isDone());
  // After an error the button must stay usable. The next answer takes 1.5 seconds, and the second
  // tap made meanwhile must send nothing, so two requests are counted: the refused one and the
  // delayed one.
  server_->behaviours[31302] = {.error = 1};
  praise();
  EXPECT_FALSE(isDone());
  server_->behaviours[31302] = {.delay = 1.5};
  praise();
  praise();
  until(isDone, "the praise");
  EXPECT_EQ(server_.requests(31302).size(), 2U);
  EXPECT_EQ(Game->slgCom->getCaveMyInfo().liked, 1);
}

TEST_F(ContestTest, WhoLeavesHisLeagueLeavesItsCaves) {
  attack(kOwn);
  const auto state = [] { return Game->slgCom->getTeamInfo(kTeam).state; };
  ASSERT_EQ(state(), SLG_TEAM_STATE::FLDef);
  const auto springs = [] { return Game->slgCom->getParams().res_per_hour.at(E_BUILDING_SOURCE::SPRING); };
  const double before = springs();
  // The league is left on the server alone and the test requests nothing, so the team's way back
  // and the lower yield must reach the client unasked.
  server_->leagues.leave(server_.player());
  play(0.5);
  EXPECT_EQ(state(), SLG_TEAM_STATE::Back);
  EXPECT_LT(springs(), before) << "and what they yield";
}

TEST_F(ContestTest, SuppliesAreDearerEachTime) {
  openHub(kForeign);
  clickOn(kHub, "panMain/panButtons/btnShop");
  untilOpen(kSupply);
  const auto gold = [this] { return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD); };
  constexpr int kSupplyId = 10;
  const std::vector<Triple>& prices = WorldFairyLandSupplyConfig.cost(kSupplyId);
  EXPECT_LT(prices[0].amount, prices[1].amount);
  // The price depends on what was bought before: the first round must cost prices[0], the second
  // prices[1]. Gold is read anew in both, so the difference is that of one purchase.
  for (const std::size_t time : {0, 1}) {
    const std::int64_t before = gold();
    Game->slgCom->reqCaveSupply(kForeign, kSupplyId);
    play(0.5);
    EXPECT_EQ(before - gold(), prices[time].amount);
  }
}

TEST_F(ContestTest, WhatCountsForTheWholeLeagueIsSoldToItOnce) {
  static constexpr int kForAll = 20;
  server::Player& ally = server_->getPlayer("ally");
  ally.league = kOwn;
  ally.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 100'000}});
  openHub(kForeign);
  clickOn(kHub, "panMain/panButtons/btnShop");
  untilOpen(kSupply);
  const auto buy = [this](server::Player& player) {
    const Value request = Value::record({{"id", kForeign}, {"supply", kForAll}});
    return server_->perform(player, Cmd::buy_supply, request)["code"].toInt();
  };
  EXPECT_EQ(buy(ally), 0);
  EXPECT_NE(buy(server_.player()), 0) << "it would bring him nothing";
  play(0.5);
  // This screen was open before the ally bought, so it must have taken in a purchase that its own
  // player did not make.
  const auto& supplies = find<engine::ScrollView>(kSupply, "panMain/scvSupplies");
  EXPECT_EQ(engine::get<Text>(*CellWindow::of(supplies)->getItems()[1], "row/labLimit").getString(),
            stringCfgCom.contentfmt("slg_buy_supply2", 0, 1));
}

/// What both sides buy counts where they stand.
TEST_F(ContestTest, WhoDefendsIsStrengthenedAndPaidAsADefender) {
  constexpr int kEncouragement = 10;
  server::Player& player = server_.player();
  const auto buy = [&](int id) {
    const Value request = Value::record({{"id", id}, {"supply", kEncouragement}});
    ASSERT_EQ(server_->perform(player, Cmd::buy_supply, request)["code"], 0);
  };
  server::Contest& contest = server_->world.contest;
  // The same supply is bought for two caves. His league holds kOwn, so 2500 goes to its defenders;
  // it does not hold kForeign, where 2500 goes to the attackers.
  buy(kOwn);
  buy(kForeign);
  EXPECT_EQ(contest.storyOf(kOwn).defenders[player.id], 2500);
  EXPECT_FALSE(contest.storyOf(kOwn).attackers.contains(player.id));
  EXPECT_EQ(contest.storyOf(kForeign).attackers[player.id], 2500);
}

TEST_F(ContestTest, WhoAttacksReadsWhatIsLeftAndWhereHisLeagueStands) {
  server::Player& player = server_.player();
  // The shield would last another day. The attack must end it, so its end may not lie after the
  // server's present time.
  player.of<server::HomeCity>().shieldEnd = server_->now() + 86400;
  attack(kForeign);
  EXPECT_LE(player.of<server::HomeCity>().shieldEnd, server_->now()) << "as he has been warned";

  Game->mailCom->openMail(Game->mailDB->getMailListByType(E_MAIL_TYPE::SLGREPORT).front());
  untilOpen(kReport);
  Widget& guards = find<Widget>(kReport, "panMain/lvContent/panSides/right");
  EXPECT_EQ(engine::get<Text>(guards, "labHp").getString(), common_util::unitConvert(cave(kForeign).left));

  // For kForeign this is 2 * 1000 + 3 = 2003: the thousands carry the cave, and the 3 leads to a
  // board on which his own row names his league.
  Game->slgCom->openCaveRankUi(kForeign * 1000 + 3);
  untilOpen(kBoard);
  Widget& own = find<Widget>(kBoard, "panMain/panMyInfo/row");
  EXPECT_EQ(engine::get<Text>(own, "labRank").getString(), "1");
  EXPECT_EQ(engine::get<Text>(own, "lab1").getString(), server_->leagues.nameOf(player.league));
}

/// What is seen to be lost is lost, and who has done most takes the cave for his league.
TEST_F(ContestTest, ACaveFallsAndYieldsToThoseWhoTookIt) {
  const auto leaves = [] { return Game->slgCom->getParams().res_per_hour.at(E_BUILDING_SOURCE::LEAF); };
  const double before = leaves();
  const std::int64_t whole = cave(kForeign).left;
  attack(kForeign);
  const std::int64_t hurt = cave(kForeign).left;
  EXPECT_LT(hurt, whole);
  // With 1 left, little more than a won fight is needed. The loop stops once the league holds the
  // cave and gives up after four more attacks.
  cave(kForeign).left = 1;
  // Neighbours who have come to defend it must be beaten first.
  for (int i = 0; i < 4 && cave(kForeign).league != kOwn; ++i) attack(kForeign);
  EXPECT_EQ(cave(kForeign).league, kOwn);
  EXPECT_NEAR(leaves(), before + 0.3, 1e-9) << "as its screen says";
  // 4000 seconds exceed the whole 3600 of the contest, so it is over however long the marches
  // took.
  passTime(4000);
  EXPECT_EQ(Game->slgCom->getCaveActState(), SLG_CAVE_OPEN_STATE::NotOpen);
  EXPECT_EQ(Game->slgCom->getCaveTurn(), 2);
  EXPECT_TRUE(isOpen("ComAwardContent")) << "who has taken the caves";
  clickOn("ComAwardContent", "panMain");
  const auto& letters = server_.player().of<server::Letters>().all;
  EXPECT_TRUE(letters.back().isWaiting()) << "his place is paid";

  const auto levies = [] { return Game->slgCom->getCaveLevyRedNum(kForeign); };
  passTime(26 * 3600);
  ASSERT_GT(levies(), 0);
  openHub(kForeign);
  EXPECT_EQ(find<Text>(kHub, "panMain/panScene/slot1/panPlate/labName").getString(), server_.player().name);
  clickOn(kHub, "panMain/panButtons/btnLevy");
  untilOpen(kLevy);
  // The count before the tap is kept by value, while levies() asks the client anew whenever the
  // condition is checked.
  const int waiting = levies();
  ask(
      31351, [this] { clickOn(kLevy, "panMain/btnCollect"); }, [=] { return levies() < waiting; });
}

TEST_F(ContestTest, WhoHasFoughtAgainstAVictoryHasNoPartInIt) {
  constexpr int kVictors = 3;
  attack(kForeign);
  server::Player& player = server_.player();
  server_->leagues.leave(player);
  server_->leagues.join(player, *server_->leagues.find(kVictors));
  server::Player& victor = server_->getPlayer("victor");
  victor.league = kVictors;
  // The cave is brought down by hand, and a billion points outweigh what the player's attack
  // earned for league 1. League 3, which he has since joined, takes the cave, yet his place stays
  // 0 because he fought for the other side.
  cave(kForeign).left = 0;
  server_->world.contest.score(victor, kForeign, 1'000'000'000);
  ASSERT_EQ(cave(kForeign).league, kVictors);
  EXPECT_EQ(victor.of<server::CaveRights>().shares[kForeign].place, 1);
  EXPECT_EQ(player.of<server::CaveRights>().shares[kForeign].place, 0);

  EXPECT_NE(server_->perform(victor, Cmd::cave_supplies, Value::record({{"id", kForeign}}))["code"], 0)
      << "it needs no supplies any more";
}

TEST_F(ContestTest, WhateverALeagueIsCalledTheNewsSaysIt) {
  openMap();
  // A name with %s in it would be altered if it were used as a format once more. Both names must
  // come out letter for letter.
  const Value names = Value::list({"a%s#R", "50%#R"});
  server_.player().push(31323, Value::record({{"lan_id", 174}, {"content_list", names}}));
  play(1);
  std::string shown;
  visitShown(find<Widget>("CCSlgLogNotify", "panLanes"), [&](engine::Node& node) {
    if (const auto* text = dynamic_cast<Text*>(&node)) shown += text->getString();
  });
  EXPECT_EQ(shown, "a%s#R 攻破 50%#R，洞天易主");
}

/// The cave has fallen while he made up his mind.
TEST_F(ContestTest, NobodyMarchesOnAFallenCave) {
  openMap();
  const auto* known = Game->slgMapCom->getWorldCaveData(cave(kForeign).pos);
  ASSERT_TRUE(known);
  Game->slgCom->openSlgCaveInfo(*known);
  untilOpen(kCave);
  // All that is left is taken while the cave's screen is open. The screen must follow by itself,
  // and its attack button must then lead nowhere.
  server_->world.ground.hurt(cave(kForeign), cave(kForeign).left);
  play(0.5);
  EXPECT_EQ(find<Text>(kCave, "panMain/panHp/labHp").getString(), "0%");
  clickOn(kCave, "panMain/panOpt/btnAttack");
  EXPECT_FALSE(isOpen("CCSlgTeamSelectUI"));
}

}  // namespace
