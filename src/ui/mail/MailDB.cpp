/*
 * Keeps the mails in one vector and answers what the mailbox, the HUD and `MailCom` ask about
 * them. A list replaces the vector, a push adds to it, and the `update` methods change single
 * records after a reply. Lists are handed out as sorted copies, but `getMailByTypeID` points into
 * the vector itself. Each of these changes by the server ends with a notice to the HUD.
 */
#include "ui/mail/MailDB.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "GameClass.h"
#include "engine/core/Log.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"

using engine::Value;

static const GameModule mailDBModule("ui.mail.MailDB", &GameClass::mailDB);

namespace {

/// In the order of the mailbox's tabs.
constexpr int kTypes[] = {E_MAIL_TYPE::USERMAIL, E_MAIL_TYPE::MYSENDMAIL, E_MAIL_TYPE::SYSMAIL,
                          E_MAIL_TYPE::SLGREPORT};

// Overwrites all three parts together. It serves both a whole mail and the reply to a read, which
// uses the same keys.
void readBody(MailRecord& mail, const Value& data) {
  mail.content = data["content"].toText();
  mail.param = richParamsOf(data["param"]);
  mail.attach = gainsOf(data["attach"]);
}

MailRecord parseOneMail(const Value& data) {
  MailRecord mail{.mail_id = data["id"].toInt(),
                  .mail_type = data["type"].toInt<int>(),
                  .is_read = data["is_read"].toInt<int>(),
                  .is_lock = data["is_lock"].toInt<int>(),
                  .is_attach = data["is_attach"].toInt<int>(),
                  .is_extract = data["is_extract"].toInt<int>(),
                  .time = data["time"].toReal(),
                  .title = data["title"].toText(),
                  .send_name = data["send_name"].toText(),
                  .sender_id = data["sender_id"].toInt()};
  readBody(mail, data);
  return mail;
}

void tellHud() { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "mail"); }

}  // namespace

// --- what the server says ---

void MailDB::clear() { mailData_.clear(); }

void MailDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::mail_list) initMailData(data["mail_list"]);
  if (command == Cmd::mail_new) addOneMail(data["mail_info"]);
  tellHud();
}

/// The list comes without the bodies. Those of mails that were read already stay.
void MailDB::initMailData(const Value& mails) {
  // The old mails move aside, so what the new list doesn't name is gone, and `addOneMail` fills an
  // empty vector.
  const auto known = std::exchange(mailData_, {});
  for (const Value& mail : mails.items()) addOneMail(mail);
  for (MailRecord& mail : mailData_) {
    const auto old = std::ranges::find(known, mail.mail_id, &MailRecord::mail_id);
    // Empty content is the sign that no body came. A mail that brings its own content keeps it,
    // along with its param and attachments.
    if (old == known.end() || !mail.content.empty()) continue;
    mail.content = old->content;
    mail.param = old->param;
    mail.attach = old->attach;
  }
}

void MailDB::addOneMail(const Value& data) {
  MailRecord mail = parseOneMail(data);
  // Such a mail would show on no tab, so it isn't stored, and `getMailByTypeID` finds nothing for
  // it.
  if (std::ranges::find(kTypes, mail.mail_type) == std::end(kTypes)) {
    engine::printError("mail %d has no place: its type is %d", mail.mail_id, mail.mail_type);
    return;
  }
  // This can move the storage of the vector, so pointers from `getMailByTypeID` must not be kept
  // across it.
  mailData_.push_back(std::move(mail));
}

// Looks by id alone, whatever the type. An unknown id changes nothing, yet the HUD is told all the
// same.
template <class Change>
void MailDB::update(std::int64_t id, Change change) {
  for (MailRecord& mail : mailData_) {
    if (mail.mail_id == id) change(mail);
  }
  tellHud();
}

void MailDB::updateMailData(std::int64_t id, const Value& body) {
  update(id, [&](MailRecord& mail) {
    readBody(mail, body);
    // 0 means read. Setting it here lets the mail stop counting as unread without a new list.
    mail.is_read = 0;
  });
}

void MailDB::updateMailExtract(std::int64_t id, int extract) {
  update(id, [extract](MailRecord& mail) { mail.is_extract = extract; });
}

void MailDB::updateMailLock(std::int64_t id, int lock) {
  update(id, [lock](MailRecord& mail) { mail.is_lock = lock; });
}

// --- mails ---

std::vector<MailRecord> MailDB::getMailListByType(int type) const {
  std::vector<MailRecord> mails;
  std::ranges::copy_if(mailData_, std::back_inserter(mails),
                       [type](const MailRecord& mail) { return mail.mail_type == type; });
  // False sorts before true, so locked mails lead, and among them only the time counts, read or
  // not. A locked mail of time 100 gives (false, false, -100), an unread one of 300 (true, false,
  // -300) and a read one of 900 (true, true, -900), which is also their order on the page. Equal
  // keys keep the order of the vector.
  const auto place = [](const MailRecord& mail) {
    return std::tuple(mail.is_lock != 1, mail.is_lock != 1 && !mail.isUnread(), -mail.time);
  };
  std::ranges::stable_sort(mails, {}, place);
  return mails;
}

const MailRecord* MailDB::getMailByTypeID(int type, std::int64_t id) const {
  const auto found = std::ranges::find_if(
      mailData_, [&](const MailRecord& mail) { return mail.mail_type == type && mail.mail_id == id; });
  // The pointer holds only until the vector changes; copy the record for anything that runs later.
  return found == mailData_.end() ? nullptr : &*found;
}

const char* MailDB::getMailIcon(const MailRecord& mail) {
  // What came with a mail decides before its read state: until it is taken, the icon stays the
  // same even after reading.
  if (mail.is_attach == 1) {
    return mail.is_extract == 1 ? "gameres/mail/icon_item1.png" : "gameres/fonts/word/icon_item2.png";
  }
  return mail.isUnread() ? "gameres/mail/icon_msg1.png" : "gameres/fonts/word/icon_msg2.png";
}

// --- what waits for the player ---

int MailDB::getRedNumByType(int type) const {
  if (type == E_MAIL_TYPE::MYSENDMAIL) return 0;
  return static_cast<int>(std::ranges::count_if(
      mailData_, [type](const MailRecord& mail) { return mail.mail_type == type && mail.isPending(); }));
}

// A mark, not a count: three pending mails give 1 as well.
int MailDB::getAllRedNum() const { return std::ranges::any_of(mailData_, &MailRecord::isPending) ? 1 : 0; }

void MailDB::updateCurMailType() {
  const auto waits = [this](int type) {
    return std::ranges::any_of(
        mailData_, [type](const MailRecord& mail) { return mail.mail_type == type && mail.isPending(); });
  };
  // The current tab stays if something waits there. Otherwise the first in the order of `kTypes`
  // wins: with pending mails under both USERMAIL and SLGREPORT it is USERMAIL. If nothing waits
  // anywhere, the type stays as it was.
  if (waits(curMailType_)) return;
  const auto found = std::ranges::find_if(kTypes, waits);
  if (found != std::end(kTypes)) curMailType_ = *found;
}
