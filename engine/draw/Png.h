#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// RGBA bytes with straight alpha, rows from the top.
struct Image {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> pixels;
};

/// Who only asks how large it is needn't wait for its pixels.
std::optional<Image> readPng(std::string_view file, bool withPixels = true);
std::string writePng(const Image& image);

}  // namespace engine
