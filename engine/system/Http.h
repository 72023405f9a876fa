#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {

class Clock;

struct HttpRequest {
  std::string url;
  std::string method = "GET";  // or "POST", or "HEAD" to learn about a resource without its body
  std::vector<std::pair<std::string, std::string>> headers;
  std::string body;
  /// Writes the reply's body to this file instead of keeping it in memory.
  std::string file;
  /// Continues a partial `file` from its end, where the server can do so.
  bool resume = false;
  /// Seconds until the request ends with `timedOut`; 0 never. For a `file` they count from its last byte.
  double timeout = 0;
  /// A larger body, or a file that grows larger, ends the request.
  std::size_t maxBody = 8U << 20U;
};

struct HttpReply {
  int status = 0;      // 0: no whole answer
  std::string reason;  // the status text, or why there is no answer
  std::string body;
  std::int64_t length = 0;  // of the body as the server announced it; 0 when it didn't
  bool timedOut = false;
  /// 200 to 206.
  bool isOk() const { return status >= 200 && status <= 206; }
};

/// HTTP over http and https only, also after redirects. Every request has exactly one outcome, never inside
/// the call that sends it.
class Http {
 public:
  using Id = std::uint64_t;

  virtual ~Http() = default;
  virtual Id send(HttpRequest request, Handler<void(const HttpReply&)> done) = 0;
  /// Ends the request without an outcome.
  virtual void abort(Id id) = 0;
  /// Bytes of the body received so far, those of a resumed file included.
  virtual std::int64_t getReceived(Id id) const = 0;
  /// Reports what has happened since the last call. Answers whether there is more to do at once.
  virtual bool poll() = 0;
};

/// Time-outs go by the clock.
std::unique_ptr<Http> makeHttp(const Clock& clock);

/// The address as it may be logged: without its query.
std::string withoutQuery(const std::string& url);

}  // namespace engine
