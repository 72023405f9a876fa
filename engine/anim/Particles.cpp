/*
 * Reads the rules of a particle effect from JSON and flies the particles by them. Each update ages
 * and moves what is there, removes what has outlived its life, then emits what has come due.
 * Drawing also decides whether the effect is in view, and update rests while it isn't, so the two
 * depend on each other through seen_.
 */
#include "engine/anim/Particles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Value.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

float number(const Value& value, float otherwise) { return static_cast<float>(value.toReal(otherwise)); }

/// `[low, high]`, or one number for both.
Span readSpan(const Value& value, Span otherwise) {
  // A single number makes both ends equal, and pick then returns it without using up a random
  // number. What is neither number nor list keeps the default.
  if (value.isNumber()) return {number(value, 0), number(value, 0)};
  return value.isList() ? Span{number(value[0], 0), number(value[1], 0)} : otherwise;
}

Color readColor(const std::string& text) {
  // "#FF8000" becomes 255, 128 and 0, as each cast keeps the lowest eight bits. Text without the #
  // gives white.
  const unsigned long code = text.starts_with('#') ? std::strtoul(text.c_str() + 1, nullptr, 16) : 0xFFFFFF;
  return {static_cast<std::uint8_t>(code >> 16U), static_cast<std::uint8_t>(code >> 8U),
          static_cast<std::uint8_t>(code)};
}

float pick(Span span) {
  return span.high > span.low ? static_cast<float>(randomSource().real(span.low, span.high)) : span.low;
}

}  // namespace

ParticleRules readParticles(const std::string& path) {
  const auto file = files().read(path);
  const auto value = file ? readJson(*file) : std::nullopt;
  if (!value || !value->isRecord()) {
    printError("The particles %s %s", path, file ? "are broken" : "are missing");
    // Default rules have neither rate nor burst, so such an effect is over from the start.
    return {};
  }
  const Value& v = *value;
  ParticleRules rules;
  rules.picture = pictures().load(v["picture"].toText());
  rules.rate = number(v["rate"], 0);
  rules.burst = v["burst"].toInt<int>();
  rules.length = number(v["length"], 0);
  rules.place = {number(v["at"][0], 0), number(v["at"][1], 0)};
  rules.area = {number(v["area"][0], 0), number(v["area"][1], 0)};
  rules.life = readSpan(v["life"], rules.life);
  rules.direction = readSpan(v["direction"], rules.direction);
  rules.speed = readSpan(v["speed"], rules.speed);
  rules.gravity = {number(v["gravity"][0], 0), number(v["gravity"][1], 0)};
  rules.turn = readSpan(v["turn"], rules.turn);
  rules.spin = readSpan(v["spin"], rules.spin);
  rules.size = readSpan(v["size"], rules.size);
  rules.growth = number(v["growth"], rules.growth);
  rules.fadeIn = number(v["fadeIn"], rules.fadeIn);
  rules.fadeOut = number(v["fadeOut"], rules.fadeOut);
  rules.opacity = number(v["opacity"], rules.opacity);
  // Without colours in the file the default one stays, as emit needs at least one to pick from.
  if (v["colors"].size() > 0) rules.colors.clear();
  for (const Value& color : v["colors"].items()) rules.colors.push_back(readColor(color.toText()));
  if (v["light"].toBool()) rules.blend = Blend::Additive;
  return rules;
}

// The burst counts as due already, so the first update in view emits it. The member rules_ is read
// here, since the parameter has been moved from.
Particles::Particles(ParticleRules rules) : rules_(std::move(rules)), due_(rules_.burst) {
  scheduler().every(0, {this, [this](double dt) { update(dt); }}, this);
}

bool Particles::isOver() const {
  // Nothing flies, not even one whole particle is due, and no more will come due. With a rate
  // above 0 and a length of 0 the effect is never over.
  return particles_.empty() && due_ < 1 &&
         (rules_.rate <= 0 || (rules_.length > 0 && time_ >= rules_.length));
}

void Particles::update(double dt) {
  // Out of view the effect's own time stands still too, so it goes on later where it stopped.
  if (!seen_ || isOver()) return;
  time_ += dt;
  // Fractions add up between updates: a rate of 5 with steps of 0.1 adds 0.5 each time, which
  // makes one particle every second update.
  if (rules_.length <= 0 || time_ < rules_.length) due_ += rules_.rate * dt;
  const auto step = static_cast<float>(dt);
  for (Particle& particle : particles_) {
    particle.age += step;
    // Velocity changes before position, so gravity already counts in the step that it acts in.
    particle.velocity = particle.velocity + rules_.gravity * step;
    particle.position = particle.position + particle.velocity * step;
    particle.turn += particle.spin * step;
  }
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
  // After the moving and removing, so that new particles are first drawn at age 0 where they
  // appeared. The fraction below 1 is kept for the next update.
  for (; due_ >= 1; --due_) emit();
  changed();
}

void Particles::emit() {
  // Angles run clockwise from straight up, hence sine for x and cosine for y: 90 degrees flies to
  // the right.
  const float direction = pick(rules_.direction) * std::numbers::pi_v<float> / 180;
  const float speed = pick(rules_.speed);
  const Size half{rules_.area.width / 2, rules_.area.height / 2};
  const auto color =
      static_cast<std::size_t>(randomSource().whole(0, static_cast<std::int64_t>(rules_.colors.size()) - 1));
  // The area lies centred on the place, half of it to either side.
  const Vec2 shift{pick({-half.width, half.width}), pick({-half.height, half.height})};
  particles_.push_back({.position = rules_.place + shift,
                        .velocity = {std::sin(direction) * speed, std::cos(direction) * speed},
                        .turn = pick(rules_.turn),
                        .spin = pick(rules_.spin),
                        .size = pick(rules_.size),
                        .life = pick(rules_.life),
                        .color = rules_.colors[color]});
}

Rect Particles::getReach() const {
  const float life = rules_.life.high;
  // Adds up the way by speed, the way by gravity and the picture's width. A speed of 100, a life
  // of 2 and a gravity of 50 give 200 + 100 = 300 to each side, plus the picture.
  const float way = std::abs(rules_.speed.high) * life + rules_.gravity.length() * life * life / 2 +
                    rules_.picture.getSize().width * rules_.size.high;
  return {rules_.place.x - rules_.area.width / 2 - way, rules_.place.y - rules_.area.height / 2 - way,
          rules_.area.width + 2 * way, rules_.area.height + 2 * way};
}

void Particles::draw(Renderer& renderer) {
  // Set before the test for a picture, so that particles without one still age and the effect can
  // end.
  seen_ = drawTransform().bounds(getReach()).intersects(renderer.getVisibleArea());
  if (!seen_ || !rules_.picture) return;
  const Size picture = rules_.picture.getSize();
  for (const Particle& particle : particles_) {
    const float share = particle.age / particle.life;
    // The smallest of the three wins. With a fadeOut of 0.3, a particle at 0.85 of its life shows
    // at 0.15 / 0.3, or half. A fade of 0 is left out, which avoids dividing by it.
    const float shown = std::min({1.0F, rules_.fadeIn > 0 ? share / rules_.fadeIn : 1.0F,
                                  rules_.fadeOut > 0 ? (1 - share) / rules_.fadeOut : 1.0F});
    // Size goes evenly from its start to growth times that: with a growth of 3 it has doubled at
    // half its life.
    const float size = particle.size * (1 + (rules_.growth - 1) * share);
    // Negative, as turns are clockwise while sine and cosine count the other way.
    const float angle = -particle.turn * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(angle) * size;
    const float sine = std::sin(angle) * size;
    renderer.quad(
        drawTransform() * Affine{cosine, sine, -sine, cosine, particle.position.x, particle.position.y},
        {-picture.width / 2, -picture.height / 2, picture.width, picture.height},
        rules_.picture.texture.get(), rules_.picture.area, particle.color * drawColor(),
        shown * rules_.opacity * drawOpacity(), rules_.blend);
  }
}

}  // namespace engine
