#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <unordered_map>
#include <vector>

namespace engine {

/// Reads a whole file, for who must know why one can't be had. May run beside the main thread.
std::error_code readFile(const std::string& path, std::string& content);

/// The file system as the client sees it: names are looked up along the search paths, absolute paths are
/// taken as they are. Failures are answers, never exceptions; the log tells what went wrong.
class Files {
 public:
  /// `resourcePath` holds what is installed; `writablePath`, made when missing, what the client keeps.
  Files(const std::string& resourcePath, const std::string& writablePath);

  /// Ends in a slash.
  const std::string& getWritablePath() const { return writablePath_; }
  /// Searched before all others. A relative path lies in the installed resources.
  void addSearchPathInFront(const std::string& path);
  void removeSearchPath(const std::string& path);

  /// Where a name leads to, be it a file or a folder; empty when no search path has it.
  std::string getFullPath(std::string_view name) const;
  bool exists(std::string_view name) const { return !getFullPath(name).empty(); }
  /// The whole content, or nothing when there is no such file or it can't be read.
  std::optional<std::string> read(std::string_view name) const;
  std::optional<std::int64_t> getSize(std::string_view name) const;

  // --- changes: paths are taken as they are ---
  /// Replaces the whole file, or leaves the old one in place. The content is on the disk afterwards.
  bool write(const std::string& path, std::string_view content);
  /// With all folders above it; a folder that is there is no failure.
  bool createDirectory(const std::string& path);
  /// Replaces the target in one step, also on another disk.
  bool rename(const std::string& from, const std::string& to);
  /// A folder goes with all that it holds. What isn't there is no failure.
  bool remove(const std::string& path);
  /// Moves a file that can't be used out of the way, to the name with ".broken" after it, and says so.
  bool setAside(const std::string& path);

  /// Forgets where names led to, after files have come or gone behind our back.
  void purgeCache() { found_.clear(); }

 private:
  std::string resourcePath_;
  std::string writablePath_;
  std::vector<std::string> searchPaths_;
  mutable std::unordered_map<std::string, std::string> found_;
};

}  // namespace engine
