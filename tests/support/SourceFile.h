#pragma once

#include <filesystem>

/// A file that lies beside a test's own source, whose name (`__FILE__`) may be one seen from the build
/// folder.
inline std::filesystem::path besideTest(const char* source, const char* name) {
  const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  return (build / source).replace_filename(name);
}
