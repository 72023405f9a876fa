/*
 * Decides when toasts, flying icons and power banners may show. Callers that need quiet take a
 * Hold, and while one is out, messages are dropped or put off and power changes merge into held_.
 * The last Hold to go replays what was kept. The screens are opened on demand by show() and
 * destroyed by update() once idle.
 */
#include "ui/perform/PerformMgr.h"

#include <utility>

#include "GameClass.h"
#include "config/CommonTipsConfig.h"
#include "data/AttrCom.h"
#include "data/LogicCom.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIManager.h"
#include "ui/hud/HudView.h"
#include "ui/perform/PerformView.h"
#include "ui/perform/TipsView.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Nodes.h"

static const GameModule performMgrModule("ui.perform.PerformMgr", &GameClass::pfmMgr);

PerformMgr::PerformMgr() {
  scheduleUpdate();
  pushes({{Cmd::common_tip, {[this](const Reply& push) { onServerTip(push.data["id"].toInt<int>()); }}}});
  engine::events().listen(GlobalEvent::ON_ROLE_ATTR_ADD,
                          {this, [this](const engine::Value& change) { onAttrAdd(change); }});
}

/// Whoever holds the messages lets them go himself.
void PerformMgr::clear() {
  powerEff_ = true;
  held_.reset();
  foretold_.reset();
  delayed_.clear();
}

/// Above the dialogs that they answer to.
constexpr int kToasts = UIZorder::MsgTips + 1;

/// The open screen, or a new one; null while there is no scene.
template <class View>
View* PerformMgr::show(const char* name, int z) {
  if (!isOpen(name)) std::make_shared<View>(this)->addToScene(z);
  return getView<View>(name);
}

/// Both screens go as soon as they have nothing to show.
void PerformMgr::update(double) {
  auto* const tips = getView<TipsView>("TipsView");
  if (tips && tips->isIdle()) tips->destroy();
  auto* const perform = getView<PerformView>("PerformView");
  if (perform && perform->isIdle()) perform->destroy();
}

// --- messages ---

void PerformMgr::pushMsg(const std::string& text, const engine::Callback& done, bool force, double hold) {
  if (isLockMsg() && !force) {
    // Put off only if every holder asked for delay; with two holders of whom one didn't, the
    // message is lost. The replay comes through here again, so a new lock can put it off once
    // more.
    if (delays_ == holders_) delayed_.push_back({this, [=, this] { pushMsg(text, done, force, hold); }});
    return;
  }
  if (auto* view = show<TipsView>("TipsView", kToasts)) view->showMsg(text, done, hold);
}

// Doesn't ask for the lock, unlike pushMsg().
void PerformMgr::showTips(const std::string& text, const std::string& icon) {
  if (auto* view = show<TipsView>("TipsView", kToasts)) view->showTips(text, icon);
}

void PerformMgr::onServerTip(int id) {
  const auto tell = [this, id] {
    if (CommonTipsConfig.find(id)) showTips(CommonTipsConfig.content(id), CommonTipsConfig.icon(id));
  };
  Game->uiManager->pushCmd({this, tell}, "HudView");
}

Hold PerformMgr::holdMsg(Toasts toasts) {
  const int delay = toasts == Toasts::Delayed ? 1 : 0;
  ++holders_;
  delays_ += delay;
  // Letting go undoes exactly what was added above, so delays_ never exceeds holders_.
  return Hold{{this, [this, delay] {
                 delays_ -= delay;
                 if (--holders_ == 0) tellHeld();
               }}};
}

/// In the next frame: who has let go may be a scene on its way out.
void PerformMgr::tellHeld() {
  // The power is copied into the callback, because held_ is emptied before the next frame.
  if (held_) common_util::doSthNextFrame({this, [this, power = *held_] { playPowerUp(power); }});
  held_.reset();
  for (const engine::Callback& toast : std::exchange(delayed_, {})) common_util::doSthNextFrame(toast);
}

// --- gains ---

void PerformMgr::showFlyTools(const std::vector<Triple>& gains) {
  constexpr int kFewest = 4;
  constexpr int kMost = 7;
  if (isLockMsg() || gains.empty() || Game->uiManager->isHasPopUi()) return;
  const auto* hud = Game->uiManager->getLayer<HudView>("HudView");
  // All icons fly to the widget of the first gain; without one on the HUD nothing flies.
  engine::Widget* const target = hud ? hud->getWidget(gains.front()) : nullptr;
  if (!target) return;
  std::vector<std::string> icons;
  for (const Triple& gain : gains) {
    const bool isMoney = gain.type == E_ROLE_ATTR_TYPE::ASSETS;
    // Growing the list fills the new places with this gain's icon. Money for which 5 is drawn,
    // followed by one item, makes 6 icons.
    icons.resize(icons.size() + (isMoney ? engine::randomSource().whole(kFewest, kMost) : 1),
                 Game->attrCom->getIcon(gain));
  }
  if (auto* view = show<PerformView>("PerformView")) view->flyTools(icons, *target);
}

void PerformMgr::onAttrAdd(const engine::Value& change) {
  const bool isPower =
      change["type"].toInt() == E_ROLE_ATTR_TYPE::PLAYER && change["sub_type"].toInt() == E_BASE_ATTR::POWER;
  const PowerChange power{change["old_value"].toInt(), change["value"].toInt()};
  // A change from zero or less gets no banner.
  if (!isPower || power.before <= 0) return;
  // A foretold gain is swallowed: with 50 foretold, 1000 to 1050 shows nothing here. The exchange
  // forgets it even when the numbers differ, so it covers one change of power at most.
  if (std::exchange(foretold_, std::nullopt) == power.now - power.before) return;
  Game->logicCom->addCmd({this, [this] { return powerEff_; }}, {this, [this, power] { playPowerUp(power); }});
}

void PerformMgr::playPowerUp(PowerChange change) {
  if (isLockMsg()) {
    // One banner will show all changes since the lock.
    held_ = {held_ ? held_->before : change.before, change.now};
  } else if (auto* view = show<PerformView>("PerformView")) {
    view->playPowerUp(change.before, change.now);
  }
}
