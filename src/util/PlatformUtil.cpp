/*
 * Turns the client's questions to the phone into `callPhone` lookups by name and shapes the loose
 * `Value` that comes back into texts, numbers, enums or optionals. Several functions put a default
 * in place of an empty answer, and some build on others, as the version, the bundle id and the MAC
 * address all come from `getAppInfo`. Two texts outlive a call: the fetched clipboard and the
 * market id. The clipboard has to be fetched before it can be read.
 */
#include "util/PlatformUtil.h"

#include <cmath>
#include <map>

#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "engine/system/Screen.h"
#include "framework/Display.h"
#include "util/PhoneCall.h"
#include "util/common_util/Random.h"

using engine::Value;

namespace platform_util {
namespace {

// Written by `delayGetFromClipboard` alone. Copying through `setCopyToClipboard` doesn't touch it,
// so a paste gives the copied text only after another fetch.
std::string clipboard;
std::string marketId;

int wholeNumber(const Value& answer) { return answer.toNumber().toInt<int>(); }

}  // namespace

// --- files ---

void makeDir(const std::string& path) { callPhone("makeDir", {path}); }

bool fileRename(const std::string& from, const std::string& to) {
  // Only an answer equal to `Value(1)` counts as done; anything else is reported to the caller as
  // false.
  const bool isDone = callPhone("fileRename", {from, to}) == Value(1);
  const std::string platform = engine::phone().getPlatform();
  if (isDone) {
    // The desktop logs no failure, since only the branch for phones does.
    engine::printRelease("=====%s fileRename success=====", platform);
  } else if (isPhone()) {
    engine::printRelease("=====%s fileRename failure===== %s to %s", platform, from, to);
  }
  return isDone;
}

void removeFile(const std::string& path) { callPhone("removeFile", {path}); }

void removeDirectory(const std::string& path) { callPhone("removeDirectory", {path}); }

std::string getStorageEx() {
  const Value root = callPhone("getStorageEx");
  return root.isNothing() ? engine::files().getWritablePath() : root.print();
}

// --- the installed app ---

AppInfo getAppInfo() {
  // The phone answers with JSON in a text. What doesn't parse becomes an empty `Value`, so the
  // fields below are read in the same way in either case.
  const Value info = engine::readJson(callPhone("getAppInfo").toText()).value_or(Value());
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

// The desktop has no package name to ask for, so its id comes from the settings.
std::string getAppBundleId() {
  return isPhone() ? getAppInfo().packageName : settings().text("desktop_bundle_id");
}

std::string getBDBindChanleId() {
  const std::string id = callPhone("getBDBindChanleId").print();
  engine::printLog("SDK", "getBDBindChanleId %s", id);
  return id;
}

std::string generatePayOrder() {
  constexpr int kLetters = 3;
  constexpr int kTime = 10;
  // The first number is the whole length and includes the second: 3 + 10 = 13 characters, 10 of
  // them for the time.
  return common_util::randomString(kLetters + kTime, kTime);
}

// --- the sales channel ---

std::string getOpSign() {
  const std::string text = engine::files().read("op.sig").value_or("");
  // A missing file reads as "" and is treated like one of mere blanks: both give the channel
  // "game_test".
  const bool isBlank = text.find_first_not_of(" \t\r\n") == std::string::npos;
  const Value sign = engine::readJson(isBlank ? R"({"channel": "game_test"})" : text).value_or(Value());
  // The file may hold a record with a "channel" or just the bare value; both end as a text.
  const std::string channel = (sign.isRecord() ? sign["channel"] : sign).print();
  // An iPhone's channel is kept apart by its ending: "game_test" becomes "game_test_ios".
  return engine::phone().getPlatform() == "ios" ? channel + "_ios" : channel;
}

void setMarketId(const std::string& id) { marketId = id; }

// Setting an empty id brings back the package's channel.
std::string getMarketId() { return marketId.empty() ? getOpSign() : marketId; }

// The name must match exactly; every other one, the empty text included, means AGENT_SELFUSE.
SDK_AGENT_CFG getOpAgent(const std::string& platformName) {
  return platformName == "qztsdk" ? SDK_AGENT_CFG::AGENT_QZTSDK : SDK_AGENT_CFG::AGENT_SELFUSE;
}

// --- the device ---

std::string getUdid() {
  // What the numbers mean is the phone's affair.
  return callPhone("getUdid", {2, 3}).print();
}

std::string getMacAddr() {
  const std::string address = getAppInfo().macAddr;
  return address.empty() ? "00:00:00:00:00:00" : address;
}

void setCopyToClipboard(const std::string& text, bool showTips) {
  callPhone("setCopyToClipboard", {text, showTips});
  // On the desktop the engine does the copying, as the table only holds a fixed answer there.
  if (!isPhone()) engine::screen().copyText(text);
}

void delayGetFromClipboard() {
  const Value text = callPhone("delayGetFromClipboard");
  // False means that there is no text to take, so the one fetched earlier stays.
  if (text != Value(false)) clipboard = text.print();
}

std::string pasteFromClipboard() { return clipboard; }

int getInputHeight() { return wholeNumber(callPhone("getInputHeight")); }

int getInputHeightCur() { return wholeNumber(callPhone("getInputHeightCur")); }

// --- the network ---

std::optional<NET_STATE> getCurrentNetType() {
  // "null" is a word of the phone for having no network and so has an entry of its own. A word
  // that isn't listed, such as "5g", gives nothing instead of NET_NO.
  static const std::map<std::string, NET_STATE> kinds = {{"null", NET_STATE::NET_NO},
                                                         {"2g", NET_STATE::NET_2G},
                                                         {"3g", NET_STATE::NET_3G},
                                                         {"4g", NET_STATE::NET_4G},
                                                         {"wifi", NET_STATE::NET_WIFI}};
  const auto kind = kinds.find(getCurrentNetName());
  return kind == kinds.end() ? std::nullopt : std::optional(kind->second);
}

std::string getCurrentNetName() { return callPhone("getCurrentNetType").print(); }

void joinQQGroup(const std::string& key, const std::string& number) {
  callPhone("joinQQGroup", {key, number});
}

bool openBrowser(const std::string& address) { return callPhone("openBrowser", {address}).toBool(true); }

// --- nothing in the client asks for these yet ---

void goAppStoreByUrl(const std::string& address) { callPhone("goAppStoreByUrl", {address}); }

std::string getDeviceId() { return callPhone("getDeviceId").print(); }

std::string getIpAddr() { return callPhone("getIpAddr").print(); }

std::string getNetSpeed() { return callPhone("getNetSpeed").print(); }

std::string getWifiRsii() {
  // The kind of network is asked first, so the strength is requested only on wifi. An unknown kind
  // gives "0" too.
  return getCurrentNetType() == NET_STATE::NET_WIFI ? callPhone("getWifiRsii").print() : "0";
}

std::string getBattery() { return callPhone("getBattery").print(); }

std::string getGalleryPath() {
  const Value path = callPhone("getGalleryPath");
  // Falls back twice: without a gallery path to the storage, and that in turn to the engine's
  // writable path.
  return path.isNothing() ? getStorageEx() + "/DCIM/" : path.print();
}

std::string refreshMediaPhoto(const std::string& path) {
  return callPhone("refreshMediaPhoto", {path}).print();
}

void startMotion() { callPhone("startMotion", {100}); }

std::optional<double> getPitch() {
  const Value pitch = callPhone("getPitch").toNumber();
  if (pitch.isNothing()) return std::nullopt;
  // Brings the reading of iOS to another scale: 85 becomes 10 and 42.5 becomes 5. Other platforms'
  // readings pass unchanged.
  return engine::phone().getPlatform() == "ios" ? pitch.toReal() / 85 * 10 : pitch.toReal();
}

void setScreenTopAndBottomView() {
  const engine::Size pixels = display().sizeInPixels;
  // What is left of the height once the design is scaled to the full width. Were the design 720 by
  // 1280, a screen of 1080 by 2400 would give 2400 - 1080 / 720 * 1280 = 480.
  const float spare = pixels.height - pixels.width / kDesignSize.width * kDesignSize.height;
  // A screen that is no taller in proportion than the design has nothing to fill.
  if (spare <= 0) return;
  const std::string image = "gameres/general/board/DouDiZhu_Board_66.png";
  // Passes the two edges of the design's area, which is centred: with 480 to spare on 2400 these
  // are 240 and 2160.
  callPhone("setScreenTopAndBottomView",
            {std::lround(spare / 2), std::lround(pixels.height - spare / 2), image, image});
}

}  // namespace platform_util
