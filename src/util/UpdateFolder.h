#pragma once

#include <string>

/// The folder whose files go before the installed ones. An update is unpacked beside it and then moved in, so
/// that the client runs wholly with or wholly without it, whenever it is ended.
namespace UpdateFolder {

/// Where the next update is unpacked, ending in a slash.
std::string getUnpackPath();
/// Moves in what was unpacked. False, with a log line, when that isn't possible now; the next start goes on.
bool moveIn();
/// At the start, before any file is looked for: finishes a move that was interrupted, and forgets what was
/// still being unpacked.
void recover();
/// The client can't run with the update: goes back to what is installed. False when there is no update.
bool drop();

}  // namespace UpdateFolder
