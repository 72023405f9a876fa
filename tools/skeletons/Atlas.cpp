/*
 * Trims drawings to their visible pixels, lays them in rows and writes one PNG with a list of
 * where each lies. Packing is tried at several widths, and the one with the smallest area wins.
 * The last packing leaves the positions by which pixels are copied and areas listed, so both files
 * agree.
 */
#include "Atlas.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "KitFiles.h"
#include "SmallPng.h"

namespace {

constexpr int kGap = 4;  // so that neighbours don't shine through where pictures are drawn smaller

struct Place {
  const std::string* name;
  Cutting cutting;
  int x = 0;
  int y = 0;
};

/// Rows of falling height; answers with the height of all.
int pack(std::vector<Place>& places, int width) {
  int x = 0;
  int y = 0;
  int row = 0;
  for (Place& place : places) {
    // The gap after a row's last picture may hang over the edge: at width 100 two pictures of 48
    // fit, as the second starts at 52 and ends at 100.
    if (x + place.cutting.image.width > width) {
      x = 0;
      y += row + kGap;
      row = 0;
    }
    place.x = x;
    place.y = y;
    x += place.cutting.image.width + kGap;
    row = std::max(row, place.cutting.image.height);
  }
  return y + row;
}

}  // namespace

void Atlas::write(const std::string& path, float unit) const {
  std::vector<Place> places;
  int widest = 1;
  for (const auto& [name, drawing] : drawings_) {
    places.push_back({&name, cutOut(drawing, density_)});
    widest = std::max(widest, places.back().cutting.image.width);
  }
  // Tallest first, so that the first picture of a row sets its height. Equal heights stay in order
  // of name, which keeps the layout the same from run to run.
  std::stable_sort(places.begin(), places.end(), [](const Place& a, const Place& b) {
    return a.cutting.image.height > b.cutting.image.height;
  });
  int width = widest;
  for (int tried = widest; tried <= std::max(widest, 1024); tried += 16) {
    const int area = tried * pack(places, tried);
    if (area < width * pack(places, width)) width = tried;
  }

  // The search may have left positions for another width, so packing runs again for the chosen
  // one. Without drawings this makes a single clear pixel.
  engine::Image picture{width, std::max(1, pack(places, width)), {}};
  picture.pixels.resize(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height) *
                        4);
  std::string areas;
  for (const Place& place : places) {
    const auto& [image, pivot] = place.cutting;
    for (int y = 0; y < image.height; ++y) {
      const auto row = image.pixels.begin() + static_cast<std::ptrdiff_t>(y) * image.width * 4;
      std::copy(row, row + image.width * 4,
                picture.pixels.begin() + (static_cast<std::ptrdiff_t>(place.y + y) * width + place.x) * 4);
    }
    areas += fmt::format("{}  \"{}\": [{}, {}, {}, {}, {:g}, {:g}]", areas.empty() ? "" : ",\n", *place.name,
                         place.x, place.y, image.width, image.height, pivot.x, pivot.y);
  }
  writeOutput(path + ".png", writeSmallPng(picture));
  writeOutput(path + ".atlas",
              fmt::format("{{\"picture\": \"{}.png\", \"density\": {:g}, \"areas\": {{\n{}\n}}}}\n",
                          path.substr(path.rfind('/') + 1), density_ / unit, areas));
}
