/*
 * Leads the client through its life. start() does what is needed once, such as search paths,
 * version, display and fonts, and run() does what a reload repeats: it loads texts, tables and
 * protocol, then makes the network and the game. If that fails and an update could be dropped,
 * run() tries once more without it. While the object lives, its error handler logs each error and
 * may also show it on the screen.
 */
#include "Client.h"

#include "BuildSettings.h"
#include "ClientVersion.h"
#include "GameClass.h"
#include "Settings.h"
#include "data/ChannelInfo.h"
#include "data/ConfigCom.h"
#include "data/GameCom.h"
#include "data/ModelCfg.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"
#include "engine/text/Fonts.h"
#include "engine/widgets/Layouts.h"
#include "framework/Display.h"
#include "lib/NetCom.h"
#include "lib/protocol/Protocol.h"
#include "util/Diagnostics.h"
#include "util/Download.h"
#include "util/MakerApi.h"
#include "util/PlatformUtil.h"
#include "util/UpdateFolder.h"

namespace {

Client* current = nullptr;

bool showsErrors() {
  return Build.SHOW_ERROR_IN_SCRN ||
         platform_util::getAppInfo().QZTMOB_ChanleId == DebugCfg.AndroidInnerTestChannel;
}

}  // namespace

Client::Client() {
  current = this;
  const auto onError = [this](const std::string& message, const std::string& trace) {
    logError_(message, trace);
    // Errors can come before the game is made or after it has ended, so both pointers are checked.
    if (Game && Game->tinyCom && showsErrors()) Game->tinyCom->openErrorView(message + "\n" + trace);
  };
  // The former handler comes back from the call; it does the logging and is put back at the end.
  logError_ = engine::setErrorHandler(onError);
}

Client::~Client() {
  endGame();
  // The handler holds this object, so it must be gone before the object is.
  engine::setErrorHandler(logError_);
  current = nullptr;
}

// Valid only while a Client lives.
Client& Client::get() { return *current; }

bool Client::start() {
  initFileSystem();
  readClientVersion();
  setUpDisplay();
  initFont();
  notice_url_tab.normal = settings().text("notice_url");
  return run(false);
}

void Client::reload() {
  const auto makeAnew = [this] {
    game_->cacheAllClear();
    endGame();
    if (!run(true)) engine::Engine::get().quit();
  };
  // The caller may belong to the game that is about to be destroyed, so the work waits until he
  // has returned.
  engine::realTimeScheduler().after(0, {this, makeAnew});
}

void Client::restart() {
  isRestarting_ = true;
  engine::Engine::get().quit();
}

void Client::initFileSystem() {
  engine::Files& files = engine::files();
  files.addSearchPathInFront(getUpdatePath());
  // Added last and in front, so res/ is searched before the update folder itself.
  files.addSearchPathInFront(getUpdatePath() + "res/");
  UpdateFolder::recover();
  Download::removeOld();
  files.createDirectory(getUpdatePath() + "res/");
}

void Client::initFont() {
  engine::fonts().setDefaults({"gameres/fonts/gamefont.ttf", "gameres/fonts/titlefont.ttc"});
  engine::layouts().setTexts([](const std::string& key) { return stringCfgCom.content(key); });
}

bool Client::run(bool isReload) {
  hasFailed_ = !tryToRun(isReload);
  if (hasFailed_ && UpdateFolder::drop("can't be used")) {
    // Clears away what the first try had made before it failed.
    endGame();
    hasFailed_ = !tryToRun(isReload);
  }
  return !hasFailed_;
}

bool Client::tryToRun(bool isReload) {
  return engine::guarded([&] {
    // Missing texts are only logged, whereas a protocol that doesn't load ends the try.
    if (!stringCfgCom.load()) engine::printError(">>>Init Module `data.LanguageConfig` Failure!!!<<<");
    printMemoryUsage("Before ConfigCom");
    if (isReload) {
      ConfigCom::InitAll();
    } else {
      ConfigCom::PreInit();
    }
    ModelCfg.load();
    printMemoryUsage("End ConfigCom");
    setUpBuild();
    if (!protocol.load(engine::files())) throw engine::Error("the client can't talk to any server");
    makeGame(isReload);
    printMemoryUsage("Before Game Start");
    platform_util::pushGamePoint("GameStart");
    game_->gameStart(isReload);
    printMemoryUsage("End Game Start");
  });
}

void Client::makeGame(bool isReload) {
  netCom_ = std::make_unique<NetCom>();
  netCom_->startSchedule();
  game_ = std::make_unique<GameClass>();
  game_->init();
  if (isReload) game_->initGameModule();
}

void Client::endGame() {
  // The game goes before the network, in the reverse of the order in which they were made.
  game_.reset();
  netCom_.reset();
}
