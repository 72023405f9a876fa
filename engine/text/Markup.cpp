/*
 * Turns text with tags into a flat list of runs and escapes text that is to go into such markup.
 * The text is parsed as XML inside a root element of its own; the tree is then walked in order,
 * each tag changing a copy of the look around it. One unknown tag or a parsing error discards the
 * whole result.
 */
#include "engine/text/Markup.h"

#include <charconv>
#include <pugixml.hpp>

namespace engine {
namespace {

/// "#RRGGBB"; anything else leaves the colour as it is.
void readColor(const pugi::xml_attribute& attribute, Color& color) {
  // A missing attribute gives an empty text, which fails the length check below and so keeps the
  // inherited colour.
  std::string_view digits = attribute.value();
  if (digits.starts_with('#')) digits.remove_prefix(1);
  unsigned number = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
  // Parsing stops at the first character that is no hex digit, so the end is compared too:
  // "12345G" has six characters but only five are read.
  if (digits.size() != 6 || error != std::errc() || end != digits.data() + digits.size()) return;
  const auto part = [number](int shift) { return static_cast<std::uint8_t>(number >> shift); };
  color = {part(16), part(8), part(0)};
}

/// Gives a run what the tag says. Answers false for a tag that there isn't.
bool apply(const pugi::xml_node& tag, TextRun& run) {
  const std::string_view name = tag.name();
  if (name == "font") {
    readColor(tag.attribute("color"), run.color);
    run.style.size = tag.attribute("size").as_float(run.style.size);
    run.style.font = tag.attribute("face").as_string(run.style.font.c_str());
  } else if (name == "outline") {
    readColor(tag.attribute("color"), run.outline);
    // Without a size the width is 1, not that of an outline further out; a missing colour is
    // inherited.
    run.outlineWidth = tag.attribute("size").as_float(1);
  } else if (name == "b") {
    run.style.bold = true;
  } else if (name == "u") {
    run.underlined = true;
  } else {
    return false;
  }
  return true;
}

// Adds the runs in reading order. Siblings each start from `look`, while children get the changed
// copy, so nested tags add up. On false, `runs` may be partly filled.
bool read(const pugi::xml_node& parent, const TextRun& look, std::vector<TextRun>& runs) {
  for (const pugi::xml_node& child : parent) {
    TextRun run = look;
    if (child.type() == pugi::node_pcdata) {
      run.text = child.value();
      runs.push_back(std::move(run));
    } else if (std::string_view(child.name()) == "br") {
      run.text = '\n';
      runs.push_back(std::move(run));
    } else if (!apply(child, run) || !read(child, run, runs)) {
      return false;
    }
  }
  return true;
}

}  // namespace

std::optional<std::vector<TextRun>> parseMarkup(std::string_view text, const TextRun& base) {
  // Keeping blank-only text matters between tags: the space between two bold words would otherwise
  // vanish.
  constexpr unsigned kOptions = pugi::parse_escapes | pugi::parse_eol | pugi::parse_ws_pcdata;
  const std::string document = "<text>" + std::string(text) + "</text>";
  pugi::xml_document parsed;
  if (!parsed.load_buffer(document.data(), document.size(), kOptions, pugi::encoding_utf8)) return {};
  const pugi::xml_node root = parsed.first_child();
  std::vector<TextRun> runs;
  // A text that closes our own tag has put something behind it.
  if (root.next_sibling() || !read(root, base, runs)) return {};
  return runs;
}

// Goes byte by byte, which is fine for UTF-8, as these three characters never occur inside a
// longer sequence. Quotes stay as they are, so the result suits text between tags, not attribute
// values.
std::string escapeMarkup(std::string_view text) {
  std::string escaped;
  for (const char letter : text) {
    switch (letter) {
      case '&':
        escaped += "&amp;";
        break;
      case '<':
        escaped += "&lt;";
        break;
      case '>':
        escaped += "&gt;";
        break;
      default:
        escaped += letter;
    }
  }
  return escaped;
}

}  // namespace engine
