/*
 * Probes a silent server with a round of heartbeats. A timed-out packet marks the connection
 * silent and starts the round; the answers take ids out of heartSyc_, and a timer ends the round
 * after ten seconds. A set that still holds ids blocks a further round.
 */
#include "data/NetworkManager.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "lib/ConnectHandler.h"
#include "lib/NetCom.h"
#include "types/GlobalEvent.h"

using engine::Value;

static const GameModule networkManagerModule("data.NetworkManager", &GameClass::networkMgr);

namespace {

constexpr std::size_t kHeartbeats = 5;
constexpr std::size_t kEnough = 3;
constexpr double kProbePatience = 10;

}  // namespace

NetworkManager::NetworkManager() {
  engine::events().listen(GlobalEvent::NET_PACKET_TIME_OUT, {this, [this](const Value&) { onOverdue(); }});
}

void NetworkManager::setNetBad(bool bad) { Game->connectHandler->setSilent(bad); }

bool NetworkManager::getNetBad() const {
  return Game->connectHandler->getConnectState() != ConnectState::Playing;
}

bool NetworkManager::getIsNetClosed() const { return !netCom->isConnected(); }

void NetworkManager::onOverdue() {
  // The silent mark comes first, because checkNetworkState returns unless the state is Silent.
  setNetBad(true);
  checkNetworkState();
}

void NetworkManager::checkNetworkState() {
  if (!heartSyc_.empty() || Game->connectHandler->getConnectState() != ConnectState::Silent) return;
  for (std::size_t i = 0; i < kHeartbeats; ++i) {
    heartSyc_.insert(
        Game->connectHandler->sendHeartBeat({this, [this](const Value& heartbeat) { onAnswer(heartbeat); }}));
  }
  patience_ = engine::realTimeScheduler().after(kProbePatience, {this, [this] { onSilence(); }});
}

void NetworkManager::clearSyc() {
  heartSyc_.clear();
  patience_.stop();
}

void NetworkManager::onAnswer(const Value& heartbeat) {
  heartSyc_.erase(heartbeat["syc"].toInt());
  // Of five ids at most 5 - 3 = 2 may be left, so the third answer lifts the silence. The timer
  // runs on and clears the rest.
  if (heartSyc_.size() > kHeartbeats - kEnough) return;
  setNetBad(false);
}

/// What is broken off connects anew by itself.
void NetworkManager::onSilence() {
  clearSyc();
  if (Game->isGameNeedReconn()) Game->closeNetWork(true);
}
