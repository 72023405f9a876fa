// Draws the pictures that the data tables and art/album.csv name, from what their looks say:
//
//     PictureGenerator art RESULT TABLES LIST
//
// LIST keeps what was drawn, so that the next time only pictures that have changed are drawn anew.

#include <fmt/format.h>

#include <filesystem>
#include <fstream>

#include "Drawing.h"
#include "Jobs.h"
#include "KitFiles.h"
#include "Painter.h"
#include "SmallPng.h"

namespace fs = std::filesystem;

namespace {

using Marks = std::map<std::string, std::string>;  // what stands for a picture's content, by its file

constexpr int kWriting = 1;  // counts up when `write` makes other files of the same drawings

Marks readMarks(const std::string& list) {
  Marks marks;
  std::ifstream lines(list);
  for (std::string mark, file; lines >> mark >> file;) marks[file] = mark;
  return marks;
}

/// The picture's file; "@2x" says that it has two pixels to a unit.
std::string fileOf(const std::string& picture, int density) {
  return density == 1 ? picture : picture.substr(0, picture.rfind('.')) + "@2x.png";
}

void write(const std::string& path, const Painting& painting) {
  const Drawing drawing(painting.svg);
  const auto density = static_cast<float>(painting.density);
  const engine::Size size = drawing.getSize();
  Canvas canvas(static_cast<int>(std::lround(size.width * density)),
                static_cast<int>(std::lround(size.height * density)));
  canvas.draw(drawing, {density, 0, 0, density, 0, 0});
  fs::remove(path);  // it may have been a link
  writeOutput(path, writeSmallPng(canvas.getImage()));
}

void link(const fs::path& path, const fs::path& target) {
  fs::create_directories(path.parent_path());
  fs::remove(path);
  fs::create_symlink(target.lexically_relative(path.parent_path()), path);
}

/// Whether somebody else makes the picture: art holds its drawing, or it is a companion's face.
bool isDrawn(const std::string& art, const std::string& picture) {
  return picture.starts_with("gameres/icon/monster/") ||
         fs::exists(fs::path(art + "/" + picture).replace_extension("svg"));
}

bool drawAll(const std::string& art, const fs::path& result, const Album& album, const Painter& painter,
             const Marks& old, Marks& marks) {
  Jobs jobs;
  std::map<std::string, std::string> files;  // by their marks
  for (const auto& [picture, order] : album.getOrders()) {
    if (isDrawn(art, picture)) continue;
    const Painting painting = painter.paint(picture, order);
    std::string mark =
        fmt::format("{}-{:x}", kWriting, std::hash<std::string>()(painting.svg + painting.same));
    const std::string file = fileOf(picture, painting.density);
    const std::string same =
        painting.same.empty() ? files.try_emplace(mark, file).first->second : fileOf(painting.same, 2);
    if (same != file) mark = "=" + same;
    marks[file] = mark;
    const std::string path = result / file;
    if (const auto before = old.find(file); before != old.end() && before->second == mark && fs::exists(path))
      continue;
    if (same == file) {
      jobs.emplace_back([path, painting] { write(path, painting); });
    } else {
      link(path, result / same);
    }
  }
  return runAll(jobs);
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() != 4) {
    fmt::print(stderr, "usage: PictureGenerator ART RESULT TABLES LIST\n");
    return 2;
  }
  try {
    const std::string& art = words[0];
    const std::string& result = words[1];
    const Cast cast({words[2] + "/BaseAttendantConfig.csv"});
    const ThingKit things(art + "/things", result + "/gameres/icon/monster", cast);
    const PlaceKit places(art);
    const Painter painter(art, things, places);
    const Album album(art + "/album.csv", words[2]);
    Marks marks;
    if (!drawAll(art, result, album, painter, readMarks(words[3]), marks)) return 1;
    std::string list;
    for (const auto& [file, mark] : marks) list += mark + " " + file + "\n";
    writeOutput(words[3], list);
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
