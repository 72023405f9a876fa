#pragma once

#include <optional>
#include <string>

#include "NotBuilt.h"

enum class NET_STATE { NET_NO = 0, NET_2G = 1, NET_3G = 2, NET_4G = 3, NET_WIFI = 4 };

/// Who signs the player in.
enum class SDK_AGENT_CFG { AGENT_SELFUSE = 0, AGENT_QZTSDK = 1 };

/// What the client asks of the phone. On the desktop every answer is fixed. The maker's HTTP requests stand
/// in "util/MakerApi.h".
namespace platform_util {

/// What the phone's code knows about the installed app; all empty on the desktop.
struct AppInfo {
  std::string packageName;
  std::string appVersionName;
  std::string macAddr;
  std::string QZTMOB_ChanleId;           // the distribution channel
  std::string QZTMOB_Platform_ChanleId;  // the platform channel
};
AppInfo getAppInfo();
std::string getAppVersionName();
/// "00:00:00:00:00:00" where it isn't known.
std::string getMacAddr();
/// The device's id, or the empty text.
std::string getUdid();
/// Nothing for a kind of network that the client doesn't know, which is no missing one.
std::optional<NET_STATE> getCurrentNetType();
std::string getBDBindChanleId();
inline void setMarketId(const std::string& /*id*/) { NOT_BUILT(); }

}  // namespace platform_util
