#pragma once

#include <vector>

#include "engine/core/Value.h"
#include "types/Triple.h"

// Records that messages of many features bring.
namespace server {

class Player;

/// What somebody gets.
engine::Value listGains(const std::vector<Triple>& gains);
/// What a text names by its number; the type is an `E_CONTENT_TYPE`.
engine::Value param(int type, engine::Value::List values);
/// The same for somebody who is named.
engine::Value nameOf(const Player& player);

}  // namespace server
