/*
 * Works the lineup screen with taps and drags, and checks the client's lineup, the requests the
 * server received and the banners that tell a change of power. The fixture's player has many
 * companions, two of whom stand in his main lineup; open() brings up the screen and waits for it.
 * Cards in the list count from 0 and positions on the field from 1. Edits stay with the client
 * until the battle button sends them, and closing the screen drops them.
 */
#include <fmt/format.h>

#include <algorithm>

#include "data/GameSystemCom.h"
#include "engine/core/Value.h"
#include "engine/scene/Touch.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "server/GameServer.h"
#include "server/Lineups.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/GuideTarget.h"
#include "ui/deploy/DeployCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Vec2;
using engine::Widget;
using ::testing::ElementsAre;
using ::testing::SizeIs;

constexpr const char* kScreen = "NewDeployUI";
constexpr int kFinger = 0;

/// A player who has come far, before his main lineup.
class NewDeployUITest : public PlayTest, public OnScreen {
 protected:
  // The answers must have arrived before the list is read. Its first three companions are those on
  // card(0), card(1) and card(2). The lineup is written only on the server's side, so the client
  // has yet to learn it.
  NewDeployUITest() {
    game_.enterScene();
    Game->gameSystemCom->reqSystemOpen();
    Game->attendantCom->reqAttendantsList();
    Game->talismanCom->reqToGetTalismanList();
    play();
    first_ = Game->attendantDB->getAttendantsList()[0]->tid;
    second_ = Game->attendantDB->getAttendantsList()[1]->tid;
    third_ = Game->attendantDB->getAttendantsList()[2]->tid;
    server_.player().of<server::Lineups>().own[E_DEPLOY_TYPE::ATTENDANT] = {.companions = {first_, second_}};
  }
  // One test changes the size of the display, which outlives the fixture; the destructor restores
  // it even when that test fails.
  ~NewDeployUITest() override { setUpDisplay(kDesignSize); }

  void open(const DeployParams& params = {.dup_id = 1}) {
    Game->deployCom->openDeployUI(params);
    play();
  }
  static const std::array<int, 5>& lineup() {
    return Game->deployDB->getDeployListByType(E_DEPLOY_TYPE::ATTENDANT).pos;
  }
  /// The card of a companion in the list, by his place among all.
  static Widget& card(std::size_t place) {
    return *CellWindow::of(find<engine::ScrollView>(kScreen, "panMain/lv_attendant"))->getItems()[place];
  }
  static Widget& position(int number) {
    return find<Widget>(kScreen, ("panMain/panItem_" + std::to_string(number)).c_str());
  }
  static Vec2 middleOf(const Widget& widget) {
    return widget.convertToWorld({widget.getContentWidth() / 2, widget.getContentHeight() / 2});
  }
  /// What the banner there tells: the power and its change; nothing while it doesn't show.
  static std::string banner(const char* screen, const std::string& panel) {
    // Joins the labels that are visible: a power of 900 with a gain of 50 reads "900+50". Whether
    // the screen is open is asked first, because the panel can only be looked up in an open one.
    std::string told;
    if (!isOpen(screen) || !find<Widget>(screen, panel.c_str()).isVisible()) return told;
    for (const char* label : {"/panTxt/txt", "/panTxt/txtAdd", "/panTxt/txtSub"}) {
      const auto& text = find<engine::Text>(screen, (panel + label).c_str());
      if (text.isVisible()) told += text.getString();
    }
    return told;
  }
  static std::string foretold() { return banner(kScreen, "panMain/panAnim"); }
  static std::string told() { return banner("PerformView", "panAnim"); }
  static std::int64_t power() {
    return std::stoll(find<engine::Text>(kScreen, "panMain/labPower").getString());
  }
  // The finger rests for 0.2 before it moves, which is what makes this a drag and not a swipe
  // through the list. meanwhile runs while the card is held, between the first small move and the
  // one to the target.
  void drag(
      int finger, Vec2 from, Vec2 to, const std::function<void()>& meanwhile = [] {}) {
    engine::touches().began(finger, from);
    play(0.2);
    engine::touches().moved({{finger, from + Vec2{0, 20}}});
    meanwhile();
    engine::touches().moved({{finger, to}});
    play();
    engine::touches().ended(finger, to);
    play();
  }

  int first_ = 0;
  int second_ = 0;
  int third_ = 0;
};

TEST_F(NewDeployUITest, TapsPutCompanionsInAndTakeThemOut) {
  open();
  tap(engine::get<Widget>(card(2), "panCard/panTouch"));
  EXPECT_THAT(lineup(), ElementsAre(first_, second_, third_, 0, 0));
  // Taking out the first moves the others up, so position 1 is filled again at once.
  tap(engine::get<Widget>(position(1), "panCard/panTouch"));
  EXPECT_THAT(lineup(), ElementsAre(second_, third_, 0, 0, 0));
  // card(1) is second_, who is in the lineup by now; a tap on the panel that marks him as selected
  // takes him out.
  tap(engine::get<Widget>(card(1), "panSelected"));
  EXPECT_THAT(lineup(), ElementsAre(third_, 0, 0, 0, 0));
}

TEST_F(NewDeployUITest, GuidesOnlyKnowThoseWhomATapPutsIn) {
  open();
  UIer& screen = *Game->uiManager->getLayer(kScreen);
  // Guides look a companion up by his id. One who is already in the lineup isn't found, since a
  // tap on his card would take him out.
  EXPECT_FALSE(getWidgetByTag(screen, first_));
  EXPECT_EQ(getWidgetByTag(screen, third_), &engine::get<Widget>(card(2), "panCard"));
  tap(engine::get<Widget>(card(2), "panCard/panTouch"));
  EXPECT_FALSE(getWidgetByTag(screen, third_));
}

TEST_F(NewDeployUITest, CardsAreDraggedAtAllSizesByFingerAndMouse) {
  for (const engine::Size size : {engine::Size{640, 1136}, {1080, 1920}, {1125, 2436}, {1536, 2048}}) {
    for (const int finger : {kFinger, engine::Touch::kMouse}) {
      SCOPED_TRACE(testing::Message() << size.width << " " << finger);
      setUpDisplay(size);
      // The scene is entered again after the size has changed, so that the screen is laid out for
      // the new one.
      game_.enterScene();
      open();
      drag(finger, middleOf(position(1)), middleOf(position(2)));
      EXPECT_THAT(lineup(), ElementsAre(second_, first_, 0, 0, 0)) << "they change places";
      drag(finger, middleOf(card(2)), middleOf(position(1)));
      EXPECT_THAT(lineup(), ElementsAre(third_, first_, 0, 0, 0)) << "he takes the place over";
      // card(1) is second_, who lost his position to third_ just before. Position 4 is empty, so
      // the drop changes nothing.
      drag(finger, middleOf(card(1)), middleOf(position(4)));
      EXPECT_THAT(lineup(), ElementsAre(third_, first_, 0, 0, 0)) << "free places are for taps";
      // Closing without a battle drops the changes, so the next round starts again with first_ and
      // second_.
      tap(kScreen, "panMain/btnClose");
      play();
    }
  }
}

TEST_F(NewDeployUITest, ADragOutlivesWhatTheServerSends) {
  open();
  // The league's and the companions' data arrive while the card is held. It must still land on
  // position 1 and replace first_.
  drag(kFinger, middleOf(card(2)), middleOf(position(1)), [this] {
    server_.player().push(27100, Value::record({{"can_use", 0}}));
    Game->attendantCom->reqAttendantsList();
    play(0.3);
  });
  EXPECT_THAT(lineup(), ElementsAre(third_, second_, 0, 0, 0));
}

TEST_F(NewDeployUITest, AQuickSwipeScrollsTheListAndDragsNobody) {
  open();
  auto& list = find<engine::ScrollView>(kScreen, "panMain/lv_attendant");
  // Without more cards than fit in the view there would be nothing to scroll.
  ASSERT_GT(list.getInnerSize().height, list.getContentHeight());
  const Vec2 from = middleOf(card(2));
  // No time passes between touch and movement, unlike in drag(). Ten steps of 10 move the finger
  // by 100, the list follows, and letting go over position 1 puts nobody there.
  engine::touches().began(kFinger, from);
  for (int i = 1; i <= 10; ++i)
    engine::touches().moved({{kFinger, from + Vec2{0, 10.0F * static_cast<float>(i)}}});
  EXPECT_GT(list.getOffset().y, 0);
  engine::touches().ended(kFinger, middleOf(position(1)));
  EXPECT_THAT(lineup(), ElementsAre(first_, second_, 0, 0, 0));
}

TEST_F(NewDeployUITest, TheBattleFollowsTheStoredLineup) {
  open({.battle_type = E_BATTLE_TYPE::BOSS});
  Game->deployCom->reqDeployTroopsData(E_DEPLOY_TYPE::BOSS);
  tap(engine::get<Widget>(position(1), "panCard/panTouch"));
  tap(kScreen, "panMain/panNormal/btnBattle");
  play();
  ASSERT_TRUE(isOpen("ModalDialog")) << "there are free places";
  // Only this confirmation of the free places lets the lineup be sent; exactly one 18003 is
  // expected, and then the screen closes.
  tap("ModalDialog", "panel/btn2");
  play();
  EXPECT_THAT(server_.requests(18003), SizeIs(1));
  EXPECT_FALSE(isOpen(kScreen));
}

TEST_F(NewDeployUITest, AStageIsFoughtWithTheLineupThatIsShown) {
  constexpr int kChallenge = 22003;
  Game->dungeonCom->reqGetDungeonData();
  play();
  // Opens the stage after the furthest one passed. Two positions will stay free, so the question
  // about them is switched off to let the button lead straight on.
  open({.dup_id = Game->dungeonCom->getMaxPassDupId() + 1, .show_has_empty_tips = false});
  tap(engine::get<Widget>(card(2), "panCard/panTouch"));
  tap(kScreen, "panMain/panNormal/btnBattle");
  play();
  EXPECT_THAT(server_.requests(kChallenge), SizeIs(1));
  EXPECT_THAT(server_.player().of<server::Lineups>().own[E_DEPLOY_TYPE::ATTENDANT].companions,
              ElementsAre(first_, second_, third_, 0, 0));
}

TEST_F(NewDeployUITest, ARefusedLineupStaysWhereItWas) {
  // With an error for 18003 the screen stays open. The two taps on the button have no time between
  // them, so the second falls while the first request is still unanswered.
  server_->behaviours[18003].error = 1;
  open({.show_has_empty_tips = false});
  tap(engine::get<Widget>(position(1), "panCard/panTouch"));
  tap(kScreen, "panMain/panNormal/btnBattle");
  tap(kScreen, "panMain/panNormal/btnBattle");
  play();
  EXPECT_THAT(server_.requests(18003), SizeIs(1)) << "a double tap asks once";
  EXPECT_TRUE(isOpen(kScreen));
  tap(kScreen, "panMain/btnClose");
  play();
  // Once the screen is closed, the client shows the lineup the server still has, with first_ in
  // it.
  EXPECT_THAT(lineup(), ElementsAre(first_, second_, 0, 0, 0));
}

TEST_F(NewDeployUITest, NobodyFightsWithoutAFirst) {
  // Position 1 is empty though position 2 is filled; the button must then send nothing.
  server_.player().of<server::Lineups>().own[E_DEPLOY_TYPE::ATTENDANT] = {.companions = {0, second_}};
  open();
  tap(kScreen, "panMain/panNormal/btnBattle");
  play();
  EXPECT_THAT(server_.requests(18003), SizeIs(0));
  EXPECT_TRUE(isOpen(kScreen));
}

TEST_F(NewDeployUITest, SoldiersWhoJoinAddToThePower) {
  Game->slgCom->reqParams();
  Game->ccBuildingCom->reqBuidingsInfo();
  play();
  // Set after the answers have come and before the screen opens, so that it starts without
  // soldiers and shows a power of 0.
  Game->deployDB->setNormalDupSoldierNum(0);
  open();
  EXPECT_EQ(power(), 0);
  tap(kScreen, "panMain/panNormal/btnAddSoldier");
  play(1);
  EXPECT_GT(power(), 0);
}

TEST_F(NewDeployUITest, WhatALineupChangesIsToldOnce) {
  constexpr int kChallenge = 22003;
  server_->behaviours[kChallenge].error = 1;  // nothing covers the banner
  // Exchanges the companion at position 2 for the one on the given card. Between the two taps the
  // lineup is merely weaker, and no banner may tell that.
  const auto exchangeFor = [this](std::size_t place) {
    tap(engine::get<Widget>(position(2), "panCard/panTouch"));
    EXPECT_EQ(foretold(), "");
    tap(engine::get<Widget>(card(place), "panCard/panTouch"));
    play();
  };
  const auto save = [this] {
    tap(kScreen, "panMain/panNormal/btnBattle");
    play(0.5);
    EXPECT_FALSE(isOpen(kScreen));
  };
  const DeployParams stage{.dup_id = 1, .show_has_empty_tips = false};

  open(stage);
  const std::int64_t strong = power();
  exchangeFor(9);
  const std::int64_t weak = power();
  ASSERT_LT(weak, strong);
  EXPECT_EQ(foretold(), "") << "he has lost more than he has got back";
  // Read before saving, since saving changes it. Had the player 5000 and the lineup gone from 1000
  // to 800, the banner would read "4800-200"; the minus comes with the number itself.
  const std::int64_t own = Game->playerDB->getRoleFightPower();
  save();
  EXPECT_EQ(told(), fmt::format("{}{}", own + weak - strong, weak - strong));
  // Lets the first banner pass, so that it can't be taken for a second one.
  play(3);

  open(stage);
  // card(1) brings second_ back. With the same numbers the screen itself foretells "1000+200", and
  // for that reason no banner follows after saving.
  exchangeFor(1);
  EXPECT_EQ(foretold(), fmt::format("{}+{}", strong, strong - weak));
  save();
  EXPECT_EQ(Game->playerDB->getRoleFightPower(), own);
  EXPECT_EQ(told(), "") << "he has read it before";
}

TEST_F(NewDeployUITest, TheFirstLineupAddsToWhatANewcomerHasHimself) {
  becomeNewcomer();
  skipTales();
  server_.player().grant({{E_ROLE_ATTR_TYPE::ATTENDANT, 2101, 1}});
  Game->attendantCom->reqAttendantsList();
  Game->slgCom->reqParams();
  Game->ccBuildingCom->reqBuidingsInfo();
  play(3);
  const std::int64_t own = Game->playerDB->getRoleFightPower();
  ASSERT_GT(own, 0);
  open();
  tap(engine::get<Widget>(card(0), "panCard/panTouch"));
  play();
  // There was no lineup before, so the change is measured against the player's own power: a lineup
  // of 500 against 200 reads "500+300".
  EXPECT_EQ(foretold(), fmt::format("{}{:+}", power(), power() - own));
}

TEST_F(NewDeployUITest, AllKindsOfBattleOpenIt) {
  for (int kind = E_BATTLE_TYPE::NORMAL_DUP; kind <= E_BATTLE_TYPE::SLG_TREASURE; ++kind) {
    // The ids for several kinds of battle are given together, so that one set of parameters serves
    // the whole loop.
    open({.battle_type = kind, .dup_id = 1001, .hard_idx = 2, .ghost_dup_id = 1, .monster_dup_id = 1});
    EXPECT_TRUE(isOpen(kScreen)) << kind;
  }
  open({.battle_type = E_BATTLE_TYPE::DEVIL_TOWN});
  EXPECT_FALSE(find<Widget>(kScreen, "panMain/panNormal/btnAddSoldier").isVisible()) << "none fight there";
  // Closes the screen left from the step before; otherwise it would still count as open when the
  // troop without a number is refused.
  Game->uiManager->closeAllView();
  open({.battle_type = E_BATTLE_TYPE::SLG_TROOP});
  EXPECT_FALSE(isOpen(kScreen)) << "no troop was named";
  open({.battle_type = E_BATTLE_TYPE::SLG_TROOP, .troop_id = 2});
  EXPECT_TRUE(isOpen(kScreen));
}

}  // namespace
