#pragma once

#include <filesystem>
#include <string>

/// A folder of its own for one test, which goes with this object.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  /// Ends in a slash.
  const std::string& path() const { return path_; }

 private:
  std::string path_;
};
