#pragma once

#include <optional>
#include <string>

#include "engine/core/Value.h"

/// What the maker's service says about this sales channel: switches, contacts and updates. Each good reply
/// with the server list fills it; it outlives a hot reload.
struct ChannelInfo {
  int isChangeAcct = 1;  // accounts may be switched
  int isExchange = 1;    // coupons may be exchanged
  int isPay = 1;         // top-up is open
  std::optional<int> isTelBind;
  std::optional<int> isCopyright;  // 1 shows the copyright panel of the login screen
  std::string maintainUrl;
  std::string noticeUrl;
  engine::Value package_verify = 1;  // the number 0 is store-review mode
  std::string tel;
  std::string weixin = "test";
  // What there is to update.
  std::string full_version;
  std::string gamein_version;
  std::string update_url;
  std::string apkpath;
  engine::Value update_status;

  /// All fields by name, as the publisher's code reads them.
  engine::Value toRecord() const;
};

extern ChannelInfo g_channelInfo;

/// The notice board.
struct NoticeUrlTab {
  std::string normal;      // its address: at start the setting "notice_url"
  std::string webContent;  // its text, once it has been fetched
};

extern NoticeUrlTab notice_url_tab;
