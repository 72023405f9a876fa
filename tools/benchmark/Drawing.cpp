/*
 * Measures the drawing of sprites, labels, a map, slanted grounds and skeletons. Each measurement
 * builds a scene of its own, makes it the director's scene and hands measureFrames a function that
 * changes something before each frame, or nothing where things only stand or animate by
 * themselves. Places come from the engine's random source.
 */
#include <fmt/format.h>

#include <functional>
#include <memory>
#include <vector>

#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "engine/Engine.h"
#include "engine/anim/Skeleton.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

constexpr int kSprites = 5000;
constexpr int kLabels = 1000;

/// Sixteen pictures in one texture.
std::vector<Picture> makeAtlas() {
  const auto texture = std::make_shared<Texture>(128, 128);
  // Four bytes a pixel, all of the same value: only the regions differ, not what they show.
  texture->update(0, 0, 128, 128, std::vector<std::uint8_t>(std::size_t{128} * 128 * 4, 200));
  std::vector<Picture> pictures;
  for (int i = 0; i < 16; ++i) {
    // Four columns and four rows of 32 pixels: picture 6 lies in column 2 of row 1, at 64, 32.
    pictures.push_back({texture, {static_cast<float>(i % 4 * 32), static_cast<float>(i / 4 * 32), 32, 32}});
  }
  return pictures;
}

float chance(double low, double high) { return static_cast<float>(randomSource().real(low, high)); }

// The sprites take the sixteen pictures in turn, all from one texture. When moving, each gets a
// new place, rotation and colour in every frame.
void measureSprites(float size, bool moving) {
  const auto scene = std::make_shared<Scene>();
  const auto atlas = makeAtlas();
  std::vector<std::shared_ptr<Sprite>> sprites;
  for (std::size_t i = 0; i < kSprites; ++i) {
    auto sprite = std::make_shared<Sprite>(atlas[i % atlas.size()]);
    sprite->setContentSize({size, size});
    sprite->setPosition({chance(0, 640), chance(0, 1136)});
    scene->addChild(sprite);
    sprites.push_back(std::move(sprite));
  }
  director().replaceScene(scene);
  int step = 0;
  const auto move = [&] {
    ++step;
    for (std::size_t i = 0; i < sprites.size(); ++i) {
      Sprite& sprite = *sprites[i];
      const Vec2 place = sprite.getPosition();
      // Past the right edge it starts again at the left, so the sprites stay on the screen for the
      // whole measurement.
      sprite.setPosition({place.x > 640 ? 0 : place.x + 1, place.y});
      sprite.setRotation(static_cast<float>(step + static_cast<int>(i)));
      // The casts wrap at 256, so the colours run in circles and differ between neighbours.
      sprite.setColor({static_cast<std::uint8_t>(step), static_cast<std::uint8_t>(i), 255});
    }
  };
  measureFrames(
      fmt::format("{} {} sprites of {} pixels", kSprites, moving ? "moving" : "still", size),
      moving ? std::function<void()>(move) : [] {});
}

void measureLabels() {
  const auto scene = std::make_shared<Scene>();
  std::vector<std::shared_ptr<Label>> labels;
  for (int i = 0; i < kLabels; ++i) {
    auto label = std::make_shared<Label>("", TextStyle{.size = 20});
    label->setPosition({chance(0, 540), chance(0, 1100)});
    scene->addChild(label);
    labels.push_back(std::move(label));
  }
  director().replaceScene(scene);
  // Counts on over all labels and frames, so no text ever comes twice. 1000 labels in 330 frames
  // reach 10,330,000: the texts keep their eight digits.
  int number = 10'000'000;
  measureFrames(fmt::format("{} changing labels", kLabels), [&] {
    for (const auto& label : labels) label->setString(std::to_string(++number));
  });
}

/// Things with name plates on a map that moves. Few of them are on the screen.
void measureMap() {
  // Things spread over 24,000 by 24,000, while the benchmark's screen has 640 by 1136: on average
  // about 6 of the 5000 have their origin on it.
  constexpr float kWorld = 12'000;
  const auto scene = std::make_shared<Scene>();
  const auto map = std::make_shared<Node>();
  const auto atlas = makeAtlas();
  for (std::size_t i = 0; i < kSprites; ++i) {
    const auto thing = std::make_shared<Node>();
    thing->setPosition({chance(-kWorld, kWorld), chance(-kWorld, kWorld)});
    thing->setReach({-100, -50, 200, 200});
    for (std::size_t part = 0; part < 4; ++part)
      thing->addChild(std::make_shared<Sprite>(atlas[(i + part) % atlas.size()]));
    thing->addChild(std::make_shared<Label>("青崖", TextStyle{.size = 20}));
    map->addChild(thing);
  }
  scene->addChild(map);
  director().replaceScene(scene);
  // Only the parent is moved, yet the place of every thing on the screen changes with it.
  measureFrames(fmt::format("{} things on a moving map", kSprites), [&] { map->moveVec2({1, 1}); });
}

/// Opaque grounds that lie aslant on each other: only the topmost is seen.
void measureGrounds() {
  const auto scene = std::make_shared<Scene>();
  std::vector<std::shared_ptr<Sprite>> grounds;
  for (int i = 0; i < 8; ++i) {
    // A texture for each ground, not a shared one as with the atlas.
    const auto texture = std::make_shared<Texture>(64, 64);
    texture->update(0, 0, 64, 64, std::vector<std::uint8_t>(std::size_t{64} * 64 * 4, 255));
    auto ground = std::make_shared<Sprite>(Picture{texture, {0, 0, 64, 64}});
    ground->setContentSize({4000, 4000});
    ground->setPosition({320, 568});
    ground->setSkew(-63, 27);
    scene->addChild(ground);
    grounds.push_back(std::move(ground));
  }
  director().replaceScene(scene);
  // One of the grounds moves, so no two frames have the same scene.
  measureFrames("8 slanted grounds", [&] { grounds.front()->moveVec2({1, 0}); });
}

/// Companions that stand and breathe, on the screen and then also far outside it.
void measureFigures() {
  constexpr int kModels = 12;
  constexpr int kFigures = 48;
  constexpr int kUnseen = 2000;
  const auto scene = std::make_shared<Scene>();
  const double start = wallTime();
  // Loads each model once ahead of the figures, so that loading is timed apart from the frames.
  for (int i = 0; i < kModels; ++i) skeletons().load(fmt::format("battle/model/{}/skeleton", 2201 + i));
  fmt::print("figures: {:.1f} ms to load one\n", (wallTime() - start) * 1000 / kModels);
  // Figures share the models in turn: 48 figures of 12 models are four of each.
  const auto add = [&scene](int number, Vec2 place) {
    const auto data = skeletons().load(fmt::format("battle/model/{}/skeleton", 2201 + number % kModels));
    const auto figure = std::make_shared<Skeleton>(data, 0.25F);
    figure->setAnimation("idle", true);
    figure->setPosition(place);
    scene->addChild(figure);
  };
  // Eight in a row, 80 apart, and rows 180 apart: the last, 47, stands at 600, 900, still on the
  // screen.
  for (int i = 0; i < kFigures; ++i)
    add(i, {static_cast<float>(i % 8 * 80 + 40), static_cast<float>(i / 8 * 180)});
  director().replaceScene(scene);
  measureFrames(fmt::format("{} figures", kFigures));
  // These join the 48 in the same scene, so the difference between the two printed figures is what
  // the unseen ones cost. From x = 5000 on, they are far to the right of the screen.
  for (int i = 0; i < kUnseen; ++i) add(i, {chance(5000, 9000), chance(0, 9000)});
  measureFrames(fmt::format("{} figures and {} outside the screen", kFigures, kUnseen));
}

}  // namespace

// The first two runs change the same things on sprites of 1024 and of 4 pixels, so their
// difference is the cost of filling. The last run, with still sprites, shows against the first
// what the changes cost.
void measureDrawing() {
  measureSprites(32, true);
  measureSprites(2, true);
  measureLabels();
  measureMap();
  measureGrounds();
  measureFigures();
  measureSprites(32, false);
}
