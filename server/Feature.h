#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/core/Demangle.h"
#include "server/GameServer.h"
#include "server/Results.h"
#include "util/Register.h"

namespace server {

/// One feature of the game: what the world keeps for it, and how it answers its commands. Each stands in a
/// file of its own in `features/`.
class Feature : public engine::Object {
 public:
  explicit Feature(GameServer& server) : server_(server) {}

  /// All players and all that is kept are there, be the world new or not: plans what is to come.
  virtual void onStart() {}
  /// The player is new in this world: gives what he starts with.
  virtual void begin(Player& /*player*/) {}
  /// The player gains something: takes out what this feature keeps as records, such as equipment. The rest
  /// are mere numbers.
  virtual void takeRecords(Player& /*player*/, std::vector<Triple>& /*gains*/, int /*source*/) {}
  /// The player's client has just logged in.
  virtual void enter(Player& /*player*/) {}
  /// It has gone.
  virtual void onLeave(Player& /*player*/) {}
  /// The player has beaten another stage of the main dungeon.
  virtual void onAdvance(Player& /*player*/) {}
  /// The player has done something that tasks count, on the map or several times at one go.
  virtual void onDeed(Player& /*player*/, Deed /*deed*/, std::int64_t /*times*/) {}
  /// The world has something to say to everybody.
  virtual void onSay(const engine::Value& /*message*/) {}
  /// What the player asked for has been done; the reply is on its way.
  virtual void onDone(Player& /*player*/, int /*command*/, const engine::Value& /*request*/,
                      const engine::Value& /*reply*/) {}

 protected:
  /// A request comes as a record, and so goes the reply. What a method pushes arrives before its reply.
  template <class Derived>
  using Method = engine::Value (Derived::*)(Player& player, const engine::Value& request);
  template <class Derived>
  void commands(const std::map<int, Method<Derived>>& table) {
    for (const auto& [command, method] : table) {
      server_.take(command, typeid(Derived), std::bind_front(method, static_cast<Derived*>(this)));
    }
  }

  /// The reply to a command that only has a result.
  static engine::Value code(int result) { return engine::Value::record({{"code", result}}); }

  GameServer& server_;
};

/// One line beside its class adds a feature to every server: `static const FeatureEntry<Mail> mailEntry;`
template <class T>
class FeatureEntry {
 public:
  FeatureEntry() {
    GameServer::MakeFeature make = [](GameServer& server) -> std::unique_ptr<Feature> {
      return std::make_unique<T>(server);
    };
    registerOnce(GameServer::featureMakers(), engine::demangle(typeid(T).name()), make);
  }
};

}  // namespace server
