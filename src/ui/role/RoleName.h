#pragma once

#include <string>

/// A name put together by chance, such as players draw who can't think of one.
std::string drawRoleName();
