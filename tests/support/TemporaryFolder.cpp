/*
 * Creates a uniquely named folder under the system's temporary directory, and removes it with its
 * content when the object goes.
 */
#include "support/TemporaryFolder.h"

#include <stdlib.h>

TemporaryFolder::TemporaryFolder() {
  path_ = std::filesystem::temp_directory_path() / "qingya-XXXXXX";
  if (!mkdtemp(path_.data())) throw std::filesystem::filesystem_error("no temporary folder", {});
  // Comes after mkdtemp, whose template must end in the six X.
  path_ += '/';
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(path_, ignored);
}
