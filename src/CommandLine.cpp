/*
 * Turns the program's arguments into a `CommandLine` in a single pass. Two flags stand alone;
 * every other option takes the argument after it and hands it to a small function from a table,
 * which checks the text where needed and stores it. The first mistake ends the reading with an
 * `Error`. The data folder is filled in last, from the environment, if the arguments named none.
 */
#include "CommandLine.h"

#include <cstdio>
#include <cstdlib>
#include <functional>
#include <map>

#include "engine/core/Guard.h"

using engine::Error;

const char* const CommandLine::kHelp =
    "  --headless            no window and no sound\n"
    "  --run-for SECONDS     end after so many seconds\n"
    "  --screenshot FILE     write the last picture as a PNG file\n"
    "  --size WIDTHxHEIGHT   the size of the window in pixels, 640x1136 unless given\n"
    "  --settings FILE       read more settings\n"
    "  --set NAME=VALUE      change one setting\n"
    "  --open MODULE         open this screen once the main scene stands, such as ui.mail.MailBox\n"
    "  --layout FILE         show a layout instead of the game, such as ui/common/CCLogoUI.csb\n"
    "  --data FOLDER         where the client keeps its files\n";

namespace {

double readSeconds(const std::string& text) {
  char* end = nullptr;
  const double seconds = std::strtod(text.c_str(), &end);
  // A rest after the number is refused: "2.5" passes, "10s" stops at the "s". The negated
  // comparison also catches NaN, which `seconds < 0` would let through.
  if (text.empty() || *end != 0 || !(seconds >= 0)) throw Error(text + " is no number of seconds");
  return seconds;
}

engine::Size readSize(const std::string& text) {
  int width = 0;
  int height = 0;
  char rest = 0;
  // The `%c` is there to catch a tail: "640x1136" fills two fields, "640x1136px" three. Five
  // characters a number keep it far from overflowing an int.
  const int read = std::sscanf(text.c_str(), "%5dx%5d%c", &width, &height, &rest);
  if (read != 2 || width < 1 || height < 1) throw Error(text + " is no size such as 640x1136");
  return {static_cast<float>(width), static_cast<float>(height)};
}

std::string defaultDataFolder() {
  const auto folder = [](const char* name) {
    const char* const path = std::getenv(name);
    // `getenv` gives null for an unset variable, from which no string may be built.
    return std::string(path ? path : "");
  };
  // Empty counts as unset, and a relative path is to be ignored.
  const std::string shared = folder("XDG_DATA_HOME");
  const std::string home = folder("HOME");
  if (shared.starts_with('/')) return shared + "/qingya";
  // Without a home the folder lies below the working directory.
  return (home.empty() ? "." : home) + "/.local/share/qingya";
}

}  // namespace

CommandLine CommandLine::read(const std::vector<std::string>& arguments) {
  CommandLine line;
  const std::map<std::string, std::function<void(const std::string&)>> options = {
      {"--run-for", [&](const std::string& value) { line.runFor = readSeconds(value); }},
      {"--screenshot", [&](const std::string& value) { line.screenshot = value; }},
      {"--size", [&](const std::string& value) { line.size = readSize(value); }},
      {"--settings", [&](const std::string& value) { line.settings.push_back(value); }},
      {"--set", [&](const std::string& value) { line.set.push_back(value); }},
      {"--open", [&](const std::string& value) { line.open = value; }},
      {"--layout", [&](const std::string& value) { line.layout = value; }},
      {"--data", [&](const std::string& value) { line.data = value; }},
  };
  for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
    if (*argument == "--help" || *argument == "--headless") {
      (*argument == "--help" ? line.help : line.headless) = true;
      continue;
    }
    const auto option = options.find(*argument);
    if (option == options.end()) throw Error("there is no option " + *argument + "; --help lists them");
    // Checked before stepping on, since the end must not be read.
    if (argument + 1 == arguments.end()) throw Error(*argument + " needs a value");
    // Steps onto the value, so the loop goes on behind it. A value may itself begin with "--".
    // Given twice, an option keeps its last value, but `--settings` and `--set` collect theirs in
    // order.
    option->second(*++argument);
  }
  if (line.data.empty()) line.data = defaultDataFolder();
  return line;
}
