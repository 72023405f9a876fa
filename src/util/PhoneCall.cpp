#include "util/PhoneCall.h"

#include "engine/Engine.h"
#include "engine/system/Phone.h"

std::optional<engine::Value> callPhone(const PhoneCall& function, const engine::Value::List& arguments,
                                       const engine::Value& named) {
  engine::Phone& phone = engine::phone();
  const std::string platform = phone.getPlatform();
  if (platform == "android" && function.android) {
    return phone.call(function.androidClass, function.android, arguments);
  }
  if (platform == "ios" && function.ios) return phone.call("GameNativeBridge", function.ios, {named});
  return std::nullopt;
}

bool isPhone() {
  const std::string platform = engine::phone().getPlatform();
  return platform == "android" || platform == "ios";
}
