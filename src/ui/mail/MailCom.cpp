/*
 * Sends the mail requests and turns replies and pushes into changes of `MailDB`, toasts and
 * screens. The constructor gives each command its handlers; where a reply changes a mail, that
 * stands ahead of the requester's callback, so screens read the new state. Deleting, sending and
 * taking everything ask for a new list instead of changing the records here. Unread spy reports
 * open without a tap, whether they come with a list or a push.
 */
#include "ui/mail/MailCom.h"

#include <utility>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/LogicCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/ContentType.h"
#include "types/SystemFuncType.h"
#include "ui/mail/MailDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

static const GameModule mailComModule("ui.mail.MailCom", &GameClass::mailCom);
static const SystemEntry mailComSystem(E_SYSTEM_TYPE::MAIL,
                                       {.open = [](int page) { Game->mailCom->openMailBox(page); },
                                        .waiting = [] { return Game->mailDB->getAllRedNum(); }});

MailCom::MailCom() {
  // `reply.sent` holds the arguments of the request, which tell what mail a reply belongs to.
  // `onAttachTaken` and `onSent` also get refused replies and sort them out with `isRefused`.
  commands({
      {Cmd::mail_list, {applyTo(&GameClass::mailDB), [this] { openSpyReports(); }, callback()}},
      {Cmd::mail_attach, {always([this](const Reply& reply) { onAttachTaken(reply); }), always(notify())}},
      {Cmd::mail_read,
       {[](const Reply& reply) { Game->mailDB->updateMailData(reply.sent["id"].toInt(), reply.data); },
        callback()}},
      {Cmd::mail_delete, {[this] { reqMailList(); }}},
      {Cmd::mail_send, {always([this](const Reply& reply) { onSent(reply); }), unlessRefused(callback())}},
      {Cmd::mail_lock, {[this](const Reply& reply) { onLocked(reply); }, callback()}},
  });
  pushes({{Cmd::mail_new, {applyTo(&GameClass::mailDB), [this](const Reply& push) { onNewMail(push); }}}});
}

// --- replies and pushes ---

void MailCom::onAttachTaken(const Reply& reply) {
  const std::int64_t id = reply.sent["id"].toInt();
  if (id == 0) return reqMailList();  // some may have been taken before the bag was full
  // For a single mail the flag is enough, without a new list. After a refusal it stays 1, so the
  // player can try again.
  if (!isRefused(reply.data)) Game->mailDB->updateMailExtract(id, 0);
}

void MailCom::onSent(const Reply& reply) {
  constexpr int kNoSuchPlayer = 1;
  if (reply.data["code"].toInt() == kNoSuchPlayer) Game->tipMsg(stringCfgCom.content("mail_no_such_player"));
  if (isRefused(reply.data)) return;
  // Reached only by accepted mails, so a refused one doesn't count as the last that was sent.
  lastSendTime_ = TimeUtil->getCurTimeStamp();
  reqMailList();
  Game->tipMsg(stringCfgCom.content("mail_sent"));
}

void MailCom::onLocked(const Reply& reply) {
  const int lock = reply.sent["lock"].toInt<int>();
  Game->mailDB->updateMailLock(reply.sent["id"].toInt(), lock);
  Game->tipMsg(stringCfgCom.content(lock == 1 ? "mail_locked" : "mail_unlocked"));
}

void MailCom::onNewMail(const Reply& push) {
  const Value& info = push.data["mail_info"];
  // `MailDB` has handled the push by now. It drops a mail whose type has no tab, and then there is
  // nothing to tell.
  const MailRecord* mail = Game->mailDB->getMailByTypeID(info["type"].toInt<int>(), info["id"].toInt());
  if (!mail) return;
  const int report = mail->getReportType();
  // An unread spy report needs no toast, as it opens by itself below. One from the world map
  // without any report is passed over too, while an unread battle report is told.
  const bool isQuiet = mail->mail_type == E_MAIL_TYPE::SLGREPORT && mail->isUnread() &&
                       (report == 0 || report == E_CONTENT_TYPE::SLG_SPY_ID);
  if (!isQuiet) tellNews();
  openSpyReports();
}

/// Of letters that come together, as after a login, one toast tells.
void MailCom::tellNews() {
  constexpr double kToast = 2;
  const double now = engine::deviceClock().steady();
  // `exchange` moves `lastNews_` on even when no toast shows, so the pause counts from the last
  // mail, not from the last toast. Mails at 10, 11.5, 13 and 16 seconds give toasts at 10 and 16.
  if (now - std::exchange(lastNews_, now) > kToast) Game->tipMsg(stringCfgCom.content("get_new_mail"));
}

void MailCom::openSpyReports() {
  for (const MailRecord& mail : Game->mailDB->getMailListByType(E_MAIL_TYPE::SLGREPORT)) {
    if (!mail.isUnread() || mail.getReportType() != E_CONTENT_TYPE::SLG_SPY_ID) continue;
    // The mail stays unread until the reply to `reqToReadMail` comes. Without this set, a list or
    // push in between would open its report again.
    if (!spyReports_.insert(mail.mail_id).second) continue;  // the server hasn't answered yet
    reqToReadMail(mail.mail_id);
    // The report may have to wait for the condition, so the handler keeps its own copy of the
    // mail.
    Game->logicCom->addCmd({this, [] { return Game->slgCom->canShowSpyReport(); }},
                           {this, [mail] { openReport(mail); }});
  }
}

void MailCom::reqToSendMail(const std::vector<std::int64_t>& receivers, const std::string& content,
                            const std::string& title, Done onSent) {
  // Below the limit nothing is sent, and `onSent` isn't called.
  if (Game->playerDB->getCurDHId() < SystemParamConfig.value(95).toInt()) {
    Game->tipMsg(stringCfgCom.contentfmt("common_dh_lv_limit", Game->playerDB->getDHName()));
    return;
  }
  // The number of receivers goes first, so that the end of their ids can be told: receivers 7 and
  // 9 give 2, 7, 9, title, content. The title precedes the content here, unlike in the parameters.
  Value::List payload{receivers.size()};
  payload.insert(payload.end(), receivers.begin(), receivers.end());
  payload.insert(payload.end(), {title, content});
  request(Cmd::mail_send, std::move(payload), std::move(onSent));
}

// --- screens ---

void MailCom::openMail(const MailRecord& mail) {
  // A letter opens only after the reply, when `MailDB` has its body. A report needs just the id
  // that the record carries, so it opens at once; a world map mail without a report does nothing.
  if (mail.mail_type != E_MAIL_TYPE::SLGREPORT) {
    const auto open = [this, type = mail.mail_type, id = mail.mail_id] { openSysMailUI(type, id); };
    reqToReadMail(mail.mail_id, opening(open));
  } else if (mail.getReportType() != 0) {
    reqToReadMail(mail.mail_id);
    openReport(mail);
  }
}

void MailCom::openReport(const MailRecord& mail) {
  const std::int64_t report = mail.getReportId();
  if (mail.getReportType() == E_CONTENT_TYPE::SLG_SPY_ID) Game->slgCom->openSpyReportUI(report, mail.mail_id);
  if (mail.getReportType() == E_CONTENT_TYPE::SLG_BAT_ID)
    Game->slgCom->opeSlgWarReportUI(report, mail.mail_id);
}
