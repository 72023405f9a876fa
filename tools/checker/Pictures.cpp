#include "Pictures.h"

#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {

/// Pictures are drawn in `art`, or lie in the resources as they are.
bool exists(const fs::path& resources, const std::string& picture) {
  return fs::exists(resources / picture) ||
         fs::exists(resources.parent_path() / "art" / fs::path(picture).replace_extension("svg"));
}

}  // namespace

void checkPictures(const fs::path& resources, const Sheets& sheets, Findings& findings) {
  for (const auto& [name, sheet] : sheets) {
    for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
      const Sheet::Column& column = sheet.getColumns()[i];
      if (!column.kind.starts_with("path:") || !column.kind.ends_with(".png")) continue;
      for (const Sheet::Row& row : sheet.getRows()) {
        const std::string& file = row.cells[i].toText();
        if (file.empty() || file == "0") continue;
        std::string picture = column.kind.substr(5);
        picture.replace(picture.find("%s"), 2, file);
        if (!exists(resources, picture))
          findings.hints.push_back(sheet.describe(row, column, "nobody has drawn " + picture));
      }
    }
  }
}
