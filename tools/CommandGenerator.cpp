// Names the commands of the game server's protocol after their messages:
//
//     CommandGenerator res/protocol/gc_protocol_mapping.json build/generated/lib/protocol/Commands.h

#include <fmt/format.h>

#include <fstream>
#include <iostream>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <vector>

namespace {

using Pairs = std::vector<std::pair<std::string, std::string>>;  // a command and its message

/// Every pair of the file, also where a key comes twice: an ordinary reader keeps only the last of them.
Pairs readMapping(const char* path) {
  std::ifstream file(path);
  Pairs pairs;
  std::string key;
  const auto collect = [&](int /*depth*/, nlohmann::json::parse_event_t event, nlohmann::json& parsed) {
    if (event == nlohmann::json::parse_event_t::key) key = parsed.get<std::string>();
    if (event == nlohmann::json::parse_event_t::value) pairs.emplace_back(key, parsed.get<std::string>());
    return true;
  };
  static_cast<void>(nlohmann::json::parse(file, collect));
  return pairs;
}

std::string nameOf(const std::string& message) {
  constexpr std::string_view kPrefix = "s2c_";
  if (!message.starts_with(kPrefix)) throw std::runtime_error(message + " doesn't begin with s2c_");
  return message.substr(kPrefix.size());
}

std::string headerOf(const Pairs& mapping) {
  std::map<std::string, std::string> messages;  // by command
  std::map<std::string, std::string> commands;  // by name
  std::string entries;
  for (const auto& [command, message] : mapping) {
    const std::string name = nameOf(message);
    if (const auto [taken, isNew] = messages.emplace(command, message); !isNew) {
      throw std::runtime_error(fmt::format("{} is both {} and {}", command, taken->second, message));
    }
    if (const auto [taken, isNew] = commands.emplace(name, command); !isNew) {
      throw std::runtime_error(fmt::format("{} is both {} and {}", message, taken->second, command));
    }
    entries += fmt::format("  {} = {},\n", name, command);
  }
  return fmt::format(R"(// Made from res/protocol/gc_protocol_mapping.json.
#pragma once

/// The commands by the names of their messages.
namespace Cmd {{
enum Type {{
{}}};
}}  // namespace Cmd
)",
                     entries);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "usage: CommandGenerator MAPPING HEADER\n";
    return 2;
  }
  try {
    const std::string header = headerOf(readMapping(arguments[1]));
    std::ofstream(arguments[2]) << header;
  } catch (const std::exception& error) {
    std::cerr << arguments[1] << ": " << error.what() << '\n';
    return 1;
  }
}
