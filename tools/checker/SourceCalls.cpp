/*
 * Scans C++ code as plain text, without parsing it, for calls whose first argument is a quoted
 * text or a number. findSourceCalls walks the code once; from an opening bracket it looks back for
 * the names and ahead for the key and the further arguments. The results are views into the code
 * handed in, so that code must outlive them.
 */
#include "SourceCalls.h"

#include <algorithm>
#include <cctype>

namespace {

bool isNamePart(char sign) { return std::isalnum(static_cast<unsigned char>(sign)) || sign == '_'; }

/// Takes the name that the text ends with.
std::string_view takeLastName(std::string_view& text) {
  std::size_t begin = text.size();
  while (begin > 0 && isNamePart(text[begin - 1])) --begin;
  const std::string_view name = text.substr(begin);
  text.remove_suffix(name.size());
  return name;
}

/// The end of a text in quotes that begins here, behind its last quote.
std::size_t endOfText(std::string_view code, std::size_t begin) {
  // A backslash takes the next sign with it, so an escaped quote doesn't end the text. A line
  // break does, which keeps an unclosed quote from swallowing the lines below.
  std::size_t end = begin + 1;
  while (end < code.size() && code[end] != '"' && code[end] != '\n') end += code[end] == '\\' ? 2 : 1;
  return std::min(end + 1, code.size());
}

/// Commas between the arguments from here to the end of the call.
int countArguments(std::string_view code, std::size_t at) {
  // Starts behind the key at depth 1, inside the call's own bracket. In f("a", g(1, 2), 3) the
  // comma within g stands at depth 2, so the result is 2.
  int arguments = 0;
  for (int depth = 1; at < code.size() && depth > 0; ++at) {
    const char sign = code[at];
    if (sign == '"') at = endOfText(code, at) - 1;
    if (sign == '(' || sign == '{' || sign == '[') ++depth;
    if (sign == ')' || sign == '}' || sign == ']') --depth;
    if (sign == ',' && depth == 1) ++arguments;
  }
  return arguments;
}

}  // namespace

std::vector<SourceCall> findSourceCalls(std::string_view code) {
  std::vector<SourceCall> calls;
  int line = 1;
  for (std::size_t at = 0; at < code.size(); ++at) {
    // Stops on the last quote, or on the line break that ended the text, so that the break still
    // gets counted below.
    if (code[at] == '"') at = endOfText(code, at) - 1;
    if (code.substr(at).starts_with("//")) at = std::min(code.find('\n', at), code.size() - 1);
    if (code[at] == '\n') ++line;
    if (code[at] != '(') continue;
    const std::size_t begin = code.find_first_not_of(" \n", at + 1);
    if (begin == std::string_view::npos) break;
    SourceCall call{.line = line};
    std::size_t end = begin;
    if (code[begin] == '"') {
      end = endOfText(code, begin);
      call.key = code.substr(begin + 1, end - begin - 2);
    } else {
      while (end < code.size() && std::isdigit(static_cast<unsigned char>(code[end]))) ++end;
      call.key = code.substr(begin, end - begin);
    }
    if (end == begin) continue;
    const std::size_t next = code.find_first_not_of(" \n", end);
    if (next == std::string_view::npos) break;
    call.isPrefix = code[next] != ',' && code[next] != ')';
    call.arguments = countArguments(code, end);
    std::string_view before = code.substr(0, at);
    call.function = takeLastName(before);
    if (before.ends_with('.')) {
      before.remove_suffix(1);
      call.object = takeLastName(before);
    }
    // A bracket with no name right before it isn't a call. The scan goes on inside the arguments,
    // so f(1, g(2)) yields both calls.
    if (!call.function.empty()) calls.push_back(call);
  }
  return calls;
}

std::vector<std::string_view> findSourceTexts(std::string_view code) {
  std::vector<std::string_view> texts;
  for (std::size_t at = code.find('"'); at != std::string_view::npos;) {
    const std::size_t end = endOfText(code, at);
    texts.push_back(code.substr(at + 1, end - at - 2));
    at = code.find('"', end);
  }
  return texts;
}
