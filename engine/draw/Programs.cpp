/*
 * Builds OpenGL programs from one vertex shader and varying fragment bodies, and makes the one
 * asked for current with its values set. `useUsual`, `useMask` and `use` go through `get`, which
 * finds or links the program by the text of its body, and then through `set`, which needs that
 * program to be current. `bindIndices` brings the index buffer that all quads share. The
 * constructor needs no OpenGL context, as it only queues the white pixel; the drawing calls do.
 */
#include "engine/draw/Programs.h"

#include <GLES2/gl2.h>

#include <cstdint>
#include <vector>

#include "engine/core/Log.h"
#include "engine/draw/Shader.h"

namespace engine {
namespace {

// `toScreen` holds a scale in xy and a shift in zw. With a scale of 2/800 and a shift of -1, x =
// 600 lands at 0.5.
constexpr const char* kVertexSource = R"(
attribute vec2 position;
attribute vec2 texturePosition;
attribute vec4 color;
uniform highp vec4 toScreen;
varying highp vec2 uv;
varying lowp vec4 tint;
void main() {
  gl_Position = vec4(position * toScreen.xy + toScreen.zw, 0.0, 1.0);
  uv = texturePosition;
  tint = color;
}
)";

constexpr const char* kThreshold = "threshold";
// The texel is already multiplied by the tint, so the alpha of the vertex colour counts towards
// the threshold too.
constexpr const char* kMaskBody = "if (texel.a <= threshold.x) discard;";

/// Pictures that are drawn smaller take a finer copy than they could, and stay crisp.
constexpr const char* kTexel = "texture2D(picture, uv, -0.7)";

std::string fragmentSource(const std::string& values, const std::string& body) {
  return R"(
precision mediump float;
uniform sampler2D picture;
varying highp vec2 uv;
varying lowp vec4 tint;
)" + values +
         "void main() {\n  vec4 texel = " + kTexel + " * tint;\n  " + body + "\n  gl_FragColor = texel;\n}\n";
}

unsigned compile(GLenum kind, const std::string& source) {
  const unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint isOk = GL_FALSE;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isOk);
  if (!isOk) {
    std::string problem(1024, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, static_cast<GLsizei>(problem.size()), &length, problem.data());
    printError("A shader can't be used: %s\n%s", problem.substr(0, static_cast<std::size_t>(length)), source);
  }
  return shader;
}

}  // namespace

Programs::Programs() { white_.update(0, 0, 1, 1, {255, 255, 255, 255}); }

Programs::~Programs() {
  for (const auto& [source, program] : programs_) glDeleteProgram(program.id);
  if (indices_ != 0) glDeleteBuffers(1, &indices_);
}

Programs::Program& Programs::get(const std::string& source, const std::vector<std::string>& names) {
  // A new entry has the id 0 and is built below. Entries of a map don't move, so `current_` can
  // keep pointing at one while others are added.
  Program& program = programs_[source];
  if (program.id == 0) {
    std::string values;
    for (const std::string& name : names) values += "uniform highp vec4 " + name + ";\n";
    program.id = glCreateProgram();
    const unsigned vertex = compile(GL_VERTEX_SHADER, kVertexSource);
    const unsigned fragment = compile(GL_FRAGMENT_SHADER, fragmentSource(values, source));
    glAttachShader(program.id, vertex);
    glAttachShader(program.id, fragment);
    // Has to come before linking to take effect. The numbers are the same in every program, so the
    // attribute arrays that `bindIndices` enables once serve them all.
    glBindAttribLocation(program.id, kPosition, "position");
    glBindAttribLocation(program.id, kTexturePosition, "texturePosition");
    glBindAttribLocation(program.id, kColor, "color");
    glLinkProgram(program.id);
    // This only marks the shaders: they last as long as they are attached to the program.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
  }
  if (current_ != &program) glUseProgram(program.id);
  current_ = &program;
  return program;
}

void Programs::set(Program& program, const std::string& name, const std::array<float, 4>& value) {
  auto place = program.places.find(name);
  // A name that the program doesn't use gets the place -1, which is kept as well; OpenGL ignores
  // values sent there.
  if (place == program.places.end()) {
    place = program.places.emplace(name, glGetUniformLocation(program.id, name.c_str())).first;
  }
  glUniform4fv(place->second, 1, value.data());
}

void Programs::useUsual(const std::array<float, 4>& toScreen) { set(get("", {}), "toScreen", toScreen); }

void Programs::useMask(const std::array<float, 4>& toScreen, float threshold) {
  Program& program = get(kMaskBody, {kThreshold});
  set(program, "toScreen", toScreen);
  set(program, kThreshold, {threshold, 0, 0, 0});
}

void Programs::use(const Shader& shader, const std::array<float, 4>& toScreen) {
  std::vector<std::string> names;
  for (const auto& [name, value] : shader.getValues()) names.push_back(name);
  Program& program = get(shader.getSource(), names);
  set(program, "toScreen", toScreen);
  // Sent at each use, because shaders with the same source share a program, and it still holds the
  // values of the one before.
  for (const auto& [name, value] : shader.getValues()) set(program, name, value);
}

void Programs::bindIndices() {
  const bool isNew = indices_ == 0;
  if (isNew) glGenBuffers(1, &indices_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  if (!isNew) return;
  std::vector<std::uint16_t> indices;
  // The second quad gets 4, 5, 6, 6, 5, 7: two triangles with a common side. The last index is
  // 16384 * 4 - 1 = 65535, the largest that 16 bits hold.
  for (unsigned first = 0; first < kQuadsAtOnce * 4; first += 4) {
    for (const unsigned corner : {0U, 1U, 2U, 2U, 1U, 3U}) {
      indices.push_back(static_cast<std::uint16_t>(first + corner));
    }
  }
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(std::uint16_t)),
               indices.data(), GL_STATIC_DRAW);
  for (const unsigned attribute : {kPosition, kTexturePosition, kColor}) glEnableVertexAttribArray(attribute);
}

}  // namespace engine
