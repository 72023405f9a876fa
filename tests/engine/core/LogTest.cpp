/*
 * Checks that logging to a full device throws nothing.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/core/Log.h"

namespace engine {
namespace {

TEST(Log, GoesOnWhereThereIsNoRoomForIt) {
  const int usual = ::dup(STDERR_FILENO);
  // Writing to this Linux device fails as if the disk were full.
  const int full = ::open("/dev/full", O_WRONLY | O_CLOEXEC);
  ::dup2(full, STDERR_FILENO);
  EXPECT_NO_THROW(printRelease("lost"));
  ::dup2(usual, STDERR_FILENO);
  ::close(usual);
  ::close(full);
}

}  // namespace
}  // namespace engine
