#pragma once

#include <deque>
#include <memory>
#include <set>
#include <string>

#include "Module.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"
#include "util/Download.h"

/// Custom events of the HTTP service.
namespace HttpEvent {
inline constexpr const char* HTTP_FAIL_EVENT = "HTTP_FAIL_EVENT";        // url, msg; of a download also file
inline constexpr const char* HTTP_FINISH_EVENT = "HTTP_FINISH_EVENT";    // url; response, or file
inline constexpr const char* HTTP_PROCESS_EVENT = "HTTP_PROCESS_EVENT";  // url, file, totalSize, recvSize
inline constexpr const char* HTTP_UNZIP_EVENT = "HTTP_UNZIP_EVENT";      // url, file
}  // namespace HttpEvent

/// Downloads files one after another and tells of them by the events above. They go on through a log-out.
class DownloadQueue : public Module {
 public:
  /// Does nothing when the address is under way or waits already.
  void requestUpdatePkg(DownloadRequest request);
  /// A package that has arrived holds up the queue, as the client is about to be replaced. This lets the
  /// queue go on.
  void prepareNewDownload();

 private:
  void tick();
  void startCurrent();
  void onEnd(const std::string& problem);
  void tell(const char* event, engine::Value::Record more = {}) const;

  std::deque<DownloadRequest> waiting_;
  std::shared_ptr<Download> current_;
  int countdown_ = 0;               // ticks until the current one starts
  bool isArrived_ = false;          // the current one is a package that is complete
  std::set<std::string> unpacked_;  // archives since the start, by the file that they came in
  engine::Timer tick_;
};
