/*
 * Starts the engine without sound or a visible screen, then runs the game server and the maker
 * service on one io_context in a single loop. The loop handles network events for a few
 * milliseconds, draws a frame, polls the worker and, when a data folder was given, saves the
 * world. That world is read back while the game is being built and written a last time once a
 * signal has stopped the context. The game has to be built before the maker service, which needs
 * its port.
 */
#include <asio/io_context.hpp>
#include <asio/signal_set.hpp>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <optional>
#include <string>
#include <utility>

#include "ClientVersion.h"
#include "data/ConfigCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Files.h"
#include "engine/system/Screen.h"
#include "engine/system/Worker.h"
#include "lib/protocol/Protocol.h"
#include "server/GameServer.h"
#include "server/MakerService.h"
#include "server/WorldFile.h"
#include "types/AttrType.h"

using engine::Value;

namespace {

// Where settings.json expects the server.
constexpr unsigned short kMakerPort = 7080;
// Both fixed ports serve when no settings file is named. Otherwise port 0 is asked for, which lets
// the system choose a free one.
constexpr unsigned short kGamePort = 7081;

/// The settings that lead a client here.
Value describe(const server::MakerService& maker) {
  // The address carries the port, which may have been chosen by the system, so this can be built
  // only once the service exists.
  const std::string address = maker.address();
  return Value::record({{"api_bases", Value::list({address, address, address})},
                        {"telemetry_base", address},
                        {"voice_base", address},
                        {"voice_storage", address + "/voice/"},
                        {"test_voice_url", address + "/voice/test.wav"},
                        {"test_recharge_url", address + "/api/test_recharge.php"},
                        {"notice_url", address + "/api/board.php"},
                        {"download_host", address},
                        {"WinTestSubPkgDL", true}});
}

/// Enough to try everything that is open to somebody who has come as far as the rank of 筑基, and to rise
/// once.
std::vector<Triple> purse() {
  using namespace E_ROLE_ATTR_TYPE;
  // A kind, an id within that kind and an amount.
  return {{PLAYER, E_BASE_ATTR::DH_ID, 1100},
          {PLAYER, E_BASE_ATTR::DH_EXP, 23'600},
          {FIGHT, E_FIGHT_ATTR::HP, 1804},
          {FIGHT, E_FIGHT_ATTR::ATK, 428},
          {FIGHT, E_FIGHT_ATTR::DEF, 428},
          {FIGHT, E_FIGHT_ATTR::MDF, 428},
          {FIGHT, E_FIGHT_ATTR::UPPER_HAND, 210},
          {ASSETS, E_CURRENCY_ATTR::SILVER, 1'286'000},
          {ASSETS, E_CURRENCY_ATTR::GOLD, 3280},
          {TOOL, 10001, 1},
          {TOOL, 10101, 30},
          {TOOL, 10004, 6}};
}

// Both may stay empty: then the fixed ports are used and the world isn't kept.
struct Options {
  std::string settings;  // takes free ports and writes there how to reach them
  std::string data;      // keeps the world there
};

// Reads names and values in pairs; a name given twice keeps its last value. An unknown name or one
// without a value gives nothing: with "--data w --settings", argc is 4 and the name at 3 has no
// value behind it.
std::optional<Options> readOptions(int argc, char** argv) {
  Options options;
  for (int i = 1; i < argc; i += 2) {
    const std::string name = argv[i];
    const bool isKnown = name == "--settings" || name == "--data";
    if (!isKnown || i + 1 == argc) return std::nullopt;
    (name == "--data" ? options.data : options.settings) = argv[i + 1];
  }
  return options;
}

/// Runs until the program is ended.
void serve(const Options& options) {
  // Stays empty without a data folder, and everything about saving below asks for it first.
  std::optional<server::WorldFile> file;
  const std::string& settingsFile = options.settings;
  const bool takesFreePorts = !settingsFile.empty();
  engine::Platform platform =
      engine::makeDevicePlatform({.data = engine::DeviceOptions::resourcesBesideProgram(), .sound = false});
  // Has to be replaced before the platform is moved into the engine.
  platform.screen = std::make_unique<engine::SilentScreen>();
  engine::Engine engine(std::move(platform));
  engine::Files& files = engine::files();
  const Value settings = engine::readJson(files.read("settings.json").value_or("")).value_or(Value());
  protocol.load(files);
  ConfigCom::InitAll();

  asio::io_context context;
  engine::Scheduler& timers = engine::realTimeScheduler();
  if (!options.data.empty()) file.emplace(options.data + "/world");
  server::GameServer game(context, engine::deviceClock(), timers, takesFreePorts ? 0 : kGamePort,
                          settings["login_key"].toText(), file ? file->read() : server::KeptWorld());
  game.purse = purse();
  // Whoever types a name of his own wants to play from the beginning.
  game.isNewcomer = [](const std::string& account) { return !account.starts_with("test"); };
  // game.port() gives the port really in use, also where 0 was asked for.
  server::MakerService maker(context, timers, takesFreePorts ? 0 : kMakerPort, settings["sign_salt"].toText(),
                             game.port());
  maker.game = &game;
  maker.downloads.putSubPackages(ClientAppVersion);
  maker.downloads.putModels(engine::DeviceOptions::resourcesBesideProgram() + "/../downloads/model");
  if (takesFreePorts) files.write(settingsFile, engine::writeJson(describe(maker)));

  asio::signal_set signals(context, SIGTERM, SIGINT, SIGHUP);
  // Stopping makes stopped() true, so the loop ends in the ordinary way and the last save still
  // happens. The waiting handler also counts as work, which keeps the context from stopping
  // because it has run dry.
  signals.async_wait([&context](std::error_code, int) { context.stop(); });
  bool isPaid = false;
  // Just raises a flag; the loop below does the saving, after the frame and the worker are done.
  game.saveNow = {&game, [&isPaid] { isPaid = true; }};

  constexpr std::chrono::milliseconds kStep(10);
  constexpr double kPause = 3;  // at most so much is lost when the program is killed
  double kept = 0;
  for (double last = engine::deviceClock().steady(); !context.stopped();) {
    // Also sets the pace of the loop: with nothing to do it waits here for the whole step.
    context.run_for(kStep);
    const double now = engine::deviceClock().steady();
    engine.frame(now - last);
    engine::worker().poll();
    last = now;
    // Saved at 10, the world is saved again from 13 on, or at the next pass when saveNow has been
    // called before that.
    if (!file || (now < kept + kPause && !std::exchange(isPaid, false))) continue;
    file->write(game.pack());
    kept = now;
  }
  if (file) file->writeLast(game.pack());
}

}  // namespace

int main(int argc, char** argv) {
  std::signal(SIGPIPE, SIG_IGN);  // whoever has started the server may leave
  const std::optional<Options> options = readOptions(argc, argv);
  if (!options) {
    engine::printRelease("Usage: qingya-server [--settings FILE] [--data FOLDER]");
    return EXIT_FAILURE;
  }
  // A failure inside serve() ends up here as false and becomes the exit code.
  return engine::guarded([&] { serve(*options); }) ? EXIT_SUCCESS : EXIT_FAILURE;
}
