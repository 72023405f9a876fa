/*
 * Lowers a soft limit of the process and restores the earlier pair on destruction.
 */
#include "support/SystemLimit.h"

#include <csignal>

SystemLimit::SystemLimit(int resource, rlim_t limit) : resource_(resource) {
  std::signal(SIGXFSZ, SIG_IGN);  // a write that fails is enough
  getrlimit(resource_, &before_);
  // The hard limit stays, as an unprivileged process couldn't raise it again.
  const rlimit lower{limit, before_.rlim_max};
  setrlimit(resource_, &lower);
}

SystemLimit::~SystemLimit() { setrlimit(resource_, &before_); }
