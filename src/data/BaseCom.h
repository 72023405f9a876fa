#pragma once

#include <concepts>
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

class GameClass;
class UIer;
struct ModalDialogParams;
struct Question;
extern GameClass* Game;

/// Whether the server has said no.
bool isRefused(const engine::Value& reply);

/// What a caller does with the reply to his request.
struct ReplyHandler : engine::Handler<void(const engine::Value& data)> {
  using Handler::Handler;
  ReplyHandler() = default;
  ReplyHandler(Handler handler) : Handler(std::move(handler)) {}  // NOLINT: is meant to convert

  int opening = 0;  // for `BaseCom::opening`
};

/// Base of every controller. A controller asks the server, hands the answers to its data store and opens its
/// screens. Its requests are a table, one line a command, with the steps that follow the reply:
///
///     commands({
///         {Cmd::mail_list, {applyTo(&GameClass::mailDB), callback(), notify()}},
///         {Cmd::mail_delete, {[this] { reqMailList(); }}},
///         {Cmd::mail_lock, {[](const Reply& reply) { show(reply.sent["lock"]); }}},
///     });
///
/// A refused reply (its `code` isn't 0) has been reported to the player already. The steps leave it out, but
/// for the caller's callback and those that say `always`.
class BaseCom : public Module {
 public:
  BaseCom();
  ~BaseCom() override;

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
  /// Also while a battle covers it, which is when most news come.
  bool isOpenOrCovered(std::string_view name) const;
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
  std::string tryShowModalDialog(const ModalDialogParams& dialog, const std::string& tag = {},
                                 const engine::Callback& directCallback = {});
  /// The way from a tap to a request that needs the player's consent: checks, the question, the checks once
  /// more, the cost, one request. The question's functions belong to the owner.
  ///
  ///     ask(this, {.holds = [=, this] { return getLevel(building) == level; },
  ///                .text = [] { return stringCfgCom.content("slg_building_upgrade6"); },
  ///                .send = [=, this] { reqUpgrade(building, CANCEL); }});
  void ask(const engine::Object* owner, const Question& question);

 protected:
  /// Called in every frame, or at its interval, once `scheduleUpdate` has started it.
  virtual void update(double /*dt*/) {}
  /// While an update runs it starts no second one.
  void scheduleUpdate(double interval = 0);
  void unscheduleUpdate() { updateEntry_.stop(); }

  // --- requests and pushes ---
  using Done = ReplyHandler;
  struct Reply {
    int command;
    const engine::Value& data;
    const engine::Value& sent;  // what was asked, by the names of "res/protocol/requests.json"
    const Done& done;           // the caller's callback
  };
  /// One of those below, or a function of the controller's own.
  struct Step {
    template <std::invocable<const Reply&> Function>
    Step(Function function) : run(std::move(function)) {}  // NOLINT: is meant to convert
    template <std::invocable Function>
    Step(Function function) : run([function](const Reply&) { function(); }) {}  // NOLINT

    std::function<void(const Reply&)> run;
    bool alsoRefused = false;
  };
  struct Command {
    int number;
    std::vector<Step> steps;
  };

  /// What follows the replies to this controller's requests. A command without a line only has its callback.
  void commands(std::vector<Command> table);
  /// What follows every frame of these commands, be it a push or the reply to a request: then before the
  /// request's own steps.
  void pushes(std::vector<Command> table);
  /// For a callback that a refusal doesn't concern.
  Done accepted(std::function<void(const engine::Value& reply)> act);
  Done accepted(const std::function<void()>& act) {
    return accepted([act](const engine::Value&) { act(); });
  }
  /// For a request that only asks, as a new day repeats it, and whose reply opens a screen: not when it is
  /// refused or the player has turned to something else, and of several for the same command only the last.
  Done opening(std::function<void(const engine::Value& reply)> open);
  Done opening(const std::function<void()>& open) {
    return opening([open](const engine::Value&) { open(); });
  }
  /// With a `timeout` the request always ends: by its reply or by that call. What a second tap asks for again
  /// while the first waits is not sent.
  void request(int command, engine::Value::List payload, Done done = {}, engine::Callback timeout = {});

  /// Hands the data to a store.
  template <class Store>
  static Step applyTo(Store* GameClass::*store) {
    return [store](const Reply& reply) { (Game->*store)->onProtocol(reply.command, reply.data); };
  }
  /// Tells all open screens, for those that read the data or must hear of a refusal. Parts that only name the
  /// command are drawn anew by themselves.
  static Step notify();
  /// Shows a text of the language file.
  static Step toast(std::string key);
  /// Hands the reply to whoever asked, refused or not.
  static Step callback();
  static Step always(Step step);
  static Step unlessRefused(Step step);

 private:
  static void follow(const std::vector<Step>& steps, const Reply& reply);

  std::map<int, std::vector<Step>> commands_;
  int openings_ = 0;
  std::map<int, int> lastOpening_;  // by command
  std::map<std::string, engine::Weak<UIer>, std::less<>> viewMap_;
  std::map<std::string, engine::Weak<UIer>, std::less<>> lastViews_;  // also those that have left the scene
  std::map<std::string, std::shared_ptr<UIer>> viewCache_;
  engine::Timer updateEntry_;
};
