#include <algorithm>
#include <fstream>
#include <vector>

#include "support/SourceFile.h"

namespace {

namespace fs = std::filesystem;

/// Folders of `src/`, from the lowest up. Above them all lie the features and the single scenes.
const std::vector<std::vector<std::string>> kLayers{
    {"types"}, {"util"}, {"framework"}, {"config", "data", "lib"}, {"rules"}, {"ui/common", "plateform"}};

/// "data" for "data/tables/Index.h", "ui/mail" for "ui/mail/MailDB.h".
std::string folderOf(const fs::path& header) {
  const fs::path folder = header.parent_path();
  const std::string first = folder.begin()->string();
  const bool hasFeatures = (first == "ui" || first == "plateform") && folder != first;
  return hasFeatures ? first + "/" + std::next(folder.begin())->string() : first;
}

std::ptrdiff_t layerOf(const std::string& folder) {
  return std::ranges::find_if(kLayers,
                              [&](const auto& layer) { return std::ranges::count(layer, folder) > 0; }) -
         kLayers.begin();
}

/// A header includes what lies in its own folder or below; features don't include each other.
bool mayInclude(const fs::path& header, const fs::path& included) {
  const std::string from = folderOf(header);
  const std::string to = folderOf(included);
  const bool isFeature = layerOf(to) == std::ssize(kLayers);
  return from == to || (!isFeature && layerOf(to) <= layerOf(from));
}

/// What a file includes, as it is written there.
std::vector<fs::path> includesOf(const fs::path& file) {
  std::vector<fs::path> includes;
  std::ifstream text(file);
  for (std::string line; std::getline(text, line);) {
    if (line.starts_with("#include \"")) includes.emplace_back(line.substr(10, line.rfind('"') - 10));
  }
  return includes;
}

const fs::path kSources = besideTest(__FILE__, "").lexically_normal() / "../../src";

/// What stands in `src/` itself puts the parts together, and may know them all.
TEST(HeadersTest, DependOneWay) {
  for (const auto& file : fs::recursive_directory_iterator(kSources)) {
    const fs::path header = fs::relative(file.path(), kSources);
    if (header.extension() != ".h" || !header.has_parent_path()) continue;
    for (const fs::path& included : includesOf(file.path())) {
      if (!fs::exists(kSources / included) || !included.has_parent_path()) continue;
      EXPECT_TRUE(mayInclude(header, included)) << header << " includes " << included;
    }
  }
}

/// Client and local server both reckon by them, so they know the modules of neither.
TEST(HeadersTest, RulesKnowTablesAndPlainValuesOnly) {
  for (const auto& file : fs::directory_iterator(kSources / "rules")) {
    for (const fs::path& included : includesOf(file.path())) {
      const std::string folder = included.parent_path().string();
      EXPECT_TRUE(folder == "rules" || folder == "types" || folder == "config" || folder == "data/tables" ||
                  folder.starts_with("engine"))
          << file.path().filename() << " includes " << included;
    }
  }
}

}  // namespace
