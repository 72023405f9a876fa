/*
 * Reads and writes whole files in binary and throws an engine::Error with the path when a file
 * can't be opened or isn't JSON.
 */
#include "KitFiles.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/core/Guard.h"
#include "engine/core/Json.h"

void writeOutput(const std::string& path, std::string_view content) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  std::ofstream file(path, std::ios::binary);
  // A file that didn't open ends up here as well, since writing to a failed stream fails.
  if (!file.write(content.data(), static_cast<std::streamsize>(content.size())))
    throw engine::Error("can't write " + path);
}

std::string readInput(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw engine::Error("can't read " + path);
  return {std::istreambuf_iterator<char>(file), {}};
}

engine::Value readJsonInput(const std::string& path) {
  const auto value = engine::readJson(readInput(path));
  if (!value) throw engine::Error(path + " is no JSON");
  return *value;
}

std::map<std::string, std::string> readParts(const std::string& folder) {
  std::map<std::string, std::string> parts;
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    // "hat.svg" becomes "hat". Stems must differ within the folder, as a later file replaces an
    // earlier one of the same name.
    parts[file.path().stem()] = readInput(file.path());
  }
  return parts;
}
