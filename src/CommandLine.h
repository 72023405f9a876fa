#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"

/// What the program was asked for when it was started.
struct CommandLine {
  bool help = false;                  // only tell the options
  bool headless = false;              // no window, no sound
  std::optional<double> runFor;       // seconds until the program ends by itself
  std::string screenshot;             // a file for the last picture
  engine::Size size{640, 1136};       // of the window, in pixels
  std::vector<std::string> settings;  // files with more settings
  std::vector<std::string> set;       // single settings: "name=value"
  std::string open;                   // the module path of a screen
  std::string layout;                 // a layout to show instead of the game
  std::string data;                   // the folder in which the client keeps what it writes

  static const char* const kHelp;
  /// Throws an Error that tells what is wrong.
  static CommandLine read(const std::vector<std::string>& arguments);
};
