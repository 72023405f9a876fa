#pragma once

#include <string>

/// What replaces the installed app itself. Nothing is applied that isn't the maker's.
namespace platform_util {

/// Android waits 2 seconds first. Where no app can start itself, as on an iPhone, only the client starts
/// over.
void doReStartGame();
/// Hands a package to the phone's installer. False when there is none that takes it, or when the package
/// isn't the maker's: then it is deleted.
bool updateApp(const std::string& package);
/// Patches the app's native library with what an update has brought, and restarts unless told otherwise.
/// False when nothing was replaced.
bool updateSo(bool noRestart = false);

// --- Android's own ways to replace libraries; nothing in the client asks for them yet ---
void copyApkSoProcess();
void renameNewSoFile(const std::string& from, const std::string& to);

}  // namespace platform_util
