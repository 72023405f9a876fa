/*
 * Gives screens their common frame: a layout, a dark layer behind it, touches by kind, parts that
 * are drawn anew when something happens, and the way into and out of the scene. Events and
 * commands only mark parts; tryToRefresh, driven by the tick from scheduleInner, draws the marked
 * ones while the screen is visible. onEnter registers the screen with the manager and its owner
 * and draws it, and onExit takes it from both.
 */
#include "ui/common/UIer.h"

#include <algorithm>

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "ui/common/UIManager.h"
#include "ui/common/uiext.h"

using engine::Value;

namespace {

constexpr float kShadeMargin = 300;  // screens may shake or slide

}  // namespace

UIer::UIer(std::string className, BaseCom* owner) : className_(std::move(className)), owner_(owner) {
  setContentSize(display().size);
}

UIer::~UIer() = default;

const std::string& UIer::getCsbName() const {
  static const std::string none;
  return root_ ? root_->getLayoutName() : none;
}

bool UIer::isPopUp() const { return !UIManager::isDefaultUI(className_); }

// --- layout ---

engine::Widget& UIer::loadCsb(const std::string& path) { return add(createCsbNode(path)); }

engine::Widget& UIer::loadFullCsb(const std::string& path) {
  return add(createCsbNode(path, display().size));
}

engine::Widget& UIer::add(std::shared_ptr<engine::Widget> layout) {
  root_ = std::move(layout);
  bindChildren(*root_, this);
  addChild(root_);
  return *root_;
}

engine::Callback UIer::getClick(const std::string& name) {
  return name == "onClose" ? engine::Callback{this, [this] { onClose(); }} : engine::Callback();
}

void UIer::addLogicWidget(const std::string& name, engine::Widget& widget) { logicWidgets_[name] = &widget; }

engine::Widget* UIer::getLogicWidget(const std::string& name) const {
  const auto found = logicWidgets_.find(name);
  return found == logicWidgets_.end() ? nullptr : found->second.get();
}

// --- kind ---

void UIer::setViewType(ViewType type) {
  viewType_ = type;
  const bool liesOver = type == ViewType::modal || type == ViewType::partScr;
  setDark(liesOver);
  if (liesOver) listenToTouches();
}

void UIer::setDark(bool shown, int opacity) {
  if (!darkLayer_) {
    const engine::Size size = display().size;
    // A display of 1000 by 600 gets a layer of 1600 by 1200 that starts at -300, -300 and so
    // reaches past all four edges.
    darkLayer_ = std::make_shared<engine::ColorLayer>(
        engine::Color{0, 0, 0}, opacity,
        engine::Size{size.width + 2 * kShadeMargin, size.height + 2 * kShadeMargin});
    darkLayer_->setPosition({-kShadeMargin, -kShadeMargin});
    addChild(darkLayer_, -1);
  }
  darkLayer_->setOpacity(opacity);
  darkLayer_->setVisible(shown);
}

void UIer::listenToTouches() {
  const auto began = [this](const engine::Touch& touch) {
    onTouchBegan(touch);
    return true;
  };
  setTouchListener({.began = {this, began},
                    .moved = {this, [this](const engine::Touch& touch) { onTouchMoved(touch); }},
                    .ended = {this, [this](const engine::Touch& touch) { onTouchEnded(touch); }}});
}

void UIer::onTouchEnded(const engine::Touch&) {
  // A partScr closes when a touch on it ends; a modal screen listens as well but stays open.
  if (viewType_ == ViewType::partScr) destroy();
}

// --- drawing anew ---

void UIer::redrawOn(std::vector<Part> parts) {
  parts_ = std::move(parts);
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    for (const Trigger& trigger : parts_[i].triggers) {
      // Triggers without an event wait for a command through redraw. The listeners below remember
      // only the index of their part, so parts_ must keep its order and size afterwards.
      if (trigger.event.empty()) continue;
      engine::events().listen(trigger.event, {this, [this, i](const Value&) { parts_[i].isPending = true; }},
                              *this);
    }
  }
}

void UIer::notify(const Value& command, const Value&) { redraw(command); }

void UIer::redraw(const Value& happened) {
  for (Part& part : parts_) {
    // The mark is only ever added to here: a command that doesn't concern the part must not wipe
    // out an earlier one that is still to be drawn.
    part.isPending |= std::any_of(part.triggers.begin(), part.triggers.end(), [&](const Trigger& trigger) {
      return happened == (trigger.event.empty() ? Value(trigger.command) : Value(trigger.event));
    });
  }
}

void UIer::refresh() {
  for (const Part& part : parts_) part.draw();
}

void UIer::scheduleInner() {
  // Stops the tick of an earlier call, or the screen would be checked twice a frame.
  refreshTick_.stop();
  refreshTick_ = scheduleUpdate({this, [this](double) { tryToRefresh(); }});
}

void UIer::tryToRefresh() {
  // Marks stay set while the screen is hidden and are worked off once it shows again.
  if (!isVisible()) return;
  // Marks are taken back afterwards, or a part that asks for itself would be drawn for ever.
  if (isRefreshPending_) {
    engine::guarded([this] { refresh(); });
    for (Part& part : parts_) part.isPending = false;
    isRefreshPending_ = false;
  }
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    if (!parts_[i].isPending) continue;
    engine::guarded([&] { parts_[i].draw(); });
    parts_[i].isPending = false;
  }
}

/// A long frame leaves its seconds to those that follow, so that countdowns don't fall behind.
void UIer::scheduleUpdate() {
  if (secondTick_.isRunning()) return;
  const auto count = [this, passed = 0.0](double dt) mutable {
    // The scheduler counts real time, so the time scale is applied here to keep the seconds in
    // step with the game.
    passed += dt * engine::director().getTimeScale();
    if (passed < 1) return;
    // Takes off one second instead of starting from 0: after a frame of 2.5 seconds 1.5 are left,
    // and the next frame fires again.
    passed -= 1;
    onSecondEvent();
  };
  secondTick_ = engine::realTimeScheduler().every(0, {this, count}, this);
}

// --- life ---

void UIer::addToScene(int z) { Game->addLayer(shared_from_this(), z); }

// The layout must be loaded before, as root_ is used unchecked. Sizes are set before the screen is
// added, because entering the scene draws it.
void UIer::addToPage(engine::Node& place) {
  setViewType(ViewType::pageScr);
  setContentSize(place.getContentSize());
  root_->setContentSize(place.getContentSize());
  root_->refreshLayout();
  scheduleInner();
  place.addChild(shared_from_this());
}

void UIer::onEnter() {
  if (Game->uiManager) Game->uiManager->addLayer(*this);
  if (owner_) owner_->addView(*this);
  // What has happened while the screen wasn't in the scene has passed it by.
  requestRefresh();
  // Fills the screen without waiting for a tick. If addLayer has just hidden it, nothing is drawn
  // and the request stays.
  tryToRefresh();
}

void UIer::onExit() {
  if (Game->uiManager) Game->uiManager->erase(*this);
  if (owner_) owner_->eraseView(*this);
}

void UIer::destroy(const engine::Callback& afterClose) {
  const auto alive = weak_from_this().lock();  // its own button may have called
  isDirty_ = true;
  if (viewType_ != ViewType::pageScr) engine::touches().onChange(*this);
  removeSelf();
  // Comes last, when the screen has been taken out of the scene, so the callback can open the next
  // one.
  afterClose();
}

void UIer::onClose() {
  destroy();
  // The screen may be gone after destroy, so nothing here may touch its members.
  Game->tinyCom->clearMem();
}
