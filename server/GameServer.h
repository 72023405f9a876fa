#pragma once

#include <asio/ip/tcp.hpp>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "server/Days.h"
#include "server/KeptWorld.h"
#include "server/States.h"
#include "types/Triple.h"

struct Frame;

namespace engine {
class Clock;
class Scheduler;
}  // namespace engine

namespace server {

enum class Deed;
class Battles;
class Feature;
class Leagues;
class Player;
class Session;
class World;

/// The game server: one world that all players share. It answers the login and the heartbeat; `features/`
/// holds the rest.
class GameServer : public engine::Object {
  struct Parts;
  const std::unique_ptr<Parts> parts_;

 public:
  /// Port 0 takes a free one. What falls due later waits on `timers`. A world that has been kept goes on, and
  /// makes up for the time since then.
  GameServer(asio::io_context& context, const engine::Clock& clock, engine::Scheduler& timers,
             unsigned short port, std::string loginKey, const KeptWorld& kept = {});
  ~GameServer() override;
  unsigned short port() const { return acceptor_.local_endpoint().port(); }

  /// Seconds since the epoch, as this world counts them. An event that fell due while nobody played sees the
  /// moment at which it was due.
  double now() const;
  /// The same by the clock, whatever is being made up for.
  double present() const;
  /// For what concerns clients, such as late answers: it is forgotten when the server ends. What belongs to
  /// the world goes by `world.agenda.at`.
  void at(double time, engine::Callback action);
  double clockAhead = 0;  // seconds that the world is ahead of this device's clock, as that was at the start
  std::int64_t today() const { return dayOf(now()); }
  /// The day since this world was opened, from 1, and when that day 1 began.
  std::int64_t openDay() const { return today() - opened_ + 1; }
  double openTime() const { return startOf(opened_); }

  /// All of it that lasts, as it is now.
  KeptWorld pack();
  /// Something has been paid for: writes the world at once.
  engine::Callback saveNow;

  /// Whose accounts begin at the very beginning. In tests most players have come far.
  std::function<bool(const std::string& account)> isNewcomer = [](const std::string& account) {
    return account.starts_with("new");
  };
  /// What new accounts hold from the start, but for those that have yet to create their role.
  std::vector<Triple> purse;

  /// The account's player, who is made when the account is new.
  Player& getPlayer(const std::string& account);
  /// Those who live here without a client, from the start. Everybody is a friend of the first dozen.
  std::vector<Player*> neighbours;
  bool isNeighbour(const Player& player) const;
  /// Null when nobody has the id.
  Player* findPlayer(std::int64_t id) const;
  const std::map<std::string, std::unique_ptr<Player>>& players() const { return players_; }

  /// Lets every feature know that the player is there.
  void enter(Player& player);
  /// Lets every feature know that the player has beaten another stage of the main dungeon.
  void tellAdvance(Player& player);
  /// The same for what he has asked for, or what is done for him as if he had.
  void tellDone(Player& player, int command, const engine::Value& request, const engine::Value& reply);
  /// The same for what his teams do far away.
  void tellDeed(Player& player, Deed deed, std::int64_t times = 1);
  /// Pushes it to everybody who plays.
  void tellAll(int command, const engine::Value& message) const;
  /// Says something to everybody in the chat, in the world's own voice. "[1]" stands for the first parameter.
  void say(const std::string& content, const engine::Value::List& params = {});
  /// The same, and it runs across the screen.
  void announce(const std::string& content, const engine::Value::List& params = {});

  /// What is kept for all of them together, as `player.of` does for one.
  template <class State>
  State& of() {
    return states_.of<State>();
  }

  // Made out of sight, so that a change of the map compiles only those anew who use it.
  Battles& battles;
  Leagues& leagues;
  /// The map on which all castles stand.
  World& world;

  /// Does what the player asks for, and gives the fields of the reply.
  engine::Value perform(Player& player, int command, const engine::Value& request);
  /// What answers a command with the fields of the reply.
  using Answer = std::function<engine::Value(Player&, const engine::Value& request)>;
  std::map<int, Answer> commands;
  /// Throws when another feature has taken the command.
  void take(int command, const std::type_info& feature, Answer answer);

  /// How a command answers instead of well.
  struct Behaviour {
    int error = 0;     // refused with this result code
    double delay = 0;  // seconds
    bool silent = false;
  };
  std::map<int, Behaviour> behaviours;
  /// Sees every request before it is answered.
  std::function<void(const Frame&)> onRequest;

  /// Whether bytes are still on their way to a client.
  bool isDelivering() const;

 private:
  template <class>
  friend class FeatureEntry;
  using MakeFeature = std::unique_ptr<Feature> (*)(GameServer&);
  /// By the names of their classes: the order in which they hear of things must not depend on the linker.
  static std::map<std::string, MakeFeature>& featureMakers();

  Player& addPlayer(int id, const std::string& account);
  void goOnFrom(const KeptWorld& kept);
  void goOnAt(double time, double clock);

  void accept();
  void receive(Session& session, const Frame& frame);
  void answer(Session& session, const Frame& frame, int error);
  engine::Value respond(Session& session, const Frame& frame);
  engine::Value logIn(Session& session, const std::string& cipher);
  void logOut(const Session& session);
  void leave(Player& player);

  asio::ip::tcp::acceptor acceptor_;
  States states_;
  const engine::Clock& clock_;
  const double steadyStart_;  // when its steady time began, by the device's clock at the start
  std::int64_t opened_ = today();
  const int firstId_;  // of its players
  engine::Scheduler& timers_;
  std::string loginKey_;
  std::vector<std::weak_ptr<Session>> sessions_;
  std::map<std::string, std::unique_ptr<Player>> players_;  // by account
  std::vector<std::unique_ptr<Feature>> features_;
  std::map<int, const std::type_info*> takenBy_;  // by command
};

}  // namespace server
