#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace engine {

/// Two channels: release lines are written in every build, debug lines only at debug level 1 and above.
enum class LogChannel { Debug, Release };
using LogSink = std::function<void(LogChannel, const std::string& line)>;

/// Replaces where the lines go (standard error at start) and returns the sink that was there.
LogSink setLogSink(LogSink sink);
void setDebugLevel(int level);
int debugLevel();

/// Writes one line. Callers use the four functions below.
void writeLog(LogChannel channel, const std::string& line);
/// The call trace of the caller, one frame a line, without the innermost `skip` frames.
std::string callTrace(int skip = 0);

/// A message without arguments is written unchanged, percent signs and all.
template <class... Args>
std::string logText(std::string_view message, const Args&... arguments) {
  if constexpr (sizeof...(Args) == 0) {
    return std::string(message);
  } else {
    return formatText(message, arguments...);
  }
}

void printTagged(std::string_view tag, const std::string& text);
void printTraced(const std::string& text);

/// "[TAG] message" in the debug log.
template <class... Args>
void printLog(std::string_view tag, std::string_view message, const Args&... arguments) {
  if (debugLevel() > 0) printTagged(tag, logText(message, arguments...));
}

template <class... Args>
void printInfo(std::string_view message, const Args&... arguments) {
  printLog("INFO", message, arguments...);
}

template <class... Args>
void printRelease(std::string_view message, const Args&... arguments) {
  writeLog(LogChannel::Release, logText(message, arguments...));
}

/// "[ERR]message" in the release log, and the call trace after it.
template <class... Args>
void printError(std::string_view message, const Args&... arguments) {
  printTraced(logText(message, arguments...));
}

}  // namespace engine
