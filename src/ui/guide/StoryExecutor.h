#pragma once

#include "NotBuilt.h"
#include "data/BaseCom.h"

/// Stories, which play over the home view in the order of their numbers. `guideMgr` owns it.
class StoryExecutor : public BaseCom {
 public:
  StoryExecutor();
  void clear() override;

  /// How far the player has come.
  void c2sGetStoryPrgs(Done done = {}) { request(11051, {0}, std::move(done)); }
  /// Asks for the story that is due, which then plays.
  void c2sStartStory(Done done = {}) { request(11052, {0}, std::move(done)); }

  /// Whether the progress has arrived.
  bool getBaseData() const { return hasProgress_; }
  /// Whether the player has seen the story. Each one also completes those before it.
  bool isCompleted(int story) const { return finished_ != 0 && story <= finished_; }
  /// Plays the story as soon as the HUD is in front.
  void run(int /*story*/) { NOT_BUILT(); }
  /// The step that the story waits for is over, such as a fight.
  void nextStep() { NOT_BUILT(); }

 private:
  void onStoryDue(int story);

  bool hasProgress_ = false;
  int finished_ = 0;  // the last one, 0 for none
};
