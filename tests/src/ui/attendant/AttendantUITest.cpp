/*
 * Drives the companion roster by taps and server messages and reads the result back from its
 * widgets. The fixture enters the scene, gives the player companion 2101 and opens the view, so a
 * test begins with the roster on the page. cards() and names() look the widgets up afresh at every
 * call and thus follow the list as it is reordered. Chips are granted on the server, while
 * companions are put straight into the client's data.
 */
#include <gmock/gmock.h>

#include "CompanionTest.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "support/OnScreen.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantLists.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;
using ::testing::ElementsAre;

/// The roster, with one companion of the player's own and chips of others.
class AttendantUITest : public CompanionTest, public OnScreen {
 protected:
  AttendantUITest() {
    game_.enterScene();
    have({Value::record({{"id", 2101}, {"level", 5}})});
    Game->attendantCom->openAttendantUI();
    play();
  }

  /// In their order on the page.
  static std::vector<Widget*> cards() {
    std::vector<Widget*> cards;
    // The window may hold cells that aren't visible at the moment; they would be counted as cards
    // without the check below.
    for (Widget* cell : CellWindow::of(find<engine::ScrollView>("RosterPage", "scvCompanions"))->getItems()) {
      if (cell->isVisible()) cards.push_back(&get<Widget>(*cell, "card"));
    }
    return cards;
  }
  static std::vector<std::string> names() {
    std::vector<std::string> names;
    for (Widget* card : cards()) names.push_back(get<Text>(*card, "panShow/labName").getString());
    return names;
  }
  void giveChips(int tid, std::int64_t count) {
    grant(E_ROLE_ATTR_TYPE::TOOL, companion(tid)->chip_id, count);
  }
};

TEST_F(AttendantUITest, TheListIsAlwaysTheFreshOne) {
  EXPECT_THAT(names(), ElementsAre("罗睺"));
  giveChips(2103, 1);
  EXPECT_THAT(names(), ElementsAre("罗睺", "傒囊"));
  EXPECT_EQ(get<Text>(*cards()[1], "panChips/pan/labDes").getString(),
            "1/" + std::to_string(getChipCount(2103).needed));
  // Together with the chip given above this is exactly the needed number, and a companion that can
  // be brought goes ahead of one the player has.
  giveChips(2103, getChipCount(2103).needed - 1);
  EXPECT_THAT(names(), ElementsAre("傒囊", "罗睺"));
  // This writes to the data directly, so the 18000 is announced by hand before the page is read
  // again.
  have({});
  Game->notify(18000);
  play();
  EXPECT_THAT(names(), ElementsAre("傒囊"));
}

TEST_F(AttendantUITest, ATapLeadsToACompanionOrBringsIt) {
  tap(get<Widget>(*cards()[0], "panShow"));
  play();
  EXPECT_TRUE(isOpen("attendantDetailUI"));
  Game->uiManager->closeView("attendantDetailUI");
  play();

  // With all its chips 2103 becomes the first card, so the same tap now lands on it and sends
  // 13002.
  giveChips(2103, getChipCount(2103).needed);
  tap(get<Widget>(*cards()[0], "panShow"));
  play();
  EXPECT_EQ(server_.requests(13002).size(), 1);
}

TEST_F(AttendantUITest, EveryTabHasItsPage) {
  tap("attendantUI", "panMain/panTabs/cbAtlas");
  play();
  EXPECT_FALSE(find<Widget>("attendantUI", "panMain/panBaseInfo").isVisible());
  tap("attendantUI", "panMain/panTabs/cbRoster");
  play();
  EXPECT_THAT(names(), ElementsAre("罗睺"));
  Game->uiManager->closeView("attendantUI");
  EXPECT_FALSE(isOpen("RosterPage"));
}

}  // namespace
