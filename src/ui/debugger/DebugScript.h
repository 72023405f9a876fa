#pragma once

#include <string_view>

/// Runs a statement such as `movieCom.play(4001)`: one operation of a module, with literals as arguments.
/// `help()` lists all of them. False, with a log line, when there is no such operation or an argument can't
/// be read.
bool runDebugScript(std::string_view statement);
