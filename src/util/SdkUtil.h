#pragma once

#include <optional>

#include "NotBuilt.h"
#include "engine/core/Value.h"

/// Requests to the publisher's account and payment service, through the phone's own code.
namespace sdk_util {

/// Whether the publisher's service handles login and payment.
bool isThirdSDK();
/// Asks for the service's own exit dialog: 0 when it has none, nothing when it can't answer.
std::optional<int> showExitView();
/// A request without a method of its own, told apart by its `method` and `handleType`.
void common(engine::Value request);
void saveSvrListInfo(const engine::Value& channelInfo);
/// The publisher has yet to hear of the last login.
inline bool ExtDataStateLoginRole = false;
/// The publisher has yet to hear of a new role.
inline bool ExtDataStateCreateRole = false;
/// Names the player to the services that push notices to the phone.
inline void setJpushAlias(int /*tag*/, const engine::Value& /*uid*/) { NOT_BUILT(); }
inline void setUpushAlias(const engine::Value& /*uid*/) { NOT_BUILT(); }

}  // namespace sdk_util
