/*
 * Reads and writes Values as table literals. Reader descends through the text by recursion,
 * cutting what it has understood from the front of one shared view, and a failure anywhere empties
 * that view so that all levels stop. Writer walks a Value and appends to one string, in a short or
 * a one-entry-a-line form. What Writer escapes or puts in brackets follows from what Reader
 * accepts, so change the two together.
 */
#include "engine/core/Literal.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

namespace engine {
namespace {

constexpr int kMaxDepth = 100;

bool isDigit(char c) { return c >= '0' && c <= '9'; }
bool isNameStart(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }
bool isSpace(char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; }

std::size_t nameLength(std::string_view text) {
  if (text.empty() || !isNameStart(text.front())) return 0;
  std::size_t length = 1;
  while (length < text.size() && (isNameStart(text[length]) || isDigit(text[length]))) ++length;
  return length;
}

/// Takes the literal from the front of the text. Once it has failed there is no text left.
class Reader {
 public:
  explicit Reader(std::string_view text) : rest_(text) { items_.reserve(8); }

  // The literal must fill the whole text apart from blanks: "1 2" gives nothing.
  std::optional<Value> read() {
    Value value = readValue();
    skipSpace();
    if (failed_ || !rest_.empty()) return std::nullopt;
    return value;
  }

 private:
  // Gives a Value so that callers can return it directly. With no text left, no later take
  // succeeds and the loops run out.
  Value fail() {
    failed_ = true;
    rest_ = {};
    return {};
  }

  void skipSpace() {
    while (!rest_.empty() && isSpace(rest_.front())) rest_.remove_prefix(1);
  }

  // Blanks are skipped even when the wanted character isn't there, so afterwards the text starts
  // with something else or is empty. readNumber relies on this.
  bool take(char wanted) {
    skipSpace();
    if (!rest_.starts_with(wanted)) return false;
    rest_.remove_prefix(1);
    return true;
  }

  std::string_view takeName() {
    skipSpace();
    const std::string_view name = rest_.substr(0, nameLength(rest_));
    rest_.remove_prefix(name.size());
    return name;
  }

  // Numbers come last because they can't start like a name. Unknown words such as "nan" fail here.
  Value readValue() {
    if (take('{')) return readTable();
    if (take('"')) return readText('"');
    if (take('\'')) return readText('\'');
    const std::string_view name = takeName();
    if (name.empty()) return readNumber();
    if (name == "true") return true;
    if (name == "false") return false;
    return name == "nil" ? Value() : fail();
  }

  // Takes the longest number at the front. On failure, a number out of range included, the text
  // stays where it was. The format is passed on to from_chars, here as the base 16.
  template <class Number, class... Format>
  std::optional<Number> takeNumber(Format... format) {
    Number number{};
    const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number, format...);
    if (error != std::errc()) return std::nullopt;
    rest_.remove_prefix(static_cast<std::size_t>(end - rest_.data()));
    return number;
  }

  Value readNumber() {
    if (rest_.starts_with("0x") || rest_.starts_with("0X")) {
      // from_chars doesn't know the prefix, so it is removed first. It would accept a minus after
      // it, which is why 0x-5 is turned down below.
      rest_.remove_prefix(2);
      const auto number = takeNumber<std::int64_t>(16);
      return number && *number >= 0 ? Value(*number) : fail();
    }
    const std::size_t sign = rest_.starts_with('-') ? 1 : 0;
    // A digit must follow the optional minus. from_chars alone would also take "-inf" or ".5" as a
    // real number.
    if (rest_.size() == sign || !isDigit(rest_[sign])) return fail();
    const std::string_view start = rest_;
    const auto whole = takeNumber<std::int64_t>();
    const char next = rest_.empty() ? '\0' : rest_.front();
    // "12" ends here. "1.5" gives 1 with a point next, so it is read again from its start as a
    // real number. So is 9223372036854775808, which is one too large for a whole number.
    if (whole && next != '.' && next != 'e' && next != 'E') return *whole;
    rest_ = start;
    const auto real = takeNumber<double>();
    return real ? Value(*real) : fail();
  }

  // Copies the stretches between stops in one go. The other kind of quote and line breaks are
  // ordinary characters here; a text without its closing quote fails.
  Value readText(char quote) {
    const char stops[] = {quote, '\\'};
    std::string text;
    while (true) {
      const std::size_t stop = rest_.find_first_of({stops, 2});
      if (stop == std::string_view::npos) return fail();
      text += rest_.substr(0, stop);
      const bool over = rest_[stop] == quote;
      rest_.remove_prefix(stop + 1);
      if (over) return text;
      if (!readEscape(text)) return fail();
    }
  }

  /// What follows a backslash: one to three digits, or a letter or sign.
  bool readEscape(std::string& text) {
    if (rest_.empty()) return false;
    if (isDigit(rest_.front())) {
      int byte = 0;
      // Stops after three digits: \0651 is the byte 65, "A", followed by the character "1". \300
      // fails, since 300 doesn't fit a byte.
      for (int i = 0; i < 3 && !rest_.empty() && isDigit(rest_.front()); ++i) {
        byte = byte * 10 + (rest_.front() - '0');
        rest_.remove_prefix(1);
      }
      text += static_cast<char>(byte);
      return byte <= 255;
    }
    // The two strings are matched by position, so they must stay equally long and in the same
    // order. A backslash before a line break stands for the line break.
    constexpr std::string_view kLetters = "nrtabfv\\\"'\n";
    constexpr std::string_view kMeanings = "\n\r\t\a\b\f\v\\\"'\n";
    const std::size_t letter = kLetters.find(rest_.front());
    if (letter == std::string_view::npos) return false;
    text += kMeanings[letter];
    rest_.remove_prefix(1);
    return true;
  }

  /// The key before a value: `[3]=`, `["a key"]=` or `name=`; nothing when the value stands alone.
  std::optional<std::string> readKey() {
    // A bracket can only start a key, so anything unexpected after it fails the whole literal
    // instead of going back.
    if (take('[')) {
      const Value key = readValue();
      if (!(key.isText() || key.isNumber()) || !take(']') || !take('=')) fail();
      // Keys are text, so [3] and ["3"] name the same field.
      return key.print();
    }
    const std::string_view start = rest_;
    const std::string_view name = takeName();
    if (!name.empty() && take('=')) return std::string(name);
    // The name was a value, such as the first entry of {true,2}, and must be read again by
    // readValue.
    rest_ = start;
    return std::nullopt;
  }

  // Collects a list until the first key appears, then moves the items so far into a record under
  // "1", "2" and so on. {5,x=6,7} starts with the item 5; x makes it a record with 1=5 and x=6,
  // and 7 goes in as 2. Only entries without a key are counted. {} gives an empty list.
  Value readTable() {
    // Too deep a table fails the whole literal; it isn't just left out.
    if (++depth_ > kMaxDepth) return fail();
    // An index and not an iterator, because nested tables add to the same vector and may move it.
    const std::size_t first = items_.size();
    Value record;  // takes everything once there is a key
    int position = 0;
    while (!take('}')) {
      const auto key = readKey();
      Value value = readValue();
      if (!key) ++position;
      if (key && !record.isRecord()) {
        record = Value::Record();
        int number = 0;
        for (Value& item : takeItems(first)) record.set(fmt::to_string(++number), std::move(item));
      }
      if (record.isRecord()) {
        record.set(key ? *key : fmt::to_string(position), std::move(value));
      } else {
        items_.push_back(std::move(value));
      }
      // This also ends the loop after a failure, when the text is empty. A separator before the
      // closing brace is allowed.
      if (!take(',') && !take(';') && !rest_.starts_with('}')) return fail();
    }
    --depth_;
    return record.isRecord() ? record : takeItems(first);
  }

  // Moves out the items from this index to the end. An inner table has taken its own by the time
  // the outer one goes on, so the end belongs to the table being read.
  Value::List takeItems(std::size_t first) {
    const auto begin = items_.begin() + static_cast<std::ptrdiff_t>(first);
    Value::List list(std::make_move_iterator(begin), std::make_move_iterator(items_.end()));
    items_.erase(begin, items_.end());
    return list;
  }

  // Only a view: the text must outlive the reader.
  std::string_view rest_;
  /// Those of all lists that are being read, so that each list is made once and in its final size.
  Value::List items_;
  int depth_ = 0;
  bool failed_ = false;
};

// Good for one write, since the text is moved out at the end. The line end is either a line break
// or empty, and being empty marks the short form.
class Writer {
 public:
  explicit Writer(bool lines) : lineEnd_(lines ? "\n" : "") {}

  std::string write(const Value& value) {
    append(value);
    return std::move(text_);
  }

 private:
  void append(const Value& value) {
    switch (value.kind()) {
      case Value::Kind::Boolean:
      case Value::Kind::Whole:
        text_ += value.print();
        break;
      case Value::Kind::Real:
        // The reader has no word for infinity or NaN, so these become nil.
        text_ += std::isfinite(value.toReal()) ? fmt::to_string(value.toReal()) : "nil";
        break;
      case Value::Kind::Text:
        appendText(value.toText());
        break;
      case Value::Kind::List:
        open();
        for (const Value& item : value.items()) appendEntry(item);
        close();
        break;
      case Value::Kind::Record:
        open();
        for (const auto& [key, field] : value.fields()) {
          appendKey(key);
          appendEntry(field);
        }
        close();
        break;
      default:
        text_ += "nil";
    }
  }

  void open() { text_ += '{' + lineEnd_; }

  void appendEntry(const Value& value) {
    append(value);
    text_ += ',' + lineEnd_;
  }

  void close() {
    // Turns {1,2, into {1,2}. A comma at the end is always a separator, as a text entry ends with
    // its quote. An empty table ends with its opening brace and loses nothing.
    if (lineEnd_.empty() && text_.back() == ',') text_.pop_back();
    text_ += '}';
  }

  void appendKey(const std::string& key) {
    // A key is written bare only if all of it is a name: level=, but ["2x"]= and [""]=. The empty
    // key needs its own check because its name length of 0 equals its size.
    if (nameLength(key) == key.size() && !key.empty()) {
      text_ += key;
    } else {
      text_ += '[';
      appendText(key);
      text_ += ']';
    }
    text_ += '=';
  }

  void appendText(const std::string& text) {
    text_ += '"';
    for (const char c : text) {
      switch (c) {
        case '"':
        case '\\':
          text_ += '\\';
          text_ += c;
          break;
        case '\n':
          text_ += "\\n";
          break;
        case '\r':
          text_ += "\\r";
          break;
        case '\0':
          // Three digits, so that a digit after it isn't taken into the escape: a zero byte and
          // "7" become \0007 and read back as the same two characters.
          text_ += "\\000";
          break;
        default:
          text_ += c;
      }
    }
    text_ += '"';
  }

  std::string lineEnd_;
  std::string text_;
};

}  // namespace

std::optional<Value> readLiteral(std::string_view text) { return Reader(text).read(); }

std::string writeLiteral(const Value& value) { return Writer(false).write(value); }

std::string writeLiteralLines(const Value& value) { return Writer(true).write(value); }

}  // namespace engine
