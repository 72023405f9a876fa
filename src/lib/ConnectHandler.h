#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Handler.h"

/// The connection to the game server.
class ConnectHandler : public Module {
 public:
  void startSchedule() { NOT_BUILT(); }
  void doConnect() { NOT_BUILT(); }
  void registerConnectOkCallBack(engine::Callback /*function*/) { NOT_BUILT(); }
  void loginToGameSvr() { NOT_BUILT(); }
  bool isDoingConnect() const { NOT_BUILT({}); }
  void reinitConnectEnv() { NOT_BUILT(); }
  void onLogout() { NOT_BUILT(); }
};
