#pragma once

#include <string>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"

/// The client's only way to the game server: one connection that carries requests, replies and pushes.
class NetCom : public engine::Object {
 public:
  /// Called with the decoded record and the command that it came with.
  using Reply = engine::Handler<void(const engine::Value& data, int command)>;

  /// Sends one request. `payload` is one plain value or a list, which is flattened. With a `timeout` function
  /// the request always ends: by its reply or by that call.
  void send(const engine::Value& payload, int command, Reply reply = {}, engine::Callback timeout = {});
  /// Sets the command's one handler. Unless it is persistent, it hears only the next frame of the command.
  void registerCallBack(int command, Reply handler, bool persistent = false);
  void unRegisterCallBack(int command);

  bool isConnected() const { return false; }
  void cleanLibNetWork(bool /*final*/) {}
  bool getTimeoutFlag() const { return true; }
};

/// Null before the start-up chain has made it; a hot reload makes it anew.
extern NetCom* netCom;
