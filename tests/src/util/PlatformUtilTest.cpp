/*
 * Checks how the platform functions reach a scripted phone and what they return. The phone records
 * the calls made to it and answers from a table that the tests fill, so a function without an
 * entry there fails. Changing the platform's name on the phone is enough to switch between the
 * Android, iOS and desktop behaviour. Some tests look at the recorded calls, the others at the
 * value that comes back.
 */
#include "engine/system/Files.h"
#include "support/TestEngine.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using Call = ScriptedPhone::Call;

class PlatformUtilTest : public ::testing::Test {
 protected:
  /// What one call to the client makes the phone do.
  std::vector<Call> callsOf(const std::string& platform, const std::function<void()>& action) {
    phone_.platform = platform;
    // Without this the calls of the platform tried before would be returned as well.
    phone_.calls.clear();
    action();
    return phone_.calls;
  }

  TestEngine engine_;
  ScriptedPhone& phone_ = engine_.phone();
};

TEST_F(PlatformUtilTest, EveryPlatformHasFunctionsOfItsOwn) {
  // On iOS the arguments travel as one record with named fields, while Android receives them by
  // position.
  const auto named = [](const Value::Record& record) { return Value::List{record}; };
  struct Case {
    std::function<void()> action;
    Call android;
    Call ios;
  };
  // The two calls need not carry the same data: the group number "77" and the showTips flag appear
  // in the iOS call alone. The function can differ too, as getPitch calls updateMotion on iOS.
  const Case cases[] = {
      {[] { platform_util::makeDir("a/b"); },
       {"NativeConnector", "makeDir", {"a/b"}},
       {"GameNativeBridge", "makeDir", named({{"file", "a/b"}})}},
      {[] { platform_util::fileRename("a", "b"); },
       {"ScriptInterface", "fileRename", {"a", "b"}},
       {"GameNativeBridge", "fileRename", named({{"rename_file", "a"}, {"new_file", "b"}})}},
      {[] { platform_util::setCopyToClipboard("文", false); },
       {"ScriptInterface", "copyToClipboard", {"文"}},
       {"GameNativeBridge", "copyToClipboard", named({{"text", "文"}, {"showTips", false}})}},
      {[] { platform_util::getUdid(); },
       {"NativeConnector", "getLocalUdid", {2}},
       {"GameNativeBridge", "udid", named({{"num1", 2}, {"num2", 3}})}},
      {[] { platform_util::joinQQGroup("key", "77"); },
       {"ScriptInterface", "joinQQGroup", {"key"}},
       {"GameNativeBridge", "joinQQGroup", named({{"key", "key"}, {"qq", "77"}})}},
      {[] { platform_util::getPitch(); },
       {"ScriptInterface", "getPitch", {}},
       {"GameNativeBridge", "updateMotion", {}}},
  };
  for (const Case& one : cases) {
    EXPECT_THAT(callsOf("android", one.action), ElementsAre(one.android));
    EXPECT_THAT(callsOf("ios", one.action), ElementsAre(one.ios));
    // An empty matcher demands that the desktop makes no call at all.
    EXPECT_THAT(callsOf("windows", one.action), ElementsAre());
  }
}

TEST_F(PlatformUtilTest, TheDesktopAndAFailedCallHaveFixedAnswers) {
  for (const char* platform : {"windows", "android", "ios"}) {
    phone_.platform = platform;  // without a single function
    // Only the network answers differ here; the desktop counts as being on wifi, a phone whose
    // call fails as having no network.
    const bool isDesktop = phone_.platform == "windows";
    EXPECT_EQ(platform_util::getStorageEx(), engine::files().getWritablePath());
    EXPECT_EQ(platform_util::getCurrentNetName(), isDesktop ? "wifi" : "null");
    EXPECT_EQ(platform_util::getCurrentNetType(), isDesktop ? NET_STATE::NET_WIFI : NET_STATE::NET_NO);
    EXPECT_EQ(platform_util::getInputHeight() + platform_util::getInputHeightCur(), 0);
    EXPECT_EQ(platform_util::getAppInfo().packageName, "");
    EXPECT_EQ(platform_util::getAppVersionName(), "18.12.7.1");
    EXPECT_EQ(platform_util::getUdid(), "");
    EXPECT_FALSE(platform_util::fileRename("a", "b"));
  }
}

TEST_F(PlatformUtilTest, KeepsTheClipboardsLastText) {
  for (const char* platform : {"android", "ios"}) {
    phone_.platform = platform;
    // The text contains the platform's name, so what was kept from Android cannot pass for the iOS
    // answer.
    phone_.answers["getFromClipboard"] = "text of " + phone_.platform;
    platform_util::delayGetFromClipboard();
    // With the answer gone the second fetch fails, and it must leave the earlier text in place.
    phone_.answers.clear();
    platform_util::delayGetFromClipboard();  // fails
    EXPECT_EQ(platform_util::pasteFromClipboard(), "text of " + phone_.platform);
  }
}

TEST_F(PlatformUtilTest, AsksForTheStrengthOfAWirelessNetworkOnly) {
  phone_.platform = "android";
  // The strength is ready from the start, so the "0" below is due to the network's type alone.
  phone_.answers = {{"getCurrentNetType", "4g"}, {"getWifiRsii", "-60"}};
  EXPECT_EQ(platform_util::getWifiRsii(), "0");
  phone_.answers["getCurrentNetType"] = "wifi";
  EXPECT_EQ(platform_util::getWifiRsii(), "-60");
}

TEST_F(PlatformUtilTest, ThePackageNamesItsChannel) {
  EXPECT_EQ(platform_util::getOpSign(), "game_test");
  // A file holding only blanks counts like a missing one, and blanks around the JSON below do no
  // harm.
  engine_.putFile("op.sig", " \n");
  EXPECT_EQ(platform_util::getOpSign(), "game_test");
  engine_.putFile("op.sig", " {\"channel\": \"qingya\"}\n");
  EXPECT_EQ(platform_util::getOpSign(), "qingya");
  phone_.platform = "ios";
  EXPECT_EQ(platform_util::getOpSign(), "qingya_ios");
}

}  // namespace
