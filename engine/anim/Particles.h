#pragma once

#include <string>
#include <vector>

#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

/// From one number to another; each particle gets its own in between.
struct Span {
  float low = 0;
  float high = 0;
};

/// How particles come, fly and go. Lengths are in design units, times in seconds; angles are clockwise from
/// straight up. docs/skeletons.md describes the file.
struct ParticleRules {
  Picture picture;
  float rate = 0;    // a second
  int burst = 0;     // at once, at the start
  float length = 0;  // of the whole effect; 0 goes on for ever
  Vec2 place;        // from the node, round which they appear
  Size area;
  Span life{1, 1};
  Span direction;
  Span speed;
  Vec2 gravity;
  Span turn;
  Span spin;  // degrees a second
  Span size{1, 1};
  float growth = 1;  // how large they end, to how they began
  float fadeIn = 0;  // shares of the life
  float fadeOut = 0.3F;
  float opacity = 1;
  std::vector<Color> colors{Color{}};  // one of them each
  Blend blend = Blend::Normal;
};
/// From a JSON file. A missing or broken one gives no particles, with a log line.
ParticleRules readParticles(const std::string& path);

/// Many small pictures that fly. Outside the screen they rest.
class Particles : public Node {
 public:
  explicit Particles(const std::string& path) : Particles(readParticles(path)) {}
  explicit Particles(ParticleRules rules);

  std::size_t getCount() const { return particles_.size(); }
  /// The effect's time is over, and the last particle has gone.
  bool isOver() const;

 protected:
  void draw(Renderer& renderer) override;

 private:
  struct Particle {
    Vec2 position;
    Vec2 velocity;
    float turn;
    float spin;
    float size;
    float life;
    Color color;
    float age = 0;
  };
  void update(double dt);
  void emit();
  /// How far particles get from the node.
  Rect getReach() const;

  ParticleRules rules_;
  std::vector<Particle> particles_;
  double time_ = 0;
  double due_ = 0;  // particles that should have come
  bool seen_ = true;
};

}  // namespace engine
