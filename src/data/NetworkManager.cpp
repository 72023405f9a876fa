#include "data/NetworkManager.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "lib/ConnectHandler.h"
#include "lib/NetCom.h"
#include "types/GlobalEvent.h"

using engine::Value;

static const GameModule gameModule("data.NetworkManager", &GameClass::networkMgr);

namespace {

constexpr std::size_t kHeartbeats = 5;
constexpr std::size_t kEnough = 3;
constexpr double kPatience = 10;

}  // namespace

NetworkManager::NetworkManager() {
  engine::events().listen(GlobalEvent::NET_PACKET_TIME_OUT, {this, [this](const Value&) {
                                                               checkNetworkState();
                                                               setNetBad(true);
                                                             }});
}

void NetworkManager::setNetBad(bool bad, bool closed) {
  engine::printRelease("Network Status : %s", bad ? "BAD" : "CONNECTED");
  engine::printRelease(engine::callTrace());
  _isNetBad = bad;
  _isNetClosed = bad && (closed || _isNetClosed);
  Game->connectHandler->setPauseUpdate(bad);
  if (!bad) Game->destroyNetBadUI();
}

void NetworkManager::checkNetworkState() {
  if (!_heartSyc.empty() || !netCom->isConnected()) return;
  for (std::size_t i = 0; i < kHeartbeats; ++i) {
    _heartSyc.insert(
        Game->connectHandler->sendHeartBeat({this, [this](const Value& heartbeat) { onAnswer(heartbeat); }}));
  }
  patience_ = engine::realTimeScheduler().after(kPatience, {this, [this] { onSilence(); }});
}

void NetworkManager::clearSyc() {
  _heartSyc.clear();
  patience_.stop();
}

void NetworkManager::onAnswer(const Value& heartbeat) {
  _heartSyc.erase(heartbeat["syc"].toInt());
  if (_heartSyc.size() > kHeartbeats - kEnough) return;
  setNetBad(false);
  clearSyc();
}

/// What is broken off connects anew by itself.
void NetworkManager::onSilence() {
  clearSyc();
  if (Game->isGameNeedReconn()) Game->closeNetWork(true);
}
