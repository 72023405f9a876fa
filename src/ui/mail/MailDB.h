#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "ui/mail/MailRecord.h"

/// The player's mails. The server sends all of them once, and then those that are new.
class MailDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- what the server has done with a mail ---
  /// It was read, which brings its body.
  void updateMailData(std::int64_t id, const engine::Value& body);
  void updateMailExtract(std::int64_t id, int extract);
  void updateMailLock(std::int64_t id, int lock);

  // --- mails ---
  /// The locked ones first, then the unread ones, each time from the newest to the oldest.
  std::vector<MailRecord> getMailListByType(int type) const;
  /// Null when it has gone.
  const MailRecord* getMailByTypeID(int type, std::int64_t id) const;
  static const char* getMailIcon(const MailRecord& mail);

  // --- what waits for the player ---
  /// Mails that he sent don't count.
  int getRedNumByType(int type) const;
  /// 1 when there is any.
  int getAllRedNum() const;

  // --- what the mailbox remembers until the client ends ---
  void setCurMailType(int type) { curMailType_ = type; }
  int getCurMailType() const { return curMailType_; }
  /// Goes to a tab on which something waits, if there is one.
  void updateCurMailType();
  /// Whether deleting a mail asks first.
  void setShowDelTips(bool shows) { isShowDelTips_ = shows; }
  bool getShowDelTips() const { return isShowDelTips_; }

 private:
  void initMailData(const engine::Value& mails);
  void addOneMail(const engine::Value& mail);
  template <class Change>
  void update(std::int64_t id, Change change);

  std::vector<MailRecord> mailData_;
  int curMailType_ = E_MAIL_TYPE::USERMAIL;
  bool isShowDelTips_ = true;
};
