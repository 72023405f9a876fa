/*
 * Reads the command line, runs the client once and turns its end into the exit code. run() builds
 * the parts in the order in which they need each other: the folder's lock, the platform with its
 * screen, the engine, the settings, the client. They go in the reverse order when it returns, so
 * nothing of them is left when main() restarts the program. Exceptions end in main() as a line on
 * stderr and the code 2.
 */
#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "Client.h"
#include "CommandLine.h"
#include "Preview.h"
#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Files.h"
#include "engine/system/FolderLock.h"
#include "engine/system/SdlScreen.h"

namespace {

// The order counts: settings.json, then the files of the command line, then single assignments.
// The debug level is read last, so that it heeds them all. Needs the running engine for
// engine::files().
void readSettings(const CommandLine& line) {
  std::vector<std::string> files = line.settings;
  files.insert(files.begin(), engine::files().getFullPath("settings.json"));
  for (const std::string& file : files) {
    if (!settings().load(file)) throw engine::Error("the client can't start without its settings: " + file);
  }
  for (const std::string& assignment : line.set) {
    if (!settings().set(assignment)) throw engine::Error(assignment + " is no setting such as name=value");
  }
  engine::setDebugLevel(settings()["debug"].toInt<int>());
}

/// What the function makes. When it can't, the message goes on with the way out.
template <class Make>
auto orAdvise(const char* advice, const Make& make) {
  try {
    return make();
  } catch (const engine::Error& error) {
    throw engine::Error(std::string(error.what()) + advice);
  }
}

enum Outcome { Good = 0, Failed = 1, Restart };

Outcome run(const CommandLine& line) {
  // Declared first and therefore released last, after client and engine have gone.
  const auto lock = orAdvise("; --data FOLDER lets another one run beside it",
                             [&] { return engine::FolderLock(line.data); });
  engine::Platform platform = engine::makeDevicePlatform({.data = line.data, .sound = !line.headless});
  platform.screen = orAdvise(line.headless ? "" : "; --headless runs without one", [&] {
    return std::make_unique<engine::SdlScreen>("青崖志", line.size, !line.headless);
  });
  engine::Engine engine(std::move(platform));
  readSettings(line);
  Client client;
  if (!line.open.empty()) openOnceInside(line.open, client);
  if (!client.start()) return Failed;
  if (!line.layout.empty()) showLayout(line.layout);
  if (line.runFor) engine::realTimeScheduler().after(*line.runFor, {&client, [&engine] { engine.quit(); }});
  engine.run();
  if (!line.screenshot.empty() && !engine::screen().saveScreenshot(line.screenshot)) {
    throw engine::Error("the picture can't be written to " + line.screenshot);
  }
  // A wish to restart goes before a failure.
  if (client.isRestarting()) return Restart;
  return client.hasFailed() ? Failed : Good;
}

}  // namespace

int main(int count, char** arguments) {
  std::signal(SIGPIPE, SIG_IGN);  // whoever has started the game may leave
  try {
    const CommandLine line = CommandLine::read({arguments + 1, arguments + count});
    if (line.help) {
      std::fputs(CommandLine::kHelp, stdout);
      return Good;
    }
    const Outcome outcome = run(line);
    // Comes back only when it fails; then the exit code is Restart, which is 2. The arguments are
    // passed on unchanged.
    if (outcome == Restart) execv("/proc/self/exe", arguments);
    return outcome;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "qingya: %s\n", error.what());
    return 2;
  }
}
