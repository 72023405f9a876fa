/*
 * Unpacks a zip archive with libzip, one entry after another, and stops at the first problem,
 * which it answers as text. Each name is checked before anything is created for it. What was
 * unpacked before a failure stays in the folder, so only an empty answer means that the folder is
 * complete.
 */
#include "engine/system/Archive.h"

#include <fcntl.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <filesystem>
#include <memory>

#include "engine/system/FileWriter.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Close {
  // Discarding closes without writing back, which suits an archive that is only read.
  void operator()(zip_t* archive) const { zip_discard(archive); }
  void operator()(zip_file_t* entry) const { zip_fclose(entry); }
};

// Refuses "", "/a", "a/../b" and names with a backslash. Only a whole part counts as "..", so
// "a..b" passes.
bool isInside(const fs::path& name) {
  return !name.empty() && name.is_relative() && name.string().find('\\') == std::string::npos &&
         std::none_of(name.begin(), name.end(), [](const fs::path& part) { return part == ".."; });
}

std::string unpackEntry(zip_t* archive, zip_uint64_t index, const std::string& target) {
  const std::unique_ptr<zip_file_t, Close> entry{zip_fopen_index(archive, index, 0)};
  FileWriter file(target);
  std::array<char, 1 << 16> piece;
  // An entry that can't be opened gets -1, the answer of a failed read, and so ends in the same
  // message.
  zip_int64_t size = entry ? 0 : -1;
  // At the end, which reading answers with 0, the check sum is compared.
  while (entry && (size = zip_fread(entry.get(), piece.data(), piece.size())) > 0) {
    file.write({piece.data(), static_cast<std::size_t>(size)});
  }
  if (size < 0) return "the archive is broken at " + target;
  const std::error_code error = file.finish(false);
  return error ? "can't write " + target + ": " + error.message() : "";
}

/// Waits until the disk has everything.
std::string finishAll(const std::string& folder) {
  const int file = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  const bool isThere = file >= 0 && ::syncfs(file) == 0;
  // errno is read before close(), which could change it. The one syncfs() covers the whole file
  // system that holds the folder.
  const std::error_code error(isThere ? 0 : errno, std::generic_category());
  if (file >= 0) ::close(file);
  return error ? "can't write all of " + folder + ": " + error.message() : "";
}

}  // namespace

std::string unpackArchive(const std::string& path, const std::string& folder) {
  const std::unique_ptr<zip_t, Close> archive{zip_open(path.c_str(), ZIP_RDONLY, nullptr)};
  if (!archive) return path + " is no archive";
  const auto count = static_cast<zip_uint64_t>(zip_get_num_entries(archive.get(), 0));
  for (zip_uint64_t i = 0; i < count; ++i) {
    const char* const said = zip_get_name(archive.get(), i, 0);
    const fs::path name = said ? said : "";
    if (!isInside(name)) return path + " names a file outside: " + name.string();
    const fs::path target = fs::path(folder) / name;
    std::error_code error;
    // For an entry "a/b/" the parent path is a/b itself, so folders are made here too, even empty
    // ones.
    fs::create_directories(target.parent_path(), error);
    if (error) return "can't create the folder of " + target.string() + ": " + error.message();
    if (!name.has_filename()) continue;  // a folder, which its files make
    std::string problem = unpackEntry(archive.get(), i, target);
    if (!problem.empty()) return problem;
  }
  return finishAll(folder);
}

}  // namespace engine
