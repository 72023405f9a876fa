/*
 * Translates between payloads and records by definitions loaded from JSON. A payload holds values
 * without names, so both directions go through a message's fields in their defined order, and one
 * value too few or too many shifts what follows. `load` fills the tables that the other members
 * look things up in and has to come first. `decode` and `encode` share the messages, while
 * `decodeRequest` has its own definitions, found by the command's name.
 */
#include "lib/protocol/Protocol.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "lib/protocol/Commands.h"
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

/// A file of commands and what each is called.
std::map<int, std::string> readNames(const Value& file) {
  std::map<int, std::string> names;
  for (const auto& [command, name] : file.fields()) {
    names[Value(command).toNumber().toInt<int>()] = name.toText();
  }
  return names;
}

const std::string& nameOf(const std::map<int, std::string>& names, int command) {
  // Static because a reference to it is returned.
  static const std::string kUnknown;
  const auto found = names.find(command);
  return found == names.end() ? kUnknown : found->second;
}

constexpr int kOne = 1;
constexpr int kList = 2;

/// The maker's definition describes a field by `name`, `type` and `unit`. Here "pos" is written for a plain
/// value, "pos[]" for a counted list of them, "own:rec_rank" and "info[]:rec_rank" for what has fields of its
/// own.
Value inFull(std::string_view text) {
  // Without a colon `find` gives `npos`, which the minimum turns into the text's end: "pos" is all
  // name, and its type is empty. "info[]:rec_rank" becomes name "info", type "rec_rank" and unit
  // 2.
  const std::size_t colon = std::min(text.find(':'), text.size());
  std::string_view name = text.substr(0, colon);
  const bool isList = name.ends_with("[]");
  if (isList) name.remove_suffix(2);
  const std::string_view type = text.substr(std::min(colon + 1, text.size()));
  return Value::record({{"name", name}, {"type", type}, {"unit", isList ? kList : kOne}});
}

/// Such as "id", "player_id", "leagueId" or "ids". "league" is one as well, and so is whatever has gone:
/// "del_line".
bool isNameOfId(std::string_view name) {
  if (name == "league" || name.starts_with("del_") || name.starts_with("bat_del_")) return true;
  // One plural s is cut, so "ids" matches as "id". The test is loose: "grid" passes as well, which
  // lets its large whole numbers through uncut.
  if (name.ends_with('s')) name.remove_suffix(1);
  return name.ends_with("id") || name.ends_with("Id");
}

}  // namespace

bool Protocol::load(const engine::Files& files) {
  const Value messages = readFile(files, "protocol/slg_protocol.json");
  const Value commands = readFile(files, "protocol/gc_protocol_mapping.json");
  const Value requests = readFile(files, "protocol/requests.json");
  const Value names = readFile(files, "protocol/commands.json");
  // All four files are read before this check, so each unreadable one gets its log line, and a
  // failed load leaves the earlier definitions in place.
  for (const Value* file : {&messages, &commands, &requests, &names}) {
    if (file->isNothing()) return false;
  }
  version_ = messages["g_version_info"]["version"].toText();
  messages_ = readMessages(messages);
  commands_ = readNames(commands);
  requests_ = readMessages(requests);
  requestNames_ = readNames(names);
  return true;
}

Protocol::Messages Protocol::readMessages(const Value& file) {
  Messages messages;
  for (const auto& [name, fields] : file.fields()) {
    // Every message gets its entry before the first field is read, so a field can point to a
    // message further down, or to its own. What isn't a list, such as the version info, is no
    // message.
    if (fields.isList()) messages[name];
  }
  for (auto& [name, message] : messages) {
    for (const Value& written : file[name].items()) {
      if (auto field = readField(written, messages)) message.fields.push_back(std::move(*field));
    }
  }
  // The fields point into this very map. It may be moved as long as its entries keep their
  // addresses, but the fields of a copy would still point to the old one.
  return messages;
}

std::optional<Protocol::Field> Protocol::readField(const Value& written, const Messages& messages) {
  const Value field = written.isRecord() ? written : inFull(written.toText());
  const std::string& name = field["name"].toText();
  const std::int64_t unit = field["unit"].toInt();
  if (unit != kOne && unit != kList) return {};
  Field read{.name = name, .isList = unit == kList, .isId = isNameOfId(name)};
  const std::string& type = field["type"].toText();
  if (type.empty()) return read;
  static const Message kEmpty;
  const auto nested = messages.find(type);
  // An unknown type is treated as a message without fields: it reads no bytes and gives an empty
  // record.
  read.message = nested == messages.end() ? &kEmpty : &nested->second;
  if (nested == messages.end()) engine::printError("%s: there is no message %s", name, type);
  return read;
}

const std::string& Protocol::messageOf(int command) const { return nameOf(commands_, command); }

/// Reads one payload from its front to its end.
class Protocol::Decoder {
 public:
  explicit Decoder(std::string_view payload) : rest_(payload), itemsLeft_(payload.size()) {}

  Value read(const Message& message) {
    // A message may contain itself, and without a limit a payload could drive this recursion until
    // the stack is used up.
    if (++depth_ > kMaxDepth) throw BrokenPayload("messages nested too deep");
    Value::Record record;
    for (const Field& field : message.fields) {
      Value value = field.isList ? readList(field) : readOne(field);
      // Nothing is left out of the record, but its place in the payload has been read all the
      // same.
      if (!value.isNothing()) record[field.name] = std::move(value);
    }
    --depth_;
    return record;
  }

 private:
  Value readOne(const Field& field) {
    if (field.message) return read(*field.message);
    return field.isId ? packing::takeExact(rest_) : packing::take(rest_);
  }

  Value readList(const Field& field) {
    const Value count = packing::take(rest_);
    // Every item takes a byte at least; a message without fields must not be read for ever.
    const bool isPossible = count.kind() == Value::Kind::Whole && count.toInt() >= 0 &&
                            count.toInt<std::size_t>() <= std::min(itemsLeft_, rest_.size());
    if (!isPossible) throw BrokenPayload("impossible count " + count.print() + " of " + field.name);
    // The allowance is shared by all lists of the payload: of 10 bytes, a list of 4 leaves 6 items
    // for the rest, nested lists included. With the size of `rest_` alone, nested counts of
    // messages without fields could multiply.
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
  return decode(messages_, message, payload);
}

Value Protocol::decodeRequest(int command, std::string_view payload) const {
  constexpr char kNothing = '\xc0';
  // These two commands get a nil at the end, so a payload that lacks its last value still decodes;
  // with a complete one the extra byte stays unread.
  const bool isShort = command == Cmd::shop_buy || command == Cmd::act_award;
  return decode(requests_, nameOf(requestNames_, command),
                isShort ? std::string(payload) + kNothing : std::string(payload));
}

Value Protocol::decode(const Messages& messages, std::string_view message, std::string_view payload) {
  const auto found = messages.find(message);
  // An unknown name gives an empty record rather than an error.
  return found == messages.end() ? Value(Value::Record()) : Decoder(payload).read(found->second);
}

bool Protocol::hasField(std::string_view message, std::string_view field) const {
  const auto found = messages_.find(message);
  return found != messages_.end() && std::ranges::count(found->second.fields, field, &Field::name) > 0;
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
    // The count that `readList` takes first; the items follow without anything between them.
    packing::add(bytes, value.size());
    for (const Value& item : value.items()) add(bytes, field, item);
  }
}

void Protocol::add(std::string& bytes, const Field& field, const Value& value) {
  if (field.message) {
    add(bytes, *field.message, value);
  } else {
    // A value that is nothing goes out as nil here, which keeps the places of the others, while
    // `packing::flatten` drops it.
    packing::add(bytes, value);
  }
}
