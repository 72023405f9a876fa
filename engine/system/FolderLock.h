#pragma once

#include <string>

namespace engine {

/// Keeps a folder to this program for as long as the object lives. The system ends it with the program.
class FolderLock {
 public:
  /// Makes the folder where it is missing. Throws an Error when another program holds it.
  explicit FolderLock(const std::string& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

 private:
  int file_;
};

}  // namespace engine
