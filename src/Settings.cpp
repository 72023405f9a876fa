/*
 * Keeps named values in one record, filled from files and from single assignments; what is set
 * later replaces an earlier value of the same name.
 */
#include "Settings.h"

#include <fstream>
#include <sstream>

#include "engine/core/Json.h"
#include "engine/core/Log.h"

bool Settings::load(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  text << file.rdbuf();
  const auto read = file ? engine::readJson(text.str()) : std::nullopt;
  if (!read || !read->isRecord()) {
    engine::printError("The settings in %s can't be read", path);
    return false;
  }
  for (const auto& [name, value] : read->fields()) values_.set(name, value);
  return true;
}

bool Settings::set(std::string_view assignment) {
  const std::size_t equals = assignment.find('=');
  if (equals == std::string_view::npos || equals == 0) return false;
  const std::string_view value = assignment.substr(equals + 1);
  const auto json = engine::readJson(value);
  // A simple value must print back exactly as it was typed, so 007 stays text instead of becoming
  // 7. Lists and records are exempt, as their spacing may differ.
  const bool isWhole = json && (engine::writeJson(*json) == value || json->isList() || json->isRecord());
  values_.set(assignment.substr(0, equals), isWhole ? *json : engine::Value(value));
  return true;
}

Settings& settings() {
  static Settings current;
  return current;
}
