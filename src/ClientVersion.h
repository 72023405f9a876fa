#pragma once

#include <string>

/// The version of the installed app.
inline const std::string ClientAppVersion = "19.1.1.1";
/// The version of code and resources: the installed or a downloaded one.
inline std::string gClientVersion = ClientAppVersion;
/// `gClientVersion` as it was when the program started, whatever was reloaded since.
inline std::string gOldClientVersion;
/// An update from this version or an older one to a newer one needs a restart. Versions compare as texts.
inline constexpr const char* LastReloadRestartVersion = "18.12.20.5";
/// Begins the keys under which the versions of downloaded packages are kept.
inline constexpr const char* GSubVerKey = "res_ver_";

/// By their numbers: releases come in this order, whatever the texts look like.
bool isOlderVersion(const std::string& version, const std::string& other);

/// Where updates are kept, ending in a slash.
std::string getUpdatePath();
/// What the update folder's "Version.txt" says; without an update, the app's version.
std::string readUpdateVersion();
/// Makes it the client's version.
void readClientVersion();
