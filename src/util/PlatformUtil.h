#pragma once

#include <optional>
#include <string>

enum class NET_STATE { NET_NO = 0, NET_2G = 1, NET_3G = 2, NET_4G = 3, NET_WIFI = 4 };

/// Who signs the player in.
enum class SDK_AGENT_CFG { AGENT_SELFUSE = 0, AGENT_QZTSDK = 1 };

/// What the client asks of the phone. On the desktop every answer is fixed. The maker's HTTP requests stand
/// in "util/MakerApi.h", what replaces the app itself in "util/AppUpdate.h".
namespace platform_util {

// --- files; the desktop's own are the engine's affair ---
void makeDir(const std::string& path);
bool fileRename(const std::string& from, const std::string& to);
void removeFile(const std::string& path);
void removeDirectory(const std::string& path);
/// Where large files may lie, such as recordings and downloaded packages.
std::string getStorageEx();

// --- the installed app ---
/// What the phone's code knows of it; all empty on the desktop.
struct AppInfo {
  std::string packageName;
  std::string appVersionName;
  std::string macAddr;
  std::string QZTMOB_ChanleId;           // the distribution channel
  std::string QZTMOB_Platform_ChanleId;  // the platform channel
};
AppInfo getAppInfo();
std::string getAppVersionName();
std::string getAppBundleId();
std::string getBDBindChanleId();
/// A number for a payment, which no other has: random letters and the time.
std::string generatePayOrder();

// --- the sales channel, and who signs players in there ---
/// As the file "op.sig" of the package names it.
std::string getOpSign();
void setMarketId(const std::string& id);
/// The channel that a sign-in named, or else that of the package.
std::string getMarketId();
/// By the name that the publisher's service gives itself.
SDK_AGENT_CFG getOpAgent(const std::string& platformName);

// --- the device ---
/// Its id, or the empty text.
std::string getUdid();
/// "00:00:00:00:00:00" where it isn't known.
std::string getMacAddr();
/// With `showTips` an iPhone says so.
void setCopyToClipboard(const std::string& text, bool showTips = true);
/// Fetches the clipboard's text for `pasteFromClipboard`.
void delayGetFromClipboard();
std::string pasteFromClipboard();
/// How high the phone's keyboard stands at its highest, and now, in pixels.
int getInputHeight();
int getInputHeightCur();

// --- the network ---
/// Nothing for a kind of network that the client doesn't know, which is no missing one.
std::optional<NET_STATE> getCurrentNetType();
/// In the phone's words: "null" without one.
std::string getCurrentNetName();

/// Opens the players' group of the publisher in its messenger.
void joinQQGroup(const std::string& key, const std::string& number);
/// Opens an address outside of the game. False where nothing can.
bool openBrowser(const std::string& address);

// --- nothing in the client asks for these yet ---
void goAppStoreByUrl(const std::string& address);
std::string getDeviceId();
std::string getIpAddr();
std::string getNetSpeed();
/// The strength of the wireless network; "0" on any other.
std::string getWifiRsii();
std::string getBattery();
std::string getGalleryPath();
/// Lets the gallery know of a new picture.
std::string refreshMediaPhoto(const std::string& path);
void startMotion();
/// How far the phone is tilted; nothing where it can't tell.
std::optional<double> getPitch();
/// Fills what a tall screen leaves free above and below the design size.
void setScreenTopAndBottomView();

}  // namespace platform_util
