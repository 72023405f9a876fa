#pragma once

#include <string>

#include "engine/core/Value.h"

namespace recharge_util {

/// The order for a top-up, for a payment outside the publisher's service. Nothing in the client asks for it
/// yet.
engine::Value initRechargehttpUrl(const std::string& payType, double amount, int rechargeId);

}  // namespace recharge_util
