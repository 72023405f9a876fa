#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "types/Triple.h"
#include "ui/mail/MailType.h"
#include "util/RichMessage.h"

/// A mail, with the flags as the server sends them.
struct MailRecord {
  std::int64_t mail_id = 0;
  int mail_type = E_MAIL_TYPE::SYSMAIL;
  int is_read = 0;     // 1 until it is read
  int is_lock = 0;     // 1 keeps it when its page is deleted
  int is_attach = 0;   // 1 when something came with it
  int is_extract = 0;  // 1 until that is taken
  double time = 0;
  std::string title;
  std::string send_name;
  std::int64_t sender_id = 0;  // 0 is the game itself

  // --- comes once the mail is read ---
  std::string content;
  std::vector<RichParam> param;
  std::vector<Triple> attach;

  bool isUnread() const { return is_read == 1; }
  /// Something is left to do with it.
  bool isPending() const { return isUnread() || (is_attach == 1 && is_extract == 1); }

  /// What a mail from the world map reports, an `E_CONTENT_TYPE`; 0 for nothing.
  int getReportType() const { return param.empty() ? 0 : param.front().type; }
  std::int64_t getReportId() const {
    return param.empty() || param.front().value.empty() ? 0 : param.front().value.front().toNumber().toInt();
  }

  bool operator==(const MailRecord&) const = default;
};
