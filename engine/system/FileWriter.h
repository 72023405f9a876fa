#pragma once

#include <string>
#include <string_view>
#include <system_error>

namespace engine {

/// Writes a new file piece by piece. What goes wrong on the way is answered at the end. May run beside the
/// main thread.
class FileWriter {
 public:
  explicit FileWriter(const std::string& path);
  ~FileWriter();
  FileWriter(const FileWriter&) = delete;
  FileWriter& operator=(const FileWriter&) = delete;

  void write(std::string_view piece);
  /// Waits until the disk has everything, unless whoever writes many files does so at the end of all.
  std::error_code finish(bool waitsForDisk = true);

 private:
  void note(bool succeeded);

  int file_;
  std::error_code error_;
};

}  // namespace engine
