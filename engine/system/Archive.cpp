#include "engine/system/Archive.h"

#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <memory>

#include "engine/system/Files.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Close {
  void operator()(zip_t* archive) const { zip_discard(archive); }
  void operator()(zip_file_t* entry) const { zip_fclose(entry); }
};

bool isInside(const fs::path& name) {
  return !name.empty() && name.is_relative() && name.string().find('\\') == std::string::npos &&
         std::none_of(name.begin(), name.end(), [](const fs::path& part) { return part == ".."; });
}

/// Nothing when it can't be read to its end.
std::optional<std::string> readEntry(zip_t* archive, const zip_stat_t& entry) {
  const std::unique_ptr<zip_file_t, Close> file{zip_fopen_index(archive, entry.index, 0)};
  std::string content(entry.size, '\0');
  if (!file ||
      zip_fread(file.get(), content.data(), content.size()) != static_cast<zip_int64_t>(entry.size)) {
    return std::nullopt;
  }
  char beyond = 0;  // the check sum is compared when the end is reached
  if (zip_fread(file.get(), &beyond, 1) != 0) return std::nullopt;
  return content;
}

}  // namespace

std::string unpackArchive(const std::string& path, const std::string& folder) {
  const std::unique_ptr<zip_t, Close> archive{zip_open(path.c_str(), ZIP_RDONLY, nullptr)};
  if (!archive) return path + " is no archive";
  for (zip_int64_t i = 0; i < zip_get_num_entries(archive.get(), 0); ++i) {
    zip_stat_t entry;
    if (zip_stat_index(archive.get(), static_cast<zip_uint64_t>(i), 0, &entry) != 0)
      return path + " is broken";
    const fs::path name = entry.name;
    if (!isInside(name)) return path + " names a file outside: " + name.string();
    const fs::path target = fs::path(folder) / name;
    std::error_code error;
    fs::create_directories(target.parent_path(), error);
    if (error) return "can't create the folder of " + target.string() + ": " + error.message();
    if (!name.has_filename()) continue;  // a folder, which its files make
    const auto content = readEntry(archive.get(), entry);
    if (!content) return path + " is broken at " + name.string();
    error = writeFile(target, *content);
    if (error) return "can't write " + target.string() + ": " + error.message();
  }
  return {};
}

}  // namespace engine
