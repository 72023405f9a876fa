#pragma once

#include <string>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"

/// The requests to the maker's web service.
namespace platform_util {

/// Fetches the servers and what there is to know about this sales channel, then calls `done`. After a failure
/// the service's next address is due, and the player may try again or quit: unless nobody waits for `done`
/// and there is a list already.
void getSvrList(const engine::Callback& done = {});
/// Redeems a coupon code and shows what the service says. `done` gets its result: 1 when the code was good,
/// nothing without an answer.
void c2sExchangeGift(const std::string& code, engine::Handler<void(const engine::Value& result)> done);
/// Notes how far a player has come.
void pushGamePoint(const std::string& point);
/// Asks for leave to store a voice message under this name. `done` gets the reply as it came; without one the
/// log tells why.
void signVoiceUpload(const std::string& fileName, engine::Handler<void(const std::string& reply)> done);
/// Asks the test server for a top-up, in place of a purchase. Only on the desktop.
enum class TestTopUp { Done, Refused, Unanswered };
void rcgTest(int productId, const engine::Handler<void(TestTopUp result)>& done = {});

}  // namespace platform_util
