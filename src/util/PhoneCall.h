#pragma once

#include <optional>

#include "engine/core/Value.h"

/// A function of the phone's own code, by its names on both platforms. Without a name there is none.
struct PhoneCall {
  const char* androidClass;
  const char* android;
  const char* ios;
};

/// Android takes the plain arguments, iOS the named ones. Nothing when the call failed, and always on the
/// desktop.
std::optional<engine::Value> callPhone(const PhoneCall& function, const engine::Value::List& arguments = {},
                                       const engine::Value& named = engine::Value::Record());

/// Android or iOS.
bool isPhone();
