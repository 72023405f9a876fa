#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"

namespace engine {
class Files;
}

/// The messages of the game server's protocol. Payloads carry no names: "res/protocol" tells which message a
/// command brings and which fields a message has, in their order.
class Protocol {
 public:
  /// Reads both files anew. False, with a log line, when one is broken; then everything stays as it was.
  bool load(const engine::Files& files);

  const std::string& version() const { return version_; }
  /// The message that the server sends under the command; the empty text when it isn't known.
  const std::string& messageOf(int command) const;

  /// The record of the fields; empty when the message isn't known. Bytes after the last field don't matter.
  /// Throws `BrokenPayload`.
  engine::Value decode(std::string_view message, std::string_view payload) const;
  /// The other way round. What the record lacks is sent as nothing, or as an empty list.
  std::string encode(std::string_view message, const engine::Value& record) const;

 private:
  struct Message;
  struct Field {
    std::string name;
    const Message* message = nullptr;  // whose fields it has; null for a plain value
    bool isList = false;
  };
  struct Message {
    std::vector<Field> fields;
  };
  class Decoder;
  using Messages = std::map<std::string, Message, std::less<>>;

  static Messages readMessages(const engine::Value& file);
  static void add(std::string& bytes, const Message& message, const engine::Value& record);
  static void add(std::string& bytes, const Field& field, const engine::Value& value);

  std::string version_;
  Messages messages_;
  std::map<int, std::string> commands_;
};

/// The one that client and local server share.
extern Protocol protocol;
