#pragma once

#include <cstdint>
#include <string>

#include "data/BaseCom.h"

/// Connects to the chosen game server, logs in, and sends the heartbeat, which also sets the server clock.
class ConnectHandler : public BaseCom {
 public:
  ConnectHandler();
  void clear() override { identity_.clear(); }

  void setGameSvrIpPort(const std::string& host, int port);
  /// Starts the heartbeat's update. A second call changes nothing.
  void startSchedule() { scheduleUpdate(); }
  /// False, with a toast, without a host.
  bool doConnect();
  void onLogout() { stopHeartBeat(); }

  /// `done` runs once the server has let the player in. He stays the same until he logs out, whoever signs in
  /// on this device meanwhile.
  void loginToGameSvr(engine::Callback done = {});
  /// This server hasn't answered the login yet, and still can.
  bool isLoggingIn(const std::string& host, int port) const;

  using Answer = engine::Handler<void(const engine::Value& heartbeat)>;
  /// Returns the number that the answer will carry.
  std::int64_t sendHeartBeat(Answer answer = {});
  void startHeartBeat();
  void stopHeartBeat() { heartBeating_ = false; }
  /// While the connection is bad, the update rests.
  void setPauseUpdate(bool pause);

 private:
  void onLoginReply(const engine::Value& reply, const engine::Callback& done);
  void onRefused(const engine::Value& reason);
  void onLoginTimeout();
  void update(double dt) override;
  const engine::Value::List& identity();

  std::string nServerHost_;
  int nServerPort_ = 0;

  engine::Value::List identity_;  // as the last login request told it
  bool isLoginUnanswered_ = false;

  bool pauseUpdate_ = false;
  bool heartBeating_ = false;
  double heart_cnt_ = 0;             // seconds until the next heartbeat
  std::int64_t heartSyc_ = 1;        // counts the heartbeats, over all connections
  double last_recv_heart_beat_ = 0;  // or the login, or the end of a pause, on the steady clock
};
