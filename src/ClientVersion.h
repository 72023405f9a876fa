#pragma once

#include <string>

/// The version of the installed app.
inline const std::string ClientAppVersion = "19.1.1.1";
/// The version of code and resources: the installed or a downloaded one.
inline std::string gClientVersion = ClientAppVersion;
/// Begins the keys under which the versions of downloaded packages are kept.
inline constexpr const char* GSubVerKey = "res_ver_";
