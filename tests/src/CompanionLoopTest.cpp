/*
 * Plays the companions' part of the game by taps: drawing them in the tavern, meeting them,
 * letting them grow, and looking through the atlas, the lineups and another player's companions.
 * Most steps that need the server go through `ask`, which gets the number of a command, the tap
 * that should send it and the state that the answer should bring about. That state is mostly read
 * from the databases in Game, and some labels are compared with it. Within a test the steps build
 * on each other, since each starts on the screen that the last one left open.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/common/GuideTarget.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Text;
using engine::Widget;

constexpr const char* kHall = "TavernUI";
constexpr const char* kReveal = "recruitSucceedUI";
constexpr const char* kRewards = "DivtGetRewardsUI";
constexpr const char* kDetail = "attendantDetailUI";
constexpr const char* kRoster = "attendantUI";
constexpr const char* kPellets = "ComponentPellet";

constexpr int kReadyToBreach = 2101;
constexpr int kWithSkins = 2103;

/// A player who gathers companions and lets them grow.
class CompanionLoopTest : public TapTest {
 protected:
  static constexpr const char* kHud = "HudView";

  CompanionLoopTest() {
    skipTales();
    server_.player().grant({{E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::story_id, 10040},
                            {E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, 1200},
                            {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 50'000'000},
                            {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 10'000},
                            {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN, 50'000'000}});
    play(5);  // until it is known what is open
  }

  static AttendantPtr companion(int tid) { return Game->attendantDB->getAttendantDataByTid(tid); }

  /// A companion's card in a list, which the player scrolls until he sees it.
  Widget& card(const char* screen, const char* list, int tid) {
    auto& view = find<engine::ScrollView>(screen, list);
    // A cell can exist and count as visible while the view's edge cuts it off, so the middle of
    // the card has to lie within the view for a tap to reach it.
    const auto isSeen = [&view](const Widget& card) {
      const engine::Size size = card.getContentSize();
      const engine::Vec2 middle = view.convertToNode(card.convertToWorld({size.width / 2, size.height / 2}));
      return middle.x > 0 && middle.x < view.getContentWidth() && middle.y > 0 &&
             middle.y < view.getContentHeight();
    };
    // Looks first and scrolls afterwards, so a card already in sight is found without moving the
    // list. Each jump is followed by a moment of play before the cells are looked at again.
    for (std::size_t next = 0; next < 60; ++next) {
      for (Widget* cell : CellWindow::of(view)->getItems()) {
        auto& card = get<Widget>(*cell, "card/panShow");
        // The companion's id is kept in the image's extra data under guideKey; it identifies the
        // card whatever is written on it.
        const bool isHis = get<Widget>(card, "img").getExData(guideKey) == engine::Value(tid);
        if (isHis && cell->isVisible() && isSeen(card)) return card;
      }
      CellWindow::of(view)->jumpToItem(next, 0);
      play();
    }
    // A reference can't say that nothing was found, so a missing card ends the test with the
    // companion's name.
    throw engine::Error(companion(tid)->name + " isn't there");
  }
  // Leaves the detail page open. Its name label must match the database, which shows that the tap
  // opened this companion and not a neighbour in the list.
  void meet(const char* screen, const char* list, int tid) {
    tap(card(screen, list, tid));
    play(1);
    EXPECT_EQ(find<Text>(kDetail, "panMain/panName/labName").getString(), companion(tid)->name);
  }
};

TEST_F(CompanionLoopTest, NewOnesAreDrawnAndMet) {
  Game->tavernCom->openTavernUI(TavernCom::POOLS);
  untilOpen(kHall);
  const auto isNight = [] { return find<Widget>(kHall, "panDivtSpine").isVisible(); };
  // Looks the button up anew at each tap instead of keeping a reference to an entry of the list.
  // The pool is picked by its tag, not by its place.
  const auto button = [](const char* name) -> Widget& {
    for (const auto& pool : find<engine::ListView>(kHall, "panPage/panMain/lv").getItems()) {
      if (pool->getTag() == 1) return get<Widget>(*pool, std::string("panShow/") + name);
    }
    throw engine::Error("the pool isn't shown");
  };
  ask(
      20101, [&] { tap(button("btnBuyOne")); }, isNight);
  untilOpen(kReveal);  // the first draw brings a companion
  play(2);
  leave(kReveal, "panMain");
  untilOpen(kRewards);
  leave(kRewards, "panContent/panButtons/btnCloseView");
  EXPECT_FALSE(isNight());

  // Five at once, whatever else is tapped meanwhile, and five more.
  const std::size_t draws = server_.requests(20101).size();
  tap(button("btnBuyTen"));
  tap(button("btnBuyOne"));
  for (int i = 0; i < 2; ++i) {
    // The reveal comes only for some draws, so either window ends the wait; the rewards follow in
    // both cases.
    until([] { return isOpen(kReveal) || isOpen(kRewards); }, "the draw");
    play(2.5);
    if (isOpen(kReveal)) leave(kReveal, "panMain");
    untilOpen(kRewards);
    EXPECT_EQ(server_.requests(20101).size(), draws + 1 + static_cast<std::size_t>(i));
    clickOn(kRewards, i == 0 ? "panContent/panButtons/btnBuy" : "panContent/panButtons/btnCloseView");
  }
  EXPECT_FALSE(isNight());
  leave(kHall, "panPage/panMain/btnClose");

  // The new companion's page.
  const auto& roster = Game->attendantDB->getAttendantsList();
  // The id is copied now, because the list grows when the next companion joins further down, and
  // back() may then be somebody else.
  const int newest = roster.back()->tid;
  clickOn(kHud, "panBottom/pan3");
  untilOpen(kDetail);
  clickOn(kDetail, "panMain/panHead/panWays/btnAttList");
  clickOn(kRoster, "panMain/panTabs/cbRoster");

  // Somebody whose chips are complete comes at a tap.
  const int complete = getAttendantUIShowList().front()->tid;
  // If he were already there, the condition below would hold before any tap and prove nothing.
  ASSERT_FALSE(Game->attendantDB->isHaveAttendant(complete));
  ask(
      13002, [&] { tap(card("RosterPage", "scvCompanions", complete)); },
      [&] { return Game->attendantDB->isHaveAttendant(complete); });
  untilOpen(kReveal);
  play(2);
  leave(kReveal, "panMain");
  // The same card that brought him in now opens his page.
  meet("RosterPage", "scvCompanions", complete);
  leave(kDetail, "panMain/btnClose");
  meet("RosterPage", "scvCompanions", newest);
}

TEST_F(CompanionLoopTest, TheyGrowInEveryWay) {
  clickOn(kHud, "panBottom/pan3");
  untilOpen(kDetail);
  meet(kDetail, "panMain/scvCompanions", kReadyToBreach);

  clickOn(kDetail, "panMain/panTabs/cbBreach");
  // The breakthrough has to end at stage 3, so the test player's data must keep this companion
  // just short of it.
  ask(
      18001, [] { tap("breachUI", "panBreachInfo/btnBreach2"); },
      [] { return companion(kReadyToBreach)->breach == 3; });
  play(1);
  // The display of power has to wait until the success window is left; only then is it expected.
  EXPECT_FALSE(isOpen("PerformView")) << "covers what the breakthrough has made of him";
  leave("breachSucceedUI", "panMain");
  untilOpen("PerformView");  // his master's power

  clickOn(kDetail, "panMain/panTabs/cbInfo");
  const auto upgrade = [] { tap("ComponentInfo", "panFoot/btnUpgrade"); };
  // Taken before the tap, as the levels gained by one upgrade aren't fixed.
  const int level = companion(kReadyToBreach)->level;
  ask(18002, upgrade, [level] { return companion(kReadyToBreach)->level > level; });
  // Goes on until a tap no longer raises the level. Starting from 0 makes the loop run at least
  // once: with levels 40, 45 and 45 again it stops with last at 45, which the label must then
  // show.
  int last = 0;
  while (last < companion(kReadyToBreach)->level) {
    last = companion(kReadyToBreach)->level;
    upgrade();
    play(1);
  }
  EXPECT_EQ(find<Text>("ComponentInfo", "panLevel/labLevel").getString(), std::to_string(last) + "级");

  clickOn(kDetail, "panMain/panTabs/cbPellet");
  const std::size_t pellets = companion(kReadyToBreach)->pellet.size();
  // What is missing to the next multiple of five: 7 pellets need 3 more, and 10 need 5, never 0.
  // One tap on the button has to bring all of them.
  const std::size_t toFill = 5 - pellets % 5;
  ask(
      18010, [] { tap(kPellets, "panPelletButton/panPelletActivate/btnActivate"); },
      [&] { return companion(kReadyToBreach)->pellet.size() == pellets + toFill; }, toFill);
  play(2);
  clickOn(kPellets, "panPelletTitle/btnL");

  // A wash that goes on by itself outlives neither a lost connection nor its page.
  find<engine::CheckBox>(
      kPellets, "panPelletButton/panPelleWash/panOptions/panOnKeyWash/panCheckOneKeyWash/cbOneKeyWash")
      .setSelected(true);
  // Each answer is a success with the same values, so the wash finds no result to stop at and only
  // the events tested below can end it.
  server_->commands[18012] = [](server::Player&, const engine::Value&) {  // never gets better
    return engine::Value::record({{"code", 0}, {"qlv", 2}, {"percent", 20}});
  };
  const auto& stop = find<Widget>(kPellets, "panPelletButton/btnStopWash");
  // The second round shows that a wash can be started again after a connection was lost in the
  // middle of one.
  for (int i = 0; i < 2; ++i) {
    tap(kPellets, "panPelletButton/panPelleWash/btnWash");
    play(1);
    EXPECT_TRUE(stop.isVisible());
    server_.session().close();
    play(10);
    EXPECT_FALSE(stop.isVisible());
  }
  const std::size_t washes = server_.requests(18012).size();
  tap(kPellets, "panPelletButton/panPelleWash/btnWash");
  clickOn(kDetail, "panMain/panTabs/cbInfo");
  play(3);
  // One more request is allowed, for the tap may have sent it before the page changed; a second
  // would mean that the wash goes on unseen.
  EXPECT_LE(server_.requests(18012).size(), washes + 1);

  meet(kDetail, "panMain/scvCompanions", kWithSkins);
  clickOn(kDetail, "panMain/panHead/panButtons/btnSkin");
  const auto skin = [](const char* button) {
    // Takes the last entry shown, which has to be the same skin as the last id of getSkinList,
    // used for the checks.
    tap(get<Widget>(*find<Widget>("ComponentSkin", "panMain/panSkinList").getChildren().back(), button));
  };
  const int best = AttendantDB::getSkinList(kWithSkins).back();
  ask(
      13002, [&] { skin("btnActivate"); },
      [best] { return Game->attendantDB->isOwnThisSkin(kWithSkins, best); });
  ask(
      18006, [&] { skin("btnUse"); }, [best] { return companion(kWithSkins)->skin_id == best; });
  clickOn("ComponentSkin", "panMain/btnReturn");

  const auto beginAnew = [this] {
    // Does nothing once the level is 1, so a repeated call can't ask for another rebirth. The
    // dialog is confirmed only if it comes up.
    if (companion(kWithSkins)->level == 1) return;
    clickOn(kDetail, "panMain/panHead/panButtons/btnReborth");
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  };
  ask(18013, beginAnew, [] { return companion(kWithSkins)->level == 1; });
  EXPECT_EQ(find<Text>("ComponentInfo", "panLevel/labLevel").getString(), "1级");
  leave(kDetail, "panMain/btnClose");
}

TEST_F(CompanionLoopTest, TheirAtlasAndLineupsAreLookedThrough) {
  clickOn(kHud, "panBottom/pan3");
  untilOpen(kDetail);
  clickOn(kDetail, "panMain/panHead/panWays/btnAttList");
  untilOpen("AtlasPage");
  ask(
      20007,
      [this] {
        // While the gain is on show it covers the atlas, so the card isn't tapped a second time.
        if (!isOpen("AtlasGainView")) tap(card("AtlasPage", "panAtlasSingle/lvSingle", kReadyToBreach));
      },
      [] { return Game->tavernDB->singleAtalsHasGain(kReadyToBreach); });
  play(2);
  leave("AtlasGainView", "");

  clickOn(kRoster, "panMain/panTabs/cbLineups");
  const RecommendedLineup lineup = AttendantDB::parseRecommendData(1);
  for (const int tid : lineup.attendant_list) {
    // A recommended lineup may name companions whom the player doesn't have; they are passed over,
    // as meet expects a tap to open the detail page.
    if (!Game->attendantDB->isHaveAttendant(tid)) continue;
    meet("LineupsPage", "lvRecommend", tid);
    leave(kDetail, "panMain/btnClose");
  }
  leave(kRoster, "panMain/btnClose");

  // Another player's, from his message or his profile.
  const std::int64_t other = server_->neighbours.front()->id;
  const auto visit = [other] { Game->attendantCom->openAttendantOtherDetailUI(other); };
  ask(
      18005, visit, [] { return isOpen(kDetail); }, 2);
  // Ends with cbInfo on purpose, since the button checked below belongs to that page.
  for (const char* page : {"cbBreach", "cbPellet", "cbEquip", "cbInfo"}) {
    clickOn(kDetail, (std::string("panMain/panTabs/") + page).c_str());
  }
  // Somebody else's companion can be looked at but not upgraded.
  EXPECT_FALSE(find<Widget>("ComponentInfo", "panFoot/btnUpgrade").isVisible());
  leave(kDetail, "panMain/btnClose");
}

}  // namespace
