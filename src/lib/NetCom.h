#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"
#include "lib/HostProbe.h"
#include "lib/PendingRequests.h"
#include "lib/protocol/Frame.h"

namespace engine {
class Socket;
}

/// The client's only way to the game server: one connection that carries requests, replies and pushes.
/// Everything that arrives waits for the tick, which handles it in order, once a frame.
class NetCom : public engine::Object {
 public:
  /// Called with the decoded record and the command that it came with.
  using Reply = PendingRequests::Reply;

  NetCom();
  ~NetCom() override;
  /// Starts the tick, which needs `Game`.
  void startSchedule();

  // --- requests and pushes ---
  /// Sends one request. `payload` is one plain value or a list, which is flattened. With a `timeout` function
  /// the request always ends: by its reply or by that call. `kept` is let go once the player needn't wait any
  /// more. On a new connection the login goes first, and all others wait for it.
  void send(const engine::Value& payload, int command, Reply reply = {}, const engine::Callback& timeout = {},
            std::shared_ptr<void> kept = {});
  /// Sets the command's one handler. Unless it is persistent, it hears only the next frame of the command.
  void registerCallBack(int command, Reply handler, bool persistent = false);
  void unRegisterCallBack(int command) { handlers_.erase(command); }

  // --- the connection, whose state `ConnectHandler` keeps ---
  /// Connects in the next tick, in place of the connection that there is. False, with a toast, without a
  /// host.
  bool initNetWork(const std::string& host, int port, engine::Callback onConnected);
  /// Breaks the connection off: for good, or so that the next one may follow by itself.
  void cleanLibNetWork(bool final);
  bool isConnected() const;
  /// The server has been silent for so long that only a new login helps.
  bool getTimeoutFlag() const;
  /// False while the device is offline.
  bool isHostFound() const { return probe_.isFound(); }

 private:
  enum class SocketEvent { Create, Connected, Close };
  struct Target {
    std::string host;
    int port = 0;
    engine::Callback onConnected;
  };
  struct PushHandler {
    Reply function;
    bool persistent;
  };

  void sendHeldBack();

  void tick(double dt);
  void handleSocketEvents();
  void createSocket();
  void onConnected();
  void onClose();
  void forgetAttempts();
  void forgetConnection();

  void receive(std::string_view bytes);
  void receive_message();
  void handleFrame(const Frame& frame);

  engine::Timer update_;
  HostProbe probe_;

  Target next_;
  Target current_;
  std::unique_ptr<engine::Socket> socket_;
  std::deque<SocketEvent> events_;
  /// Requests on a new connection, until the login has gone out; then there is no list.
  std::optional<std::vector<std::function<void()>>> heldBack_;

  int sequence_ = 1;
  PendingRequests pending_;
  std::map<int, PushHandler> handlers_;
  FrameReader reader_;
  std::deque<Frame> received_;
  std::optional<double> lastReceived_;  // on the steady clock
};

/// The one that there is, or null. A hot reload makes it anew.
extern NetCom* netCom;
