/*
 * Runs the update screen as a chain of steps, with state_ naming the current one. start() checks
 * the network, waits for the server list and lets updCheckNew() choose between an archive, a new
 * app and going straight in. Downloads report back through events, which listenToDownload()
 * filters by url_ and state_; their end leads to reload(), install() or enter(). A failure goes to
 * downloadFail(), which offers the step again. enter() loads the configuration and hands an exit
 * handler to params_.onenter, which opens the game and closes the screen with it.
 */
#include "ui/update/GameEntryUI.h"

#include <algorithm>

#include "BuildSettings.h"
#include "Client.h"
#include "ClientVersion.h"
#include "GameClass.h"
#include "Settings.h"
#include "data/ChannelInfo.h"
#include "data/ConfigCom.h"
#include "data/LocalDB.h"
#include "data/LoginCom.h"
#include "data/ServerListConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "engine/system/Files.h"
#include "engine/system/Phone.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "lib/SubPkgHandler.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/CommType.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/RetryTip.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/common/uiext.h"
#include "ui/mainhall/HallCom.h"
#include "ui/setting/WebViewUI.h"
#include "ui/slgMapEdite/CCslgMapEditeUI.h"
#include "util/AppUpdate.h"
#include "util/HttpCom.h"
#include "util/MakerApi.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"
#include "util/SdkUtil.h"
#include "util/SpineUtil.h"
#include "util/UpdateFolder.h"
#include "util/common_util/Sound.h"

using engine::Value;

namespace action = engine::action;

namespace {

constexpr double kShortly = 0.1;
constexpr std::int64_t kMegabyte = 1024 * 1024;
constexpr std::int64_t kSmallPackage = 5 * kMegabyte;  // larger ones may cost the player money

/// Where downloaded apps lie, ending in a slash.
std::string getPackageFolder() {
  // The callers append a file name directly, so the slash is added to the Android path; the
  // writable path has to bring its own.
  const bool isAndroid = engine::phone().getPlatform() == "android";
  return isAndroid ? platform_util::getStorageEx() + "/" : engine::files().getWritablePath();
}

void closeNotice() { Game->uiManager->closeView("WebViewUI"); }

void openNext() {
  Game->hallCom->preload();
  // The battle test wins if both switches are on. The login scene comes only with neither.
  if (DebugCfg.USE_BATTLE_TEST) {
    Game->battleCom->EnterBattleScene();
  } else if (DebugCfg.USE_SLG_MAP_EDITOR) {
    openMapEditor();
  } else {
    Game->openGameWithIdx(SCENCE_ID::LOGIN);
  }
}

// Game 7 has its version under "res_ver_7". downloadFinish() writes it and getVersion() reads it.
std::string keyOfVersion(int game) { return "res_ver_" + std::to_string(game); }

/// Of the resources that are there. Versions are compared as texts.
std::string getVersion(const GameEntryParams& params) {
  const std::string& own = params.version;
  if (params.gameid == 0) return own.empty() ? gClientVersion : own;
  const std::string kept = Game->localDB->getStringForKey(keyOfVersion(params.gameid));
  if (kept.empty()) return own.empty() ? ClientAppVersion : own;
  // An earlier update may have brought newer resources than the caller knows of: with "1.0.3" kept
  // and "1.0.2" passed in, the result is "1.0.3".
  return std::max(kept, own);
}

}  // namespace

// Shows the screen at 38% without start(), so no check or download begins.
static const ScreenEntry gameEntryUIEntry("ui.update.GameEntryUI", "GameEntryUI", [] {
  const auto screen = std::make_shared<GameEntryUI>();
  screen->addToScene();
  screen->downloading(100, 38);
});

void openGameEntry() {
  const auto scene = std::make_shared<engine::Scene>();
  scene->setName("UPD");
  engine::director().replaceScene(scene);
  Game->setNowScenceObj(scene.get());
  const auto onEnter = [](const GameEntryParams::Exit& exit, bool) {
    // The next scene is opened first, and only then does the empty message close this screen.
    openNext();
    exit("");
  };
  const auto screen = std::make_shared<GameEntryUI>(GameEntryParams{.onenter = onEnter});
  screen->addToScene();
  screen->start();
}

GameEntryUI::GameEntryUI(GameEntryParams params)
    : UIer("GameEntryUI"), params_(std::move(params)), version_(getVersion(params_)) {
  engine::files().remove(getUpdatePath() + "res/qzt_res/qzt_logo.png");
  for (const char* end : {".apk", ".apk.sig"}) {  // the app that is running
    engine::files().remove(getPackageFolder() + "VELMO_" + ClientAppVersion + end);
  }

  loadFullCsb(params_.csb);
  const auto background = createCsbNode("ui/login/loginBG.csb", display().size);
  engine::get<engine::Widget>(*background, "Panel_1/pan_pomeli").setVisible(false);
  root_->addChild(background, -1);
  bindWidgetList(*root_, {
                             {"Panel_1/txt_tip", txtTip_},
                             {"Panel_1/txt_prg", txtPrg_},
                             {"txt_notice", txtNotice_, {this, [this] { showNotice(); }}},
                             {"Panel_1/loadingBar", loadingBar_},
                             {"Panel_1/loadingBar/fish_swim", fishSwim_},
                         });
  auto& txtVersion = engine::get<engine::Text>(*root_, "txt_version");
  txtVersion.setString("App:" + ClientAppVersion + "  Res:" + version_);
  txtVersion.setVisible(params_.gameid == 0);
  // The icon is optional in a layout, hence find() and the null check, while the widgets fetched
  // with get() are expected to be there.
  auto* const icon = engine::find<engine::ImageView>(*root_, "img_icon");
  if (icon && !params_.icon.empty()) fitIconSize(*icon, params_.icon);
  engine::get<engine::Text>(*root_, "warnTips").setVisible(sdk_util::isThirdSDK());
  auto& circle = engine::get<engine::ImageView>(*root_, "Panel_1/img_circle");
  circle.setVisible(!params_.hidecircle);
  circle.runAction(action::repeatForever(action::rotateBy(1, 360)));
  // This puts the bar and the fish at the start but also writes "0%", so the text is cleared after
  // it. No figure shows until there is progress.
  showPercent(0);
  txtPrg_->setString("");
  common_util::playSoundByConfig("LOGO");
  listenToDownload();
  const auto onReturn = [this] {
    // Coming back in this state means that the app wasn't replaced. A retry goes through
    // update_apk, which finds the package already there and opens the installer again.
    if (state_ == State::install) downloadFail();  // the player has left the installer
  };
  engine::events().listen(engine::EngineEvent::kForeground, engine::Callback(this, onReturn), *this);
}

void GameEntryUI::start() {
  doSthDelay({this, [this] { checkNetWork(false); }}, kShortly);
}

void GameEntryUI::changeState(State state) {
  // Set before the step runs, because a step may move on to another state before it returns, as
  // silenceUpdApk() does when the package is there. Setting it afterwards would overwrite the
  // newer state.
  state_ = state;
  switch (state) {
    case State::none:
      break;
    case State::check:
      return check();
    case State::update:
      return downloadUpdZip();
    case State::update_apk:
      return silenceUpdApk();
    case State::reload:
      return reload();
    case State::install:
      return install();
    case State::enter:
      return enter();
    case State::exit:
      break;
  }
}

// --- what there is to do ---

void GameEntryUI::checkNetWork(bool isRetry) {
  if (!Game->loginCom->checkNetWork()) return askRetry({this, [this] { checkNetWork(true); }});
  // check() waits for the server list, so after a failed attempt the list is requested anew. The
  // first attempt relies on a request made elsewhere.
  if (isRetry) platform_util::getSvrList();
  changeState(State::check);
}

void GameEntryUI::check() {
  showTip("entry_check");
  // Looks again every 0.1 s for as long as the list is empty, with no limit on the tries.
  const auto decide = [this] { return ServerListConfig.size() > 0 ? updCheckNew() : check(); };
  doSthDelay({this, decide}, kShortly);
}

void GameEntryUI::updCheckNew() {
  enum Status { Archive = 1, Package = 2 };
  const std::int64_t status = g_channelInfo.update_status.toNumber().toInt();
  if (status == Archive) return changeState(State::update);
  if (status != Package) return DebugCfg.USE_TEST_RELOAD ? doHotfix() : changeState(State::enter);
  const auto onDescription = [this](const std::string& text) {
    // Kept as raw text, since silenceUpdApk() compares it with the .sig file beside the package to
    // tell whether that is the one offered.
    description_ = text;
    askForPackage(FileDescription::read(text).value_or(FileDescription()).size);
  };
  // If the description can't be fetched, the size counts as 0 and the download goes ahead without
  // a question.
  Game->httpCom->httpGet(FileDescription::getAddress(g_channelInfo.apkpath), {this, onDescription},
                         {this, [this](const std::string&) { askForPackage(0); }});
}

void GameEntryUI::askForPackage(std::int64_t size) {
  const engine::Callback goOn{this, [this] { changeState(State::update_apk); }};
  // The limit is 5 * 1024 * 1024 = 5242880 bytes, and a package of just that size still passes
  // unasked. One of 52428800 bytes is announced as 50 megabytes, and declining it leaves the game.
  if (size <= kSmallPackage) return goOn();
  const double megabytes = static_cast<double>(size) / kMegabyte;
  showConfirmTip({.sTip = stringCfgCom.contentfmt("apkfull_upd_tip", megabytes),
                  .sBtnName2 = stringCfgCom.content("exit"),
                  .fCallBack1 = goOn,
                  .fCallBack2 = {Game, [] { Game->exitGame(true); }},
                  .mustAnswer = true});
}

// --- downloads ---

void GameEntryUI::downloadUpdZip() {
  showTip("entry_update");
  // Remembered now for downloadFinish(), which stores it for an inner game, and for enter(), which
  // derives isUpdated from it. Without a download it stays "0.0.0".
  updateVersion_ = g_channelInfo.gamein_version;
  url_ = g_channelInfo.update_url;
  Game->httpCom->requestUpdatePkg({.url = url_, .leastVersion = version_});
}

void GameEntryUI::silenceUpdApk() {
  showTip("entry_update_apk");
  url_ = g_channelInfo.apkpath;
  package_ = getPackageFolder() + Download::getFileName(url_);
  // It may have come already, and wait for its installation.
  const bool isHere =
      engine::files().exists(package_) && engine::files().read(package_ + ".sig") == description_;
  if (isHere) return changeState(State::install);
  Game->httpCom->prepareNewDownload();
  Game->httpCom->requestUpdatePkg(
      {.url = url_, .target = package_, .resume = true, .leastVersion = ClientAppVersion});
}

void GameEntryUI::listenToDownload() {
  const auto listen = [this](const char* event, const std::function<void(const Value&)>& react) {
    const auto onEvent = [this, react](const Value& data) {
      // The queue is shared, so events for other addresses are dropped, as are those that arrive
      // while the server list is awaited. `react` is captured by value because the listener
      // outlives this call.
      if (data["url"] == Value(url_) && state_ != State::check) react(data);
    };
    engine::events().listen(event, {this, onEvent}, *this);
  };
  listen(HttpEvent::HTTP_PROCESS_EVENT, [this](const Value& data) {
    // Late progress must not write over the tip and the percentage of a later step.
    const bool isUnderWay = state_ == State::update || state_ == State::update_apk;
    if (isUnderWay) downloading(data["totalSize"].toInt(), data["recvSize"].toInt());
  });
  // Equal numbers make downloading() show the unpacking tip and a full bar.
  listen(HttpEvent::HTTP_UNZIP_EVENT, [this](const Value&) { downloading(1, 1); });
  listen(HttpEvent::HTTP_FINISH_EVENT, [this](const Value&) { downloadFinish(); });
  listen(HttpEvent::HTTP_FAIL_EVENT, [this](const Value&) { downloadFail(); });
}

void GameEntryUI::downloading(std::int64_t total, std::int64_t received) {
  const char* const tip = state_ == State::update_apk ? "entry_update_apk" : "entry_update";
  showTip(received == total ? "entry_upzip" : tip);
  // The total is the divisor and must not be 0. Multiplying first keeps the fraction: 1 of 3 gives
  // 33. In 32 bits the product would overflow beyond about 21 million bytes, hence the 64-bit
  // parameters.
  showPercent(static_cast<int>(received * 100 / total));
}

void GameEntryUI::downloadFinish() {
  // An inner game goes straight in with its new files. For the game itself, an archive needs a
  // reload and a package an installation.
  if (params_.gameid > 0) {
    Game->localDB->setStringForKey(keyOfVersion(params_.gameid), updateVersion_);
    return changeState(State::enter);
  }
  changeState(state_ == State::update_apk ? State::install : State::reload);
}

void GameEntryUI::downloadFail() {
  const bool isPackage = state_ == State::update_apk || state_ == State::install;
  // A failed load is tried again as a load, and a failed installation goes back to the package
  // step. All other states, reload among them, fetch the archive again.
  const State again = state_ == State::enter ? state_ : isPackage ? State::update_apk : State::update;
  closeNotice();  // it would hide the question
  askRetry({this, [this, again] { changeState(again); }});
}

// --- what follows ---

void GameEntryUI::reload() {
  showTip("entry_reload");
  const auto startOver = [this] {
    if (engine::files().exists("so/libgame.patch")) {
      // On success nothing more is done here; on failure the player is offered the archive again.
      if (!platform_util::updateSo()) downloadFail();
      return;
    }
    readClientVersion();
    const std::string& version = g_channelInfo.gamein_version;
    engine::printRelease("gOldClientVersion %s, LastReloadRestartVersion %s, update version %s",
                         gOldClientVersion, LastReloadRestartVersion, version);
    // With an old version "1.0.1", a last restart at "1.0.2" and an offered "1.0.3" the whole app
    // restarts. Once the last restart has reached the offered version, the client reloads in place
    // instead, so one version doesn't cause restart after restart.
    if (gOldClientVersion <= LastReloadRestartVersion && LastReloadRestartVersion < version) {
      platform_util::doReStartGame();
    } else {
      doHotfix();
    }
  };
  doSthDelay({this, startOver}, 0.2);
}

void GameEntryUI::doHotfix() { Client::get().reload(); }

void GameEntryUI::install() {
  showTip("entry_install");
  if (platform_util::updateApp(package_)) return;
  // On a phone, or with the package gone, the player may try again. Elsewhere the file is there
  // but nothing opens it, so the tip names its path and the only button leaves the game.
  if (isPhone() || !engine::files().exists(package_)) return downloadFail();
  showConfirmTip({.sTip = stringCfgCom.contentfmt("entry_no_installer", package_),
                  .sBtnName1 = stringCfgCom.content("exit"),
                  .fCallBack1 = {Game, [] { Game->exitGame(true); }},
                  .mustAnswer = true});
}

void GameEntryUI::enter() {
  closeNotice();
  showTip("entry_enter");
  showPercent(100);
  const bool isLoaded = engine::guarded([this] {
    ConfigCom::InitAll();
    if (params_.gameid == 0) Game->initGameModule();  // those of a running game know who plays
  });
  // If the update folder could be dropped, the client reloads without it. Otherwise downloadFail()
  // offers this step again, since state_ is still enter.
  if (!isLoaded) return UpdateFolder::drop("can't be used") ? doHotfix() : downloadFail();
  const auto leave = [this] {
    spine_util::release();
    Game->subPkgHandler->JustDoRepeatCreateOrDown(1);
    const GameEntryParams::Exit exit{this, [this](const std::string& message) { this->exit(message); }};
    if (params_.onenter) params_.onenter(exit, updateVersion_ > version_);
  };
  doSthDelay({this, leave}, kShortly);
}

void GameEntryUI::exit(const std::string& message) {
  state_ = State::exit;
  closeNotice();
  // The message is only tested for being empty. Its text isn't shown; the screen stays with its
  // own farewell tip.
  if (message.empty()) return destroy();
  showTip("entry_exit");
}

// --- what shows ---

void GameEntryUI::showTip(const std::string& key) { txtTip_->setString(stringCfgCom.content(key)); }

void GameEntryUI::showPercent(int percent) {
  loadingBar_->setPercent(static_cast<float>(percent));
  // The fish swims at the end of the filled part: at 50% of a bar 400 wide it is at 200.
  fishSwim_->setPositionX(loadingBar_->getContentWidth() * static_cast<float>(percent) / 100);
  txtPrg_->setString(std::to_string(percent) + "%");
}

// --- the notice ---

void GameEntryUI::openNotice() {
  txtNotice_->setVisible(true);
  showNotice();
}

void GameEntryUI::showNotice() {
  // The line on the screen can be tapped again while the page is open, and that must not stack a
  // second one.
  if (Game->uiManager->isOpen("WebViewUI")) return;
  const auto page = std::make_shared<WebViewUI>();
  page->addToScene();
  page->initWebView(settings().text("notice_url"));
}
