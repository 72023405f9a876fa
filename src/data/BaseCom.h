#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Module.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scheduler.h"

class DataStore;
class UIer;
struct ModalDialog;

/// Base of every controller. A controller asks the server, hands the answers to its data store and opens its
/// screens. Its requests are a table, one line a command, with the steps that follow the reply:
///
///     commands({
///         {19000, {applyToStore(), notify(), callback()}},
///         {19003, {applyToStore(), toast("mail_deleted"), notify(), callback()}},
///     });
///
/// A refused reply (its `code` isn't 0) has been reported to the player already. Steps leave it out, but for
/// the caller's callback and those that say `always`.
class BaseCom : public Module {
 public:
  BaseCom();
  ~BaseCom() override;
  void destroy() override;

  DataStore* getDB() const { return _DB; }

  // --- open screens, by class name ---
  /// Screens call these when they enter and leave the scene.
  void addView(UIer& screen);
  void eraseView(const UIer& screen);
  UIer* getView(std::string_view name) const;
  template <class Screen>
  Screen* getView(std::string_view name) const {
    return dynamic_cast<Screen*>(getView(name));
  }
  bool isOpen(std::string_view name) const { return getView(name) != nullptr; }
  /// Without a name: every open screen of this controller.
  void refreshView(std::string_view name = {});
  void closeView(std::string_view name = {});

  // --- screens built ahead of time, by module path ---
  using MakeScreen = std::function<std::shared_ptr<UIer>()>;
  void preloadView(const std::string& path, const MakeScreen& make);
  /// A screen that was not built ahead is built now, with a log line.
  void addViewToScene(const std::string& path, const MakeScreen& make);
  /// Lets go of those that nothing else holds.
  void removeUnusedViews();

  /// Asks the player, unless he has silenced this question for the rest of the day: then the answer is yes.
  /// Returns the key that the silence is kept under.
  std::string tryShowModalDialog(const ModalDialog& dialog, const std::string& tag = {},
                                 const engine::Callback& directCallback = {});

 protected:
  /// Runs on its schedule once `scheduleUpdate` has started it.
  virtual void update(double /*dt*/) {}
  /// The controller's own part of `destroy`.
  virtual void doDestroy() {}

  // --- schedules and events, which end with the controller ---
  engine::Timer schedule(std::function<void(double)> function, double interval = 0);
  /// While an update runs it starts no second one.
  engine::Timer scheduleUpdate(double interval = 0);
  void unscheduleUpdate() { _updateEntry.stop(); }
  engine::EventDispatcher::Id registerEventListener(std::string_view event,
                                                    std::function<void(const engine::Value&)> function,
                                                    int priority = 1);
  void removeEventListener(engine::EventDispatcher::Id listener);

  // --- requests and pushes ---
  struct Reply;
  using Done = engine::Handler<void(const engine::Value& data)>;
  struct Step {
    std::function<void(const Reply&)> run;
    bool alsoRefused = false;
  };
  struct Command {
    int number;
    std::vector<Step> steps;
  };
  struct Reply {
    int command;
    const engine::Value& data;
    const Done& done;  // the caller's callback
  };

  /// What follows the replies to this controller's requests.
  void commands(std::vector<Command> table);
  /// What follows frames that the server sends by itself.
  void pushes(std::vector<Command> table);
  /// With a `timeout` the request always ends: by its reply or by that call.
  void request(int command, engine::Value::List payload, Done done = {}, engine::Callback timeout = {});

  Step applyToStore();
  Step notify();
  /// Shows a text of the language file.
  Step toast(std::string key);
  /// Something of the controller's own, such as asking for more.
  Step then(std::function<void()> function);
  Step then(std::function<void(const engine::Value& data)> function);
  /// Hands the reply to whoever asked, refused or not.
  Step callback();
  static Step always(Step step);

  DataStore* _DB = nullptr;

 private:
  void follow(const std::vector<Step>& steps, const Reply& reply);

  std::map<int, std::vector<Step>> commands_;
  std::map<std::string, engine::Weak<UIer>, std::less<>> _viewMap;
  std::map<std::string, std::shared_ptr<UIer>> _viewCache;
  std::vector<engine::EventDispatcher::Id> listeners_;
  engine::Timer _updateEntry;
  std::vector<engine::Timer> timers_;
};
