/*
 * Plays through what can be done with things on the map: hunting, mining, fighting, spying,
 * bookmarks, searching and treasure events. Targets are put straight into the server's world near
 * his castle, and the tests then tap them, click through the panels and compare the screens with
 * the state and requests of the server. Marches take long, so passTime() moves the server's clock
 * ahead and carries out what has fallen due. Answers are refused or delayed through behaviours,
 * which stay until they are replaced or cleared. TreasureEventsTest adds the digging that brings
 * events up.
 */
#include <algorithm>
#include <vector>

#include "data/StringCfgCom.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "server/HomeCity.h"
#include "server/Letters.h"
#include "server/World.h"
#include "support/MapTest.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "types/Tools.h"
#include "ui/mail/MailCom.h"
#include "ui/setting/SettingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;
using server::Castles;

constexpr int kMarch = 31101;
constexpr int kSpy = 31106;
constexpr int kSilverMine = 1001;
constexpr const char* kMonster = "CCSlgMonsterInfo";
constexpr const char* kMine = "CCSlgMineInfo";
constexpr const char* kCastle = "CCSlgPlayerInfo";
constexpr const char* kSpyReport = "CCSlgSpyReport";
constexpr const char* kWarReport = "CCSlgWarReport";

/// What the player does about things on the map, which is open before him. His first team is strong.
class TargetsTest : public MapTest<TapTest> {
 protected:
  // He is armed and paid on the server before the map opens; his castle's tile is read after that,
  // as targets are placed round it.
  TargetsTest() {
    skipTales();
    arm(server_.player());
    setPower(500'000);
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 10'000'000);
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 100'000);
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, 100'000);
    openMap();
    home_ = Castles::posOf(server_.player());
    Game->slgCom->reqMyMapInfo();
    play(1);
  }

  /// Somebody else who plays, in no league.
  server::Player& other() {
    // This is the same account in each call, set back to no league and no shield, and armed again.
    server::Player& player = server_->getPlayer("other");
    player.league = 0;
    player.of<server::HomeCity>().shieldEnd = 0;
    arm(player);
    return player;
  }
  // Marches on the server directly, without the client's panels, and returns its code, 0 when the
  // march has set out.
  int march(server::Player& player, int tile) {
    const Value request = Value::record({{"pos", tile}, {"team", kTeam}});
    return server_->perform(player, kMarch, request)["code"].toInt<int>();
  }

  int placeMonster(int npc = 10101) {
    const int tile = world_.ground.findFree(convertKeyToGrid(home_), 3);
    world_.ground.place(tile, server::Monster{.npc = npc});
    return tile;
  }
  int placeMine() {
    const int tile = world_.ground.findFree(convertKeyToGrid(home_), 3);
    world_.ground.place(tile, server::Mine{.npc = kSilverMine, .left = server::stockOf(kSilverMine)});
    return tile;
  }

  /// Somebody of no league lives nearby.
  void visitNeighbour() {
    // The first neighbour is moved next to the player and loses his league, so that he can be met
    // as a stranger. If the move fails, the ASSERT leaves this helper but not the test that called
    // it.
    server::Player& neighbour = *server_->neighbours.front();
    neighbour.league = 0;
    const int castle = world_.ground.findFree(convertKeyToGrid(home_), 3);
    neighbour.grant({{E_ROLE_ATTR_TYPE::TOOL, 10232, 5}});
    ASSERT_EQ(world_.castles.move(neighbour, castle), 0);
    tapTile(castle, kCastle);
  }

  void passTime(double seconds) {
    // The agenda doesn't look at the clock by itself here, so it has to catch up after the jump;
    // the last second lets the client hear of what happened.
    server_->clockAhead += seconds;
    world_.agenda.catchUp();
    play(1);
  }

  static std::string textOf(const char* screen, const char* path) {
    return find<Text>(screen, path).getString();
  }

  server::World& world_ = server_->world;
  int home_ = 0;
};

TEST_F(TargetsTest, AMonsterIsHuntedAndAReportTellsOfIt) {
  const int prey = placeMonster();
  // Taps the prey, chooses the attack and sends the team. Its panel has to give way to the picker
  // before there is a team to pick.
  const auto attack = [this, prey] {
    tapTile(prey, kMonster);
    clickOn(kMonster, "panMain/panBtnList/btnAck");
    EXPECT_FALSE(isOpen(kMonster)) << "the picker takes its place";
    pickTeam();
  };
  const auto isOnWay = [] { return stateOf(kTeam) == SLG_TEAM_STATE::Atk; };
  // A refused march mustn't show the team as on its way; the next attempt has a slow answer and
  // succeeds.
  server_->behaviours[kMarch] = {.error = 1};
  attack();
  EXPECT_FALSE(isOnWay());
  server_->behaviours[kMarch] = {.delay = 1.5};
  attack();
  until(isOnWay, "the march");
  // It is counted before time passes, since the report comes with the fight.
  const std::size_t before = reports().size();
  passTime(60);
  until([before] { return reports().size() > before; }, "the report");
  EXPECT_EQ(world_.ground.findMonster(prey), nullptr);

  // The copy is needed at the end, when the report itself has been deleted and its id is looked
  // for.
  const MailRecord mail = reports().front();
  Game->mailCom->openMail(mail);
  untilOpen(kWarReport);
  // A report of a fight shows the award; the stock belongs to the report of a scout.
  EXPECT_TRUE(find<Widget>(kWarReport, "panMain/lvContent/panAward").isVisible());
  EXPECT_FALSE(find<Widget>(kWarReport, "panMain/lvContent/panStock").isVisible());
  clickOn(kWarReport, "panMain/panBar/btnShare");
  clickOn(kWarReport, "panShare/panChoice/btnWorld");
  EXPECT_EQ(server_.requests(12007).size(), 1U);
  EXPECT_FALSE(find<Widget>(kWarReport, "panShare").isVisible());
  clickOn(kWarReport, "panMain/panBar/btnDel");
  confirm();
  EXPECT_FALSE(isOpen(kWarReport));
  play(1);
  // The id is compared and not the number of reports, as others may come meanwhile.
  EXPECT_EQ(std::ranges::count(reports(), mail.mail_id, &MailRecord::mail_id), 0);
}

/// Time passes while a panel, a question or the picker is open.
TEST_F(TargetsTest, ATapOnAFaceMeansWhoStandsBelow) {
  constexpr float kFace = 120;  // above the foot of its tile
  const int prey = placeMonster();
  // The first tap shows that the monster is there and brings its tile to the screen; the panel is
  // then closed, so that it must open anew.
  tapTile(prey, kMonster);
  Game->uiManager->closeView(kMonster);
  play(0.5);
  const engine::Vec2 face{display().cx(), display().cy() + kFace};
  // This point belongs to another tile, so the panel can open only because the picture of the
  // monster was hit.
  ASSERT_NE(Game->slgMapCom->findGrid(face), prey);
  engine::touches().began(0, face);
  engine::touches().ended(0, face);
  untilOpen(kMonster);
}

TEST_F(TargetsTest, NobodySetsOutForWhatIsGone) {
  const int prey = placeMonster();
  tapTile(prey, kMonster);
  clickOn(kMonster, "panMain/panBtnList/btnAck");
  // The monster goes while the picker is open. The choice then closes the picker, and no march is
  // sent, as the count of 0 below shows.
  world_.ground.removeMonster(prey, false);
  pickTeam();
  EXPECT_FALSE(isOpen(kPicker));

  const int mine = placeMine();
  tapTile(mine, kMine);
  clickOn(kMine, "panMain/panBot/btnAck");
  world_.ground.removeMine(mine);
  pickTeam();
  EXPECT_FALSE(isOpen(kMine));
  EXPECT_EQ(server_.requests(kMarch).size(), 0U);

  // The same for a scout: the target goes while the question about him is open, and the
  // confirmation sends nothing.
  const int second = placeMonster();
  tapTile(second, kMonster);
  clickOn(kMonster, "panMain/panBtnList/btnCheck");
  world_.ground.removeMonster(second, false);
  play(0.3);
  confirm();
  EXPECT_FALSE(isOpen(kMonster));
  EXPECT_EQ(server_.requests(kSpy).size(), 0U);
}

TEST_F(TargetsTest, TheFootOfAMineFollowsWhatGoesOnThere) {
  const int mine = placeMine();
  // The return type is spelled out because a lambda would otherwise return the widget by value.
  // The widget is looked up anew in each call, as the panel is closed and opened several times.
  const auto& buttons = [](const char* path) -> Widget& { return find<Widget>(kMine, path); };
  tapTile(mine, kMine);
  EXPECT_TRUE(buttons("panMain/panBot").isVisible());
  clickOn(kMine, "panMain/panBot/btnAck");
  pickTeam();
  EXPECT_FALSE(isOpen(kMine));
  until([] { return stateOf(kTeam) == SLG_TEAM_STATE::Atk; }, "the march");

  // With his team on its way there, the buttons for setting out are replaced by the one that
  // speeds up the march.
  tapTile(mine, kMine);
  EXPECT_FALSE(buttons("panMain/panBot").isVisible());
  EXPECT_TRUE(buttons("panMain/panCollectInfo/panBtnList/btnSpeed").isVisible());
  // Speeding up ends the march, so the open panel has to change from the march to the gathering
  // without another tap.
  clickOn(kMine, "panMain/panCollectInfo/panBtnList/btnSpeed");
  confirm();
  until([] { return stateOf(kTeam) == SLG_TEAM_STATE::Gatter; }, "the gathering");
  play(0.5);
  EXPECT_TRUE(buttons("panMain/panCollectInfo/imgCollect").isVisible());
  EXPECT_FALSE(buttons("panMain/panCollectInfo/panBtnList/btnSpeed").isVisible());

  // What it brings home is missing from the mine.
  const std::int64_t stock = world_.ground.findMine(mine)->left;
  clickOn(kMine, "panMain/panCollectInfo/panBtnList/btnBack");
  EXPECT_FALSE(isOpen(kMine));
  // The question stays open for ten minutes while the team goes on gathering; the confirmation
  // must still bring it back.
  passTime(600);
  confirm();
  until([] { return stateOf(kTeam) == SLG_TEAM_STATE::Back; }, "the way home");
  EXPECT_LT(world_.ground.findMine(mine)->left, stock);

  // He thinks it over until they are home.
  tapTile(mine, kMine);
  // The panel was opened while the team was on its way home. Now that it has arrived, the button
  // to set out has to work in the same panel.
  passTime(600);
  clickOn(kMine, "panMain/panBot/btnAck");
  pickTeam();
  until([] { return stateOf(kTeam) == SLG_TEAM_STATE::Atk; }, "the next march");
  tapTile(mine, kMine);
  clickOn(kMine, "panMain/panCollectInfo/panBtnList/btnBack");
  ASSERT_TRUE(isOpen("ModalDialog"));
  // The question is about a march, but within these 60 seconds the team arrives at the mine. A
  // late yes mustn't send a recall, so the number of requests stays the same.
  const std::size_t recalls = server_.requests(31103).size();
  passTime(60);
  confirm();
  EXPECT_EQ(server_.requests(31103).size(), recalls);
}

/// And both sides read of it.
TEST_F(TargetsTest, WhoGathersIsAttackedByOthers) {
  const int mine = placeMine();
  ASSERT_EQ(march(server_.player(), mine), 0);
  // A minute is enough to reach the mine, which the next check makes sure of, since the enemy has
  // to find him there.
  passTime(60);
  ASSERT_EQ(stateOf(kTeam), SLG_TEAM_STATE::Gatter);
  server::Player& enemy = other();
  // With this power against his 500'000 the enemy is far stronger.
  enemy.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, 9'000'000}});
  const std::size_t before = reports().size();
  ASSERT_EQ(march(enemy, mine), 0);
  // The alarm has to come while the enemy is still marching, so it is awaited before the clock
  // jumps.
  until([] { return Game->slgCom->isBeAttack(); }, "the alarm");
  passTime(3600);
  until([before] { return reports().size() > before; }, "the report");
  Game->mailCom->openMail(reports().front());
  untilOpen(kWarReport);
  EXPECT_FALSE(find<Widget>(kWarReport, "panMain/panBar/btnGoto").isEnabled())
      << "the defender stays at home";
  EXPECT_TRUE(find<Widget>(kWarReport, "panMain/panBar/btnContact").isEnabled());
  EXPECT_TRUE(find<Widget>(kWarReport, "panMain/lvContent/panAck").isVisible());
  // The label is compared with the text for 0, so it must tell of at least some who recover.
  EXPECT_NE(textOf(kWarReport, "panMain/lvContent/panDef/labHealed"),
            stringCfgCom.contentfmt("slg_war_report_tips17", 0))
      << "some of the wounded recover";
  const auto& letters = enemy.of<server::Letters>().all;
  EXPECT_EQ(std::ranges::count(letters, +E_MAIL_TYPE::SLGREPORT, &server::Letter::type), 2)
      << "one was there";
}

/// Two at a time are read one after another.
TEST_F(TargetsTest, AScoutTellsWhomAnAttackerMeets) {
  visitNeighbour();
  EXPECT_TRUE(find<Widget>(kCastle, "panMain/panAnther/btnAck").isVisible());
  // Asks for a scout and confirms the question; the panel of the castle has to be open for it.
  const auto spy = [this] {
    clickOn(kCastle, "panMain/panAnther/btnCheck");
    confirm();
  };
  // A refusal leaves the panel open, so that he can try again.
  server_->behaviours[kSpy] = {.error = 1};
  spy();
  EXPECT_TRUE(isOpen(kCastle));
  server_->behaviours.clear();
  // Now the scouts succeed, but the report's content is slow. Two reports are due, and the second
  // may be fetched only after the first is closed: one request until then, two at the end.
  server_->behaviours[31110] = {.delay = 1.5};
  spy();
  spy();
  untilOpen(kSpyReport);
  EXPECT_EQ(server_.requests(31110).size(), 1U);
  const int castle = server::Castles::posOf(*server_->neighbours.front());
  // The panel of defenders has to match the server: it is hidden when nobody defends the castle.
  const auto defence = world_.encounters.defendersOf(castle);
  EXPECT_EQ(find<Widget>(kSpyReport, "panMain/lvContent/panDef").isVisible(), !defence.empty());
  EXPECT_TRUE(find<Widget>(kSpyReport, "panMain/lvContent/panStock").isVisible());
  leave(kSpyReport, "panMain/btnClose");
  untilOpen(kSpyReport);
  EXPECT_EQ(server_.requests(31110).size(), 2U);
}

/// On a slow line the report comes when he does something else.
TEST_F(TargetsTest, AReportWaitsUntilHeLooksAtTheMapAgain) {
  visitNeighbour();
  // After six seconds the answer is still on its way, and the settings are opened. It arrives
  // during the next five, and the report has to wait until they are closed.
  server_->behaviours[kSpy] = {.delay = 7};
  clickOn(kCastle, "panMain/panAnther/btnCheck");
  confirm();
  play(6);
  Game->uiManager->closeAllView();
  Game->settingCom->openSettingUI();
  untilOpen("settingUI");
  play(5);
  EXPECT_FALSE(isOpen(kSpyReport));
  Game->uiManager->closeView("settingUI");
  untilOpen(kSpyReport);
}

TEST_F(TargetsTest, BookmarksAreKeptChangedAndDeleted) {
  const int mine = placeMine();
  const auto marks = [] { return Game->slgCom->getFavoriteList().size(); };
  // Types a name and presses the button; with an empty one the window has to stay open.
  const auto name = [this](const char* words) {
    find<engine::TextField>("CCAddFavorites", "panMain/tfName").setString(words);
    clickOn("CCAddFavorites", "panMain/btnSure");
  };
  const auto add = [&] {
    tapTile(mine, kMine);
    clickOn(kMine, "panMain/panBot/btnSave");
    name("");
    EXPECT_TRUE(isOpen("CCAddFavorites")) << "it needs a name";
    name("后山的矿");
  };
  // The server refuses the first bookmark, so the client mustn't list it either.
  server_->behaviours[31141] = {.error = 1};
  add();
  EXPECT_EQ(marks(), 0U);
  server_->behaviours.clear();
  add();
  ASSERT_EQ(marks(), 1U);
  // The kind is taken from what stands on the tile, not from the player's choice.
  EXPECT_EQ(Game->slgCom->getFavoriteList().front().opp_type, SLG_UNIT_TYPE::Mine);

  Game->slgCom->openSlgFavoriteListUI();
  play(1);
  // The row is looked up again for each press, because a change to the bookmarks may build the
  // list anew.
  const auto press = [this](const char* button) {
    const auto& list = find<engine::ScrollView>("CCSlgFavorites", "panMain/scvList");
    tap(get<Widget>(*CellWindow::of(list)->getItems()[0], std::string("row/panButtons/") + button));
    play(0.5);
  };
  press("btnEdit");
  // Boxes count from 1 and types from 0, so the third box gives type 2.
  clickOn("CCAddFavorites", "panMain/panType/cb_3");
  name("仇家");
  ASSERT_EQ(marks(), 1U);
  EXPECT_EQ(Game->slgCom->getFavoriteList().front().type, 2);
  press("btnDel");
  confirm();
  EXPECT_EQ(marks(), 0U);
}

TEST_F(TargetsTest, ASearchLeadsToWhatItHasFound) {
  Game->slgCom->openSlgSearchUI();
  play(0.5);
  const auto search = [this] { clickOn("CCSlgSearch", "panMain/btnSearch"); };
  // When the search is refused, its window stays and nothing is remembered as the last search.
  server_->behaviours[31145] = {.error = 1};
  search();
  EXPECT_TRUE(isOpen("CCSlgSearch"));
  EXPECT_FALSE(Game->slgCom->getLastSearchData());
  play(1);
  // The answer takes 1.5 seconds, and he opens his bookmarks meanwhile. It arrives within the two
  // seconds of play and mustn't take him away from them.
  server_->behaviours[31145] = {.delay = 1.5};
  search();
  Game->slgCom->openSlgFavoriteListUI();
  play(2);
  EXPECT_TRUE(isOpen("CCSlgFavorites")) << "he has gone on";
  Game->uiManager->closeView("CCSlgFavorites");
  play(0.5);
  // The delay still holds, but this time he waits, and the window closes when the answer leads to
  // the find.
  search();
  play(2);
  EXPECT_FALSE(isOpen("CCSlgSearch"));
  EXPECT_TRUE(Game->slgCom->getLastSearchData());
}

/// Digs until something turns up that wants an answer.
class TreasureEventsTest : public TargetsTest {
 protected:
  // What a dig brings is left to chance, hence up to 200 tries. The last two digits of an event's
  // id are its kind, so 1203 would be of kind 3. A failure leaves this helper but not the test.
  void digFor(const std::vector<int>& kinds) {
    server::Player& player = server_.player();
    for (int i = 0; i < 200; ++i) {
      player.grant({tools(TREASURE_MAP_ITEM.back())});
      const auto hunt = [&](int operation) {
        server_->perform(player, 31160, Value::record({{"op", operation}}));
      };
      // An event that still waits from the dig before is given up first, to make room for the new
      // one.
      hunt(E_TREASURE_OPT::GIVE_UP);
      hunt(E_TREASURE_OPT::LOW_MAP);
      hunt(E_TREASURE_OPT::DIG);
      play(0.2);
      const int kind = Game->slgCom->getTreasureEventData().event_id % 100;
      if (std::ranges::count(kinds, kind) > 0) return;
    }
    FAIL() << "it never turned up";
  }
  /// Of what earlier digs have brought to light.
  void closeNews() {
    // The windows need time to appear before they can be closed; what earlier digs won would
    // otherwise lie over the event.
    play(2);
    TapTest::closeNews();
    while (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  }
  // An id of 0 means that no event waits for an answer.
  static bool isWaiting() { return Game->slgCom->getTreasureEventData().event_id != 0; }
};

TEST_F(TreasureEventsTest, WhoLeavesAQuestionAnswersItWrongly) {
  constexpr const char* kRiddle = "CCSlgTreasureEvent";
  digFor({TREASURE_EVENT_TYPE::CHOICE_QUES2, TREASURE_EVENT_TYPE::CHOICE_QUES3});
  untilOpen(kRiddle);
  closeNews();
  // Counted after the digging, so that the requests of this event alone are compared at the end.
  const std::size_t before = server_.requests(31161).size();
  clickOn(kRiddle, "panMain/btnClose");
  clickOn("ModalDialog", "panel/btn1");
  EXPECT_TRUE(isOpen(kRiddle)) << "he stays";
  // A refusal must leave the answers open for another try.
  server_->behaviours[31161] = {.error = 1};
  clickOn(kRiddle, "panMain/panAnswers/pan_1");
  EXPECT_TRUE(find<Widget>(kRiddle, "panMain/panAnswers").isVisible()) << "refused";
  server_->behaviours.clear();
  play(1);
  clickOn(kRiddle, "panMain/panAnswers/pan_1");
  EXPECT_FALSE(find<Widget>(kRiddle, "panMain/panAnswers").isVisible());
  EXPECT_TRUE(find<Widget>(kRiddle, "panMain/lvGains").isVisible());
  EXPECT_FALSE(isWaiting());
  leave(kRiddle, "panMain/btnClose");
  // One refused and one accepted answer make two; leaving after the answer sends no third.
  EXPECT_EQ(server_.requests(31161).size(), before + 2);
}

/// It asks again the next time that he opens the map.
TEST_F(TreasureEventsTest, ARefusedAnswerLeavesTheTreasure) {
  constexpr const char* kRiddle = "CCSlgTreasureEvent";
  digFor({TREASURE_EVENT_TYPE::CHOICE_QUES2, TREASURE_EVENT_TYPE::CHOICE_QUES3});
  untilOpen(kRiddle);
  closeNews();
  server_->behaviours[31161] = {.error = 1};
  clickOn(kRiddle, "panMain/panAnswers/pan_1");
  server_->behaviours.clear();
  // It is counted after the refused answer, so that it shows whether leaving sends another.
  const std::size_t before = server_.requests(31161).size();
  leave(kRiddle, "panMain/btnClose");
  // He has tried to answer, so leaving neither warns him nor counts as a wrong answer, and the
  // event goes on waiting.
  EXPECT_FALSE(isOpen("ModalDialog"));
  EXPECT_EQ(server_.requests(31161).size(), before);
  EXPECT_TRUE(isWaiting());
}

/// Whether he has answered or not.
TEST_F(TreasureEventsTest, WhoLeavesAQuestionEarlyLearnsWhatItHasBrought) {
  constexpr const char* kRiddle = "CCSlgTreasureEvent";
  constexpr const char* kToasts = "TipsView";
  const struct {
    bool answers;
    double delay;
  } cases[] = {{true, 3}, {false, 3}, {false, 0}};
  // He leaves with a slow answer under way, or without an answer, when leaving itself sends one;
  // that reply is slow once and prompt once. The window closes at once in the three cases, and a
  // toast tells the result.
  for (const auto& [answers, delay] : cases) {
    digFor({TREASURE_EVENT_TYPE::CHOICE_QUES2, TREASURE_EVENT_TYPE::CHOICE_QUES3});
    untilOpen(kRiddle);
    closeNews();
    // Toasts of the digging have to be gone, or the wait below would end with one of those.
    until([] { return !isOpen(kToasts); }, "an end of all toasts");
    server_->behaviours[31161] = {.delay = delay};
    if (answers) clickOn(kRiddle, "panMain/panAnswers/pan_1");
    clickOn(kRiddle, "panMain/btnClose");
    confirm();
    EXPECT_FALSE(isOpen(kRiddle));
    until([] { return isOpen(kToasts); }, "a toast");
    server_->behaviours.clear();
  }
}

TEST_F(TreasureEventsTest, AGuardianStaysUntilHeIsPaidOrBeaten) {
  constexpr const char* kGuardian = "CCSlgTreasureMon";
  digFor({TREASURE_EVENT_TYPE::KILL_MON});
  untilOpen(kGuardian);
  closeNews();
  server_->behaviours[31161] = {.error = 1};
  // The second button pays him. The server refuses, so he must stay, and the fight is still open
  // to the player.
  clickOn(kGuardian, "panMain/panAnswers/pan_2");
  EXPECT_TRUE(isOpen(kGuardian)) << "he hasn't been paid";
  server_->behaviours.clear();
  play(1);
  clickOn(kGuardian, "panMain/panAnswers/pan_1");
  untilOpen(kLineup);
  startBattle();
  watchBattle();
  leave(kResult, "Panel_ui/btn_close");
  play(2);
  // The test doesn't depend on who wins: the guardian's window must be open exactly when his event
  // still waits.
  EXPECT_EQ(isOpen(kGuardian), isWaiting());
}

}  // namespace
