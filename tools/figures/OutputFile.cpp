/*
 * Writes and reads whole files as bytes, and throws an engine::Error with the path when that
 * fails.
 */
#include "OutputFile.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/core/Guard.h"

void writeOutput(const std::string& path, std::string_view content) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  std::ofstream file(path, std::ios::binary);
  // A file that couldn't be opened fails here too, so one test is enough for both.
  if (!file.write(content.data(), static_cast<std::streamsize>(content.size())))
    throw engine::Error("can't write " + path);
}

std::string readInput(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw engine::Error("can't read " + path);
  return {std::istreambuf_iterator<char>(file), {}};
}
