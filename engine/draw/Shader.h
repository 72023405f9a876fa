#pragma once

#include <array>
#include <map>
#include <string>

namespace engine {

/// How the pixels of a node come about, for looks that colour and opacity can't give. Programs are shared by
/// their source; each node has a Shader with values of its own.
///
/// The source is the body of a GLSL function that turns `vec4 texel` (colours multiplied by alpha) into what
/// is shown; it can read `vec2 uv`, `sampler2D picture` and its values as `vec4`s, whose precision is high:
/// `texel.rgb = mix(texel.rgb, light.rgb * texel.a, light.a);`
class Shader {
 public:
  explicit Shader(std::string source) : source_(std::move(source)) {}

  /// Names a value that the source uses. All have to be set before the first drawing.
  void setValue(const std::string& name, const std::array<float, 4>& value) { values_[name] = value; }

  const std::string& getSource() const { return source_; }
  const std::map<std::string, std::array<float, 4>>& getValues() const { return values_; }

 private:
  std::string source_;
  std::map<std::string, std::array<float, 4>> values_;
};

}  // namespace engine
