/*
 * Speaks the client's protocol over a plain socket. Bytes written before the connection stands are
 * gathered and go out in one piece once it does. What arrives is cut into frames, decoded and
 * noted, both as a line in order of arrival and as the latest record for its command.
 */
#include "support/OtherClient.h"

#include "engine/Engine.h"
#include "engine/system/Network.h"
#include "lib/protocol/LoginCipher.h"
#include "lib/protocol/Packing.h"
#include "lib/protocol/Protocol.h"
#include "server/GameServer.h"

using engine::Value;

OtherClient::OtherClient(const server::GameServer& server) {
  const auto begin = [this] {
    isConnected_ = true;
    socket_->write(std::move(unsent_));
  };
  socket_ = engine::network().connect("127.0.0.1", server.port(), {},
                                      {.connected = {this, begin},
                                       .data = {this, [this](std::string_view bytes) { receive(bytes); }},
                                       .closed = {this, [this] { heard.push_back("closed"); }}});
}

OtherClient::~OtherClient() = default;

void OtherClient::logIn(const std::string& account, const std::string& key) {
  constexpr int kLogin = 10001;
  constexpr std::size_t kAccount = 4;
  // Sixteen fields go out, all empty text but the account at index 4, the fifth.
  Value::List fields(16, "");
  fields[kAccount] = account;
  write(Frame{kLogin, 1, encipherLogin(key, packing::flatten(fields))}.toBytes());
}

void OtherClient::send(int command, const Value::List& payload, int sequence) {
  write(Frame{command, sequence, packing::flatten(payload)}.toBytes());
}

void OtherClient::write(const std::string& bytes) {
  if (isConnected_) {
    socket_->write(bytes);
  } else {
    unsent_ += bytes;
  }
}

void OtherClient::receive(std::string_view bytes) {
  frames_.add(bytes);
  // One chunk may complete several frames or none, so the reader is emptied each time.
  while (const auto frame = frames_.next()) {
    const Value record = protocol.decode(protocol.messageOf(frame->command), frame->payload);
    records[frame->command] = record;
    // A frame with sequence 7 and command 11051 is noted as "7:11051 " followed by its code and
    // reason.
    heard.push_back(std::to_string(frame->sequence) + ":" + std::to_string(frame->command) + " " +
                    record["code"].print() + record["reason"].print());
  }
}
