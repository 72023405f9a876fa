#include "data/BaseCom.h"

#include <cxxabi.h>

#include <cstdlib>

#include "GameClass.h"
#include "data/DataStore.h"
#include "data/GameCom.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "lib/NetCom.h"
#include "lib/TimeEx.h"
#include "ui/common/UIer.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

namespace {

std::string classNameOf(const BaseCom& controller) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(typeid(controller).name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : "";
}

}  // namespace

BaseCom::BaseCom() = default;
BaseCom::~BaseCom() { BaseCom::destroy(); }

void BaseCom::destroy() {
  doDestroy();
  unscheduleUpdate();
  for (engine::Timer& timer : std::exchange(timers_, {})) timer.stop();
  for (const auto listener : std::exchange(listeners_, {})) engine::events().remove(listener);
}

// --- screens ---

void BaseCom::addView(UIer& screen) {
  if (!screen.getClassName().empty()) _viewMap[screen.getClassName()] = &screen;
}

void BaseCom::eraseView(const UIer& screen) {
  // A newer screen of the same class keeps its entry.
  const auto found = _viewMap.find(screen.getClassName());
  if (found != _viewMap.end() && found->second.get() == &screen) _viewMap.erase(found);
}

UIer* BaseCom::getView(std::string_view name) const {
  const auto found = _viewMap.find(name);
  return found == _viewMap.end() ? nullptr : found->second.get();
}

void BaseCom::refreshView(std::string_view name) {
  const auto open = _viewMap;
  for (const auto& [className, screen] : open) {
    if (screen && (name.empty() || name == className)) screen->requestRefresh();
  }
}

void BaseCom::closeView(std::string_view name) {
  const auto open = _viewMap;
  for (const auto& [className, screen] : open) {
    if (screen && (name.empty() || name == className)) screen->removeSelf();
  }
}

void BaseCom::preloadView(const std::string& path, const MakeScreen& make) {
  auto& screen = _viewCache[path];
  if (!screen) screen = make();
}

void BaseCom::addViewToScene(const std::string& path, const MakeScreen& make) {
  const auto found = _viewCache.find(path);
  if (found == _viewCache.end()) engine::printError("%s file is not preload", path);
  Game->addLayer(found == _viewCache.end() ? make() : found->second);
}

void BaseCom::removeUnusedViews() {
  std::erase_if(_viewCache, [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::string BaseCom::tryShowModalDialog(const ModalDialog& dialog, const std::string& tag,
                                        const engine::Callback& directCallback) {
  const std::string key =
      Game->playerDB->getPlayerUid().print() + TimeEx::getDateForKey() + classNameOf(*this) + tag + "no_Tips";
  if (Game->localDB->getStringForKey(key) != "true") {
    Game->tinyCom->showModalDialog(dialog, true, key);
  } else if (directCallback) {
    directCallback();
  } else {
    dialog.callback2();
  }
  return key;
}

// --- schedules and events ---

engine::Timer BaseCom::schedule(std::function<void(double)> function, double interval) {
  timers_.push_back(engine::scheduler().every(interval, {this, std::move(function)}));
  return timers_.back();
}

engine::Timer BaseCom::scheduleUpdate(double interval) {
  if (!_updateEntry.isRunning()) {
    _updateEntry = engine::scheduler().every(interval, {this, [this](double dt) { update(dt); }});
  }
  return _updateEntry;
}

engine::EventDispatcher::Id BaseCom::registerEventListener(std::string_view event,
                                                           std::function<void(const Value&)> function,
                                                           int priority) {
  if (event.empty() || !function) {
    engine::printError("add nil Event Listener");
    return 0;
  }
  listeners_.push_back(engine::events().listen(event, {this, std::move(function)}, priority));
  return listeners_.back();
}

void BaseCom::removeEventListener(engine::EventDispatcher::Id listener) {
  if (std::erase(listeners_, listener) > 0) engine::events().remove(listener);
}

// --- requests and pushes ---

void BaseCom::commands(std::vector<Command> table) {
  for (Command& command : table) commands_[command.number] = std::move(command.steps);
}

void BaseCom::pushes(std::vector<Command> table) {
  for (Command& push : table) {
    netCom->registerCallBack(push.number,
                             {this,
                              [this, steps = std::move(push.steps)](const Value& data, int command) {
                                follow(steps, {command, data, {}});
                              }},
                             true);
  }
}

void BaseCom::request(int command, Value::List payload, Done done, engine::Callback timeout) {
  netCom->send(Value(std::move(payload)), command,
               {this,
                [this, done = std::move(done), command](const Value& data, int) {
                  follow(commands_[command], {command, data, done});
                }},
               std::move(timeout));
}

void BaseCom::follow(const std::vector<Step>& steps, const Reply& reply) {
  const bool isRefused = reply.data["code"].toNumber().toInt() != 0;
  for (const Step& step : steps) {
    if (!isRefused || step.alsoRefused) step.run(reply);
  }
}

BaseCom::Step BaseCom::applyToStore() {
  return {[this](const Reply& reply) { _DB->onProtocol(reply.command, reply.data); }};
}

BaseCom::Step BaseCom::notify() {
  return {[](const Reply& reply) { Game->notify(reply.command, reply.data); }};
}

BaseCom::Step BaseCom::toast(std::string key) {
  return {[key = std::move(key)](const Reply&) { Game->tipMsg(stringCfgCom.content(key)); }};
}

BaseCom::Step BaseCom::then(std::function<void()> function) {
  return {[function = std::move(function)](const Reply&) { function(); }};
}

BaseCom::Step BaseCom::then(std::function<void(const Value&)> function) {
  return {[function = std::move(function)](const Reply& reply) { function(reply.data); }};
}

BaseCom::Step BaseCom::callback() {
  return {[](const Reply& reply) { reply.done(reply.data); }, true};
}

BaseCom::Step BaseCom::always(Step step) {
  step.alsoRefused = true;
  return step;
}
