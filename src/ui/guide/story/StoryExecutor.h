#pragma once

#include <algorithm>
#include <deque>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"

struct StoryConfigRow;

/// Plays stories over the home view, one after another and each only while the HUD is in front. `guideMgr`
/// owns it.
///
/// A story is a list of steps, the rows of `StoryConfig`. `StoryView` shows what is said; all other steps
/// have screens of their own, which call `nextStep` when they are over. The step that a player has reached is
/// kept on the device, and the server knows which stories he has seen.
class StoryExecutor : public BaseCom {
 public:
  /// The one that the scene for new players begins with.
  static constexpr int kOpening = 1001;

  StoryExecutor();
  void clear() override;
  void onDisconnected() override { lost_ = std::max(lost_, std::exchange(telling_, 0)); }

  // --- what the player has seen ---
  /// How far he has come.
  void c2sGetStoryPrgs(Done done = {}) { request(Cmd::get_plot, {0}, std::move(done)); }
  /// Asks for the story that is due, which then plays.
  void c2sStartStory(Done done = {}) { request(Cmd::new_plot, {0}, std::move(done)); }
  /// Whether the progress has arrived.
  bool getBaseData() const { return hasProgress_; }
  /// Whether the player has seen the story. Each one also completes those before it.
  bool isCompleted(int story) const;
  /// Whether it has come to its end on this device.
  bool isFinished(int story) const;

  // --- the course of a story ---
  /// Plays the story as soon as the HUD is in front, unless the player has seen it; `force` plays it again
  /// and tells the server nothing.
  void run(int story, engine::Callback onEnd = {}, bool force = false);
  /// The present step is over. Nothing happens while no story plays.
  void nextStep();
  /// Passes over everything up to the next fight.
  void skipStory();
  void stop();
  /// The player has seen the story.
  void finish(int story, bool force = false);

  // --- the step that shows ---
  const std::vector<const StoryConfigRow*>& getSteps() const { return steps_; }
  /// Null while no story plays.
  const StoryConfigRow* getCurStepData() const;
  /// Plays a sound that is forgotten after the step. Answers its number.
  int playSound(const std::string& path);

  // --- screens ---
  void openRoleShow(const StoryConfigRow& step);
  void openChapterView(const StoryConfigRow& step);
  void openSelectNick();
  /// For whoever works on stories: a choice of all.
  void openStorySelect();
  /// And a row of `StoryConfig` at once, with what follows it.
  void preview(int step);

 protected:
  void update(double dt) override;

 private:
  struct Request {
    int story = 0;
    engine::Callback onEnd;
    bool isForced = false;
  };

  void onStoryDue(int story);
  static bool canStart(int story);
  void start(Request request);
  void openStoryView();
  void setStep(std::size_t step);
  void showStep();
  void fight();
  static void explainBattle();
  void askToFightAgain();
  void tellFinished(int story);
  /// The story goes on another time.
  void leave();
  void end();

  bool hasProgress_ = false;
  int finished_ = 0;  // the last one, 0 for none
  int telling_ = 0;   // one whose end the server is being told
  int lost_ = 0;      // the same when the connection has taken the answer along
  std::deque<Request> waiting_;
  std::optional<Request> playing_;
  std::vector<const StoryConfigRow*> steps_;  // of the one that plays
  std::size_t step_ = 0;                      // the place of the present one
  bool isStepDue_ = false;                    // it begins in the next frame
  engine::Timer fight_;                       // until it can't come any more
  std::vector<std::string> sounds_;
};
