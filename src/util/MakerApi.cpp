/*
 * Talks to the maker's web service: each request has a fixed form, is filled by `makeAddress` with
 * common values and the caller's own, and goes out as a GET through `Game->httpCom`. The reply to
 * the server list feeds the notice, `g_channelInfo` and `ServerListConfig` before `done` runs; its
 * failure moves `url_index` to the next address, which the coupon request shares. Points, voice
 * uploads and test top-ups have base addresses of their own in the settings and leave that index
 * alone.
 */
#include "util/MakerApi.h"

#include <fmt/format.h>

#include <cmath>

#include "ClientVersion.h"
#include "GameClass.h"
#include "Settings.h"
#include "data/ChannelInfo.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/ServerListConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Http.h"
#include "engine/system/Phone.h"
#include "ui/common/RetryTip.h"
#include "ui/role/PlayerDB.h"
#include "util/HttpCom.h"
#include "util/MakerRequest.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"
#include "util/SdkUtil.h"

using engine::Value;

namespace platform_util {
namespace {

// The order in `signedNames` is the order in which the values are signed, so another order gives
// another signature. "flag" has to stand in `query` to be sent at all.
const MakerRequest kServerList = {
    .path = "/api/serverlist.php",
    .query = {"channel_id", "from_id", "version", "full_version", "internal_version", "did", "mac", "time",
              "flag", "platform", "dev", "package"},
    .signedNames = {"channel_id", "from_id", "version", "full_version", "time"}};
const MakerRequest kCoupon = {
    .path = "/api/exchange_coupons.php",
    .query = {"channel_id", "from_id", "player_id", "coupon", "server_id", "time", "flag"},
    .signedNames = {"channel_id", "from_id", "player_id", "coupon", "server_id", "time"}};
const MakerRequest kPoint = {.path = "/api/add_point.php",
                             .query = {"point_str", "channel_id", "from_id", "version", "full_version", "did",
                                       "mac", "time", "platform", "player_id", "server_id"}};
const MakerRequest kVoiceUpload = {.path = "/upload_test.php", .query = {"filename", "server_id"}};
// Without a path here, the setting "test_recharge_url" is the whole address up to the query.
const MakerRequest kTestTopUp = {.query = {"player_id", "product_id", "server_id", "flag"},
                                 .signedNames = {"player_id", "product_id"}};

std::string apiBase() { return settings()["api_bases"][Game->httpCom->url_index].toText(); }

std::string makeAddress(const MakerRequest& request, const std::string& base, MakerRequest::Values values) {
  const LoginDB& login = *Game->loginDB;
  // `insert` leaves names that are there already, so a value given by the caller wins over the
  // common one. The whole set goes in for every request; the form's `query` picks what is sent.
  values.insert({{"channel_id", login.getPlatformChanleId()},
                 {"from_id", login.getDisbuteId()},
                 {"version", getAppVersionName()},
                 {"full_version", ClientAppVersion},
                 {"internal_version", gClientVersion},
                 {"did", isPhone() ? login.getDeviceId() : "88888888"},
                 {"mac", getMacAddr()},
                 {"time", fmt::format("{:.0f}", std::floor(engine::deviceClock().now()))},
                 {"platform", engine::phone().getPlatform()},
                 {"dev", std::to_string(engine::debugLevel())},
                 {"package", getAppInfo().packageName}});
  // Neither is known before the player has entered the game.
  const Value player = Game->playerDB ? Game->playerDB->getPlayerUid() : Value();
  const Value server = Game->playerDB ? Game->loginCom->getCurSvrId() : Value();
  // An unknown id gets no entry, so the query leaves the name out, unless the form signs it: then
  // it is sent empty.
  if (!player.isNothing()) values.insert({"player_id", player.print()});
  if (!server.isNothing()) values.insert({"server_id", server.print()});
  return request.makeAddress(base, std::move(values), settings().text("sign_salt"));
}

void onFailGetSvrList(const engine::Callback& done) {
  std::size_t& index = Game->httpCom->url_index;
  // With three addresses the index goes 0, 1, 2 and back to 0. It moves before the question is
  // asked, so a retry already uses the next address.
  index = index + 1 < settings()["api_bases"].size() ? index + 1 : 0;
  if (!done && ServerListConfig.size() > 0) return;  // the list that there is does as well
  askRetry({Game, [done] { getSvrList(done); }});
  Game->loginCom->closeNoticeView();  // it would hide the question
}

void setNotice(const std::string& url) {
  notice_url_tab.normal = g_channelInfo.noticeUrl = url;
  const auto keep = [](const std::string& text) { notice_url_tab.webContent = text; };
  // A function that does nothing, as `httpGet` would dispatch a failure event if there were none.
  // The earlier text then stays.
  const auto ignore = [](const std::string&) {};
  Game->httpCom->httpGet(url, {Game, keep}, {Game, ignore});
}

void setServers(const Value& list) {
  std::vector<GameServer> servers;
  for (const Value& server : list.items()) {
    // `show` is false only for a 0 in the reply; other values show the server.
    servers.push_back({.id = server["server_id"],
                       .host_name = server["host"].print(),
                       .port = server["port"].toNumber().toInt<int>(),
                       .desc = server["server_name"].print(),
                       .status = server["status"].toNumber().toInt<int>(),
                       .show = server["show"] != Value(0),
                       .message_url = server["message_url"].print()});
  }
  // Replaced as a whole after every entry has been read, so servers that the reply no longer names
  // disappear.
  ServerListConfig.replace(std::move(servers));
}

void setChannelInfo(const Value& reply) {
  const auto number = [&](const char* field, int otherwise) {
    return reply[field].toNumber().toInt<int>(otherwise);
  };
  ChannelInfo& info = g_channelInfo;
  // A field that gives no number keeps the value from before.
  info.isPay = number("pay", info.isPay);
  info.isExchange = number("exchange", info.isExchange);
  info.isChangeAcct = number("switch", info.isChangeAcct);
  // These two change only when the reply names them, and then an unreadable number counts as 0.
  if (reply.has("tel_bind")) info.isTelBind = number("tel_bind", 0);
  if (reply.has("is_copyright")) info.isCopyright = number("is_copyright", 0);
  info.weixin = reply["weixin"].print();
  info.tel = reply["tel"].print();
  info.full_version = reply["full_version"].print();
  info.gamein_version = reply["gamein_version"].print();
  info.update_url = reply["url"].print();
  info.apkpath = reply["apkpath"].print();
  info.update_status = reply["update_status"];
  info.package_verify = reply["package_verify"];
}

}  // namespace

void getSvrList(const engine::Callback& done) {
  const auto onReply = [done](const std::string& body) {
    const Value reply = engine::readJson(body).value_or(Value());
    // An unreadable body has become an empty value, so it ends here as well.
    if (reply["status"] != Value("success")) {
      onFailGetSvrList(done);
      return;
    }
    setNotice(reply["board_url"].print());
    setChannelInfo(reply);
    // Has to follow the two calls above, as they fill the `g_channelInfo` that is passed on.
    sdk_util::saveSvrListInfo(g_channelInfo.toRecord());
    // An empty list counts as a failure and leaves the old servers in place, though the notice and
    // the channel info have been taken over by now.
    if (reply["data"].items().empty()) {
      onFailGetSvrList(done);
      return;
    }
    setServers(reply["data"]);
    done();
  };
  Game->httpCom->httpGet(makeAddress(kServerList, apiBase(), {}), {Game, onReply},
                         {Game, [done](const std::string&) { onFailGetSvrList(done); }});
}

void c2sExchangeGift(const std::string& code, engine::Handler<void(const Value&)> done) {
  const auto onReply = [done](const std::string& body) {
    // An unreadable reply becomes an empty value, so `done` gets nothing, just as after a failure.
    const Value reply = engine::readJson(body).value_or(Value());
    Game->tipMsg(reply["msg"].toText());
    done(reply["result"]);
  };
  const auto onFail = [done](const std::string&) {
    Game->tipMsg(stringCfgCom.content("login_no_network"));
    done(Value());
  };
  Game->httpCom->httpGet(makeAddress(kCoupon, apiBase(), {{"coupon", code}}), {Game, onReply},
                         {Game, onFail});
}

void pushGamePoint(const std::string& point) {
  const std::string address = makeAddress(kPoint, settings().text("telemetry_base"), {{"point_str", point}});
  engine::printLog("dot", "%s %s", engine::withoutQuery(address), point);
  // No functions are given, so the outcome goes out as an HTTP event with this address.
  Game->httpCom->httpGet(address);
}

void signVoiceUpload(const std::string& fileName, engine::Handler<void(const std::string& reply)> done) {
  const auto logFailure = [](const std::string& reason) {
    engine::printError("No leave to store a voice message: %s", reason);
  };
  Game->httpCom->httpGet(makeAddress(kVoiceUpload, settings().text("voice_base"), {{"filename", fileName}}),
                         std::move(done), {Game, logFailure});
}

void rcgTest(int productId, const engine::Handler<void(TestTopUp result)>& done) {
  // On a phone `done` is never called.
  if (isPhone()) return;
  const std::string address = makeAddress(kTestTopUp, settings().text("test_recharge_url"),
                                          {{"product_id", std::to_string(productId)}});
  engine::printInfo("Test Recharge Url : %s", engine::withoutQuery(address));
  const auto onReply = [done](const std::string& body) {
    engine::printInfo("%s", body);
    // Only the exact body "refused" is a refusal; every other reply counts as done, even an empty
    // one.
    done(body == "refused" ? TestTopUp::Refused : TestTopUp::Done);
  };
  Game->httpCom->httpGet(address, {Game, onReply},
                         {Game, [done](const std::string&) { done(TestTopUp::Unanswered); }});
}

}  // namespace platform_util
