#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <utility>

namespace engine {

/// An error that remembers the calls that led to it.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message);
  const std::string& trace() const { return trace_; }

 private:
  std::string trace_;
};

/// Receives what was thrown, with its trace.
using ErrorHandler = std::function<void(const std::string& message, const std::string& trace)>;

/// Replaces the handler (at start it writes both to the release log) and returns the one that was there.
ErrorHandler setErrorHandler(ErrorHandler handler);

/// Hands the exception being handled to the error handler. To be called inside a catch block.
void reportCurrentException();

/// Runs what the main loop must survive: whatever it throws is reported, and the loop goes on.
/// Returns whether it ran to its end.
template <class Function>
bool guarded(Function&& function) {
  try {
    std::forward<Function>(function)();
    return true;
  } catch (...) {
    reportCurrentException();
    return false;
  }
}

}  // namespace engine
