#pragma once

#include <map>
#include <memory>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"

class UIer;

/// The requests that the server has yet to answer, and what happens when it doesn't. While they last, the
/// player sees the loading wait.
class PendingRequests : public engine::Object {
 public:
  using Reply = engine::Handler<void(const engine::Value& data, int command)>;
  static constexpr double kLatestAnswer = 15;  // an answer may come for so many seconds

  /// Sequence 0 stands for a request that couldn't be sent: nobody will answer it, but its time runs out as
  /// usual. `kept` is let go once the player needn't wait any more: the answer has come, the connection has
  /// gone, or the server answers heartbeats and not this request.
  void add(int command, int sequence, Reply reply, const engine::Callback& timeout,
           std::shared_ptr<void> kept = {});
  /// Moves the time that they wait. Whatever runs out is reported.
  void update(double dt);

  // --- an answer has come ---
  /// Ends the wait, and gives what was kept. A `timeout` function still stands, for the answer may be
  /// unreadable.
  std::shared_ptr<void> endWait(int sequence);
  /// Ends the request and gives its callback.
  Reply take(int sequence);
  /// The answer was unreadable.
  void dropReply(int sequence) { replies_.erase(sequence); }
  /// The server has answered a heartbeat.
  void onHeartbeat(int sequence);

  /// Forgets all waits but those with a `timeout` function.
  void clearWaits();
  /// The connection is gone, and with it all answers.
  void clearReplies();
  void clear();

 private:
  struct Wait {
    int command;
    bool hasTimeout;
    engine::Callback timeout;
    engine::Weak<UIer> loading;  // the loading wait, where this request has its share in one
  };
  /// What is kept for a request.
  struct Kept {
    std::shared_ptr<void> object;
    bool isLate = false;
    int heartbeats = 0;  // later ones that were answered before it
  };
  void showLoading(int sequence);
  void expire(int sequence);
  void onLate(int sequence);
  void letGoIgnored();
  static void hideLoading(const Wait& wait);

  engine::Scheduler timers_;
  std::map<int, Reply> replies_;
  std::map<int, Wait> waits_;  // by sequence; those that couldn't be sent count down from -1
  std::map<int, Kept> kept_;
  int unsent_ = 0;
};
