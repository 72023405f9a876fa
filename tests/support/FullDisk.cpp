#include "support/FullDisk.h"

#include <csignal>

FullDisk::FullDisk(rlim_t bytes) {
  std::signal(SIGXFSZ, SIG_IGN);  // a write that fails is enough
  getrlimit(RLIMIT_FSIZE, &before_);
  const rlimit small{bytes, before_.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
}

FullDisk::~FullDisk() { setrlimit(RLIMIT_FSIZE, &before_); }
