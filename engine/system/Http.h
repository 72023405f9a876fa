#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {

struct HttpRequest {
  std::string url;
  std::string method = "GET";
  std::vector<std::pair<std::string, std::string>> headers;
  std::string body;
  /// Writes the reply's body to this file instead of keeping it in memory.
  std::string file;
  /// Continues a partial `file` from its end.
  bool resume = false;
  /// Seconds of game-independent time until the request ends with `timedOut`; 0 never.
  double timeout = 0;
  /// A larger body kept in memory ends the request.
  std::size_t maxBody = 8U << 20U;
};

struct HttpReply {
  int status = 0;      // 0: no answer
  std::string reason;  // the status text, or why there is no answer
  std::string body;
  bool timedOut = false;
  /// 200 to 206.
  bool isOk() const { return status >= 200 && status <= 206; }
};

/// HTTP over http and https only, also after redirects. Every request has exactly one outcome.
class Http {
 public:
  using Id = std::uint64_t;

  virtual ~Http() = default;
  virtual Id send(HttpRequest request, Handler<void(const HttpReply&)> done) = 0;
  /// Ends the request without an outcome.
  virtual void abort(Id id) = 0;
  /// Bytes of the body received so far, those of a resumed file included.
  virtual std::int64_t getReceived(Id id) const = 0;
  /// Asks how long a resource is; 0 when that can't be had.
  virtual void getLength(const std::string& url, Handler<void(std::int64_t)> done) = 0;
  /// Reports what has happened since the last call.
  virtual void poll() = 0;
  /// For stepped time: polls until every request has its answer or waits for a server that stands still.
  virtual void settle() = 0;
};

}  // namespace engine
