/*
 * Builds the requests to the publisher's service and hands them to the phone by `callPhone`. Most
 * go through `doSDKHandle`, which picks the platform's name for a `Request` and sends nothing
 * where that is null. What has no `Request` of its own goes through `common` as a JSON record.
 * Payment and role reports are put together from `Game` at the moment of the call, so the player's
 * data must be there by then. Answers that come at once are returned, as an optional number where
 * there may be none.
 */
#include "util/SdkUtil.h"

#include <algorithm>
#include <map>

#include "GameClass.h"
#include "Settings.h"
#include "config/Products.h"
#include "data/ChannelInfo.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "types/HallBuildingType.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerDB.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"

using engine::Value;

namespace sdk_util {
namespace {

/// What top-ups are called in a store, by their ids. So far both stores take the ids themselves.
using Products = std::map<int, std::string>;
// While both maps are empty, `getProductID` gives the empty text, `getProductList` an empty list
// and `getChargeID` 0.
const Products PRODUCTS;
const Products TOVREN_PRODUCTS;

/// How both platforms name a request; null where there is none.
struct Request {
  const char* android;
  const char* ios;
};
constexpr Request kLogin = {"SDKLogin", "0"};
constexpr Request kRecharge = {"SDKPay", "1"};
constexpr Request kCommon = {"SDKCommonHandle", "3"};
constexpr Request kCheckUpdate = {"SDKCheckUpdate", "4"};
constexpr Request kRoleData = {nullptr, "5"};
constexpr Request kRelogin = {"SDKRelogin", "7"};
constexpr Request kPushAlias = {nullptr, "9"};

bool isOn(const char* platform) { return engine::phone().getPlatform() == platform; }

void doSDKHandle(const Request& request, const std::string& parameter = {}) {
  // Whatever isn't iOS takes the Android name, the desktop too, so a caller that must stay off the
  // desktop checks `isPhone` itself. With `kPushAlias` the name is "9" on iOS and null elsewhere,
  // where nothing is sent.
  const char* method = isOn("ios") ? request.ios : request.android;
  if (method) callPhone("doSDKHandle", {method, parameter});
}

// Keeps an answer of 0 apart from one that isn't a number.
std::optional<int> wholeNumber(const Value& answer) {
  return answer.isNumber() ? std::optional(answer.toInt<int>()) : std::nullopt;
}

/// A view has a function of its own on Android; iOS opens it by a common request and has no answer.
std::optional<int> showView(const char* view, const Value::List& arguments = {}) {
  // This request carries only the view's name. The arguments go with the direct call below, which
  // is made on iOS as well and gives the result.
  if (isOn("ios")) common(Value::record({{"method", view}}));
  return wholeNumber(callPhone(view, arguments));
}

// For a product that isn't found the value is empty, and the payment request then goes without
// these three fields.
Value describe(const Product* product) {
  if (!product) return {};
  return Value::record({{"product_money", product->rmb},
                        {"product_desc", product->gold_desc},
                        {"plat_rechargeid", product->plat_rechargeid}});
}

// The recharge id goes out twice, also as `product_id`; the names of `getProductID` play no part
// here.
Value getPayInfo(int rechargeId) {
  const platform_util::AppInfo app = platform_util::getAppInfo();
  const PlayerDB& player = *Game->playerDB;
  Value info = describe(findProduct(rechargeId, Game->loginDB->isVerifying()));
  info.set("recharge_id", rechargeId)
      .set("product_id", rechargeId)
      .set("from_id", app.QZTMOB_ChanleId)
      .set("channel_id", app.QZTMOB_Platform_ChanleId)
      .set("user_id", Game->loginDB->getAccount())
      .set("playerId", player.getPlayerUid())
      .set("playerName", player.getPlayerName())
      .set("playerLv", player.getRoleLevel())
      .set("region_id", 1)
      .set("verify", g_channelInfo.package_verify)
      .set("svr_id", Game->loginCom->getCurSvrId())
      .set("svrName", Game->loginCom->getCurSvrName())
      .set("did", Game->loginDB->getDeviceId());
  return info;
}

// Some fields are the same for every player: `roleCTime`, the profession and the party role.
// `partyId` carries the level of the first `DONGFU` building, and a gender other than 1 is sent as
// "女".
Value getRoleInfo(SDK_ExtDataType type) {
  const PlayerDB& player = *Game->playerDB;
  const CCBuildingCom& city = *Game->ccBuildingCom;
  return Value::record({{"roleId", player.getPlayerUid()},
                        {"roleName", player.getPlayerName()},
                        {"roleLv", player.getRoleLevel()},
                        {"svrId", Game->loginCom->getCurSvrId()},
                        {"svrName", Game->loginCom->getCurSvrName()},
                        {"vipLv", player.getVip()},
                        {"usrMoney", Game->currencyDB->getGold()},
                        {"roleCTime", "1465721306"},
                        {"gender", player.getGender() == 1 ? "男" : "女"},
                        {"professionId", "-1"},
                        {"professionName", "待定"},
                        {"sendRoleDateType", type},
                        {"power", player.getRoleFightPower()},
                        {"partyId", city.getBuildingLv(city.getFirstBuildingId(E_BUILDING_TYPE::DONGFU))},
                        {"partyName", Game->leagueDB->getLeagueNameForSDK()},
                        {"partyRoleId", "-1"},
                        {"partyRoleName", "待定"}});
}

}  // namespace

// --- which service there is ---

bool isThirdSDK() { return isOn("ios") || callPhone("isThirdSDK") == Value(1); }

// An answer of 3 makes only this true, 4 makes `isAllPay` true as well, and others neither. So
// `isAllPay` implies this one.
bool isAppstorePay() {
  if (!isOn("ios")) return false;
  const Value kind = callPhone("isThirdSDK");
  return kind == Value(3) || kind == Value(4);
}

bool isAllPay() { return isOn("ios") && callPhone("isThirdSDK") == Value(4); }

bool isUsing() { return platform_util::getAppBundleId() == settings().text("tovren_bundle_id"); }

// --- the account and payment ---

void login() { doSDKHandle(kLogin); }

void relogin() { doSDKHandle(kRelogin); }

// Neither this nor `chgPassword` has a `Request`, so both go as common requests, and only on
// Android.
void logout() {
  if (isOn("android")) common(Value::record({{"method", "LogOut"}}));
}

void chgPassword() {
  if (isOn("android")) common(Value::record({{"method", "ModifyPsw"}}));
}

void checkUpdate() { doSDKHandle(kCheckUpdate); }

void recharge(int rechargeId) {
  // The check comes first because `getPayInfo` reads much of the game's state, and `doSDKHandle`
  // alone wouldn't hold the desktop back.
  if (isPhone()) doSDKHandle(kRecharge, engine::writeJson(getPayInfo(rechargeId)));
}

// --- what the publisher is told ---

bool extDataSend(SDK_ExtDataType type) {
  if (!isPhone()) return false;
  const std::string report = engine::writeJson(getRoleInfo(type));
  // Reaches iOS only, as `kRoleData` has no Android name. The call after it is made on both, and
  // it alone decides the result.
  doSDKHandle(kRoleData, report);
  return !callPhone("extDataSend", {type, report}).isNothing();
}

// iOS isn't asked at all and counts as 0; there the alias goes by `setUpushAlias`, which in turn
// sends nothing on Android.
std::optional<int> setJpushAlias(int tag, const Value& uid) {
  return isOn("ios") ? 0 : wholeNumber(callPhone("setJpushAlias", {tag, uid.print()}));
}

void setUpushAlias(const Value& uid) {
  doSDKHandle(kPushAlias,
              engine::writeJson(Value::record({{"aliasType", "velmoqzt"}, {"playerId", uid.print()}})));
}

void saveSvrListInfo(const Value& channelInfo) {
  common(Value::record({{"method", "saveSvrListInfo"}, {"params", channelInfo}}));
}

// Takes a copy, so the fields that are filled in here don't show up in the caller's record. The
// JSON thus has both `method` and `handleType`, even when the caller gave just one, as `logout`
// does.
void common(Value request) {
  for (const char* field : {"method", "handleType"}) {
    if (!request.has(field)) request.set(field, "");
  }
  doSDKHandle(kCommon, engine::writeJson(request));
}

// --- views ---

std::optional<int> showExitView() { return wholeNumber(callPhone("showExitView")); }

std::optional<int> showGMView(const std::string& address) { return showView("showGMView", {address}); }

std::optional<int> showRegUseAgeView() { return showView("showRegUseAgeView"); }

std::optional<int> showBindPhoneView() { return showView("showBindPhoneView"); }

std::optional<int> checkBindPhone() { return showView("checkBindPhone"); }

int getUseAge() {
  // iOS wraps the age in a record, the others answer with the bare value.
  const Value age = isOn("ios") ? getSDKInfo("getUserAge")["age"] : callPhone("getUseAge");
  return age.toNumber().toInt<int>();
}

// The phone answers with JSON as text. What can't be read, or isn't a record, becomes an empty
// record, so `getUseAge` can look up its field without a check.
Value getSDKInfo(const std::string& method) {
  const Value info = engine::readJson(callPhone("getSDKInfo", {method, ""}).toText()).value_or(Value());
  return info.isRecord() ? info : Value::Record();
}

// --- nothing in the client asks for these yet ---

std::string getProductID(int rechargeId) {
  if (!isAppstorePay() && !isUsing()) return {};
  // The phone's own store comes first: a build for which both conditions hold takes its names from
  // `PRODUCTS`.
  const Products& products = isAppstorePay() ? PRODUCTS : TOVREN_PRODUCTS;
  const auto found = products.find(rechargeId);
  return found == products.end() ? "" : found->second;
}

std::vector<std::string> getProductList() {
  std::vector<std::string> names;
  if (!isAppstorePay()) return names;
  for (const auto& [id, name] : PRODUCTS) names.push_back(name);
  return names;
}

int getChargeID(const std::string& product) {
  // The map is sorted by id, so of two top-ups with the same name the lower id is found.
  const auto found = std::ranges::find(PRODUCTS, product, &Products::value_type::second);
  return found == PRODUCTS.end() ? 0 : found->first;
}

void reportSDKMessage(const std::string& event, std::vector<std::string> texts) {
  // Makes the four indexes below valid: missing texts become empty and those beyond the fourth are
  // cut off. With "a" and "b" the phone gets the event, "a", "b" and two empty texts.
  texts.resize(4);
  callPhone("reportSDKMessage", {event, texts[0], texts[1], texts[2], texts[3]});
}

bool reportPushNotify(const std::string& title, const std::string& subTitle, const std::string& content,
                      int seconds, const std::string& channel) {
  // iOS takes the delay as a number, the others as text: 5 or "5".
  const Value time = isOn("ios") ? Value(seconds) : Value(std::to_string(seconds));
  // Only an answer of `false` counts as a failure.
  return callPhone("reportPushNotify", {title, subTitle, content, time, channel}) != Value(false);
}

void cancelAllPushNotify() { callPhone("cancelAllPushNotify"); }

}  // namespace sdk_util
