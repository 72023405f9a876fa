#include "lib/protocol/Protocol.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "lib/protocol/Packing.h"

using engine::Value;

Protocol protocol;

namespace {

constexpr int kMaxDepth = 32;

/// Nothing, with a log line, when the file is missing or no record.
Value readFile(const engine::Files& files, const char* name) {
  const auto record = engine::readJson(files.read(name).value_or(""));
  if (record && record->isRecord()) return *record;
  engine::printError("%s can't be read", name);
  return {};
}

}  // namespace

bool Protocol::load(const engine::Files& files) {
  const Value messages = readFile(files, "protocol/slg_protocol.json");
  const Value commands = readFile(files, "protocol/gc_protocol_mapping.json");
  if (messages.isNothing() || commands.isNothing()) return false;
  version_ = messages["g_version_info"]["version"].toText();
  messages_ = readMessages(messages);
  commands_.clear();
  for (const auto& [command, message] : commands.fields()) {
    commands_[Value(command).toNumber().toInt<int>()] = message.toText();
  }
  return true;
}

/// A field is written "name", "name[]" for a counted list, and "name:message" or "name[]:message" when it has
/// fields of its own.
Protocol::Messages Protocol::readMessages(const Value& file) {
  Messages messages;
  for (const auto& [name, fields] : file.fields()) {
    if (fields.isList()) messages[name];
  }
  for (auto& [name, message] : messages) {
    for (const Value& written : file[name].items()) {
      std::string_view text = written.toText();
      Field field;
      if (const std::size_t colon = text.find(':'); colon != std::string_view::npos) {
        const auto nested = messages.find(text.substr(colon + 1));
        static const Message kEmpty;
        field.message = nested == messages.end() ? &kEmpty : &nested->second;
        if (nested == messages.end()) engine::printError("%s: there is no message for %s", name, text);
        text = text.substr(0, colon);
      }
      field.isList = text.ends_with("[]");
      field.name = field.isList ? text.substr(0, text.size() - 2) : text;
      message.fields.push_back(std::move(field));
    }
  }
  return messages;
}

const std::string& Protocol::messageOf(int command) const {
  static const std::string kUnknown;
  const auto found = commands_.find(command);
  return found == commands_.end() ? kUnknown : found->second;
}

/// Reads one payload from its front to its end.
class Protocol::Decoder {
 public:
  explicit Decoder(std::string_view payload) : rest_(payload), itemsLeft_(payload.size()) {}

  Value read(const Message& message) {
    if (++depth_ > kMaxDepth) throw BrokenPayload("messages nested too deep");
    Value::Record record;
    for (const Field& field : message.fields) {
      Value value = field.isList ? readList(field) : readOne(field);
      if (!value.isNothing()) record[field.name] = std::move(value);
    }
    --depth_;
    return record;
  }

 private:
  Value readOne(const Field& field) { return field.message ? read(*field.message) : packing::take(rest_); }

  Value readList(const Field& field) {
    const Value count = packing::take(rest_);
    // Every item takes a byte at least; a message without fields must not be read for ever.
    const bool isPossible = count.kind() == Value::Kind::Whole && count.toInt() >= 0 &&
                            count.toInt<std::size_t>() <= std::min(itemsLeft_, rest_.size());
    if (!isPossible) throw BrokenPayload("impossible count " + count.print() + " of " + field.name);
    itemsLeft_ -= count.toInt<std::size_t>();
    Value::List items;
    items.reserve(count.toInt<std::size_t>());
    for (std::int64_t i = 0; i < count.toInt(); ++i) items.push_back(readOne(field));
    return items;
  }

  std::string_view rest_;
  std::size_t itemsLeft_;
  int depth_ = 0;
};

Value Protocol::decode(std::string_view message, std::string_view payload) const {
  const auto found = messages_.find(message);
  return found == messages_.end() ? Value(Value::Record()) : Decoder(payload).read(found->second);
}

std::string Protocol::encode(std::string_view message, const Value& record) const {
  std::string bytes;
  const auto found = messages_.find(message);
  if (found != messages_.end()) {
    add(bytes, found->second, record);
  } else if (record.size() > 0) {
    engine::printError("%s has no fields in slg_protocol.json: what it should bring is lost", message);
  }
  return bytes;
}

void Protocol::add(std::string& bytes, const Message& message, const Value& record) {
  for (const Field& field : message.fields) {
    const Value& value = record[field.name];
    if (!field.isList) {
      add(bytes, field, value);
      continue;
    }
    packing::add(bytes, value.size());
    for (const Value& item : value.items()) add(bytes, field, item);
  }
}

void Protocol::add(std::string& bytes, const Field& field, const Value& value) {
  if (field.message) {
    add(bytes, *field.message, value);
  } else {
    packing::add(bytes, value);
  }
}
