#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Value.h"

/// Why the publisher gets a role report.
enum class SDK_ExtDataType { CreateRole = 1, LoginRole = 2, UpgradeRole = 3 };

/// Requests to the publisher's account and payment service, through the phone's own code. Its answers arrive
/// in "util/SdkCallbacks.h". On the desktop there is no such service.
namespace sdk_util {

/// Whether the publisher's service handles login and payment.
bool isThirdSDK();
/// Whether payments go through the phone's own store, and whether that is one way of several.
bool isAppstorePay();
bool isAllPay();
/// Whether this is the Tovren build, where logging out also ends the account's session with the service.
bool isUsing();

// --- the account ---
void login();
void relogin();
void logout();
void chgPassword();
void checkUpdate();

// --- payment: its end arrives as `ON_SDK_RECHARGE_CALLBACK` ---
void recharge(int rechargeId);

// --- what the publisher is told ---
/// The publisher has yet to hear of a new role, and of the last login.
inline bool ExtDataStateCreateRole = false;
inline bool ExtDataStateLoginRole = false;
/// Whether the report went out.
bool extDataSend(SDK_ExtDataType type);
/// Name the player to the services that push notices to the phone.
std::optional<int> setJpushAlias(int tag, const engine::Value& uid);
void setUpushAlias(const engine::Value& uid);
void saveSvrListInfo(const engine::Value& channelInfo);
/// A request without a method of its own, told apart by its `method` and `handleType`.
void common(engine::Value request);

// --- the service's own views: 0 when it has none, nothing when it can't answer ---
std::optional<int> showExitView();
/// Customer service, at an address that the game server gives.
std::optional<int> showGMView(const std::string& address);
std::optional<int> showRegUseAgeView();
std::optional<int> showBindPhoneView();
/// Asks whether a phone is bound to the account; the answer arrives later.
std::optional<int> checkBindPhone();

/// Above 0 once the player has registered his age.
int getUseAge();
/// What the service knows under this name; empty but for iOS.
engine::Value getSDKInfo(const std::string& method);

// --- nothing in the client asks for these yet ---
/// What the store of this build calls a top-up; the empty text where it has no names of its own.
std::string getProductID(int rechargeId);
std::vector<std::string> getProductList();
/// The top-up that the phone's own store calls so, or 0.
int getChargeID(const std::string& product);
/// Tells the service of an event, such as "SDK_ROLE_LEVEL", with up to four texts.
void reportSDKMessage(const std::string& event, std::vector<std::string> texts = {});
/// A notice that the phone shows later.
bool reportPushNotify(const std::string& title, const std::string& subTitle, const std::string& content,
                      int seconds = 1, const std::string& channel = {});
void cancelAllPushNotify();

}  // namespace sdk_util
