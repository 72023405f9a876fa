/*
 * Sends plain web requests and hands the outcome to the caller's functions. The public methods
 * differ in how they fill in the request; all of them go through `send`, which sets the time limit
 * and sorts replies into `ok` and `fail`. For a GET, a missing function is replaced by one that
 * dispatches a custom event.
 */
#include "util/HttpCom.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "lib/SubPkgHandler.h"
#include "util/PlatformUtil.h"

static const GameModule httpComModule("util.HttpCom", &GameClass::httpCom);

namespace {

constexpr double kTimeout = 8;

void reportFailure(const std::string& url, const std::string& reason) {
  Game->dispatchCustomEvent(HttpEvent::HTTP_FAIL_EVENT,
                            engine::Value::record({{"msg", reason}, {"url", url}}));
}

void reportReply(const std::string& url, const std::string& body) {
  Game->dispatchCustomEvent(HttpEvent::HTTP_FINISH_EVENT,
                            engine::Value::record({{"url", url}, {"response", body}}));
  // Comes after the event, in the same order as for a finished download in `DownloadQueue::onEnd`.
  Game->subPkgHandler->onFinishUrl(url);
}

}  // namespace

void HttpCom::httpGet(const std::string& url, Ok ok, Fail fail) {
  // A function whose owner dies meanwhile is no reason for an event.
  if (!ok) ok = {this, [url](const std::string& body) { reportReply(url, body); }};
  // Each function is replaced on its own: a caller that gives only `ok` still causes a failure
  // event.
  if (!fail) fail = {this, [url](const std::string& reason) { reportFailure(url, reason); }};
  send({.url = url}, std::move(ok), std::move(fail));
}

void HttpCom::httpPost(const std::string& url, std::string body, Ok ok, Fail fail) {
  // Unlike in `httpGet`, no event stands in for a missing function.
  send({.url = url, .method = "POST", .body = std::move(body)}, std::move(ok), std::move(fail));
}

void HttpCom::yunPost(YunPost upload, const std::string& url, Ok ok, Fail fail) {
  // The boundary in the header must be the one that already parts `data`, as the body isn't
  // rebuilt.
  send({.url = url,
        .method = "POST",
        .headers = {{"Authorization", std::move(upload.Authorization)},
                    {"Method", "POST"},
                    {"User-Agent", "cos-php-sdk-v4.3.7"},
                    {"Connection", "keep-alive"},
                    {"Expect", "100-continue"},
                    {"Content-Type", "multipart/form-data;boundary=" + upload.boundary}},
        .body = std::move(upload.data)},
       std::move(ok), std::move(fail));
}

void HttpCom::send(engine::HttpRequest request, Ok ok, Fail fail) {
  if (platform_util::getCurrentNetType() == NET_STATE::NET_NO) {
    // Runs before `send` returns, so a caller may get its failure while still inside its own call.
    fail("NET_NO");
    return;
  }
  // Taken before the request is moved away, and without the query, which stays out of the log.
  const std::string address = engine::withoutQuery(request.url);
  request.timeout = kTimeout;
  engine::http().send(std::move(request), {this, [address, ok, fail](const engine::HttpReply& reply) {
                                             if (reply.isOk()) {
                                               ok(reply.body);
                                             } else {
                                               engine::printInfo("%s fails: %s %s", address, reply.status,
                                                                 reply.reason);
                                               fail(reply.reason);
                                             }
                                           }});
}
