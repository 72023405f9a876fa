/*
 * Changes the bag on the server and checks what ToolDB then holds and which events it sends.
 * Grants and spends go to the server's player, and the client learns of them during play, so
 * expectations come after it. The last two tests cover the order of the bag and the links between
 * chips, cards and attendants.
 */
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

class ToolDBTest : public PlayTest {
 protected:
  static constexpr int kCard = 10001;
  static constexpr int kSilver = 10002;
  static constexpr int kChips = 14101;

  /// Begins with an empty bag.
  ToolDBTest() {
    // Page 0 is the whole bag, whatever tab an item belongs to.
    for (const ToolData& tool : Game->toolDB->getToolListByPage(0)) {
      spend(tool.tool_tid, static_cast<int>(tool.tool_num));
    }
    play();
  }

  // The source decides whether the client reports a gain: SHOP_BUY does, TASK doesn't.
  void grant(int tid, int count, int source = E_SOURCE::SHOP_BUY) {
    server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, tid, static_cast<double>(count)}}, source);
  }
  void spend(int tid, int count) {
    server_.player().spend({{E_ROLE_ATTR_TYPE::TOOL, tid, static_cast<double>(count)}});
  }
};

TEST_F(ToolDBTest, TheListReplacesTheWholeBag) {
  grant(kCard, 3);
  play();
  // Empties only the client. The listeners come after it, so they hear nothing but the answer to
  // the request.
  Game->toolDB->clear();
  const auto updates = listen(GlobalEvent::ON_TOOL_UPDATE);
  const auto gains = listen(GlobalEvent::ON_TOOL_ADD);
  Game->toolCom->reqToolList();
  play();
  EXPECT_EQ(Game->toolDB->getToolNum(kCard), 3);
  EXPECT_EQ(updates->size(), 1);
  // A full list is no gain, even though the client's bag was empty before it.
  EXPECT_THAT(*gains, IsEmpty());
}

TEST_F(ToolDBTest, PushesTellWhatWasGained) {
  const auto updates = listen(GlobalEvent::ON_TOOL_UPDATE);
  const auto gains = listen(GlobalEvent::ON_TOOL_ADD);
  // 3 + 2 - 1 leaves 4. The three changes share one update, while the two grants are reported
  // separately and the spend not at all.
  grant(kCard, 3);
  grant(kCard, 2);
  spend(kCard, 1);
  play();
  EXPECT_EQ(Game->toolDB->getToolNum(kCard), 4);
  EXPECT_EQ(updates->size(), 1);  // once a frame
  ASSERT_EQ(gains->size(), 2);
  EXPECT_EQ(gains->back()["list"][0]["tool_tid"], Value(kCard));
  // The gain is what was added, 2, and not the new total.
  EXPECT_EQ(gains->back()["list"][0]["tool_num"], Value(2));

  grant(kCard, 1, E_SOURCE::TASK);  // has a pop-up of its own
  // 4 + 1 - 5 empties the stack, so the item has to vanish and not stay with a count of zero.
  spend(kCard, 5);
  play();
  EXPECT_EQ(gains->size(), 2);
  EXPECT_FALSE(Game->toolDB->isHaveTool(kCard));
  EXPECT_EQ(Game->toolDB->getToolSidByTid(kCard), std::nullopt);
}

TEST_F(ToolDBTest, TheBagBeginsWithWhatCanBeUsed) {
  // Granted in the reverse of the expected order, so the order of arrival can't pass for sorting.
  for (const int tid : {kChips, kSilver, kCard}) grant(tid, 1);
  play();
  std::vector<int> order;
  for (const ToolData& tool : Game->toolDB->getToolListByPage(0)) order.push_back(tool.tool_tid);
  EXPECT_THAT(order, ElementsAre(kCard, kSilver, kChips));
}

TEST_F(ToolDBTest, ChipsKnowWhatTheyMake) {
  // Goes round in a circle: chip 14101 to attendant 2101, to card 12101 and back. An item that
  // belongs to no attendant gives 0.
  EXPECT_EQ(ToolDB::getChipToAttendantId(kChips), 2101);
  EXPECT_EQ(ToolDB::getAttendantCardId(2101), 12101);
  EXPECT_EQ(ToolDB::getItemToAttendantId(12101), 2101);
  EXPECT_EQ(ToolDB::getItemToAttendantId(kCard), 0);
  EXPECT_FALSE(Game->toolDB->checkToolsComposeRed(kChips));
  grant(kChips, 1000);
  play();
  EXPECT_TRUE(Game->toolDB->checkToolsComposeRed(kChips));
  spend(kChips, 1000);
  play();
  EXPECT_FALSE(Game->toolDB->checkCanComposeRed(0));
}

}  // namespace
