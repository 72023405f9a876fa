// Writes down the names of commands for the code:
//
//     CommandGenerator res/protocol/commands.json build/generated/lib/protocol/Commands.h [FILE...]
//
// In these files, as in the first, nothing may stand twice: of two entries a reader keeps only the last.

#include <fmt/format.h>

#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace {

std::string readFile(const std::string& path) {
  std::stringstream text;
  text << std::ifstream(path, std::ios::binary).rdbuf();
  return text.str();
}

/// In the order in which the file has them.
nlohmann::ordered_json readOnce(const std::string& path) {
  using nlohmann::ordered_json;
  std::vector<std::set<std::string>> open;  // the keys of each record that isn't complete yet
  const auto check = [&](int /*depth*/, ordered_json::parse_event_t event, ordered_json& parsed) {
    if (event == ordered_json::parse_event_t::object_start) open.emplace_back();
    if (event == ordered_json::parse_event_t::object_end) open.pop_back();
    if (event == ordered_json::parse_event_t::key && !open.back().insert(parsed.get<std::string>()).second) {
      throw std::runtime_error(fmt::format("{}: {} stands there twice", path, parsed.get<std::string>()));
    }
    return true;
  };
  return ordered_json::parse(readFile(path), check);
}

std::string headerOf(const nlohmann::ordered_json& names) {
  std::string entries;
  for (const auto& [command, name] : names.items()) {
    entries += fmt::format("  {} = {},\n", name.get<std::string>(), command);
  }
  return fmt::format(R"(// Made from res/protocol/commands.json.
#pragma once

/// The commands by their names.
namespace Cmd {{
enum Type {{
{}}};
}}  // namespace Cmd
)",
                     entries);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "usage: CommandGenerator NAMES HEADER [FILE...]\n";
    return 2;
  }
  try {
    const std::string header = headerOf(readOnce(arguments[1]));
    for (int i = 3; i < count; ++i) readOnce(arguments[i]);
    // Nearly all code includes it: it is only written when it changes.
    if (readFile(arguments[2]) != header) std::ofstream(arguments[2]) << header;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
