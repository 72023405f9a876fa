#pragma once

#include <cstdint>
#include <set>

#include "Module.h"
#include "engine/core/Value.h"

/// Whether the connection is good. When a request gets no answer in time, five heartbeats find out; three
/// answers are enough.
class NetworkManager : public Module {
 public:
  NetworkManager();

  /// `closed` adds that there is no connection any more; only a good one takes that back.
  void setNetBad(bool bad, bool closed = false);
  bool getNetBad() const { return _isNetBad; }
  bool getIsNetClosed() const { return _isNetClosed; }

  /// Sends the five heartbeats, unless some are waiting for their answers.
  void checkNetworkState();
  /// Forgets them: nobody answers them on another connection.
  void clearSyc() { _heartSyc.clear(); }

 private:
  void onAnswer(const engine::Value& heartbeat);

  bool _isNetBad = false;
  bool _isNetClosed = false;
  std::set<std::int64_t> _heartSyc;
};
