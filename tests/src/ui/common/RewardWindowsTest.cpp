/*
 * Opens the reward windows through Game->tinyCom, lets time run with play(), and then reads the
 * widgets or taps them by screen name and path. Silver is the plain reward; DH_EXP is used where
 * an extra command is expected. Listener is added to the scene as one more screen and keeps the
 * commands that reach it, in order. Time matters throughout, since a reward whose animation hasn't
 * been played yet is still invisible.
 */
#include <gmock/gmock.h>

#include <set>

#include "data/GameCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "support/UiTest.h"
#include "types/AttrType.h"

namespace {

using engine::ListView;
using engine::Widget;
using testing::ElementsAre;

constexpr Triple kSilver{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 100};
constexpr Triple kRankExp{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP, 30};

/// Hears what is notified.
class Listener : public UIer {
 public:
  Listener() : UIer("Listener") {}
  void notify(const engine::Value& command, const engine::Value&) override {
    heard.push_back(command.toText());
  }
  std::vector<std::string> heard;
};

class RewardWindowsTest : public UiTest {
 protected:
  // Counts cells, not rows: a list item is a row whose children are the rewards, and one with
  // opacity 0 hasn't popped in yet.
  static int countShown(const char* screen, const char* list) {
    int shown = 0;
    for (const auto& row : find<ListView>(screen, list).getItems()) {
      for (const auto& cell : row->getChildren()) shown += cell->getOpacity() > 0 ? 1 : 0;
    }
    return shown;
  }
};

TEST_F(RewardWindowsTest, GainsPopInOneAfterAnother) {
  constexpr const char* kList = "panel/panColumn/lv";
  Game->tinyCom->openGetGoodsView(std::vector<Triple>(5, kSilver));
  // Four rewards fit in a row, so five need two.
  EXPECT_EQ(find<ListView>("GetGoodsView", kList).getItems().size(), 2);
  play(0.25);
  EXPECT_EQ(countShown("GetGoodsView", kList), 0);
  play(0.6);
  // By now 0.85 s have passed and four are in; the fifth follows within the next 0.1 s.
  EXPECT_EQ(countShown("GetGoodsView", kList), 4);
  play(0.1);
  EXPECT_EQ(countShown("GetGoodsView", kList), 5);
}

TEST_F(RewardWindowsTest, RewardsStandBesideEachOther) {
  Game->tinyCom->openBoxView({.lst = std::vector<Triple>(5, kSilver)});
  // Equal positions would fall together in the set, so five entries mean five different places.
  std::set<float> places;
  for (const auto& cell : find<ListView>("OpenBoxView", "panel/panColumn/panLv/lv").getItems())
    places.insert(cell->getPositionX());
  EXPECT_EQ(places.size(), 5);
}

TEST_F(RewardWindowsTest, ATapBesideTheRewardsClosesTheirWindow) {
  Game->tinyCom->openGetGoodsView({kSilver});
  play(1);
  const auto& list = find<ListView>("GetGoodsView", "panel/panColumn/lv");
  // A point just inside the list's own corner, turned into the world coordinates that touches use.
  const engine::Vec2 corner = list.convertToWorld({5, 5});
  engine::touches().began(0, corner);
  engine::touches().ended(0, corner);
  EXPECT_FALSE(isOpen("GetGoodsView"));
}

TEST_F(RewardWindowsTest, WindowsGrowWithTheirRows) {
  const auto heightFor = [](std::size_t count) {
    Game->tinyCom->openDupJieSuan(std::vector<Triple>(count, kSilver));
    return find<Widget>("DupJieSuan", "panel/panbg").getContentHeight();
  };
  const float one = heightFor(4);
  // The fifth reward starts a second row, so the difference is the height of one row.
  const float row = heightFor(5) - one;
  EXPECT_GT(row, 0);
  EXPECT_EQ(heightFor(0), one);
  // 14 rewards make four rows, three more than the first, but growth stops after 2.5 rows; 40
  // rewards, which are ten rows, end at the same height.
  EXPECT_EQ(heightFor(14), one + 2.5F * row);
  EXPECT_EQ(heightFor(40), one + 2.5F * row);
}

TEST_F(RewardWindowsTest, ScreensHearWhenTheyHaveClosed) {
  const auto listener = std::make_shared<Listener>();
  listener->addToScene();
  Game->tinyCom->openGetGoodsView({kSilver});
  tap("GetGoodsView", "panel/btn");
  Game->tinyCom->openGetGoodsView({kSilver, kRankExp});
  Game->uiManager->popShowUILayer2();
  int closed = 0;
  Game->tinyCom->openDupJieSuan({kRankExp}, "", {this, [&] { ++closed; }});
  tap("DupJieSuan", "panel/panbg/btnClose");
  EXPECT_EQ(closed, 1);
  // Each GetGoodsView gives one closing command. DH_EXP adds its own before the second of them and
  // once more for DupJieSuan, whose end is told through its callback.
  EXPECT_THAT(listener->heard, ElementsAre("GetGoodsViewClosed", "get_dh_exp_award", "GetGoodsViewClosed",
                                           "get_dh_exp_award"));
}

TEST_F(RewardWindowsTest, ABoxIsTakenOnlyWhenItCanBe) {
  int taken = 0;
  const engine::Callback take(this, [&] { ++taken; });
  Game->tinyCom->openBoxView({.lst = {kSilver}, .callback = take, .bEnabled = false});
  tap("OpenBoxView", "panel/btnGet");
  EXPECT_TRUE(isOpen("OpenBoxView"));
  // The refused window is still open at this point. As taken ends at 1, the first tap can't have
  // run the callback.
  Game->tinyCom->openBoxView({.lst = {kSilver}, .callback = take});
  tap("OpenBoxView", "panel/btnGet");
  EXPECT_FALSE(isOpen("OpenBoxView"));
  EXPECT_EQ(taken, 1);
}

TEST_F(RewardWindowsTest, AFrameClosesOnATapOnceItHasBeenSeen) {
  int closed = 0;
  Game->tinyCom->openComAwardContent(
      {.closeOnClickAnywhere = true, .delayNSecToClose = 0.5, .fCloseCallBack = {this, [&] { ++closed; }}},
      std::make_shared<engine::Node>());
  // No time has been played since the opening, so the 0.5 s of delayNSecToClose still hold the
  // frame open.
  tap("ComAwardContent", "panMain");
  EXPECT_TRUE(isOpen("ComAwardContent"));
  play(0.6);
  tap("ComAwardContent", "panMain");
  EXPECT_FALSE(isOpen("ComAwardContent"));
  EXPECT_EQ(closed, 1);
}

}  // namespace
