#pragma once

#include <map>
#include <set>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"

struct GuideConfigRow;
class GuideMask;

/// Leads the player through the first uses of the game's screens.
///
/// A guide is a series of steps, the rows of `GuideConfig` with the same `belong`. It begins by the condition
/// of its first step. Each step points at one widget of one screen until the player has done what it says, or
/// until a screen is in front to which it or a later step leads. The server keeps where each player is.
class OperateExecutor : public BaseCom {
 public:
  OperateExecutor();
  void clear() override;

  void c2sGetGuideData(Done done = {}) { request(Cmd::get_guide_info, {0}, std::move(done)); }

  // --- where the player is ---
  bool hasCompleted(int series) const { return completed_.contains(series); }
  bool isDoing(int step) const;
  /// The step that shows now; 0 for none.
  int getCurGuideId() const;

  // --- the course of a guide ---
  /// Takes the place of another step of its series. Nothing happens once that is completed.
  void startGuide(int step);
  /// The player has done what the step asks for.
  void nextGuide(int step);
  /// Whether guides may show.
  void setGuideEnabled(bool enabled) { isEnabled_ = enabled; }
  /// Looks for what has begun and ended at the next update.
  void requestUpdate() { isCheckDue_ = true; }

  // --- battles ask whether a guide starts now, and wait until it calls `goOn` ---
  /// The player's first battle stands ready.
  bool onFirstBattle(const engine::Callback& goOn);
  /// The companions stand ready.
  bool onAttAtk(const engine::Callback& goOn, bool hasTalisman);
  /// The player's talisman is about to strike.
  bool onFuryMax(const engine::Callback& goOn);

  // --- for whoever works on guides ---
  /// Starts the step even if its series is completed; from now on nothing else closes a guide.
  void forceStartGuide(int step);
  /// Makes it the only step, as if its series were new; 0 ends the trial.
  void setDebugGuideId(int step);

 protected:
  void update(double dt) override;

 private:
  using Steps = std::vector<const GuideConfigRow*>;

  void load(const engine::Value& state);
  void sendLostEnds(const engine::Value& known);
  void onCompleted(const engine::Value& series);
  void startOn(int kind, std::int64_t value);
  void onViewClose(const std::string& screen);

  bool isRunning(std::int64_t series) const;
  void finish(int series);
  void tellSteps();

  // --- in every check ---
  void startDue();
  void closeDone();
  void skipSeen();
  bool canShow(const GuideConfigRow& step);
  void show();
  GuideMask& bringMask(UIer& screen, bool isForced);
  void hide();

  bool teach(int step, const engine::Callback& goOn);
  void endLesson();

  bool isLoaded_ = false;
  Steps current_;            // one of each series that has begun
  std::set<int> completed_;  // series
  Steps waiting_;            // steps that may begin by what the player reaches
  const GuideConfigRow* shown_ = nullptr;
  engine::Weak<engine::Node> target_;            // of the step that was shown last
  std::map<const GuideConfigRow*, int> sought_;  // in which opening of its screen a step's record was sought
  engine::Weak<GuideMask> mask_;

  bool isEnabled_ = true;
  bool isForced_ = false;
  int debugStep_ = 0;
  bool isCheckDue_ = false;
  int frames_ = 0;  // since the last check

  int lesson_ = 0;  // the series that a battle waits for
  engine::Callback goOn_;
};
