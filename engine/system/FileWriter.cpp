/*
 * Writes a file through the system's own calls and remembers the first error. After it, further
 * pieces are skipped, and `finish` closes the file and answers that error.
 */
#include "engine/system/FileWriter.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <utility>

namespace engine {

FileWriter::FileWriter(const std::string& path)
    : file_(::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)) {
  note(file_ >= 0);
}

FileWriter::~FileWriter() { finish(); }

void FileWriter::write(std::string_view piece) {
  while (!piece.empty() && !error_) {
    const ssize_t written = ::write(file_, piece.data(), piece.size());
    if (written >= 0) {
      piece.remove_prefix(static_cast<std::size_t>(written));
    } else {
      // An interrupted call counts as a success, so the loop tries again; another error ends it.
      note(errno == EINTR);
    }
  }
}

std::error_code FileWriter::finish(bool waitsForDisk) {
  // Taking the handle out lets `finish` run twice: the destructor's call then finds -1 and closes
  // nothing.
  if (const int file = std::exchange(file_, -1); file >= 0) {
    if (!error_ && waitsForDisk) note(::fsync(file) == 0);
    note(::close(file) == 0);
  }
  return error_;
}

void FileWriter::note(bool succeeded) {
  if (!succeeded && !error_) error_ = {errno, std::generic_category()};
}

}  // namespace engine
