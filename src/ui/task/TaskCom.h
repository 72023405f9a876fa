#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/TaskType.h"
#include "types/Triple.h"

/// What can be done with a cultivation chest.
enum class ChestAction {
  start = 0,  // it opens by itself after its time
  claim = 1,  // its time is over
  buy = 2,    // it opens at once, for gold
};

/// The tasks' controller; the cultivation chests are on the same screen.
class TaskCom : public BaseCom {
 public:
  TaskCom();
  void clear() override;
  void onDisconnected() override { openingChest_.reset(); }

  // --- requests ---
  void reqTaskData(Done done = {}) { request(Cmd::task_list, {0}, std::move(done)); }
  /// Takes the reward of a task; the callback hears only of success. The list changes with the next push.
  void reqSubmitTask(int type, int task, Done done = {});
  void reqBoxData() { request(Cmd::activity_boxes, {0}); }
  void reqGetBox(int box) { request(Cmd::activity_box, {box}); }
  void reqAchData() { request(Cmd::achieve_levels, {0}); }
  void reqGetAchRwd(int level) { request(Cmd::achieve_level, {level}); }
  /// Which areas of the world map have given their reward.
  void reqSlgTaskData(Done done = {}) { request(Cmd::area_awards, {0}, std::move(done)); }
  void reqSlgWorldAreaTotalAward(int area, Done done = {}) {
    request(Cmd::area_award, {area}, std::move(done));
  }
  /// The chests, and with `withValue` how near the next one is.
  void reqSlgAwardBox(bool withValue);
  /// One at a time: nothing happens while the server hasn't answered.
  void reqOPSlgAwardBox(std::int64_t chest, int tid, ChestAction action);
  void reqChangeSlgAwardIdx(int from, int to) { request(Cmd::move_chest, {from, to}); }

  /// What is to be done in an area of the world map; 0 is the one where the player's castle stands.
  void openWorldAreaTaskUI(int area);

  // --- questions ---
  /// The main task that the player is at.
  std::optional<TaskRecord> getFrontMainTask() const;
  /// Of the core tasks, which come one after another. Both are false until the server has told them.
  bool isDone(int task) const;
  bool isDoing(int task) const;
  /// The day's activity that all boxes ask for.
  static constexpr int getTotalAct() { return 100; }
  std::int64_t getAchPoint() const;
  /// The achievement points that the next reward asks for.
  std::int64_t getCurStageAch() const;
  /// Leads to where a task is done.
  void Goto(int type, int task) const;

  // --- screens ---
  /// The tabs count from 1; 0 is the first that is open.
  void openTaskView(int page = 0);
  void openTaskCoreView();
  void openAchRewardView();
  void openActRewardView(int box);
  /// Tells of the system that the main task opens.
  void openSystemPreview(int task, int type);
  /// It points to the slot, whose middle lies at this x on the screen.
  void openSlgBoxopen(int slot, std::optional<float> x = {});
  void openSlgAwardBoxOpenAnim(int tid, const std::vector<Triple>& gains);

 protected:
  void update(double dt) override;

 private:
  void onSubmitted(const Reply& reply);
  void tellChange();
  void tryHandleSSGiftPack();

  std::optional<int> openingChest_;  // the template of the one that a request is about
  engine::Timer chestAnswer_;        // how long it may take
  std::optional<int> giftPack_;      // an offer that hasn't been shown, an activity's content
  bool isChestRed_ = false;
};
