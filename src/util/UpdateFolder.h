#pragma once

#include <string>

struct FileDescription;

/// The folder whose files go before the installed ones. An update is unpacked beside it and then moved in, so
/// that the client runs wholly with or wholly without it, whenever it is ended.
namespace UpdateFolder {

/// Where the next update is unpacked, ending in a slash.
std::string getUnpackPath();
/// Unpacks an archive there and answers what went wrong. May run beside the main thread.
std::string unpack(const std::string& archive, const FileDescription& description, const std::string& folder);
/// Moves in what was unpacked. False, with a log line, when that isn't possible now.
bool moveIn();

/// At the start, before any file is looked for: ends what was interrupted, and drops an update that is in
/// place only in part, damaged, or older than the app.
void recover();
/// Goes back to what is installed, for this reason. False when there is no update. One that can't be removed
/// leaves the search paths.
bool drop(const std::string& reason);

}  // namespace UpdateFolder
