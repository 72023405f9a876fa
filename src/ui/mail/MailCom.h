#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/mail/MailRecord.h"

/// The mailbox's controller.
class MailCom : public BaseCom {
 public:
  MailCom();
  void clear() override { spyReports_.clear(); }

  // --- requests ---
  void reqMailList(Done done = {}) { request(Cmd::mail_list, {0}, std::move(done)); }
  /// Takes what came with a mail, or with id 0 all that waits.
  void reqToGetMailAttach(std::int64_t id) { request(Cmd::mail_attach, {id}); }
  /// Brings the mail's body.
  void reqToReadMail(std::int64_t id, Done done = {}) { request(Cmd::mail_read, {id}, std::move(done)); }
  /// `which` is a mail or a type, as the mode says.
  void reqToDeleteMail(E_MAIL_DEL_TYPE::Type mode, std::int64_t which) {
    request(Cmd::mail_delete, {mode, which});
  }
  /// Only who has come far enough may write.
  void reqToSendMail(const std::vector<std::int64_t>& receivers, const std::string& content,
                     const std::string& title, Done onSent = {});
  /// When the server has last accepted one.
  double getLastSendTime() const { return lastSendTime_; }
  void reqToLockMail(std::int64_t id, bool lock, Done done = {}) {
    request(Cmd::mail_lock, {id, lock ? 1 : 0}, std::move(done));
  }

  // --- screens ---
  /// On the tab of this type, unless mails wait on another one.
  void openMailBox(std::optional<int> type = {});
  /// Marks a mail as read and opens it, or the report that it brings from the world map.
  void openMail(const MailRecord& mail);
  void openSysMailUI(int type, std::int64_t id);
  /// The same without what came with it.
  void openMailBaseUI(int type, std::int64_t id);
  /// An answer names the title of the mail that it answers.
  void openWriteMailUI(std::int64_t receiver = 0, const std::string& name = {},
                       const std::string& answered = {});
  /// Chooses who a mail goes to, or which friends are invited into the league.
  void openContactUI(E_CONTACT_MODE::Type mode);

 private:
  void onAttachTaken(const Reply& reply);
  void onLocked(const Reply& reply);
  void onSent(const Reply& reply);
  void onNewMail(const Reply& push);
  void tellNews();
  static void openReport(const MailRecord& mail);
  /// The player sees at once who has spied on him.
  void openSpyReports();

  double lastSendTime_ = 0;
  double lastNews_ = 0;
  std::set<std::int64_t> spyReports_;  // that have opened
};
