// Draws moments of an animation, one row a skeleton, to look at them; with one moment all stand side by side:
//
//     SkeletonSheet RESOURCES PICTURE.png ANIMATION [--scale 0.3] [--cell 640] [--moments 6] [--for SECONDS]
//     SKELETON...
//
//     build/release/tools/SkeletonSheet build/release/res walk.png walk battle/model/2102/skeleton

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/anim/Skeleton.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Clock.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/system/Files.h"
#include "engine/system/SdlScreen.h"

namespace {

// Defaults hold for options that aren't given. Everything that isn't an option or its value lands
// in skeletons, in the order of the command line, which is also the order of the rows.
struct Options {
  float scale = 0.3F;
  float cell = 640;  // the room of one, at scale 1
  int moments = 6;
  double seconds = 0;  // 0 is the animation's length
  std::vector<std::string> skeletons;
};

// An option always takes the word after it as its value. A last word that starts with two dashes
// has none and so counts as a skeleton. Numbers that can't be read make std::stof and its kin
// throw, which main reports.
Options readOptions(const std::vector<std::string>& words) {
  Options options;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const bool hasValue = words[i].starts_with("--") && i + 1 < words.size();
    if (!hasValue) {
      options.skeletons.push_back(words[i]);
      continue;
    }
    const std::string& value = words[i + 1];
    if (words[i] == "--scale") options.scale = std::stof(value);
    if (words[i] == "--cell") options.cell = std::stof(value);
    if (words[i] == "--moments") options.moments = std::stoi(value);
    if (words[i] == "--for") options.seconds = std::stod(value);
    // Steps over the value too, or it would be taken for a skeleton in the next round.
    ++i;
  }
  return options;
}

void draw(const std::string& resources, const std::string& picture, const std::string& animation,
          const Options& options) {
  // Whole pixels, a little higher than wide: 640 at scale 0.3 gives 192 by 221, from 220.8.
  const engine::Size cell{std::round(options.cell * options.scale),
                          std::round(options.cell * options.scale * 1.15F)};
  const std::size_t count = options.skeletons.size() * static_cast<std::size_t>(options.moments);
  // With several moments a column is a moment and a row a skeleton. With one, the grid is about
  // square: 5 skeletons get 3 columns and, rounded up, 2 rows.
  const std::size_t columns = options.moments > 1 ? static_cast<std::size_t>(options.moments)
                                                  : static_cast<std::size_t>(std::ceil(std::sqrt(count)));
  const std::size_t rows = (count + columns - 1) / columns;
  const engine::Size size{cell.width * static_cast<float>(columns), cell.height * static_cast<float>(rows)};

  engine::Platform platform;
  platform.clock = std::make_unique<engine::SteppedClock>();
  platform.files = std::make_unique<engine::Files>(resources, resources);
  platform.screen = std::make_unique<engine::SdlScreen>("sheet", size, false);
  engine::Engine engine(std::move(platform));
  engine::director().setVisibleSize(size);
  const auto scene = std::make_shared<engine::Scene>();
  scene->addChild(std::make_shared<engine::ColorLayer>(engine::Color{0xFB, 0xF4, 0xE4}, 255, size));
  engine::director().replaceScene(scene);

  // Every figure plays from the start and stops at its own moment.
  std::vector<std::pair<double, engine::Skeleton*>> stops;
  // Counts on across the skeletons, so the cell follows from it alone: with 6 moments the second
  // skeleton begins at 6, which is column 0 of row 1.
  std::size_t place = 0;
  for (const std::string& path : options.skeletons) {
    const auto data = engine::skeletons().load(path);
    // Takes no place: the next skeleton moves up, and the cells at the end stay empty.
    if (!data) continue;
    const engine::Animation* found = data->findAnimation(animation);
    // The option goes first, then the animation's length, and one second if the skeleton doesn't
    // have this animation.
    const double seconds = options.seconds > 0 ? options.seconds : found ? found->length : 1;
    for (int moment = 0; moment < options.moments; ++moment, ++place) {
      const auto skeleton = std::make_shared<engine::Skeleton>(data, options.scale);
      // Centred in its cell, with the lower edge of its bounds 3% of the cell above the cell's
      // bottom. Rows count from the top but y from the bottom, hence the subtraction. The bounds
      // are read before the animation is set.
      skeleton->setPosition({cell.width * (static_cast<float>(place % columns) + 0.5F),
                             size.height - cell.height * (static_cast<float>(place / columns) + 0.97F) -
                                 skeleton->getBounds().y});
      skeleton->setAnimation(animation, true);
      scene->addChild(skeleton);
      // The end itself is left out, as a repeating animation is back at its start there: 3 seconds
      // in 6 moments give 0, 0.5 and so on to 2.5. The plain pointer relies on the scene to keep
      // the figure.
      stops.emplace_back(seconds * moment / options.moments, skeleton.get());
    }
  }
  // All figures share one run of time, which can only go forward, so the stops must be in order.
  std::sort(stops.begin(), stops.end());
  double now = 0;
  for (const auto& [time, skeleton] : stops) {
    // Plays only the difference to the last stop. Figures with the same time stop without a frame
    // between them, and those at 0 before any frame.
    if (time > now) engine.frame(time - now);
    now = time;
    skeleton->setPaused(true);
  }
  // Draws the final state without moving time. With a single moment, no frame has been played
  // before this one.
  engine::director().redraw();
  engine.frame(0);
  if (!engine::screen().saveScreenshot(picture)) fmt::print(stderr, "can't write {}\n", picture);
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() < 4) {
    fmt::print(stderr, "usage: SkeletonSheet RESOURCES PICTURE.png ANIMATION [OPTIONS] SKELETON...\n");
    return 2;
  }
  try {
    draw(words[0], words[1], words[2], readOptions({words.begin() + 3, words.end()}));
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
