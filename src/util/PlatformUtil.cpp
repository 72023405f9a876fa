#include "util/PlatformUtil.h"

#include <map>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "util/PhoneCall.h"

using engine::Value;

namespace platform_util {

AppInfo getAppInfo() {
  const Value text = callPhone({"ScriptInterface", "getAppInfo", "getAppInfo"}).value_or(Value());
  const Value info = engine::readJson(text.toText()).value_or(Value());
  return {.packageName = info["packageName"].print(),
          .appVersionName = info["appVersionName"].print(),
          .macAddr = info["macAddr"].print(),
          .QZTMOB_ChanleId = info["QZTMOB_ChanleId"].print(),
          .QZTMOB_Platform_ChanleId = info["QZTMOB_Platform_ChanleId"].print()};
}

std::string getAppVersionName() {
  const std::string version = getAppInfo().appVersionName;
  return version.empty() ? "18.12.7.1" : version;
}

std::string getMacAddr() {
  const std::string address = getAppInfo().macAddr;
  return address.empty() ? "00:00:00:00:00:00" : address;
}

std::string getUdid() {
  // What the numbers mean is the phone's affair.
  const auto id =
      callPhone({"NativeConnector", "getLocalUdid", "udid"}, {2}, Value::record({{"num1", 2}, {"num2", 3}}));
  return id.value_or(Value()).print();
}

std::optional<NET_STATE> getCurrentNetType() {
  if (!isPhone()) return NET_STATE::NET_WIFI;
  static const std::map<std::string, NET_STATE> kinds = {{"null", NET_STATE::NET_NO},
                                                         {"2g", NET_STATE::NET_2G},
                                                         {"3g", NET_STATE::NET_3G},
                                                         {"4g", NET_STATE::NET_4G},
                                                         {"wifi", NET_STATE::NET_WIFI}};
  const auto answer = callPhone({"ScriptInterface", "getCurrentNetType", "getCurrentNetType"});
  const auto kind = kinds.find(answer.value_or("null").print());
  return kind == kinds.end() ? std::nullopt : std::optional(kind->second);
}

std::string getBDBindChanleId() {
  return callPhone({"com/drovik/main/AppActivity", "getBDBindChanleId", nullptr}).value_or(Value()).print();
}

}  // namespace platform_util
