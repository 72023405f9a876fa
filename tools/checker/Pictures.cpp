/*
 * Collects picture paths from table cells, from texts in C++ files and from attributes of XML
 * layouts, and reports those with no file below the folder of drawn pictures. The three sources
 * share isMissing, which passes over whatever isn't a whole picture path, so callers hand it any
 * text they meet. Tables come first; then one walk over the ui and src folders picks the check by
 * file extension.
 */
#include "Pictures.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <pugixml.hpp>
#include <sstream>

#include "SourceCalls.h"

namespace fs = std::filesystem;

namespace {

/// Whether the text is the whole path of a picture, not a part or a pattern of one.
bool namesPicture(std::string_view text) {
  return (text.starts_with("gameres/") || text.starts_with("battle/")) && text.ends_with(".png") &&
         text.find_first_of("%{") == std::string_view::npos;
}

class PictureCheck {
 public:
  PictureCheck(const fs::path& drawn, Findings& findings) : drawn_(drawn), findings_(findings) {}

  void checkSheet(const Sheet& sheet) {
    for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
      const Sheet::Column& column = sheet.getColumns()[i];
      const bool isPath = column.kind.starts_with("path:") && column.kind.ends_with(".png");
      for (const Sheet::Row& row : sheet.getRows()) {
        std::string picture = row.cells[i].toText();
        // A path column holds only the part that varies: with the kind path:gameres/icon/%s.png
        // the cell 7 becomes gameres/icon/7.png. An empty cell or 0 stays as it is, and isMissing
        // then drops it because no picture folder stands in front.
        if (isPath && !picture.empty() && picture != "0") {
          const std::string name = picture;
          picture = column.kind.substr(5);
          picture.replace(picture.find("%s"), 2, name);
        }
        if (isMissing(picture)) sheet.report(findings_, row, column, "nobody has drawn " + picture);
      }
    }
  }

  void checkCode(const fs::path& file) {
    std::stringstream text;
    text << std::ifstream(file, std::ios::binary).rdbuf();
    const std::string code = text.str();
    for (const std::string_view name : findSourceTexts(code)) {
      if (!isMissing(name)) continue;
      // Each name has to be a view into code itself: the newlines between the two pointers give
      // its line, which a copied text couldn't.
      const auto line = 1 + std::count(code.data(), name.data(), '\n');
      report(file, static_cast<int>(line), name);
    }
  }

  void checkLayout(const fs::path& file, const pugi::xml_node& widget) {
    for (const pugi::xml_attribute& attribute : widget.attributes()) {
      if (isMissing(attribute.value())) report(file, 1, attribute.value());
    }
    for (const pugi::xml_node& child : widget.children()) checkLayout(file, child);
  }

 private:
  bool isMissing(std::string_view picture) const {
    if (!namesPicture(picture)) return false;
    fs::path fine = drawn_ / picture;
    fine.replace_filename(fine.stem().string() + "@2x.png");
    return !fs::exists(drawn_ / picture) && !fs::exists(fine);
  }

  void report(const fs::path& file, int line, std::string_view picture) {
    findings_.errors.push_back({file, line, fmt::format("nobody has drawn {}", picture)});
  }

  const fs::path& drawn_;
  Findings& findings_;
};

}  // namespace

void checkPictures(const fs::path& resources, const fs::path& drawn, const Sheets& sheets,
                   Findings& findings) {
  PictureCheck check(drawn, findings);
  for (const auto& [name, sheet] : sheets) check.checkSheet(sheet);
  for (const fs::path& folder : {resources / "ui", resources.parent_path() / "src"}) {
    if (!fs::exists(folder)) continue;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      const fs::path& file = entry.path();
      pugi::xml_document layout;
      if (file.extension() == ".cpp" || file.extension() == ".h") check.checkCode(file);
      if (file.extension() == ".xml" && layout.load_file(file.c_str())) check.checkLayout(file, layout);
    }
  }
}
