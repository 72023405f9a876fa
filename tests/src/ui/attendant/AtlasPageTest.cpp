/*
 * Checks the tabs of the roster's screen for atlas, combinations and lineups, and the views for
 * choosing a companion and for an entry's star rewards. Tests tap widgets found by page and path,
 * then compare what shows with the client's stores and, for some, the requests the server has
 * received. Where something must be owned first, gain grants it on the server and clears away the
 * views this opens. Lists are read through cells, which passes over hidden rows.
 */
#include <gmock/gmock.h>

#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/perform/PerformMgr.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/WardsCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

constexpr int kMissing = 2401;  // the player has the others of combination 4

/// The tabs of the roster's screen, for somebody who has come far.
class AtlasPageTest : public PlayTest, public OnScreen {
 protected:
  AtlasPageTest() {
    game_.enterScene();
    play(2);  // until all stores are filled
  }

  static std::vector<Widget*> cells(const char* page, const char* list) {
    auto cells = CellWindow::of(find<engine::ScrollView>(page, list))->getItems();
    // Works on a copy, so the window's own list of rows stays untouched.
    std::erase_if(cells, [](const Widget* cell) { return !cell->isVisible(); });
    return cells;
  }
  /// Gives things to the player, and closes what shows them above the page.
  void gain(const char* page, const std::vector<Triple>& things) {
    server_.player().grant(things);
    // Views may come up one after another, so closing is repeated over two seconds. It stops at
    // the page, which has to be open already.
    for (int i = 0; i < 10; ++i) {
      play(0.2);
      Game->uiManager->closeTopViewUntilViewShow(page);
    }
  }
  /// In the order of the single atlas.
  static std::vector<std::string> names() {
    std::vector<std::string> names;
    for (Widget* cell : cells("AtlasPage", "panAtlasSingle/lvSingle")) {
      names.push_back(get<Text>(*cell, "card/panShow/labName").getString());
    }
    return names;
  }
  static Widget& firstCard() {
    return get<Widget>(*cells("AtlasPage", "panAtlasSingle/lvSingle").front(), "card/panShow");
  }
};

TEST_F(AtlasPageTest, AnEntryIsActivatedOnceAndShines) {
  Game->attendantCom->openAttendantUI(AttendantCom::ATLAS);
  play(0.2);
  const auto before = names();
  // The first attempt is refused by the server: neither the view nor the store may act as if the
  // entry had been activated.
  server_->behaviours[20007].error = 7;
  tap(firstCard());
  play(0.2);
  EXPECT_FALSE(isOpen("AtlasGainView"));
  EXPECT_TRUE(Game->tavernDB->getSingleAtlasList().empty());

  server_->behaviours.clear();
  // Two taps in a row must send one request. The 2 counted below are the refused one and this one.
  tap(firstCard());
  tap(firstCard());
  play(0.2);
  ASSERT_TRUE(isOpen("AtlasGainView"));
  EXPECT_EQ(server_.requests(20007).size(), 2);
  EXPECT_EQ(Game->tavernDB->getSingleAtlasList().size(), 1);
  EXPECT_EQ(names(), before) << "the card stays where it is";
  // About 0.7 seconds in, the animation still holds messages back and a tap doesn't close the
  // view. A second later the lock is gone and a tap closes it.
  play(0.5);
  EXPECT_TRUE(Game->pfmMgr->isLockMsg());
  tap("AtlasGainView", "");  // too early
  play(1);
  ASSERT_TRUE(isOpen("AtlasGainView"));
  EXPECT_FALSE(Game->pfmMgr->isLockMsg());
  tap("AtlasGainView", "panTarget/card/panShow");
  EXPECT_FALSE(isOpen("AtlasGainView"));

  // The order is renewed only when the tab is opened again, hence the way over the roster and
  // back.
  tap("attendantUI", "panMain/panTabs/cbRoster");
  tap("attendantUI", "panMain/panTabs/cbAtlas");
  play();
  EXPECT_NE(names().front(), before.front()) << "the next one that waits comes first";
}

TEST_F(AtlasPageTest, TheAnimationEndsWithItsScreens) {
  Game->attendantCom->openAttendantUI(AttendantCom::ATLAS);
  play(0.2);
  tap(firstCard());
  play(0.8);
  EXPECT_TRUE(Game->pfmMgr->isLockMsg());
  // Closed in the middle of the animation, which then can't reach its own end. The message lock
  // must be lifted all the same, or later messages would stay held back.
  Game->uiManager->closeView("attendantUI");
  Game->uiManager->closeView("AtlasGainView");
  play();
  EXPECT_FALSE(Game->pfmMgr->isLockMsg());
}

TEST_F(AtlasPageTest, ACombinationIsClaimedOnceItIsComplete) {
  Game->attendantCom->openAttendantUI(AttendantCom::ATLAS);
  play(0.2);
  tap("AtlasPage", "panModes/btnCombi");
  auto& page = find<Widget>("AtlasPage", "panAtlasCombi");
  // The box with the name sits one level below each tab. FAIL needs a function that returns void,
  // so the lambda can only return the result of tap because that is void too.
  const auto choose = [&](const char* name) {
    for (const auto& tab : find<engine::ScrollView>("AtlasPage", "panAtlasCombi/lvCombi").getChildren()) {
      for (const auto& child : tab->getChildren()) {
        auto* box = dynamic_cast<engine::CheckBox*>(child.get());
        if (box && get<Text>(*box, "txt").getString() == name) return tap(*box);
      }
    }
    FAIL() << name;
  };
  choose("夜半顽童");
  auto& button = get<Widget>(page, "panCombi/btnGet");
  EXPECT_EQ(get<Text>(page, "panCombi/labCombiTitle").getString(), "夜半顽童");
  EXPECT_FALSE(button.isEnabled());

  // Granted while the page is open, so the button has to become enabled without the combination
  // being chosen again.
  gain("AtlasPage", {{E_ROLE_ATTR_TYPE::ATTENDANT, kMissing}});
  EXPECT_TRUE(button.isEnabled());
  tap(button);
  play(0.2);
  EXPECT_TRUE(Game->tavernDB->isCombiAlreadyGet(4));
  EXPECT_FALSE(button.isVisible());
  EXPECT_TRUE(get<Widget>(page, "panCombi/imgGot").isVisible());
}

TEST_F(AtlasPageTest, ALineupLosesItsMarkWhenItIsSeen) {
  AttendantDB& companions = *Game->attendantDB;
  Game->attendantCom->openAttendantUI(AttendantCom::LINEUPS);
  play(0.2);
  EXPECT_EQ(get<Text>(find<Widget>("LineupsPage", "panDesc"), "labRecommendDesc").getString(),
            AttendantDB::parseRecommendData(1).desc);
  tap("LineupsPage", "panRecommendType/btnHighLevel");
  const auto lineup = AttendantDB::parseRecommendData(5);
  EXPECT_EQ(get<Text>(find<Widget>("LineupsPage", "panDesc"), "labRecommendDesc").getString(), lineup.desc);
  EXPECT_EQ(cells("LineupsPage", "panTalismasItem").size(), lineup.talisman_tid_list.size());

  // The roster is shown while the missing pieces arrive, so the lineup gets its mark unseen.
  // Opening the lineups again is what clears it.
  tap("attendantUI", "panMain/panTabs/cbRoster");
  std::vector<Triple> missing;
  for (const int tid : lineup.talisman_tid_list) missing.push_back({E_ROLE_ATTR_TYPE::TALISMAN, tid});
  for (const int tid : lineup.attendant_list) missing.push_back({E_ROLE_ATTR_TYPE::ATTENDANT, tid});
  gain("LineupsPage", missing);
  EXPECT_TRUE(companions.checkRecommendIdShowRed(lineup.id));
  tap("attendantUI", "panMain/panTabs/cbLineups");
  play();
  EXPECT_FALSE(companions.checkRecommendIdShowRed(lineup.id));
}

TEST_F(AtlasPageTest, AChoiceIsToldAndCanBeTakenBack) {
  const auto choices = listen(GlobalEvent::ON_CHOOSE_ATTENDANT);
  const int strongest = Game->attendantDB->getAttendantsList().front()->id;
  // The same first cell offers use when nothing is chosen and delete when its companion is. The
  // first round must report the strongest's id, the second 0 for an empty place.
  for (const std::vector<int>& chosen : {std::vector<int>{}, std::vector<int>{strongest}}) {
    Game->attendantCom->openAttendantSelectUI(0, chosen);
    play();
    tap(get<Widget>(*cells("attendantSelectUI", "panMain/lv").front(),
                    chosen.empty() ? "panShow/btnUse" : "panShow/btnDelete"));
    EXPECT_FALSE(isOpen("attendantSelectUI"));
  }
  ASSERT_EQ(choices->size(), 2);
  EXPECT_EQ(choices->front()["id"].toInt(), strongest);
  EXPECT_EQ(choices->back()["id"].toInt(), 0);
}

TEST_F(AtlasPageTest, EachStarHasItsReward) {
  Game->wardsCom->openAtlasGetRewardsUI(2101);
  play();
  // Stars count from 1 and cells from 0. The button is fetched on each call, so the check after
  // the claim sees the list as it is then.
  const auto button = [](std::size_t star) -> Widget& {
    return get<Widget>(*cells("atlasGetRewardsUI", "panMain/lv")[star - 1], "panShow/btnGet");
  };
  EXPECT_FALSE(button(2).isEnabled());
  tap(button(1));
  play(0.2);
  EXPECT_FALSE(button(1).isVisible());
}

}  // namespace
