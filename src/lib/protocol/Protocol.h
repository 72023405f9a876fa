#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"

namespace engine {
class Files;
}

/// The messages of the game server's protocol. Payloads carry no names: "res/protocol" tells which message a
/// command brings and which fields a message has, in their order. What the client sends has names of its own,
/// so that another definition of the server's messages changes no code.
class Protocol {
 public:
  /// Reads all files anew. False, with a log line, when one is broken; then everything stays as it was.
  bool load(const engine::Files& files);

  const std::string& version() const { return version_; }
  /// The message that the server sends under the command; the empty text when it isn't known.
  const std::string& messageOf(int command) const;

  /// The record of the fields; empty when the message isn't known. Bytes after the last field don't matter.
  /// Throws `BrokenPayload`.
  engine::Value decode(std::string_view message, std::string_view payload) const;
  /// The other way round. What the record lacks is sent as nothing, or as an empty list.
  std::string encode(std::string_view message, const engine::Value& record) const;
  /// Whether the message itself has the field.
  bool hasField(std::string_view message, std::string_view field) const;
  /// What a request of the client brings. Some leave out their last value. Throws `BrokenPayload`.
  engine::Value decodeRequest(int command, std::string_view payload) const;

 private:
  struct Message;
  struct Field {
    std::string name;
    const Message* message = nullptr;  // whose fields it has; null for a plain value
    bool isList = false;
    bool isId = false;  // an amount is limited, an id stays as it is
  };
  struct Message {
    std::vector<Field> fields;
  };
  class Decoder;
  using Messages = std::map<std::string, Message, std::less<>>;

  static Messages readMessages(const engine::Value& file);
  static std::optional<Field> readField(const engine::Value& written, const Messages& messages);
  static engine::Value decode(const Messages& messages, std::string_view message, std::string_view payload);
  static void add(std::string& bytes, const Message& message, const engine::Value& record);
  static void add(std::string& bytes, const Field& field, const engine::Value& value);

  std::string version_;
  Messages messages_;
  std::map<int, std::string> commands_;
  Messages requests_;
  std::map<int, std::string> requestNames_;
};

/// The one that client and local server share.
extern Protocol protocol;
