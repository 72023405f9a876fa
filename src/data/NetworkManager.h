#pragma once

#include <cstdint>
#include <set>

#include "Module.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"

/// Whether the connection is good. When a request gets no answer in time, five heartbeats find out; three
/// answers are enough. Without them the connection is broken off, and a new one made.
class NetworkManager : public Module {
 public:
  NetworkManager();

  /// `closed` adds that there is no connection any more; only a good one takes that back.
  void setNetBad(bool bad, bool closed = false);
  bool getNetBad() const { return isNetBad_; }
  bool getIsNetClosed() const { return isNetClosed_; }

  /// Sends the five heartbeats, unless some are waiting for their answers.
  void checkNetworkState();
  /// Forgets them: nobody answers them on another connection.
  void clearSyc();

 private:
  void onAnswer(const engine::Value& heartbeat);
  void onSilence();

  bool isNetBad_ = false;
  bool isNetClosed_ = false;
  std::set<std::int64_t> heartSyc_;
  engine::Timer patience_;
};
