#pragma once

#include <array>
#include <cstddef>
#include <map>
#include <string>
#include <vector>

#include "engine/draw/Texture.h"

namespace engine {

class Shader;

/// The card's programs, made when they are first used, and what all drawing shares.
class Programs {
 public:
  static constexpr unsigned kPosition = 0;
  static constexpr unsigned kTexturePosition = 1;
  static constexpr unsigned kColor = 2;
  /// As far as indices of 16 bits reach.
  static constexpr std::size_t kQuadsAtOnce = 16384;

  Programs();
  ~Programs();

  /// Texture times colour.
  void useUsual(const std::array<float, 4>& toScreen);
  /// The same for masks: pixels up to the threshold's opacity are left out.
  void useMask(const std::array<float, 4>& toScreen, float threshold);
  void use(const Shader& shader, const std::array<float, 4>& toScreen);
  void bindIndices();
  /// One white pixel, for what has no texture.
  Texture& white() { return white_; }

 private:
  struct Program {
    unsigned id = 0;
    std::map<std::string, int> places;
  };
  Program& get(const std::string& source, const std::vector<std::string>& values);
  void set(Program& program, const std::string& name, const std::array<float, 4>& value);

  std::map<std::string, Program> programs_;
  Program* current_ = nullptr;
  Texture white_{1, 1};
  unsigned indices_ = 0;
};

}  // namespace engine
