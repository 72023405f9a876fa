#include "util/SdkUtil.h"

#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/system/Phone.h"
#include "util/PhoneCall.h"

using engine::Value;

namespace sdk_util {

bool isThirdSDK() {
  if (engine::phone().getPlatform() == "ios") return true;
  return callPhone({"ScriptInterface", "IsThirdSDK", nullptr}) == Value(1);
}

std::optional<int> showExitView() {
  if (engine::phone().getPlatform() != "android") return 0;
  const auto answer = callPhone({"com/drovik/main/AppActivity", "showExitView", nullptr});
  return answer ? std::optional(static_cast<int>(answer->toInt())) : std::nullopt;
}

void common(Value request) {
  for (const char* field : {"method", "handleType"}) {
    if (!request.has(field)) request.set(field, "");
  }
  const std::string text = engine::writeJson(request);
  callPhone({"ScriptInterface", "doSDKHandle", "doSDKHandle"}, {"SDKCommonHandle", text},
            Value::record({{"method", "3"}, {"param", text}}));
}

void saveSvrListInfo(const Value& channelInfo) {
  common(Value::record({{"method", "saveSvrListInfo"}, {"params", channelInfo}}));
}

}  // namespace sdk_util
