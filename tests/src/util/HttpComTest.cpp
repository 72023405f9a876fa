/*
 * Checks HttpCom against a small web server in the same thread, polled from the engine's frames.
 * Replies reach either the functions given with a request or, without them, the two events. Both
 * ways write into one list, so the tests compare texts in the order of their arrival. Playing the
 * engine's time forward brings the timeouts without real waiting.
 */
#include <asio/io_context.hpp>

#include "engine/scene/EventDispatcher.h"
#include "server/WebServer.h"
#include "support/TestGame.h"
#include "util/HttpCom.h"

namespace {

using engine::Value;
using server::WebRequest;
using ::testing::ElementsAre;

/// "/ok" answers well, "/no" with an error, anything else never.
class HttpComTest : public ::testing::Test, public engine::Object {
 protected:
  HttpComTest() {
    game_.engine.peers.push_back([this] { return context_.poll() > 0; });
    for (const char* name : {HttpEvent::HTTP_FINISH_EVENT, HttpEvent::HTTP_FAIL_EVENT}) {
      engine::events().listen(
          name, {this, [this, name](const Value& data) {
                   // A success carries response and a failure msg. The absent one prints as
                   // nothing, so both can be joined without asking which event it was.
                   heard_.push_back(std::string(name) + " " + data["response"].print() + data["msg"].print());
                 }});
    }
  }

  void answer(const WebRequest& request, const server::WebServer::Answer& reply) {
    request_ = request;
    if (request.path == "/ok") reply({.body = "body"});
    if (request.path == "/no") reply({.status = 404});
    // Every reply is kept, so a path other than the two above leaves its request open until the
    // client gives up.
    waiting_.push_back(reply);
  }

  std::string address(const char* path) const {
    // The server is built with port 0, which lets the system choose a free one, so the port must
    // be asked for.
    return "http://127.0.0.1:" + std::to_string(server_.port()) + path;
  }
  HttpCom::Ok ok() {
    return {this, [this](const std::string& body) { heard_.push_back("ok " + body); }};
  }
  HttpCom::Fail fail() {
    return {this, [this](const std::string& reason) { heard_.push_back("fail " + reason); }};
  }

  std::vector<std::string> heard_;
  TestGame game_;
  asio::io_context context_;
  WebRequest request_;
  std::vector<server::WebServer::Answer> waiting_;
  // Stands last because its handler uses the members above; it is also destroyed first, before
  // context_.
  server::WebServer server_{context_, 0,
                            [this](const WebRequest& request, const auto& reply) { answer(request, reply); }};
};

TEST_F(HttpComTest, TellsFunctionsOrElseEvents) {
  // Each path is asked once with functions and once without, which gives four entries: a
  // function's and an event's for each path.
  for (const char* path : {"/ok", "/no"}) {
    Game->httpCom->httpGet(address(path), ok(), fail());
    game_.engine.frame();
    Game->httpCom->httpGet(address(path));
    game_.engine.frame();
  }
  EXPECT_THAT(heard_,
              ElementsAre("ok body", "HTTP_FINISH_EVENT body", "fail Refused", "HTTP_FAIL_EVENT Refused"));
}

TEST_F(HttpComTest, EveryRequestHasItsOwnEightSeconds) {
  Game->httpCom->httpGet(address("/never"), ok(), fail());
  game_.engine.play(4);
  Game->httpCom->httpGet(address("/never"), ok(), fail());
  Game->httpCom->httpGet(address("/ok"), ok(), fail());
  // The clock stands at 7.9, just before the first request's eight seconds are over. At 8.1 only
  // that one has timed out; the second, sent at 4, is due at 12 and has failed by 12.1.
  game_.engine.play(3.9);
  EXPECT_THAT(heard_, ElementsAre("ok body"));
  game_.engine.play(0.2);
  EXPECT_THAT(heard_, ElementsAre("ok body", "fail timeout"));
  game_.engine.play(4);
  EXPECT_THAT(heard_, ElementsAre("ok body", "fail timeout", "fail timeout"));
}

TEST_F(HttpComTest, AsksNobodyWithoutANetwork) {
  auto& phone = game_.engine.phone();
  phone.platform = "ios";
  // The phone's answer null means no network: the request fails with NET_NO, and only the second
  // one reaches the server.
  phone.answers["getCurrentNetType"] = "null";
  Game->httpCom->httpGet(address("/ok"), ok(), fail());
  phone.answers["getCurrentNetType"] = "5g";  // a kind that the client doesn't know
  Game->httpCom->httpGet(address("/ok"), ok(), fail());
  game_.engine.frame();
  EXPECT_THAT(heard_, ElementsAre("fail NET_NO", "ok body"));
}

TEST_F(HttpComTest, UploadsToTheCloud) {
  Game->httpCom->yunPost({.Authorization = "signature", .boundary = "x", .data = "--x\r\n\r\nvoice\r\n--x--"},
                         address("/ok"), ok());
  game_.engine.frame();
  EXPECT_THAT(heard_, ElementsAre("ok body"));
  EXPECT_EQ(request_.method, "POST");
  EXPECT_EQ(request_.headers["authorization"], "signature");
  // The boundary is joined to the content type, as the server needs it to split the body.
  EXPECT_EQ(request_.headers["content-type"], "multipart/form-data;boundary=x");
  EXPECT_EQ(request_.body, "--x\r\n\r\nvoice\r\n--x--");
}

}  // namespace
