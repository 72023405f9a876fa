#pragma once

#include <sys/resource.h>

/// Lowers a limit of the system while it lives. With `RLIMIT_FSIZE` no file grows beyond this size, as if the
/// disk were full; with `RLIMIT_NOFILE` and 0 none can be opened.
class SystemLimit {
 public:
  SystemLimit(int resource, rlim_t limit);
  ~SystemLimit();
  SystemLimit(const SystemLimit&) = delete;
  SystemLimit& operator=(const SystemLimit&) = delete;

 private:
  int resource_;
  rlimit before_{};
};
