/*
 * Copies a template up to each percent sign and fills the directive there with the next value.
 * `readDirective` splits off flags and letter, `fill` converts the value to the one C type that
 * the letter stands for, and `print` hands both to snprintf. So the template's text never decides
 * alone how an argument is read. The first directive that can't be filled ends the work and gives
 * back the whole template.
 */
#include "engine/core/Format.h"

#include <fmt/format.h>

#include <cstdio>
#include <optional>

#include "engine/core/Log.h"

namespace engine {
namespace {

/// One directive: everything from the percent sign to its letter.
struct Directive {
  std::string flags;  // flags, width and precision
  char letter = 0;
};

// For "-5.2f" the flags are "-5.2" and the letter is f. `at` moves past the letter only on
// success.
std::optional<Directive> readDirective(std::string_view format, std::size_t& at) {
  const std::size_t letter = format.find_first_not_of("-+ #0123456789.", at);
  if (letter == std::string_view::npos || letter - at > 8) return std::nullopt;
  Directive directive{std::string(format.substr(at, letter - at)), format[letter]};
  at = letter + 1;
  return directive;
}

template <class T>
std::string print(const std::string& format, T argument) {
  std::string text(256, '\0');
  const int length = std::snprintf(text.data(), text.size(), format.c_str(), argument);
  // snprintf returns the full length without the closing null even when it cut the text: 300
  // characters need a second run with 301 bytes.
  if (length >= static_cast<int>(text.size())) {
    text.resize(static_cast<std::size_t>(length) + 1);
    std::snprintf(text.data(), text.size(), format.c_str(), argument);
  }
  text.resize(static_cast<std::size_t>(std::max(length, 0)));
  return text;
}

/// The text of one directive, or nothing when the argument doesn't fit it.
std::optional<std::string> fill(const Directive& directive, const Value& argument) {
  const std::string start = "%" + directive.flags;
  switch (directive.letter) {
    case 's':
      return print(start + "s", argument.print().c_str());
    case 'd':
    case 'i':
    case 'u':
    case 'x':
    case 'X':
      if (const Value number = argument.toNumber(); number.isNumber()) {
        // The argument is a long long, so "ll" must stand before the letter: "%05d" is printed as
        // "%05lld".
        return print(start + "ll" + directive.letter, static_cast<long long>(number.toInt()));
      }
      return std::nullopt;
    case 'f':
    case 'g':
    case 'e':
      if (const Value number = argument.toNumber(); number.isNumber()) {
        return print(start + directive.letter, number.toReal());
      }
      return std::nullopt;
    default:
      return std::nullopt;
  }
}

}  // namespace

std::string formatValues(std::string_view format, std::span<const Value> arguments) {
  std::string text;
  std::size_t next = 0;
  std::size_t at = 0;
  while (at < format.size()) {
    // Without a further percent sign, `npos` becomes the template's end, so the rest is copied and
    // the loop breaks.
    const std::size_t percent = std::min(format.find('%', at), format.size());
    text += format.substr(at, percent - at);
    at = percent + 1;
    if (percent == format.size()) break;
    const auto directive = readDirective(format, at);
    if (directive && directive->letter == '%') {
      text += '%';
      continue;
    }
    // `next` moves on only when there is a directive and an argument left; "%%" was handled above
    // and uses up none.
    const auto part =
        directive && next < arguments.size() ? fill(*directive, arguments[next++]) : std::nullopt;
    if (!part) {
      writeLog(LogChannel::Release,
               fmt::format("[ERR]\"{}\" doesn't fit its {} arguments", format, arguments.size()));
      return std::string(format);
    }
    text += *part;
  }
  return text;
}

}  // namespace engine
