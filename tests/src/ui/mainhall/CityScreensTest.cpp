/*
 * Plays the city's screens by taps: speeding up an upgrade, cancelling research, confirming too
 * late, and training a companion. The player's city has an upgrade and a research job under way
 * from the start, and the tests take the first job of each queue as their subject. touch() plays
 * 0.3 seconds after every tap, so that screens and answers can arrive before the next one. The
 * results are read from the components and from the requests that the server has noted.
 */
#include "config/SystemParamConfig.h"
#include "engine/widgets/ScrollView.h"
#include "lib/protocol/Commands.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Widget;
using namespace E_UPGRADE_KIND;

/// Somebody whose city is at work, by taps alone.
class CityScreensTest : public PlayTest, public OnScreen {
 protected:
  CityScreensTest() {
    game_.enterScene();
    play(0.3);
  }

  void touch(const char* screen, const char* path) {
    tap(screen, path);
    play(0.3);
  }
  void touch(const Widget& widget) {
    tap(widget);
    play(0.3);
  }
  double timeOf(int kind) const {
    // Seconds left for the first job of the queue, or 0 when the queue is empty, since front()
    // needs a job.
    const UpgradeQueue& queue = city_.getQueue(kind);
    return queue.getJobs().empty() ? 0 : queue.getTime(queue.getJobs().front().id).left;
  }

  CCBuildingCom& city_ = *Game->ccBuildingCom;
};

TEST_F(CityScreensTest, ItemsShortenAnUpgradeToItsEnd) {
  const int building = city_.getQueue(BUILDING).getJobs().front().id;
  const int level = city_.getBuildingLv(building);
  // Each entry of this parameter begins with a tool's id. Three of each leave enough for several
  // uses and for finishing in one go.
  for (const engine::Value& tool : SystemParamConfig.value(104).items()) {
    server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, tool[0].toInt<int>(), 3}});
  }
  city_.openLevelUpPanelBySlgBuildgingType(getBuildingType(building), building);
  play(0.3);
  constexpr const char* kButton = "panMain/panelDetail/optPanel/btnLvUp";
  const double before = timeOf(BUILDING);
  touch("CCBuildingLevelUpView", kButton);
  const std::size_t asked = server_.requests(Cmd::upgrade_building).size();
  // Answers now take a second. The second btnUse is tapped after three touches of 0.3 seconds, at
  // 0.9, so the first request is still unanswered and no other may be sent. Closing and reopening
  // the screen must not get round that.
  server_->behaviours[Cmd::upgrade_building] = {.delay = 1};
  touch("CCBuildingSpeedUp", "panMain/btnUse");
  Game->uiManager->closeView("CCBuildingSpeedUp");
  touch("CCBuildingLevelUpView", kButton);
  touch("CCBuildingSpeedUp", "panMain/slider/pan/btnMinus");
  touch("CCBuildingSpeedUp", "panMain/btnUse");
  play(1);
  EXPECT_EQ(server_.requests(Cmd::upgrade_building).size(), asked + 1) << "one after the other";
  server_->behaviours.clear();
  // The use that went through has taken off more than a minute, beyond the few seconds played
  // meanwhile.
  EXPECT_LT(timeOf(BUILDING), before - 60);
  touch("CCBuildingSpeedUp", "panMain/btnOnekey");
  touch("ModalDialog", "panel/btn2");
  EXPECT_FALSE(isOpen("CCBuildingSpeedUp"));
  EXPECT_EQ(city_.getBuildingLv(building), level + 1);
  EXPECT_TRUE(isOpen("ComAwardContent")) << "what the level has brought";
}

TEST_F(CityScreensTest, ResearchIsCancelledAndBegunAnew) {
  // The id is copied, because cancelling removes the job from the queue and the test needs it
  // again at the end.
  const int technology = city_.getQueue(TECH).getJobs().front().id;
  city_.openTechTreePanel(2, technology, city_.getTechData(technology).lv);
  play(0.3);
  // Opens the technology's own screen from the tree; it stands in the second row as item2. The
  // rows are fetched through the scroll view's CellWindow.
  const auto openResearch = [this] {
    const auto rows =
        CellWindow::of(find<engine::ScrollView>("CCBuildingTechTree", "panMain/scv"))->getItems();
    touch(get<Widget>(*rows[1], "item2"));
  };
  openResearch();
  touch("CCBuildingTechLevelUp", "panMain/panOpt/btnCancel");
  touch("ModalDialog", "panel/btn2");
  EXPECT_TRUE(city_.getQueue(TECH).getJobs().empty());
  // After cancelling, the screen stays open and offers the start, so the same technology can be
  // begun again from there.
  EXPECT_TRUE(isOpen("CCBuildingTechLevelUp"));
  touch("CCBuildingTechLevelUp", "panMain/panStart/btnStart");
  EXPECT_FALSE(isOpen("CCBuildingTechLevelUp"));
  EXPECT_EQ(city_.getQueue(TECH).getState(technology), E_BUILDING_STATE::PROCESSING);
}

TEST_F(CityScreensTest, WhatHasEndedMeanwhileIsNotCancelledAway) {
  const int building = city_.getQueue(BUILDING).getJobs().front().id;
  city_.openLevelUpPanelBySlgBuildgingType(getBuildingType(building), building);
  play(0.3);
  touch("CCBuildingLevelUpView", "panMain/panelDetail/optPanel/btnLvUpNow");
  ASSERT_TRUE(isOpen("ModalDialog"));
  constexpr double kStep = 5;
  // Plays past the end of the job while the question is still open. The time left is read before
  // the clock moves, and 5 seconds are added to get beyond it.
  game_.engine.play(timeOf(BUILDING) + kStep, kStep);
  // Counts orders by the request that the building queue itself uses, so it follows the queue's
  // kind.
  const auto orders = [this] { return server_.requests(city_.getQueue(BUILDING).kind().request).size(); };
  const std::size_t before = orders();
  touch("ModalDialog", "panel/btn2");
  // The job is already over, so confirming must not send anything.
  EXPECT_EQ(orders(), before);
  city_.reqUpgrade(BUILDING, building, E_BUILDING_OPT::CANCEL);  // as an older client would
  play(0.3);
  // An order to cancel a job that has ended must not remove it: it stays at the front, ready to be
  // finished.
  EXPECT_EQ(city_.getQueue(BUILDING).getJobs().front().id, building);
}

TEST_F(CityScreensTest, ACompanionTrainsLearnsAndLeaves) {
  CCJuLingTaiCom& ground = *Game->ccJuLingTaiCom;
  ground.openJuLingTaiView();
  play(0.3);
  const int free = ground.getNeedTrainNum();
  // Finds the first row again for each tap, since the same row shows panFree at first and
  // panTraining once somebody trains there.
  const auto button = [](const char* path) -> Widget& {
    return row("CCBuildingJuLingTai", "panMain/listView", 0, path);
  };
  touch(button("panFree/btnAdd"));
  touch(row("CCJuLingTaiSelectView", "panMain/listView", 0, "btnSelect"));
  EXPECT_FALSE(isOpen("CCJuLingTaiSelectView"));
  EXPECT_EQ(ground.getNeedTrainNum(), free - 1);
  const std::size_t before = server_.requests(31032).size();
  touch(button("panTraining/btnSpeedUp"));
  EXPECT_EQ(server_.requests(31032).size(), before + 1);
  // Leaving takes effect with this one tap, without a question, and the place counts as free
  // again.
  touch(button("panTraining/btnCancel"));
  EXPECT_EQ(ground.getNeedTrainNum(), free);
}

}  // namespace
