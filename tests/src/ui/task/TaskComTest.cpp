/*
 * Checks tasks, score boxes and cultivation chests from the player's side. A test makes something
 * count, lets play() carry messages both ways, and then looks at the task store, the open windows
 * and the requests the server has seen. Some tests feed the store directly or ask the server's own
 * counting instead. Many of them are about a reward being taken once, even with hasty taps,
 * refusals or answers that get lost.
 */
#include "data/GameSystemCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "server/TaskGoals.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Nodes.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;

constexpr int kSpeak = 100;  // a daily task: a word to the world
constexpr int kAll = 21000;

/// Somebody who has come far, and whose tasks the server has told.
class TaskComTest : public PlayTest, public OnScreen {
 protected:
  TaskComTest() {
    game_.enterScene();
    play(3);  // until it is known what is open
  }

  static TaskState::Type stateOf(int type, int task) { return Game->taskDB->getTaskStatus(type, task); }
  void speak() {
    // Speaking on channel 0 is what the daily task kSpeak counts, so one call takes it from Got to
    // CanSubmit.
    Game->chatCom->sendMsg(0, "诸位早");
    play();
  }

  TaskCom& com_ = *Game->taskCom;
  TaskDB& store_ = *Game->taskDB;
};

TEST_F(TaskComTest, WhatThePlayerDoesCountsAndItsRewardIsTakenOnce) {
  ASSERT_TRUE(store_.isLoaded());  // nobody has asked
  ASSERT_EQ(stateOf(TaskType::Daily, kSpeak), TaskState::Got);
  // Other rewards may be waiting already, so the test looks for one more and not for a fixed
  // number.
  const int waiting = store_.getTotalRedNum();
  speak();
  ASSERT_EQ(stateOf(TaskType::Daily, kSpeak), TaskState::CanSubmit);
  EXPECT_EQ(store_.getTotalRedNum(), waiting + 1);

  com_.openTaskView(2);
  play();
  const std::int64_t silver = Game->currencyDB->getSilver();
  const int score = store_.getCurAct();
  // Taken before the taps, so that only what they send is compared.
  const std::size_t done = server_.requests(21001).size();
  const Widget& claim = row("TaskView", "panMain/panDaily/scv", 0, "btn2_");
  ASSERT_TRUE(claim.isVisible());
  tap(claim);
  // The second tap comes before any answer and must not send the claim again.
  tap(claim);
  play();
  EXPECT_EQ(server_.requests(21001).size(), done + 1);
  EXPECT_GT(store_.getCurAct(), score);
  EXPECT_GT(Game->currencyDB->getSilver(), silver);
}

TEST_F(TaskComTest, ARefusedRewardStaysToBeTaken) {
  speak();
  server_->behaviours[21001].error = 1;
  bool isCalled = false;
  // The callback is for success alone: a refusal must not call it, and the task has to stay ready
  // to be claimed.
  com_.reqSubmitTask(TaskType::Daily, kSpeak, {this, [&](const Value&) { isCalled = true; }});
  play();
  EXPECT_FALSE(isCalled);
  EXPECT_EQ(stateOf(TaskType::Daily, kSpeak), TaskState::CanSubmit);
}

/// Guides ask this from the first frame on.
TEST_F(TaskComTest, CoreTasksAreNeitherDoneNorUnderWayUntilTheServerHasToldThem) {
  // Without the open system there would be no current core task to measure against.
  ASSERT_TRUE(Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::TASK_CORE));
  const auto current = store_.getCurrTaskCoreData();
  ASSERT_TRUE(current);
  // Core tasks are done in the order of their ids: a smaller id than the current one counts as
  // done, a greater one doesn't, and the current one depends on its state.
  EXPECT_TRUE(com_.isDone(current->id - 1));
  EXPECT_FALSE(com_.isDone(current->id + 1));
  EXPECT_EQ(com_.isDone(current->id), current->state == TaskState::CanSubmit);
  EXPECT_EQ(com_.isDoing(current->id), current->state == TaskState::Got);
  store_.clear();
  // With an empty store even an earlier task must not pass for done, or a guide would act on
  // progress nobody has told.
  EXPECT_FALSE(com_.isDone(current->id - 1));
  EXPECT_FALSE(com_.isDoing(current->id));
}

TEST_F(TaskComTest, DaoHangTasksComeWithTheAchievements) {
  // Makes the accept_task part of a message, with each task ready to be submitted.
  const auto tasks = [](std::initializer_list<int> ids) {
    Value::List list;
    for (const int id : ids) list.push_back(Value::record({{"id", id}, {"state", TaskState::CanSubmit}}));
    return list;
  };
  const auto count = [this](int type) { return store_.getTaskGroup(type).accept_task.size(); };
  // Both ids arrive in the achievements' group, but the store has to sort them: 101 stays there
  // and 5101 goes to DaoHang.
  store_.onProtocol(kAll,
                    Value::record({{"task_ach", Value::record({{"accept_task", tasks({101, 5101})}})}}));
  EXPECT_EQ(count(TaskType::Achieve), 1);
  EXPECT_EQ(count(TaskType::DaoHang), 1);
  const Value change = Value::record({{"sumbit_list", Value::list({5101})}, {"accept_task", tasks({5102})}});
  // The change is labelled Achieve as well, yet both its ids belong to DaoHang. So 5101 finishes
  // there, 5102 joins it, and the achievements still hold one.
  store_.onProtocol(21002, Value::record({{"type", TaskType::Achieve}, {"task", change}}));
  EXPECT_EQ(stateOf(TaskType::DaoHang, 5101), TaskState::Finish);
  EXPECT_EQ(stateOf(TaskType::DaoHang, 5102), TaskState::CanSubmit);
  EXPECT_EQ(count(TaskType::Achieve), 1);
}

/// The player has talismans of all three places, the best at level 63.
TEST_F(TaskComTest, TheServerCountsWhatTalismansTheTasksAskFor) {
  const auto progress = [this](int task) {
    // Asks the server's counting directly, without a message to the client.
    return server::progressOf(server_.player(), TaskType::Core, task, server_->today());
  };
  EXPECT_EQ(progress(101120), 3);  // any three
  EXPECT_EQ(progress(101370), 3);  // one for each place
  EXPECT_EQ(progress(101460), 1);  // one at level 50
  // The best is at 63, enough for a task that asks for 50 and not for this one.
  EXPECT_EQ(progress(102470), 0);  // and one at level 80
}

/// Core tasks come one after another: one that can't be done would be the last.
TEST_F(TaskComTest, NobodyIsAskedToWearWhatHeDoesntHave) {
  constexpr int kWearTwo = 100165;
  server::Player& newcomer = server_->getPlayer("new9");
  const auto progress = [&] {
    return server::progressOf(newcomer, TaskType::Core, kWearTwo, server_->today());
  };
  // No answer at all means that the task can't be given to this player. That differs from the 0
  // below, where he has something to wear and just hasn't put it on.
  EXPECT_FALSE(progress());
  newcomer.grant({{E_ROLE_ATTR_TYPE::EQUIP, 180142, 1}});
  EXPECT_EQ(progress(), 0);
}

TEST_F(TaskComTest, AMainTaskTellsThatItIsDone) {
  const auto task = com_.getFrontMainTask();
  ASSERT_TRUE(task);
  ASSERT_EQ(task->state, TaskState::CanSubmit);
  // Listening starts before the reward is taken, or the event would be missed.
  const auto told = listen(GlobalEvent::ON_TASK_EVENT);
  com_.openSystemPreview(task->id, task->type);
  play();
  tap("SystemPreview", "panMain/btnGet");
  play();
  ASSERT_EQ(told->size(), 1);
  EXPECT_EQ((*told)[0]["id"].toInt(), task->id);
  // The finished task must have made way for another at the front.
  EXPECT_NE(com_.getFrontMainTask()->id, task->id);
}

TEST_F(TaskComTest, ABoxThatIsFullOpensOnceAndOthersShowWhatTheyHold) {
  com_.openTaskView(2);
  play();
  tap("TaskView", "panMain/panDaily/panScore/bar/reward4");
  play();
  EXPECT_TRUE(isOpen("OpenBoxView"));
  tap("OpenBoxView", "panel/btnClose");
  play();

  // Marks the box as full in the client alone; the server's answer is then held back for 1.5
  // seconds.
  store_.boxes.setState(1, BoxState::CanGet);
  server_->behaviours[21003].delay = 1.5;
  for (int i = 0; i < 3; ++i) tap("TaskView", "panMain/panDaily/panScore/bar/reward1");
  // Ends before the answer, so the next tap falls into the wait. Four taps in all may lead to one
  // request.
  play(1.2);
  tap("TaskView", "panMain/panDaily/panScore/bar/reward1");  // it has opened, and the answer is on its way
  play(1.2);
  EXPECT_EQ(server_.requests(21003).size(), 1);
}

// --- cultivation chests ---

class ChestTest : public TaskComTest {
 protected:
  // Null when the slot is empty, which the tests use to see that a chest is gone.
  static const ChestSlot* chest(int slot) { return Game->taskDB->getSlgAwardBox(slot); }
};

TEST_F(ChestTest, OneOpensByItselfAndIsEmptiedThingByThing) {
  ASSERT_TRUE(chest(1) && chest(1)->isComplete());
  com_.openTaskView(4);
  play();
  tap("TaskView", "panMain/panSlgAwardBox/panSlots/slot1/panOpen");
  play();
  ASSERT_TRUE(isOpen("CCSlgAwardBoxOpenAnim"));
  // The chest has left its slot although its contents are still being shown.
  EXPECT_FALSE(chest(1));
  // Four rounds show four things. If the second tap of a round counted too, the window would be
  // through early and the check after the loop would find it closed.
  for (int i = 0; i < 4; ++i) {
    play(1);
    tap("CCSlgAwardBoxOpenAnim", "panMain");
    tap("CCSlgAwardBoxOpenAnim", "panMain");  // too early for the next
  }
  play(1);
  ASSERT_TRUE(isOpen("CCSlgAwardBoxOpenAnim"));
  tap("CCSlgAwardBoxOpenAnim", "panMain");
  play();
  EXPECT_FALSE(isOpen("CCSlgAwardBoxOpenAnim"));
}

TEST_F(ChestTest, AnotherCanBeOpenedAfterALostAnswer) {
  // The server receives the request and never answers, so the first one stays under way and the
  // second must not be sent.
  server_->behaviours[31052].silent = true;
  const auto open = [this] { com_.reqOPSlgAwardBox(chest(1)->id, chest(1)->tid, ChestAction::claim); };
  open();
  open();
  play();
  EXPECT_EQ(server_.requests(31052).size(), 1);
  server_->behaviours.clear();
  // Losing the connection has to end the wait for the answer. Three seconds are played before the
  // next attempt, which has to go through.
  server_.session().close();
  play(3);
  open();
  play();
  EXPECT_FALSE(chest(1));
}

TEST_F(ChestTest, ChestsChangePlaces) {
  // Copies, as the slots themselves are about to change.
  const ChestSlot first = *chest(1);
  const ChestSlot second = *chest(2);
  // The client swaps at once and then tells the server. The chests are fetched again afterwards,
  // so the check also sees the server's order.
  store_.swapSlgAwardBox(1, 2);
  com_.reqChangeSlgAwardIdx(1, 2);
  com_.reqSlgAwardBox(false);
  play();
  EXPECT_EQ(*chest(2), first);
  EXPECT_EQ(chest(1)->id, second.id);
}

TEST_F(ChestTest, AFingerThatHardlyMovesTapsAndAnyOtherMovesTheChest) {
  com_.openTaskView(4);
  play();
  // Puts a finger on the middle of a slot, moves it by the given way in one step and lifts it
  // there.
  const auto slide = [this](int slot, engine::Vec2 way) {
    const std::string path = engine::formatText("panMain/panSlgAwardBox/panSlots/slot%d", slot);
    const engine::Vec2 from = common_util::worldMiddleOf(find<Widget>("TaskView", path.c_str()));
    engine::touches().began(0, from);
    engine::touches().moved({{0, from + way}});
    engine::touches().ended(0, from + way);
    play();
  };
  const ChestSlot second = *chest(2);
  // 31 to the side and 31 down is still a tap, though some 44 away in a straight line, while 32 in
  // one direction is not. The limit holds for each direction by itself.
  slide(2, {31, 31});
  ASSERT_TRUE(isOpen("CCSlgBoxopen"));
  com_.closeView("CCSlgBoxopen");
  play();
  slide(2, {0, 32});
  EXPECT_FALSE(isOpen("CCSlgBoxopen"));
  // From slot 2 this ends on slot 4. It is the one slide that changes places, so there is one
  // request; the short one before it must not send any.
  slide(2, {218, 0});
  EXPECT_EQ(*chest(4), second);
  EXPECT_EQ(server_.requests(31053).size(), 1);
}

/// The arrow shows what can be opened next.
TEST_F(ChestTest, OnlyAFullChestHasAnArrowWhileThereIsOne) {
  com_.openTaskView(4);
  play();
  const auto arrow = [](int slot) {
    const std::string path =
        engine::formatText("panMain/panSlgAwardBox/panSlots/slot%d/panOpen/imgArrow", slot);
    return find<Widget>("TaskView", path.c_str()).isVisible();
  };
  EXPECT_TRUE(arrow(1));
  EXPECT_FALSE(arrow(2));
  // With the full chest gone, the arrow has to pass to the next one that could be opened.
  com_.reqOPSlgAwardBox(chest(1)->id, chest(1)->tid, ChestAction::claim);
  play(1.1);
  EXPECT_TRUE(arrow(2));
}

TEST_F(ChestTest, TheLeftTimeSaysWhatOpeningAtOnceCosts) {
  const double now = server_->now();
  const ChestSlot waiting{.id = 1, .tid = 1001};  // two hours, 36 gold
  // Two hours for 36 gold is one gold for 200 seconds. With 5300 seconds left that makes 26.5, and
  // the price is 27.
  const ChestSlot opening{.id = 1, .tid = 1001, .start_time = now - 1800, .end_time = now + 5300};
  EXPECT_EQ(waiting.getLeftTime(), 7200);
  EXPECT_EQ(waiting.getCostGold(), 36);
  // The clock runs on between the two readings, hence the tolerance.
  EXPECT_NEAR(opening.getLeftTime(), 5300, 2);
  EXPECT_EQ(opening.getCostGold(), 27);
}

}  // namespace
