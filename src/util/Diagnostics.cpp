/*
 * Logs memory use, and how long a scope has run.
 */
#include "util/Diagnostics.h"

#include <unistd.h>

#include <fstream>
#include <string>

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

void printMemoryUsage(std::string_view label) {
  if (engine::debugLevel() == 0) return;
  long pages = 0;
  long residentPages = 0;
  // The first number is read just to reach the second, the resident pages. Both stay 0 if the file
  // can't be opened.
  std::ifstream("/proc/self/statm") >> pages >> residentPages;
  const std::string line(46, '-');
  engine::printInfo(line);
  // In units of 1024 bytes: 25000 resident pages of 4096 bytes print as 100000.
  engine::printInfo("- [%s] Memory Usage : %d", label, residentPages * sysconf(_SC_PAGESIZE) / 1024);
  engine::printInfo(line);
}

Stopwatch::Stopwatch(std::string tag) : tag_(std::move(tag)), start_(engine::deviceClock().steady()) {}

Stopwatch::~Stopwatch() {
  const double milliseconds = (engine::deviceClock().steady() - start_) * 1000;
  if (milliseconds > 1) engine::printInfo("%s\tUseTick : %.1f", tag_, milliseconds);
}
