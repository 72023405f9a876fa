#pragma once

#include <cstdint>
#include <string>

#include "data/BaseCom.h"

/// How things stand between this client and the game server. docs/architecture.md tells what leads from one
/// to the next.
enum class ConnectState {
  Offline,     // nobody wants a connection, or the player is asked whether he does
  Connecting,  // an attempt is under way, or follows in a moment
  LoggingIn,   // connected; the server hasn't answered the login yet
  Playing,     // it has let the player in
  Silent,      // it leaves requests unanswered since; heartbeats find out whether it is still there
  Refused,     // it doesn't want this client back
};

/// Connects to the chosen game server, logs in, and sends the heartbeat, which also sets the server clock.
/// The connection's one state is kept here, and changes nowhere else: `NetCom` tells what becomes of the
/// socket, `NetworkManager` whether the server answers.
class ConnectHandler : public BaseCom {
 public:
  ConnectHandler();
  void clear() override { identity_.clear(); }

  ConnectState getConnectState() const { return state_; }
  /// There is a connection, or one is on its way.
  bool isWanted() const { return state_ != ConnectState::Offline && state_ != ConnectState::Refused; }
  /// The way in may still lead there: who began it anew would only wait as long again.
  bool isOnTheWay() const;
  bool isOnTheWayTo(const std::string& host, int port) const;

  // --- the way in ---
  /// Whoever is signed in by now will log in there.
  void setGameSvrIpPort(const std::string& host, int port);
  /// Starts the heartbeat's update. A second call changes nothing.
  void startSchedule() { scheduleUpdate(); }
  /// False, with a toast, without a host.
  bool doConnect();
  /// `done` runs once the server has let the player in. He stays the same until he logs out, whoever signs in
  /// on this device meanwhile.
  void loginToGameSvr(engine::Callback done = {});

  // --- what has happened ---
  /// The connection has ended, or couldn't be made. Unless the next one has been ordered already, it follows
  /// by itself, a few times.
  void onClosed(bool isNextOrdered);
  /// It was broken off for good.
  void onCalledOff();
  /// The server has thrown this client out; the reason is a `GAME_NETCLOSE_REASON`.
  void onRefused(int reason);
  /// The server leaves the player without answers, or answers again.
  void setSilent(bool isSilent);

  using Answer = engine::Handler<void(const engine::Value& heartbeat)>;
  /// Returns the number that the answer will carry.
  std::int64_t sendHeartBeat(Answer answer = {});

 private:
  void enter(ConnectState state);
  void onConnected();
  void giveUp();
  void onLoginReply(const engine::Value& reply, const engine::Callback& done);
  void onLoginRefused(const engine::Value& reason);
  void onLoginTimeout();
  void update(double dt) override;
  const engine::Value::List& identity();

  ConnectState state_ = ConnectState::Offline;
  double since_ = 0;  // on the steady clock

  std::string nServerHost_;
  int nServerPort_ = 0;
  engine::Value::List identity_;  // as the last login request told it

  int retries_ = 0;  // since the last time that it gave up
  engine::Timer retry_;
  engine::Timer patience_;  // from the first attempt until one succeeds

  double heart_cnt_ = 0;             // seconds until the next heartbeat
  std::int64_t heartSyc_ = 1;        // counts the heartbeats, over all connections
  double last_recv_heart_beat_ = 0;  // or since when the server is known to answer, on the steady clock
};
