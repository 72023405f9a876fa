/*
 * Passes calls from the rest of the game on to the open HUD, and reacts when the app leaves for
 * the background and returns. The methods for the open screen look it up anew through `openHud`,
 * and without a HUD they do nothing. `lastOnBackTime_` is set on leaving and used up on the
 * return, where its age decides between closing the connection and merely asking for new chat.
 */
#include "ui/hud/HudCom.h"

#include <cmath>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/NetworkManager.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "types/ChatType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/hud/HudView.h"
#include "util/common_util/Nodes.h"

using engine::Value;

static const GameModule hudComModule("ui.hud.HudCom", &GameClass::hudCom);
static const SystemEntry hudComSystem(
    E_SYSTEM_TYPE::HUD,
    {.open = [](int) { Game->gameSystemCom->openHomeViewWithcloseSlgMapIfExist(); }, .closesOthers = true});

namespace {

// Null when no HUD is open, so each caller checks it first. The pointer is not stored, since the
// screen can close between two calls.
HudView* openHud() { return Game->hudCom->getView<HudView>("HudView"); }

// Fractions are cut before times are compared: leaving at 10.1 and returning at 310.9 counts as
// 300, which is not yet more than `kLong`.
double wholeSeconds() { return std::floor(engine::deviceClock().now()); }

}  // namespace

HudCom::HudCom() {
  engine::events().listen(engine::EngineEvent::kBackground,
                          {this, [this](const engine::Value&) { lastOnBackTime_ = wholeSeconds(); }});
  engine::events().listen(engine::EngineEvent::kForeground,
                          {this, [this](const engine::Value&) { onForeground(); }});
  engine::events().listen(
      "event_undef_font",
      {this, [](const engine::Value&) { Game->tipMsg(stringCfgCom.content("please_use_chinese_font")); }});
}

/// After a long time the server has given up the old connection. The login on a new one asks for everything,
/// also for what has been said meanwhile.
void HudCom::onForeground() {
  constexpr double kLong = 300;
  // Without a noted time the absence is 0, so such a return cannot close the connection. The reset
  // below makes each noted time count once.
  const double away = lastOnBackTime_ ? wholeSeconds() - *lastOnBackTime_ : 0;
  lastOnBackTime_.reset();
  const int scene = Game->getScenceIdx().value_or(0);
  if (away > kLong && scene == SCENCE_ID::PLATEFORM) {
    return common_util::doSthNextFrame({this, [] { Game->closeNetWork(); }});
  }
  // Later scenes get here even after a long absence: the connection is kept there, and only the
  // three chat channels are asked for.
  if (scene < SCENCE_ID::PLATEFORM || Game->networkMgr->getNetBad()) return;
  for (const int channel : {E_CHAT_CHANNEL::CN_WORLD, E_CHAT_CHANNEL::CN_LEAGUE, E_CHAT_CHANNEL::CN_SYSTEM}) {
    Game->chatCom->reqToUodateChatData(channel);
  }
}

void HudCom::onDisconnected() {
  // Tells the listeners that the lock is off, so that one set before the connection broke does not
  // outlast it.
  Game->dispatchCustomEvent(GlobalEvent::ON_HUDVIEW_LOCK_CHANGE, Value::record({{"bLock", false}}));
}

// --- the open screen ---

void HudCom::showHudView() { std::make_shared<HudView>()->addToScene(); }

void HudCom::hideHud() {
  if (HudView* const hud = openHud()) hud->changeVisible(false);
}

void HudCom::show() {
  if (HudView* const hud = openHud()) hud->changeVisible(true);
}

void HudCom::hide(const std::vector<std::string>& parts) {
  HudView* const hud = openHud();
  for (const std::string& part : parts) {
    if (hud) hud->hide(part);
  }
}

void HudCom::changeHudShowType(E_HUD_VIEW_TYPE::Type type) {
  if (HudView* const hud = openHud()) hud->changeShowType(type);
}

void HudCom::pushdHudShowType(E_HUD_VIEW_TYPE::Type type) {
  if (HudView* const hud = openHud()) hud->pushdShowType(type);
}

void HudCom::popdHudShowType() {
  if (HudView* const hud = openHud()) hud->popdShowType();
}

void HudCom::forSlgViewDebug() {
  if (HudView* const hud = openHud()) hud->rebuildMapControls();
}

void HudCom::playAddResAnimation(engine::Node& layer, engine::Vec2 start,
                                 const std::vector<engine::Widget*>& targets) {
  if (HudView* const hud = openHud()) hud->gains().playAddResAnimation(layer, start, targets);
}
