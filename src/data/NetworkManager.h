#pragma once

#include <cstdint>
#include <set>

#include "Module.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"

/// Finds out whether a server that has left a request unanswered is still there, by five heartbeats. Three
/// answers are enough. Without them the connection is broken off, and a new one made.
class NetworkManager : public Module {
 public:
  NetworkManager();

  /// The server leaves the player without answers, or answers again.
  void setNetBad(bool bad);
  /// Whether anything keeps the player from playing: the server's silence, or the lack of a connection.
  bool getNetBad() const;
  bool getIsNetClosed() const;

  /// Sends the five heartbeats to a silent server, unless some are waiting for their answers.
  void checkNetworkState();
  /// An answer is overdue.
  void onOverdue();
  /// Forgets the heartbeats: nobody waits for their answers any more.
  void clearSyc();

 private:
  void onAnswer(const engine::Value& heartbeat);
  void onSilence();

  std::set<std::int64_t> heartSyc_;
  engine::Timer patience_;
};
