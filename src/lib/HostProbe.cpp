#include "lib/HostProbe.h"

#include "GameClass.h"
#include "Settings.h"
#include "data/NetworkManager.h"
#include "engine/Engine.h"
#include "engine/system/Network.h"
#include "lib/NetCom.h"

namespace {

constexpr double kPause = 1;
constexpr double kTimeToRecover = 10;

}  // namespace

void HostProbe::update(double dt) {
  if (state_ == State::BackAgain) {
    sinceBack_ += dt;
    if (!Game->networkMgr->getNetBad()) {
      reset();
    } else if (sinceBack_ > kTimeToRecover) {
      reset();
      // Without a connection a new one is on its way already.
      if (netCom->isConnected() && Game->isGameNeedReconn()) Game->closeNetWork(true);
    }
  }
  untilLook_ -= dt;
  if (untilLook_ <= 0 && !isLooking_) look();
}

void HostProbe::look() {
  untilLook_ = kPause;
  isLooking_ = true;
  engine::network().resolve(settings().text("probe_host"),
                            {this, [this](const std::string& address) { onFound(!address.empty()); }});
}

void HostProbe::onFound(bool found) {
  isLooking_ = false;
  NetworkManager& manager = *Game->networkMgr;
  if (!found) {
    state_ = State::Unreachable;
    if (!manager.getIsNetClosed()) manager.setNetBad(true, true);
  } else if (state_ == State::Unreachable) {
    state_ = State::BackAgain;
    sinceBack_ = 0;
    manager.checkNetworkState();
  }
}
