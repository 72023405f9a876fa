#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"

/// The addresses, keys and switches of this build: "settings.json", and on top of it what `--set name=value`
/// and `--settings FILE` say.
class Settings {
 public:
  /// Adds the file's values to those that are there. False, with a log line, when it can't be read.
  bool load(const std::string& path);
  /// "name=value"; a value that is JSON counts as such, anything else as text.
  bool set(std::string_view assignment);

  const engine::Value& operator[](std::string_view name) const { return values_[name]; }
  const std::string& text(std::string_view name) const { return values_[name].toText(); }

 private:
  engine::Value values_;
};

Settings& settings();
