// What `Game` offers to every screen and controller: toasts, result codes, layers, connection prompts, keys.

#include "BuildSettings.h"
#include "GameClass.h"
#include "config/MsgConfig.h"
#include "data/GameCom.h"
#include "data/LoginCom.h"
#include "data/NetworkManager.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/system/Phone.h"
#include "lib/ConnectHandler.h"
#include "lib/NetCom.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/hud/HudCom.h"
#include "ui/perform/PerformMgr.h"
#include "ui/recharge/RechargeCom.h"
#include "util/SdkUtil.h"

using engine::Value;

namespace {

constexpr int kNotEnoughGold = 101;
constexpr int kShade = 175;
constexpr const char* kLostConnection = "网络被断开，是否重新连接？";

std::shared_ptr<engine::Node> makeShade() {
  return std::make_shared<engine::ColorLayer>(engine::Color{0, 0, 0}, kShade,
                                              engine::director().getVisibleSize());
}

}  // namespace

// --- tips ---

void GameClass::tipMsg(const std::string& text, double hold, engine::Callback done, bool force) {
  if (!text.empty()) pfmMgr->pushMsg(text, std::move(done), force, hold);
}

void GameClass::tipError(const Value& code, double hold, engine::Callback done) {
  // The code may arrive as a text, hence the conversion. What isn't a number, or has no row in the
  // table, is dropped without even a log line.
  const Value number = code.toNumber();
  const auto* message = number.isNumber() ? MsgConfig.find(number.toInt()) : nullptr;
  enum Display { Nothing = -1, LogOnly = 0, Toast = 1, Dialog = 2 };
  if (!message || message->event == Nothing) return;
  // Code 101 leaves before the log and the table's own text: the recharge hint stands in for both,
  // and `done` isn't called. It still needs a row, and one whose event isn't -1, to get this far.
  if (number.toInt() == kNotEnoughGold) {
    rcgCom->showRcgTips();
    return;
  }
  // Events 0, 1 and 2 are all logged. An event of 0 ends here, as neither branch below takes it.
  engine::printError("GOT SERVER ERROR CODE : errCode =%d Tips = %s", number, message->text);
  // Whoever has asked hears that he is refused, whatever plays.
  if (message->event == Toast) pfmMgr->pushMsg(message->text, done, true, hold);
  if (message->event == Dialog)
    tinyCom->showModalDialog({.content = message->text, .callback2 = {this, [] {}}});
}

// --- screens ---

void GameClass::addLayer(std::shared_ptr<engine::Node> screen, int z, bool center) {
  auto* const own = dynamic_cast<UIer*>(screen.get());
  const std::string name = own ? own->getClassName() : "";
  engine::printInfo("addLayer:%s", name);
  if (own) own->scheduleInner();
  // Sent before the screen has a parent, and even when none is found below, so it doesn't tell a
  // listener that the screen stands. `openOnceInside` in Preview.cpp waits for the name sent here.
  dispatchCustomEvent(GlobalEvent::VIEW_OPEN_EVENT,
                      Value::record({{"name", name},
                                     {"addr", screen.get()},
                                     {"viewType", own ? Value(own->getViewType()) : Value("")}}));
  if (center) {
    const engine::Size size = engine::director().getVisibleSize();
    screen->setPosition({size.width / 2, size.height / 2});
  }
  const auto running = engine::director().getRunningScene();
  engine::Node* parent = z == UIZorder::NetCloseTips ? running.get() : getNowScenceObj();
  if (!parent) return;
  // The move into `addChild` empties `screen`, so the dispatcher gets the node through this
  // reference, which the parent's share keeps valid.
  const engine::Node& added = *screen;
  parent->addChild(std::move(screen), z);
  engine::touches().onChange(added);
}

void GameClass::notify(const Value& command, const Value& data) {
  if (uiManager) uiManager->notify(command, data);
  dispatchCustomEvent(GlobalEvent::ON_NOTICE, command);
}

// Listeners get the same event as from `notify`, so they can't tell the two apart.
void GameClass::redraw(int command) {
  if (uiManager) uiManager->redraw(command);
  dispatchCustomEvent(GlobalEvent::ON_NOTICE, command);
}

void GameClass::addDark(engine::Node* parent, int z) {
  // One shade at a time: while it is held, a second call changes nothing, whatever parent or z it
  // names. `removeDark` makes room for a new one.
  if (darkLayer_) return;
  darkLayer_ = makeShade();
  if (parent) {
    parent->addChild(darkLayer_, z);
  } else {
    addLayer(darkLayer_, z);
  }
}

void GameClass::removeDark() {
  if (darkLayer_) darkLayer_->removeSelf();
  darkLayer_.reset();
}

void GameClass::addMask(engine::Node* parent, int z) {
  if (!mask_) mask_ = makeShade();
  // Unlike the dark layer, the mask is kept after its removal, so having a parent, and not merely
  // existing, tells whether it is up.
  if (mask_->getParent()) return;
  if (parent) {
    parent->addChild(mask_, z);
  } else {
    addLayer(mask_, z);
  }
}

void GameClass::removeMask() {
  if (mask_) mask_->removeSelf();
}

bool GameClass::checkIsHadBlock(std::string_view text) const {
  // A plain search inside the text: the word "ab" also hits "cabin". An empty list blocks nothing.
  return std::any_of(blockStrs_.begin(), blockStrs_.end(),
                     [text](const std::string& word) { return text.find(word) != std::string_view::npos; });
}

// --- connection ---

bool GameClass::checkStopReason() const { return connectHandler->getConnectState() == ConnectState::Refused; }

void GameClass::showNetCloseTips() {
  // Each round of the retry below comes back here, which is how it ends: once the connection is
  // good or has been refused, the delayed call returns at once.
  if (checkStopReason() || !networkMgr->getNetBad()) return;
  const auto tryAgain = [this] {
    // After a timeout the way leads through the login scene, with `AUTO_LOGIN` set before the
    // change. Otherwise it tries in place, and does nothing if the connection has recovered while
    // the prompt stood.
    if (netCom->getTimeoutFlag()) {
      Build.AUTO_LOGIN = true;
      loginCom->doChangeToLoginScence();
    } else if (networkMgr->getNetBad()) {
      // An attempt under way is left to finish, as `closeNetWork` would log out and clean the
      // network in the middle of it.
      if (!connectHandler->isOnTheWay()) closeNetWork();
      tinyCom->openLoadingView();
      // The prompt comes back only while the connection is still bad.
      if (engine::Node* view = getNowScenceObj()) view->doSthDelay({this, [this] { showNetCloseTips(); }}, 2);
    }
  };
  // `destroyNetBadUI` takes the prompt back by this very text, so both must use the same constant.
  showConfirmTip({.sTip = kLostConnection,
                  .sBtnName1 = stringCfgCom.content("ensure"),
                  .sBtnName2 = stringCfgCom.content("cancel"),
                  .fCallBack1 = {this, tryAgain},
                  .fCallBack2 = {this, [this] { loginCom->doChangeToLoginScence(); }},
                  .mustAnswer = true},
                 UIZorder::NetCloseTips);
  dispatchCustomEvent(GlobalEvent::ON_GAME_CLOSE_TIPS_SHOW);
}

void GameClass::destroyNetBadUI() { takeBackTip(kLostConnection); }

void GameClass::closeNetWork(bool noReconnect) {
  loginCom->setLoginState(LoginState::Logout);
  netCom->cleanLibNetWork(false);
  // Whoever was kicked would throw the other device out.
  if (!noReconnect && !checkStopReason()) connectHandler->doConnect();
}

bool GameClass::initNetWork() {
  connectHandler->startSchedule();
  return connectHandler->doConnect();
}

void GameClass::onGameFinishLogin() {
  connectHandler->loginToGameSvr({loginCom, [this] { loginCom->waitForServer(); }});
}

bool GameClass::isGameNeedReconn() const { return scenceIdx_ != SCENCE_ID::LOGIN; }

// --- keys and quitting ---

void GameClass::onKey(const std::string& key) {
  const std::string platform = engine::phone().getPlatform();
  const bool isAndroid = platform == "android";
  if (isAndroid && key == "Menu") engine::printInfo("===on MENU clicked!===");
  // The key has another name on each platform: "AC Back" on Android, "Escape" on Windows.
  // Elsewhere nothing counts as back.
  const bool isBack = isAndroid ? key == "AC Back" : platform == "windows" && key == "Escape";
  if (!isBack || DebugCfg.USE_SLG_MAP_EDITOR) return;
  const int left = uiManager->popShowUILayer2();
  engine::printInfo("===on BACK clicked!=== len is: %d", left);
  // On Windows the key only closes screens; on Android, going back with none left also starts the
  // exit.
  if (isAndroid && left == 0) exitGame();
}

void GameClass::onSceneKey(const std::string& key) {
  if (key == "Keypad Enter") openGMView();
  if (key == "F2" && isDeveloperBuild()) {
    if (stringCfgCom.load()) {
      tipMsg("重读语言包成功！！！");
    } else {
      engine::printError(">>>Init Module `data.LanguageConfig` Failure!!!<<<");
    }
  }
  if (key == "F3" && hudCom) hudCom->forSlgViewDebug();
}

void GameClass::exitGame(bool force) {
  const auto announce = [this] {
    dispatchCustomEvent("CMD_DESTROY_EVENT", Value::record({{"timestamp", engine::deviceClock().now()}}));
  };
  // With a third-party SDK its exit view comes first, and the game's own prompt follows only if
  // that returns 0. Any other result ends the method here.
  if (force || !sdk_util::isThirdSDK()) {
    announce();
    engine::Engine::get().quit();
  } else if (sdk_util::showExitView() == 0) {
    announce();
    showConfirmTip({.sTip = "确定退出游戏？",
                    .sBtnName1 = "确定",
                    .sBtnName2 = "取消",
                    .fCallBack1 = {this, [] { engine::Engine::get().quit(); }},
                    .fCallBack2 = {this, [] {}}});
  }
}
