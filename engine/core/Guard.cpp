#include "engine/core/Guard.h"

#include "engine/core/Log.h"

namespace engine {
namespace {

void writeToLog(const std::string& message, const std::string& trace) {
  writeLog(LogChannel::Release, "[ERR]" + message);
  writeLog(LogChannel::Release, trace);
}

ErrorHandler& errorHandler() {
  static ErrorHandler current = writeToLog;
  return current;
}

}  // namespace

Error::Error(const std::string& message) : std::runtime_error(message), trace_(callTrace(1)) {}

ErrorHandler setErrorHandler(ErrorHandler handler) {
  return std::exchange(errorHandler(), std::move(handler));
}

void reportCurrentException() {
  std::string message = "unknown exception";
  std::string trace = callTrace(1);
  try {
    throw;
  } catch (const Error& error) {
    message = error.what();
    trace = error.trace();
  } catch (const std::exception& error) {
    message = error.what();
  } catch (...) {  // NOLINT: the message above stands
  }
  // The handler may show the error on screen; should that fail as well, the log still has both.
  try {
    errorHandler()(message, trace);
  } catch (...) {
    writeToLog(message, trace);
  }
}

}  // namespace engine
