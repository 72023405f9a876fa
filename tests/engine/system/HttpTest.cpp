/*
 * Sends requests through the engine's HTTP client to a small web server in the same process and
 * checks the replies. A test sets reply_ to decide the server's answer, then either calls ask()
 * for one finished reply or calls send() and moves time on itself. The server gets on only while
 * the engine runs its peers, so a request needs a frame to be answered.
 */
#include <asio/io_context.hpp>

#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "server/WebServer.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using server::WebReply;
using server::WebRequest;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

/// A server that answers as each test says, only "/wait" never, and the replies in their order.
class HttpTest : public ::testing::Test, public Object {
 protected:
  HttpTest() {
    // Runs whatever the server has ready without waiting, and tells whether there was anything to
    // do.
    engine_.peers.push_back([this] { return context_.poll() > 0; });
  }

  std::string address(const std::string& path = "/") const {
    return "http://127.0.0.1:" + std::to_string(server_.port()) + path;
  }

  Http::Id send(HttpRequest request) {
    // Bound to the test, which is itself an Object, so a reply can't reach a test that is gone.
    return http().send(std::move(request),
                       {this, [this](const HttpReply& reply) { replies_.push_back(reply); }});
  }

  // Expects the whole exchange to end within one frame. EXPECT_EQ doesn't leave the function, so a
  // missing reply becomes an empty one instead of a front() of nothing. Clearing replies_ lets a
  // test ask again.
  HttpReply ask(HttpRequest request) {
    send(std::move(request));
    engine_.frame();
    EXPECT_EQ(replies_.size(), 1);
    const HttpReply reply = replies_.empty() ? HttpReply() : replies_.front();
    replies_.clear();
    return reply;
  }

  TestEngine engine_;
  asio::io_context context_;
  std::function<WebReply(const WebRequest&)> reply_ = [](const WebRequest&) {
    return WebReply{.body = "hello"};
  };
  // Keeping the answer functions holds the requests to "/wait" open until a test calls them.
  std::vector<server::WebServer::Answer> waiting_;
  // Port 0 lets the system choose a free one, which address() then reads. The server comes after
  // context_, reply_ and waiting_, because it uses them and has to go before they do.
  server::WebServer server_{context_, 0, [this](const WebRequest& request, const auto& answer) {
                              if (request.path == "/wait") {
                                waiting_.push_back(answer);
                              } else {
                                answer(reply_(request));
                              }
                            }};
  std::vector<HttpReply> replies_;
};

TEST_F(HttpTest, SendsWhatItIsTold) {
  reply_ = [](const WebRequest& request) {
    return WebReply{.body = request.method + " " + request.path + " " + request.query.at("name") + " " +
                            request.headers.at("sign") + " " + request.body};
  };
  const std::string body(100'000, 'x');
  // The name arrives decoded, and the header "Sign" is found as "sign". "Expect" asks for a
  // go-ahead before the long body is sent; the reply must still be the final 200.
  const HttpReply reply = ask({.url = address("/upload?name=%E9%9D%92&id=1"),
                               .method = "POST",
                               .headers = {{"Sign", "abc"}, {"Expect", "100-continue"}},
                               .body = body});
  EXPECT_EQ(reply.status, 200);
  EXPECT_EQ(reply.body, "POST /upload 青 abc " + body);
}

TEST_F(HttpTest, TellsWhyThereIsNoGoodAnswer) {
  reply_ = [](const WebRequest&) { return WebReply{.status = 404, .body = "no"}; };
  const HttpReply refused = ask({.url = address()});
  EXPECT_EQ(refused.status, 404);
  EXPECT_EQ(refused.reason, "Refused");
  EXPECT_FALSE(refused.isOk());

  const HttpReply unreachable = ask({.url = "http://127.0.0.1:1/"});
  // Status 0 means that no usable HTTP answer came, unlike the 404 above.
  EXPECT_EQ(unreachable.status, 0);
  EXPECT_THAT(unreachable.reason, HasSubstr("connect"));
}

TEST_F(HttpTest, ReadsNothingButTheWeb) {
  const std::string secret = files().getWritablePath() + "secret";
  files().write(secret, "secret");
  EXPECT_EQ(ask({.url = "file://" + secret}).status, 0);
  // The same file once more, now by way of a redirect from a web address that is allowed.
  reply_ = [&](const WebRequest&) {
    return WebReply{.status = 302, .headers = {{"Location", "file://" + secret}}};
  };
  const HttpReply redirected = ask({.url = address()});
  EXPECT_EQ(redirected.status, 0);
  EXPECT_EQ(redirected.body, "");
}

TEST_F(HttpTest, EndsInTimeAndOnlyOnce) {
  send({.url = address("/wait"), .timeout = 8});
  engine_.play(7.9);
  EXPECT_TRUE(replies_.empty());
  engine_.play(0.2);
  ASSERT_EQ(replies_.size(), 1);
  EXPECT_TRUE(replies_[0].timedOut);
  // The request has already ended by its timeout, so these answers must not be reported.
  for (const auto& answer : waiting_) answer({.body = "late"});
  engine_.play(1);
  EXPECT_EQ(replies_.size(), 1);
}

TEST_F(HttpTest, RequestsMayEndAndStartOthers) {
  const Http::Id other = send({.url = address("/wait")});
  // This callback ends one request and starts another while a reply is being handed out. It adds
  // nothing to replies_ itself and the aborted request stays silent, so the one reply counted is
  // that of "/next".
  http().send({.url = address()}, {this, [&](const HttpReply&) {
                                     http().abort(other);
                                     send({.url = address("/next")});
                                   }});
  engine_.frame();
  for (const auto& answer : waiting_) answer({});
  engine_.frame();
  EXPECT_EQ(replies_.size(), 1);
}

TEST_F(HttpTest, RefusesRepliesThatAreTooLong) {
  reply_ = [](const WebRequest&) { return WebReply{.body = std::string(2000, 'x')}; };
  const HttpReply reply = ask({.url = address(), .maxBody = 1000});
  EXPECT_EQ(reply.status, 0);
  EXPECT_EQ(reply.reason, "the reply is too long");
}

TEST_F(HttpTest, LearnsLengthsWithoutTheBody) {
  reply_ = [](const WebRequest& request) {
    // Only a HEAD request gets the five bytes, so a length of 5 also proves that the method was
    // sent.
    return WebReply{.body = request.method == "HEAD" ? "12345" : ""};
  };
  EXPECT_EQ(ask({.url = address(), .method = "HEAD"}).length, 5);
}

TEST_F(HttpTest, ContinuesAFileWhereItEnds) {
  const std::string whole = "0123456789";
  const std::string file = files().getWritablePath() + "download";
  const auto serve = [&](const WebRequest& request) -> WebReply {
    const auto range = request.headers.find("range");
    if (range == request.headers.end()) return {.body = whole};
    // Skips the six characters of "bytes="; stoul then stops at the dash. "bytes=4-" gives 4, and
    // so the part "456789" with the range "bytes 4-9/10".
    const std::size_t start = std::stoul(range->second.substr(6));
    if (start >= whole.size()) return {.status = 416, .body = "an error page"};
    return {.status = 206,
            .body = whole.substr(start),
            .headers = {{"Content-Range", "bytes " + std::to_string(start) + "-9/10"}}};
  };
  // Gives the status together with what the file holds afterwards.
  const auto download = [&](bool resume) {
    const HttpReply reply = ask({.url = address(), .file = file, .resume = resume});
    return std::pair(reply.status, files().read(file).value_or(""));
  };

  reply_ = serve;
  EXPECT_EQ(download(true), std::pair(200, whole));
  // The file already has 10 bytes, so the server finds nothing from 10 on. Its error page must not
  // get into the file.
  EXPECT_EQ(download(true), std::pair(416, whole));  // complete already, and stays so
  files().write(file, "0123");
  EXPECT_EQ(download(true), std::pair(206, whole));
  files().write(file, "abcd");
  EXPECT_EQ(download(false), std::pair(200, whole));

  // A server that knows no parts, one that sends the wrong part, and one that fails.
  files().write(file, "0123");
  // A 200 brings the whole content, which has to replace the four bytes; added to them it would
  // give "01230123456789".
  reply_ = [&](const WebRequest&) { return WebReply{.body = whole}; };
  EXPECT_EQ(download(true), std::pair(200, whole));
  files().write(file, "0123");
  reply_ = [&](const WebRequest&) {
    // The part begins at 0 although 4 was asked for, so it doesn't fit the file, which stays as it
    // was.
    return WebReply{.status = 206, .body = whole, .headers = {{"Content-Range", "bytes 0-9/10"}}};
  };
  EXPECT_EQ(download(true), std::pair(0, std::string("0123")));
  reply_ = [&](const WebRequest&) { return WebReply{.status = 500, .body = "an error page"}; };
  EXPECT_EQ(download(true), std::pair(500, std::string("0123")));
}

}  // namespace
}  // namespace engine
