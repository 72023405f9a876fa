#pragma once

#include <cstdint>

namespace engine {
class Widget;
}

/// How many attempts at something are left, in a `ui/common/attempts.xml`. While some are missing it tells
/// when the next one comes, if a time of the server is given, and shows the button "btnAdd", whose click is
/// the screen's.
void showAttempts(engine::Widget& line, std::int64_t left, std::int64_t most, double nextAt = 0);
/// Those that the player gets back with time, an `E_ROLE_RECOVER_ATTR`. To be written anew every second.
void showAttempts(engine::Widget& line, int kind);
