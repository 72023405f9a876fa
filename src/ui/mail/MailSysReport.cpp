#include "ui/mail/MailSysReport.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailDB.h"

using engine::get;
using engine::Widget;

static const ScreenEntry entry("ui.mail.mailSysReport", "mailSysReport", [] {
  const auto mails = Game->mailDB->getMailListByType(E_MAIL_TYPE::SYSMAIL);
  if (!mails.empty()) Game->mailCom->openMail(mails.front());
});

MailSysReport::MailSysReport(int type, std::int64_t id)
    : UIer("mailSysReport", Game->mailCom), type_(type), id_(id) {
  loadFullCsb("ui/mail/mailSysReport.csb");
  const engine::Callback onDelete{this, [this] { askToDelete(); }};
  bindWidgetList(
      *_root, {
                  {"panMain/txtSubject", _txtSubject},
                  {"panMain/lvLetter", _lvLetter},
                  {"panMain/lvLetter/txtContent", _txtContent},
                  {"panMain/lvLetter/txtSender", _txtSender},
                  {"panMain/lvLetter/panAttach", _panAttach},
                  {"panMain/lvLetter/panAttach/lvAttach", _lvAttach},
                  {"panMain/item", _item},
                  {"panMain/panSystem", _panSystem},
                  {"panMain/panSystem/btnDelete", onDelete},
                  {"panMain/panSystem/btnTake", {this, [this] { Game->mailCom->reqToGetMailAttach(id_); }}},
                  {"panMain/panPlayer", _panPlayer},
                  {"panMain/panPlayer/btnDelete", onDelete},
                  {"panMain/panPlayer/btnContact", {this, [this] { openSender(); }}},
                  {"panMain/panPlayer/btnWrite", {this, [this] { answer(); }}},
              });
  redrawOn({{{19000, 19001}, [this] { showMail(); }}});
}

const MailRecord* MailSysReport::getMail() const { return Game->mailDB->getMailByTypeID(type_, id_); }

void MailSysReport::showMail() {
  const MailRecord* mail = getMail();
  if (!mail) return;  // it has gone meanwhile, and can still be read to its end
  _txtSubject->setString(mail->title);
  _txtContent->setString(parseContentToString({.content = mail->content, .param = mail->param}));
  _txtSender->setString(stringCfgCom.contentfmt("mail_sender", mail->send_name));
  _panAttach->setVisible(!mail->attach.empty());
  showRewards(*_lvAttach, *_item, mail->attach);
  _lvLetter->refreshLayout();
  showButtons(*mail);
}

void MailSysReport::showButtons(const MailRecord& mail) {
  const bool isSystem = type_ == E_MAIL_TYPE::SYSMAIL;
  const bool isWaiting = mail.is_extract == 1;
  _panSystem->setVisible(isSystem);
  _panPlayer->setVisible(!isSystem);
  auto& btnTake = get<Widget>(*_panSystem, "btnTake");
  setTitleString(btnTake,
                 stringCfgCom.content(isWaiting || mail.attach.empty() ? "mail_take" : "mail_taken"));
  changeEnabled(btnTake, isWaiting);
  changeEnabled(get<Widget>(*_panSystem, "btnDelete"), !isWaiting);
  const bool isOwn = type_ == E_MAIL_TYPE::MYSENDMAIL;
  get<Widget>(*_panPlayer, "btnContact").setVisible(!isOwn);
  get<Widget>(*_panPlayer, "btnWrite").setVisible(!isOwn);
}

void MailSysReport::openSender() {
  if (const MailRecord* mail = getMail()) Game->chatCom->openChatInfoUI(mail->sender_id);
}

void MailSysReport::answer() {
  const MailRecord* mail = getMail();
  if (mail) Game->mailCom->openWriteMailUI(mail->sender_id, mail->send_name, mail->title);
}

/// Only the first time that the client asks at all.
void MailSysReport::askToDelete() {
  if (!Game->mailDB->getShowDelTips()) return deleteMail();
  Game->mailDB->setShowDelTips(false);
  askFirst(stringCfgCom.content("mail_ask_delete"), {this, [this] { deleteMail(); }});
}

void MailSysReport::deleteMail() {
  Game->mailCom->reqToDeleteMail(E_MAIL_DEL_TYPE::DEL_ONE_MAIL, id_);
  destroy();
}
