/*
 * Checks the client's requests to the maker's service, from signing an address to storing the
 * answer. The fixture points the settings at a local service and empties the global tables that
 * the replies fill. Frames of the test engine drive both sides, and behaviours bend single
 * answers. Most checks then read the tables or what the service has noted.
 */
#include <asio/io_context.hpp>

#include "Settings.h"
#include "data/ChannelInfo.h"
#include "data/ServerListConfig.h"
#include "engine/core/Json.h"
#include "engine/scene/Scheduler.h"
#include "server/MakerService.h"
#include "support/TestGame.h"
#include "util/HttpCom.h"
#include "util/MakerApi.h"
#include "util/MakerRequest.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

TEST(MakerRequest, SignsPlainValuesAndEscapesThemInTheQuery) {
  // The query and the signature have orders of their own. A name without a value, here absent, is
  // left out of the address, and flag takes the signature.
  const MakerRequest request{
      .path = "/api", .query = {"mac", "coupon", "absent", "flag"}, .signedNames = {"coupon", "mac"}};
  // The signature is the digest of "saltcoupona&b cmac00:11salt".
  EXPECT_EQ(request.makeAddress("http://maker", {{"mac", "00:11"}, {"coupon", "a&b c"}}, "salt"),
            "http://maker/api?mac=00:11&coupon=a%26b%20c&flag=BB26B2C181C158DF8D51287D9BCF0C1A");
}

class MakerApiTest : public ::testing::Test {
 protected:
  MakerApiTest() {
    game_.engine.peers.push_back([this] { return context_.poll() > 0; });
    // All three addresses lead to the same service, so a change to the next one makes no
    // difference unless a test sets others.
    useService({maker_.address(), maker_.address(), maker_.address()});
    // These tables are global and would otherwise carry one test's servers and channel into the
    // next.
    g_channelInfo = {};
    notice_url_tab = {};
    ServerListConfig = {};
  }

  void useService(const Value::List& bases) {
    settings().set("api_bases=" + engine::writeJson(bases));
    settings().set("telemetry_base=" + maker_.address());
  }

  /// Asks for the server list and answers whether it came.
  bool fetchServers() {
    bool came = false;
    platform_util::getSvrList({Game, [&] { came = true; }});
    game_.engine.play(0.1);
    return came;
  }

  TestGame game_;
  asio::io_context context_;
  // Gets the salt from the same settings as the client, so that both sides compute equal
  // signatures.
  server::MakerService maker_{context_, engine::realTimeScheduler(), 0, settings().text("sign_salt")};
};

TEST_F(MakerApiTest, FetchesServersChannelAndNotice) {
  // Numbers may arrive as numbers or as text: is_copyright is sent as text and read back as the
  // number 1.
  maker_.channel.set("package_verify", 0).set("port", "1").set("is_copyright", "1");
  ASSERT_TRUE(fetchServers());
  ASSERT_EQ(ServerListConfig.size(), 2);
  EXPECT_EQ(ServerListConfig.find(1)->desc, "青崖初雪");
  EXPECT_EQ(ServerListConfig.find(3), nullptr);
  EXPECT_EQ(g_channelInfo.weixin, "qingyazhi");
  EXPECT_EQ(g_channelInfo.isCopyright, 1);
  EXPECT_EQ(g_channelInfo.package_verify, 0);
  EXPECT_EQ(notice_url_tab.normal, maker_.address() + "/api/board.php");
  EXPECT_EQ(notice_url_tab.webContent, maker_.board);
}

TEST_F(MakerApiTest, ReadsRepliesAsTheyCome) {
  // An escaped quote in a name, a number as text, and something after the end.
  maker_.behaviours["/api/serverlist.php"].body =
      R"({"status":"success","data":[{"server_id":7,"server_name":"\u201c\u9752\u0022\ud83d\ude00","port":"80","show":0}]} end)";
  ASSERT_TRUE(fetchServers());
  ASSERT_EQ(ServerListConfig.size(), 1);
  // The entry is found under 1 although its server_id is 7, so that id is not the key. The escaped
  // quote must not end the name, and the surrogate pair becomes one character.
  EXPECT_EQ(ServerListConfig.find(1)->desc, "“青\"😀");
  EXPECT_EQ(ServerListConfig.find(1)->port, 80);
  EXPECT_FALSE(ServerListConfig.find(1)->show);
}

TEST_F(MakerApiTest, ABadReplyKeepsTheServers) {
  ASSERT_TRUE(fetchServers());
  // Nothing, no JSON, the wrong shape, another status, an empty list, and an object in place of
  // the list: none of them may touch the two servers already stored.
  for (const char* body : {"", "<html>", "[]", R"({"status":"busy"})", R"({"status":"success","data":[]})",
                           R"({"status":"success","data":{"server_id":7}})"}) {
    maker_.behaviours["/api/serverlist.php"].body = body;
    EXPECT_FALSE(fetchServers()) << body;
    EXPECT_EQ(ServerListConfig.size(), 2) << body;
  }
}

TEST_F(MakerApiTest, EachFailureLeadsToTheNextAddress) {
  // Only the first address answers. A success stays with it; the error 500 moves on to the second,
  // whose failure leads to the third, and from there the fifth call is back at the first.
  useService({maker_.address(), "http://127.0.0.1:1", "http://127.0.0.1:2"});
  EXPECT_TRUE(fetchServers());
  maker_.behaviours["/api/serverlist.php"].status = 500;
  EXPECT_FALSE(fetchServers());
  maker_.behaviours.clear();
  EXPECT_FALSE(fetchServers());
  EXPECT_FALSE(fetchServers());
  EXPECT_TRUE(fetchServers());
}

TEST_F(MakerApiTest, RedeemsCouponsAsTyped) {
  // The coupon holds an ampersand, a space and Chinese letters, so it is found only if escaping
  // and signing keep it intact. The first use gives 1 and the repeated one 0.
  maker_.coupons = {"a&b 青"};
  std::vector<Value> results;
  for (int i = 0; i < 2; ++i) {
    platform_util::c2sExchangeGift("a&b 青", {Game, [&](const Value& result) { results.push_back(result); }});
    game_.engine.frame();
  }
  EXPECT_THAT(results, ElementsAre(1, 0));
}

TEST_F(MakerApiTest, NotesPoints) {
  platform_util::pushGamePoint("GameStart");
  game_.engine.frame();
  EXPECT_THAT(maker_.points, ElementsAre("GameStart"));
}

TEST_F(MakerApiTest, LateAnswersComeLate) {
  maker_.behaviours["/api/serverlist.php"].delay = 5;
  bool came = false;
  platform_util::getSvrList({Game, [&] { came = true; }});
  // Stops just short of the five seconds; the next 0.2 carries the clock past them.
  game_.engine.play(4.9);
  EXPECT_FALSE(came);
  game_.engine.play(0.2);
  EXPECT_TRUE(came);
}

}  // namespace
