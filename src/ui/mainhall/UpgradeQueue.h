#pragma once

#include <vector>

#include "types/Triple.h"

namespace engine {
class Value;
}
struct SlgParams;

/// A building or technology on its way to the next level, or waiting for its turn.
struct UpgradeJob {
  int id = 0;
  double completeTime = 0;  // 0 while it waits
  double totalTime = 0;

  bool isWaiting() const { return completeTime <= 0; }
};

/// One of the city's two queues: buildings that grow, or technologies that are researched. The server moves
/// it on. A job whose time is over stays in it until the player finishes it.
class UpgradeQueue {
 public:
  /// What differs between the two.
  struct Kind {
    int id;         // an `E_UPGRADE_KIND`
    int push;       // brings the queue, also when it is asked for
    int request;    // changes it
    int tools;      // a key of `SystemParamConfig`: {item, minutes} that speed it up
    int vipPlaces;  // the privilege that lets more of them run
    double SlgParams::*freeTime;
    const char* changed;  // events: after each of the player's orders, and when a level has been reached
    const char* raised;
  };
  explicit UpgradeQueue(const Kind& kind) : kind_(kind) {}
  const Kind& kind() const { return kind_; }

  void read(const engine::Value& entries);
  void clear() { jobs_.clear(); }

  /// In the server's order.
  const std::vector<UpgradeJob>& getJobs() const { return jobs_; }
  /// Without those that wait.
  std::vector<UpgradeJob> getProcessingList() const;
  /// IDLE, WAITING or PROCESSING of `E_BUILDING_STATE`.
  int getState(int id) const;
  /// Among those that wait, from 1.
  int getWaitingIndex(int id) const;
  /// The server starts no more at once.
  bool isFull() const;

  struct Time {
    double left = 0;
    double total = 0;
  };
  /// In seconds; nothing for what isn't in the queue.
  Time getTime(int id) const;
  /// What is left at the end needn't be paid for.
  double getFreeTime() const;
  bool isFreeToComplete(int id) const;

  /// Nothing runs any more, but something waits: the server will have let it begin. True once for each state
  /// of the queue.
  bool isOutdated();

  // --- speeding a job up ---
  /// The items for it, with the minutes that each saves as their amount.
  std::vector<Triple> getSpeedUpTools() const;
  /// What it costs to do without the time that must be paid for; empty when there is none. With money,
  std::vector<Triple> getSpeedUpPrice(int id) const;
  /// with as many of an item as are needed and the player has, but at least one,
  std::vector<Triple> getSpeedUpPrice(int id, const Triple& tool) const;
  /// or with all kinds that he has, one after another.
  std::vector<Triple> getSpeedUpPriceInTools(int id) const;

 private:
  const UpgradeJob* find(int id) const;
  double getPaidTime(int id) const { return getTime(id).left - getFreeTime(); }

  const Kind& kind_;
  std::vector<UpgradeJob> jobs_;
  bool isAsked_ = false;
};
