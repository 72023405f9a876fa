#include "Atlas.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "KitFiles.h"
#include "SmallPng.h"

namespace {

constexpr int kGap = 2;  // so that neighbours don't shine through where pictures are drawn smaller

struct Place {
  const std::string* name;
  const Drawing* drawing;
  int width;
  int height;
  int x = 0;
  int y = 0;
};

/// Rows of falling height; answers with the height of all.
int pack(std::vector<Place>& places, int width) {
  int x = 0;
  int y = 0;
  int row = 0;
  for (Place& place : places) {
    if (x + place.width > width) {
      x = 0;
      y += row + kGap;
      row = 0;
    }
    place.x = x;
    place.y = y;
    x += place.width + kGap;
    row = std::max(row, place.height);
  }
  return y + row;
}

}  // namespace

void Atlas::write(const std::string& path, float unit) const {
  std::vector<Place> places;
  int widest = 1;
  for (const auto& [name, drawing] : drawings_) {
    const engine::Size size = drawing.getSize();
    places.push_back({&name, &drawing, static_cast<int>(std::ceil(size.width * density_)),
                      static_cast<int>(std::ceil(size.height * density_))});
    widest = std::max(widest, places.back().width);
  }
  std::stable_sort(places.begin(), places.end(),
                   [](const Place& a, const Place& b) { return a.height > b.height; });
  int width = widest;
  for (int tried = widest; tried <= std::max(widest, 1024); tried += 16) {
    const int area = tried * pack(places, tried);
    if (area < width * pack(places, width)) width = tried;
  }

  Canvas canvas(width, std::max(1, pack(places, width)));
  std::string areas;
  for (const Place& place : places) {
    const engine::Vec2 pivot = place.drawing->getPivot() * density_;
    canvas.draw(*place.drawing, {density_, 0, 0, density_, static_cast<float>(place.x) + pivot.x,
                                 static_cast<float>(place.y) + pivot.y});
    areas += fmt::format("{}  \"{}\": [{}, {}, {}, {}, {:g}, {:g}]", areas.empty() ? "" : ",\n", *place.name,
                         place.x, place.y, place.width, place.height, pivot.x, pivot.y);
  }
  const std::string picture = path.substr(path.rfind('/') + 1) + ".png";
  writeOutput(path + ".png", writeSmallPng(canvas.getImage()));
  writeOutput(path + ".atlas",
              fmt::format("{{\"picture\": \"{}\", \"density\": {:g}, \"areas\": {{\n{}\n}}}}\n", picture,
                          density_ / unit, areas));
}
