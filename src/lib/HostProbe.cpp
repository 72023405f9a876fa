/*
 * Looks up the configured host again and again, one lookup at a time, and tells the network
 * manager how it went.
 */
#include "lib/HostProbe.h"

#include <utility>

#include "GameClass.h"
#include "Settings.h"
#include "data/NetworkManager.h"
#include "engine/Engine.h"
#include "engine/system/Network.h"

void HostProbe::update(double dt) {
  untilLook_ -= dt;
  if (untilLook_ <= 0 && !isLooking_) look();
}

void HostProbe::look() {
  constexpr double kPause = 1;
  untilLook_ = kPause;
  isLooking_ = true;
  engine::network().resolve(settings().text("probe_host"),
                            {this, [this](const std::string& address) { onAnswer(!address.empty()); }});
}

void HostProbe::onAnswer(bool found) {
  isLooking_ = false;
  const bool wasFound = std::exchange(isFound_, found);
  // Each failed lookup reports the bad network, but only a success that follows a failure has the
  // state checked.
  if (!found) Game->networkMgr->setNetBad(true);
  if (found && !wasFound) Game->networkMgr->checkNetworkState();
}
