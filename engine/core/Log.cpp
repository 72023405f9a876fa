/*
 * Sends log lines to one replaceable sink and builds call traces. Both kinds of line pass through
 * writeLog, which drops debug lines while the level is 0. The tagged and traced printers only put
 * their text together and hand it on.
 */
#include "engine/core/Log.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cstdio>
#include <unordered_map>
#include <utility>

#include "engine/core/Demangle.h"

namespace engine {
namespace {

int level = 0;

/// Nobody may be there to take it, or no room on the disk: the client goes on.
void writeToStandardError(LogChannel, const std::string& line) { std::fputs((line + "\n").c_str(), stderr); }

LogSink& sink() {
  // Made on first use, so that code running before main can log too.
  static LogSink current = writeToStandardError;
  return current;
}

std::string findFunctionName(const void* address) {
  Dl_info info{};
  // Without a known symbol the bare address is shown.
  if (!dladdr(address, &info) || !info.dli_sname) return fmt::format("{}", address);
  return demangle(info.dli_sname);
}

/// The search goes through all names of the program, and most traces lead through the same few places.
const std::string& functionName(const void* address) {
  // One table for each thread, so no lock is needed. An empty name marks an address not looked up
  // yet, and references stay valid while the table grows.
  thread_local std::unordered_map<const void*, std::string> names;
  std::string& name = names[address];
  if (name.empty()) name = findFunctionName(address);
  return name;
}

}  // namespace

LogSink setLogSink(LogSink replacement) { return std::exchange(sink(), std::move(replacement)); }

void setDebugLevel(int debugLevel) { level = debugLevel; }

int debugLevel() { return level; }

void writeLog(LogChannel channel, const std::string& line) {
  if (channel == LogChannel::Release || level > 0) sink()(channel, line);
}

std::string callTrace(int skip) {
  // Of a deeper stack the outermost frames are missing.
  std::array<void*, 48> frames{};
  const int count = backtrace(frames.data(), static_cast<int>(frames.size()));
  std::string trace;
  // Frame 0 is this function itself. printTraced passes 1 to leave itself out as well, so its
  // trace starts at frame 2.
  for (int i = skip + 1; i < count; ++i) trace += "\n  " + functionName(frames[static_cast<std::size_t>(i)]);
  return "call trace:" + trace;
}

void printTagged(std::string_view tag, const std::string& text) {
  std::string upper(tag);
  std::transform(upper.begin(), upper.end(), upper.begin(),
                 [](unsigned char letter) { return static_cast<char>(std::toupper(letter)); });
  writeLog(LogChannel::Debug, "[" + upper + "] " + text);
}

void printTraced(const std::string& text) {
  writeLog(LogChannel::Release, "[ERR]" + text);
  writeLog(LogChannel::Release, callTrace(1));
}

}  // namespace engine
