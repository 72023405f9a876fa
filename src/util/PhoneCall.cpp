/*
 * Calls functions of the phone's native side by one name for both platforms. `phoneCalls` is the
 * table behind it: a row holds the function for Android, the one for iOS, and the answers for a
 * failed call and for a platform without the function. `callPhone` finds the row, picks the
 * platform's function and hands over the arguments in that platform's form, by position on Android
 * and by name on iOS.
 */
#include "util/PhoneCall.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/core/Guard.h"

using engine::PhoneFunction;
using engine::Value;
using enum engine::PhoneFunction::Kind;

namespace {

// The native side's functions are found by these names, so they can change only together with it.
constexpr const char* kApp = "ScriptInterface";
constexpr const char* kFiles = "NativeConnector";
constexpr const char* kActivity = "com/drovik/main/AppActivity";
constexpr const char* kSdk = "com/drovik/main/Sdk";
constexpr const char* kBridge = "GameNativeBridge";

// Searches the rows from the top. A name that isn't in the table throws, instead of falling back
// to a set answer as a failed call does.
const PhoneCall& findCall(std::string_view name) {
  const auto& calls = phoneCalls();
  const auto found =
      std::find_if(calls.begin(), calls.end(), [&](const PhoneCall& c) { return c.name == name; });
  if (found == calls.end()) throw engine::Error("the phone has no " + std::string(name));
  return *found;
}

std::optional<Value> callAndroid(const PhoneFunction& function, Value::List arguments) {
  // One argument list serves both platforms: what Android doesn't take is cut off, and what is
  // missing is filled with empty values. "getUdid" takes one number on Android and two named ones
  // on iOS, so of two arguments only the first goes to Android.
  arguments.resize(function.takes.size());
  const auto answer = engine::phone().call(function, arguments);
  // A function that gives nothing back has no result to show, so a call that went through answers
  // true. An absent answer stays absent, for `callPhone` to replace by `failed`.
  return answer && function.gives == Nothing ? Value(true) : answer;
}

std::optional<Value> callIos(const PhoneCall::Ios& function, const Value::List& arguments) {
  // A bare function is called without the record that the others get even when it is empty.
  if (function.bare) return engine::phone().call({kBridge, function.name, {}, Anything}, {});
  Value named = Value::Record();
  // The names decide how many arguments are used: surplus ones are ignored, while too few make
  // `at` throw. "fileRename" with a and b becomes rename_file: a, new_file: b.
  for (std::size_t i = 0; i < function.arguments.size(); ++i)
    named.set(function.arguments[i], arguments.at(i));
  return engine::phone().call({kBridge, function.name, {Record}, Anything}, {named});
}

}  // namespace

const std::vector<PhoneCall>& phoneCalls() {
  // Built once, at the first call, so the reference that `findCall` returns stays valid. Empty
  // braces in place of a function mean that the platform has none. Names reach the native side as
  // they are spelled here, "contolId" included, so a correction has to be made on both sides.
  static const std::vector<PhoneCall> calls = {
      // files
      {"makeDir", {kFiles, "makeDir", {Text}}, {"makeDir", {"file"}}},
      {"fileRename", {kApp, "fileRename", {Text, Text}, Whole}, {"fileRename", {"rename_file", "new_file"}}},
      {"removeFile", {kFiles, "delFilesProcess", {Text}}, {"delFilesProcess", {"file"}}},
      {"removeDirectory", {kFiles, "deleteFilesByDirectory", {Text}}, {"deleteFilesByDirectory", {"path"}}},

      // the app itself
      {"doReStartGame", {kApp, "doReStartGame"}, {}, false, false},
      {"updateApp", {kApp, "updateApp", {Text}}, {"updateApp", {"url"}}, false, false},
      {"goAppStoreByUrl", {}, {"openAppStore", {"url"}}},
      {"copyApkSoProcess", {kApp, "copyApkSoProcess"}},
      {"renameNewSoFile", {kApp, "soFilesProcess", {Text, Text}}},
      {"getAppInfo", {kApp, "getAppInfo", {}, Text}, {"getAppInfo"}},
      {"getBDBindChanleId", {kActivity, "getBDBindChanleId", {}, Text}},

      // the device
      {"setCopyToClipboard", {kApp, "copyToClipboard", {Text}}, {"copyToClipboard", {"text", "showTips"}}},
      {"delayGetFromClipboard", {kApp, "getFromClipboard", {}, Text}, {"getFromClipboard"}, false, false},
      {"getUdid", {kFiles, "getLocalUdid", {Whole}, Text}, {"udid", {"num1", "num2"}}},
      {"getDeviceId", {kApp, "getDeviceId", {}, Text}, {"getDeviceId"}},
      {"getStorageEx", {kApp, "getExStorage", {}, Text}, {"getExStorage"}},
      {"getIpAddr", {}, {"ipAddr"}},
      {"getCurrentNetType", {kApp, "getCurrentNetType", {}, Text}, {"getCurrentNetType"}, "wifi", "null"},
      {"getNetSpeed", {kApp, "getNetSpeed", {}, Text}, {}, "0", "0"},
      {"getWifiRsii", {kApp, "getWifiRsii", {}, Text}, {}, "0", "0"},
      {"getBattery", {kApp, "getBattery", {}, Text}, {}, "0", "0"},
      {"getInputHeight", {kActivity, "getKeyBoardHeightCall", {}, Whole}, {"getkeyboardHeight"}, 0, 0},
      {"getInputHeightCur", {kActivity, "getKeyBoardHeightCurCall", {}, Whole}, {"getkeyboardHeight"}, 0, 0},
      {"setScreenTopAndBottomView", {kApp, "setScreenTopAndBottomView", {Whole, Whole, Text, Text}}},
      {"getGalleryPath", {kApp, "getGalleryPath", {}, Text}, {}, ""},
      {"refreshMediaPhoto", {kApp, "refreshMediaPhoto", {Text}, Text}, {}, "", ""},
      {"getPitch", {kApp, "getPitch", {}, Real}, {"updateMotion", {}, true}},
      {"startMotion", {}, {"startUpdatesWithSliderValue", {"sliderValue"}}},
      {"openBrowser", {kApp, "openBrowser", {Text}}, {"openBrowser", {"url"}}, false, false},
      {"joinQQGroup", {kApp, "joinQQGroup", {Text}, Whole}, {"joinQQGroup", {"key", "qq"}}},
      {"voiceControl", {kActivity, "voiceControl", {Whole, Text}, Text}, {"voiceControl", {"contolId"}}},

      // the publisher's service
      {"isThirdSDK", {kApp, "IsThirdSDK", {}, Whole}, {"IsThirdSDK"}, 0, 0},
      {"doSDKHandle",
       {kApp, "doSDKHandle", {Text, Text}},
       {"doSDKHandle", {"method", "param"}},
       false,
       false},
      {"getSDKInfo", {}, {"getSDKInfo", {"method", "handleType"}}},
      {"extDataSend", {kActivity, "sendRoleDataWithType", {Whole, Text}, Whole}},
      {"setJpushAlias", {kActivity, "setJpushAlias", {Whole, Text}, Whole}},
      {"reportPushNotify",
       {kSdk, "pushNotify", {Text, Text, Text, Text, Text}},
       {"pushNotify", {"title", "subTitle", "content", "notifyLeftSec", "channel_id"}},
       false,
       false},
      {"cancelAllPushNotify", {kSdk, "cancelAllPushNotify"}, {"cancelAllNotification"}},
      {"reportSDKMessage", {kSdk, "reportSDKMessage", {Text, Text, Text, Text, Text}}},
      {"showExitView", {kActivity, "showExitView", {}, Whole}, {}, 0},
      {"showGMView", {kActivity, "showGMView", {Text}, Whole}, {}, 0},
      {"showRegUseAgeView", {kActivity, "showRegUseAgeView", {}, Whole}, {}, 0},
      {"checkBindPhone", {kActivity, "checkBindPhone", {}, Whole}, {}, 0},
      {"showBindPhoneView", {kActivity, "showBindPhoneView", {}, Whole}, {}, 0},
      {"getUseAge", {kActivity, "getUserAge", {}, Whole}, {}, 0, 0},
  };
  return calls;
}

Value callPhone(std::string_view name, const Value::List& arguments) {
  const PhoneCall& call = findCall(name);
  const std::string platform = engine::phone().getPlatform();
  // A row without an Android function goes on to `elsewhere`: "getIpAddr" answers the same on
  // Android as on the desktop.
  if (platform == "android" && !call.android.name.empty()) {
    return callAndroid(call.android, arguments).value_or(call.failed);
  }
  if (platform == "ios" && call.ios.name) return callIos(call.ios, arguments).value_or(call.failed);
  return call.elsewhere;
}

// Tests for the same two platform names as `callPhone`; on others the whole table answers with
// `elsewhere`.
bool isPhone() {
  const std::string platform = engine::phone().getPlatform();
  return platform == "android" || platform == "ios";
}
