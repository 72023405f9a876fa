/*
 * Runs a web server on the local machine that answers game clients in place of the maker's.
 * Requests come to `handle`, which works out the proper reply, from the route table if the path is
 * in it, after checking the signature where one is asked for. Then the behaviour set for the path
 * may change status, body, length or delay. Coupons and top-ups act on `game`, which may be null.
 */
#include "server/MakerService.h"

#include <algorithm>
#include <cctype>

#include "engine/core/Crypto.h"
#include "engine/core/Json.h"
#include "engine/scene/Scheduler.h"
#include "lib/protocol/Commands.h"
#include "server/GameServer.h"
#include "server/GiftCodes.h"
#include "server/Letters.h"
#include "server/Player.h"

using engine::Value;

namespace server {
namespace {

// Lives in the game's state, apart from the service's own `coupons`, so a code stays used there
// even when a new service begins with the full set.
struct UsedCoupons {
  std::set<std::string> all;
};
KEPT(UsedCoupons, all)

Value makeServer(int id, const char* name, int status, unsigned short port) {
  return Value::record({{"server_id", id},
                        {"host", "127.0.0.1"},
                        {"port", port},
                        {"server_name", name},
                        {"show", 1},
                        {"start_date", "2024-01-01"},
                        {"prefectures", ""},
                        {"message", ""},
                        {"message_url", ""},
                        {"status", status}});
}

WebReply toJson(const Value& value) {
  return {.body = engine::writeJson(value), .headers = {{"Content-Type", "application/json"}}};
}

/// The signature covers names and values in this order; a request without such names needs none.
bool isSigned(const WebRequest& request, const std::vector<std::string>& names, const std::string& salt) {
  // With salt S, player_id 7 and product_id 3, the text hashed is Splayer_id7product_id3S. The
  // digest is put in capitals and the comparison minds case, so a client must send it that way.
  std::string text = salt;
  for (const std::string& name : names) text += name + request.value(name);
  std::string flag = engine::md5(text + salt);
  std::transform(flag.begin(), flag.end(), flag.begin(), ::toupper);
  return names.empty() || request.value("flag") == flag;
}

int toNumber(const std::string& text) { return Value(text).toNumber().toInt<int>(); }

}  // namespace

struct MakerService::Route {
  WebReply (MakerService::*reply)(const WebRequest&);
  std::vector<std::string> signedNames;
};

// The order of the names is part of the signature, so changing it here breaks clients that sign in
// the old order.
const std::map<std::string, MakerService::Route> MakerService::kRoutes = {
    {"/api/serverlist.php",
     {&MakerService::listServers, {"channel_id", "from_id", "version", "full_version", "time"}}},
    {"/api/board.php", {&MakerService::showBoard, {}}},
    {"/api/add_point.php", {&MakerService::notePoint, {}}},
    {"/api/exchange_coupons.php",
     {&MakerService::redeemCoupon, {"channel_id", "from_id", "player_id", "coupon", "server_id", "time"}}},
    {"/api/test_recharge.php", {&MakerService::topUp, {"player_id", "product_id"}}},
    {"/upload_test.php", {&MakerService::signVoice, {}}},
};

// `web_` is declared last, so the members that its handler uses exist before it does, and it is
// destroyed before them.
MakerService::MakerService(asio::io_context& context, engine::Scheduler& timers, unsigned short port,
                           std::string salt, unsigned short gamePort)
    : channel(Value::record({{"status", "success"},
                             {"data", Value::list({makeServer(1, "青崖初雪", 1, gamePort),
                                                   makeServer(2, "云海听松", 4, gamePort)})},
                             {"weixin", "qingyazhi"},
                             {"tel", "400-000-0000"},
                             {"pay", 1},
                             {"exchange", 1},
                             {"switch", 1},
                             {"tel_bind", 0},
                             {"full_version", ""},
                             {"gamein_version", ""},
                             {"url", ""},
                             {"apkpath", ""},
                             {"update_status", 0},
                             {"package_verify", 1}})),
      board("<h2>青崖志</h2><p>山门已开，诸位道友请入内叙话。</p>"),
      timers_(timers),
      salt_(std::move(salt)),
      web_(context, port,
           [this](const WebRequest& request, const auto& answer) { handle(request, answer); }) {
  // The address needs the port of `web_`, which exists once the initialisers are done.
  channel.set("board_url", address() + "/api/board.php");
}

std::string MakerService::address() const { return "http://127.0.0.1:" + std::to_string(web_.port()); }

void MakerService::handle(const WebRequest& request, const WebServer::Answer& answer) {
  // A path without an entry gets one with the defaults: status 200, no delay, the whole body.
  const Behaviour behaviour = behaviours[request.path];
  // For a silent path nothing is looked up or carried out.
  if (behaviour.silent) {
    unanswered_.push_back(answer);
    return;
  }
  // The voice folder goes first, then downloads, then 404; a route found below replaces whichever
  // came out.
  WebReply said = request.path.starts_with(VoiceStorage::kFolder)
                      ? voices.answer(request)
                      : downloads.answer(request).value_or(WebReply{.status = 404});
  if (const auto route = kRoutes.find(request.path); route != kRoutes.end()) {
    said = isSigned(request, route->second.signedNames, salt_)
               ? (this->*route->second.reply)(request)
               : toJson(Value::record({{"status", "flag"}, {"msg", "签名有误"}, {"result", 0}}));
  }
  // The route has already run: a top-up whose path is set to status 500 is carried out all the
  // same, and just its answer changes. The status replaces the whole reply, headers included, so a
  // body of the behaviour's own must be put in afterwards.
  if (behaviour.status != 200) said = {.status = behaviour.status};
  if (behaviour.body) said.body = *behaviour.body;
  said.cut = behaviour.cut;
  if (behaviour.delay > 0) {
    // Copies are captured, as this call is over when the timer fires.
    timers_.after(behaviour.delay, {this, [answer, said] { answer(said); }});
  } else {
    answer(said);
  }
}

WebReply MakerService::listServers(const WebRequest&) { return toJson(channel); }

WebReply MakerService::showBoard(const WebRequest&) { return {.body = board}; }

WebReply MakerService::notePoint(const WebRequest& request) {
  points.push_back(request.value("point_str"));
  return {.body = "ok"};
}

WebReply MakerService::redeemCoupon(const WebRequest& request) {
  const std::string coupon = request.value("coupon");
  // The erase comes first, so an unknown code never touches the used ones. With a game, the insert
  // then fails for a code already used there; without one, the erase alone decides.
  const bool good = coupons.erase(coupon) > 0 && (!game || game->of<UsedCoupons>().all.insert(coupon).second);
  Player* const player = game ? game->findPlayer(toNumber(request.value("player_id"))) : nullptr;
  if (good && player) {
    constexpr int kBatch = 1001;
    deliver(*player, {.title = "激活码礼包", .sender = "青崖山门", .gifts = giftsOf(kBatch)}, game->now());
  }
  const char* message = good ? "兑换成功，奖励已发往邮箱" : "兑换码无效";
  return toJson(Value::record({{"msg", message}, {"result", good ? 1 : 0}}));
}

WebReply MakerService::topUp(const WebRequest& request) {
  Player* buyer = game ? game->findPlayer(toNumber(request.value("player_id"))) : nullptr;
  if (!buyer) return {.body = "no such player"};
  // in_review is 1 when package_verify is 0; a missing field counts as 1 and gives 0.
  const Value purchase = Value::record({{"id", toNumber(request.value("product_id"))},
                                        {"in_review", channel["package_verify"].toInt(1) == 0 ? 1 : 0}});
  return {.body = game->perform(*buyer, Cmd::top_up, purchase)["code"].toInt() == 0 ? "ok" : "refused"};
}

WebReply MakerService::signVoice(const WebRequest& request) {
  return {.body = voices.sign(address(), request.value("filename"))};
}

}  // namespace server
