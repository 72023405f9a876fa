#pragma once

#include <cstdint>

/// By how many percent two who are so close bring more home from a journey together.
std::int64_t getAddIntimateFac(std::int64_t intimate);
