/*
 * Composes landscapes as SVG text from the pieces of a PlaceKit. A draw method first sets size_,
 * which addSky and addRange read, then appends pieces to content_ from back to front, since later
 * ones cover earlier ones, and finish wraps them into a page. Places, shapes and scales come
 * partly from random_, so one draw more or less changes whatever follows it. content_ is not
 * emptied in between, so an object serves for one picture.
 */
#include "Landscape.h"

#include <fmt/format.h>

#include <functional>
#include <set>

#include "Svg.h"

using engine::Vec2;

namespace {

Vec2 at(double x, double y) { return {static_cast<float>(x), static_cast<float>(y)}; }

unsigned seedOf(const std::string& name) {
  unsigned seed = 2166136261;  // FNV-1a: the same on every machine
  // The cast keeps bytes above 127 from being widened as negative numbers, which would give
  // another seed where char is signed.
  for (const char letter : name) seed = (seed ^ static_cast<unsigned char>(letter)) * 16777619;
  return seed;
}

}  // namespace

Landscape::Landscape(const PlaceKit& kit, int area, const std::string& name)
    : kit_(kit), area_(area), random_(seedOf(name)) {}

// Feet and scales follow the height: at 480 the ranges stand at 345.6, 403.2 and 489.6, the last
// one below the lower edge. Without a building there is no cliff, and the plant is left out too.
std::string Landscape::drawView(engine::Size size, const std::string& building, const std::string& plant) {
  size_ = size;
  const double height = size.height;
  addSky();
  addRange(1, height * 0.72, height / 480);
  addRange(2, height * 0.84, height / 520);
  addRange(3, height * 1.02, height / 560);
  if (!building.empty())
    addCliff(at(size.width * chance(0.62, 0.72), height * 0.74), height / 330, building, plant);
  return finish();
}

/// The design's screen lies in the middle. Above and below is enough for the highest screens, also while a
/// battle opens from afar.
std::string Landscape::drawBattleground(const std::string& building, const std::string& plant) {
  size_ = {980, 1780};
  const double middle = size_.width / 2;
  const double side = random_() % 2 == 0 ? -1 : 1;
  addSky();
  addRange(1, 750, 1.5);
  addRange(2, 830, 1.5);
  addCliff(at(middle + side * chance(190, 250), 610), 0.8, building, plant);
  addRange(3, 1050, 1.3);
  // Ledges for the far leader, for whoever of his steps forward, and for the near leader.
  addCliff(at(middle, 660), 0.95, "", "");
  add("mist-l", at(middle + side * 160, 830), 1.4);
  addRange(3, 1310, 1.2);
  addCliff(at(middle, 902), 1.45, "", "");
  // This goes past addCliff's check for an empty name, so the plant must be a piece that the kit
  // has; PlaceKit::dye throws on others.
  add(plant, at(middle - side * 150, 904));
  add("mist-l", at(middle - side * 160, 1150), 1.8);
  addRange(3, 1640, 1.4);
  addCliff(at(middle, 1314), 2.2, "", "");
  add("bush", at(middle + side * chance(190, 240), 1314));
  add("mist-l", at(middle + side * 200, 1560), 2.2);
  add("mist-l", at(middle - side * 200, 1740), 2.6);
  return finish();
}

std::string Landscape::drawChapter(int stages, const std::string& building, const std::string& plant) {
  const engine::Value& rule = kit_.getStages();
  const double height = rule["height"].toReal();
  const double step = rule["step"].toReal();
  const double first = rule["first"].toReal();
  // `first` is the margin at both ends. With a margin of 100 and a step of 150, six stages need
  // 950 units, while three need only 500 and get 640.
  size_ = {static_cast<float>(std::max(640.0, 2 * first + step * (stages - 1))), static_cast<float>(height)};
  addSky(0.34);  // screens that are higher stretch the upper edge
  addRange(1, height * 0.75, 1.2);
  addRange(2, height * 0.95, 1.1);
  addRange(3, height * 1.12, 1);
  for (double x = 0; x < size_.width; x += 256) add("water", at(x, height - 60));
  const engine::Value& rises = rule["rises"];
  std::set<int, std::greater<>> tiers;
  for (const engine::Value& rise : rises.items()) tiers.insert(rise.toInt<int>());
  // Higher ones stand behind lower ones, with mist between them.
  for (const int rise : tiers) {
    for (int stage = 0; stage < stages; ++stage) {
      // The rises repeat along the way: with three of them, stage 3 takes the first again. An
      // empty list leaves tiers empty too, so the remainder is never taken by 0.
      if (rises[stage % static_cast<int>(rises.size())].toInt() != rise) continue;
      addStage(at(first + step * stage, height - rise), stage == stages - 1 ? building : "", plant);
    }
    for (double x = chance(0, 300); x < size_.width; x += chance(380, 560))
      add("mist-l", at(x, height - rise + 110), chance(0.9, 1.4));
  }
  for (double x = chance(100, 400); x < size_.width; x += chance(420, 760))
    add("cloud-2", at(x, height * chance(0.5, 0.85)), chance(0.8, 1.2));
  return finish();
}

/// The stage itself takes the middle of its cliff; what stands there leaves it free.
void Landscape::addStage(Vec2 top, const std::string& building, const std::string& plant) {
  constexpr const char* kSmall[] = {"pavilion-1", "house-1", "altar-1", "pagoda-2", "gate-2", ""};
  const float side = random_() % 2 == 0 ? -1 : 1;
  add("cliff-m", top, 0.75);
  if (!building.empty()) {
    add(building, top + Vec2{0, -8}, 0.6);
  } else if (const std::string small = kSmall[random_() % std::size(kSmall)]; !small.empty()) {
    add(small, top + Vec2{side * 68, 3}, small.ends_with("-2") ? 0.45 : 0.62);
  }
  add(random_() % 3 == 0 ? "bush" : plant, top + Vec2{-side * 72, 4}, chance(0.7, 1));
}

std::string Landscape::drawRoadside(const std::string& plant) {
  size_ = {960, 480};
  repeats_ = true;
  addSky(0);
  addRange(1, 330, 1);
  addRange(2, 370, 0.9);
  addRange(3, 410, 0.7);
  // Painted before the ground, which starts at 400 and covers what reaches below it; the bushes
  // come after and stand in front.
  for (int i = 0; i < 4; ++i) add(plant, at(chance(0, size_.width), chance(392, 404)), chance(0.8, 1.1));
  content_ += fmt::format("<rect y=\"400\" width=\"{:g}\" height=\"80\" fill=\"{}\"/>\n", size_.width,
                          kit_.tint("#C6CFAE", area_));
  for (int i = 0; i < 5; ++i) add("bush", at(chance(0, size_.width), chance(404, 416)), chance(0.5, 0.9));
  return finish();
}

double Landscape::chance(double least, double most) {
  // Both ends can come up: a remainder of 0 gives `least` and 999 gives `most`. The standard
  // distributions may give other numbers with another library; this sum does not depend on them.
  return least + (most - least) * (random_() % 1000) / 999.0;
}

void Landscape::add(const std::string& piece, Vec2 foot, double scale) {
  content_ += kit_.put(piece, area_, foot, scale);
  if (!repeats_) return;
  // With a width of 960, a piece at 950 also goes to -10, where the part that the right edge cuts
  // off shows at the left.
  for (const float side : {-size_.width, size_.width})
    content_ += kit_.put(piece, area_, foot + Vec2{side, 0}, scale);
}

void Landscape::addSky(double sun) {
  content_ += fmt::format(
      "<linearGradient id=\"air\" x2=\"0\" y2=\"1\"><stop offset=\"0\" stop-color=\"{}\"/>"
      "<stop offset=\".45\" stop-color=\"{}\"/><stop offset=\".75\" stop-color=\"{}\"/></linearGradient>\n"
      "<rect width=\"{:g}\" height=\"{:g}\" fill=\"url(#air)\"/>\n",
      kit_.tint("#B6CBC9", area_), kit_.tint("#DDE3D2", area_), kit_.tint("#F3E7CF", area_), size_.width,
      size_.height);
  const double x = chance(0.2, 0.8) * size_.width;
  if (sun > 0) add("sun", at(x, size_.height * sun), std::min(0.5, size_.height / 1100.0));
}

void Landscape::addRange(int distance, double foot, double scale) {
  const double width = 300 * scale;
  // Going half a width past the right edge lets a mountain reach in from there; on a repeating
  // page the copies do that. `scale` must be above 0, or x would never move on.
  for (double x = chance(0, 0.5) * width; x < size_.width + (repeats_ ? 0 : width / 2);
       x += width * chance(0.6, 1.1)) {
    const char shape = "abc"[random_() % 3];
    add(fmt::format("mountain-{}{}", distance, shape), at(x, foot), scale * chance(0.75, 1.1));
  }
  for (double x = 0; x < size_.width; x += 260 * scale) add("mist-l", at(x, foot - 10 * scale), scale);
}

void Landscape::addCliff(Vec2 top, double scale, const std::string& building, const std::string& plant) {
  add("cliff-m", top, scale);
  // At a scale of 0.8 the plant stands 56 to the right and keeps 0.8, the least it may have, while
  // the building stands about 19 to the left at 0.64.
  const auto reach = static_cast<float>(70 * scale);
  if (!plant.empty()) add(plant, top + Vec2{reach, 2}, std::max(0.8, scale * 0.8));
  if (!building.empty()) add(building, top + Vec2{-reach / 3, 4}, scale * 0.8);
}

std::string Landscape::finish() const { return svg::page(size_, content_); }
