/*
 * Shows one letter with its attachments and the buttons that suit its type. The screen keeps only
 * type and id and looks the record up in `MailDB` for each drawing or tap, so it follows what
 * replies have changed. `MailCom::openMail` asks for the body first and calls `openSysMailUI`
 * after the reply, since this screen requests no body itself. Taking attachments comes back as a
 * redraw through `showMail`; deleting closes the screen at once.
 */
#include <cstdint>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailDB.h"

using engine::get;
using engine::Widget;

namespace {

/// Shows one mail with its words and what came with it.
class MailSysReport : public UIer {
 public:
  MailSysReport(int type, std::int64_t id);

 private:
  const MailRecord* getMail() const;
  void showMail();
  void showButtons(const MailRecord& mail);
  void openSender();
  void answer();
  void askToDelete();
  void deleteMail();

  // Together they are the key for `getMail`. A stored pointer would dangle as soon as a new list
  // replaces the vector in `MailDB`.
  int type_;
  std::int64_t id_;
  std::shared_ptr<engine::ListView> lvLetter_;
  std::shared_ptr<engine::Widget> panAttach_;
  std::shared_ptr<engine::ListView> lvAttach_;
  std::shared_ptr<engine::Widget> item_;
  std::shared_ptr<engine::Widget> panSystem_;
  std::shared_ptr<engine::Widget> panPlayer_;
};

MailSysReport::MailSysReport(int type, std::int64_t id)
    : UIer("mailSysReport", Game->mailCom), type_(type), id_(id) {
  loadFullCsb("ui/mail/mailSysReport.csb");
  // Both foot panels have a delete button, and `showButtons` shows just one of the panels.
  const engine::Callback onDelete{this, [this] { askToDelete(); }};
  bindWidgetList(
      *root_, {
                  {"panMain/lvLetter", lvLetter_},
                  {"panMain/lvLetter/panAttach", panAttach_},
                  {"panMain/lvLetter/panAttach/lvAttach", lvAttach_},
                  {"panMain/item", item_},
                  {"panMain/panSystem", panSystem_},
                  {"panMain/panSystem/btnDelete", onDelete},
                  {"panMain/panSystem/btnTake", {this, [this] { Game->mailCom->reqToGetMailAttach(id_); }}},
                  {"panMain/panPlayer", panPlayer_},
                  {"panMain/panPlayer/btnDelete", onDelete},
                  {"panMain/panPlayer/btnContact", {this, [this] { openSender(); }}},
                  {"panMain/panPlayer/btnWrite", {this, [this] { answer(); }}},
              });
  // A list can change or remove the mail, and a reply about attachments changes `is_extract`, on
  // which the buttons depend.
  redrawOn({{{Cmd::mail_list, Cmd::mail_attach}, [this] { showMail(); }}});
}

const MailRecord* MailSysReport::getMail() const { return Game->mailDB->getMailByTypeID(type_, id_); }

void MailSysReport::showMail() {
  const MailRecord* mail = getMail();
  if (!mail) return;  // it has gone meanwhile, and can still be read to its end
  write(*root_, {{"panMain/txtSubject", mail->title}});
  write(*lvLetter_, {{"txtContent", parseContentToString({.content = mail->content, .param = mail->param})},
                     {"txtSender", stringCfgCom.contentfmt("mail_sender", mail->send_name)}});
  // A letter without attachments hides the whole panel, not just its list.
  panAttach_->setVisible(!mail->attach.empty());
  showRewards(*lvAttach_, *item_, mail->attach);
  // Stands after the texts, the panel and the rewards, because they decide how much room the
  // entries of the letter need.
  lvLetter_->refreshLayout();
  showButtons(*mail);
}

void MailSysReport::showButtons(const MailRecord& mail) {
  const bool isSystem = type_ == E_MAIL_TYPE::SYSMAIL;
  // While something waits, only taking is enabled; afterwards only deleting is. With two
  // attachments, `is_extract` 1 gives an enabled "mail_take", and 0 a disabled "mail_taken". A
  // mail that brought nothing shows a disabled "mail_take" and can be deleted.
  const bool isWaiting = mail.is_extract == 1;
  panSystem_->setVisible(isSystem);
  panPlayer_->setVisible(!isSystem);
  auto& btnTake = get<Widget>(*panSystem_, "btnTake");
  setTitleString(btnTake,
                 stringCfgCom.content(isWaiting || mail.attach.empty() ? "mail_take" : "mail_taken"));
  changeEnabled(btnTake, isWaiting);
  changeEnabled(get<Widget>(*panSystem_, "btnDelete"), !isWaiting);
  // In his own sent mails the player has nobody to contact or answer, so only the delete button is
  // left on this panel.
  const bool isOwn = type_ == E_MAIL_TYPE::MYSENDMAIL;
  get<Widget>(*panPlayer_, "btnContact").setVisible(!isOwn);
  get<Widget>(*panPlayer_, "btnWrite").setVisible(!isOwn);
}

void MailSysReport::openSender() {
  // Does nothing when the mail has left `MailDB` while the screen was open.
  if (const MailRecord* mail = getMail()) Game->chatCom->openChatInfoUI(mail->sender_id);
}

void MailSysReport::answer() {
  const MailRecord* mail = getMail();
  // The title goes along as the one being answered. Without a record there is no receiver, so
  // nothing opens.
  if (mail) Game->mailCom->openWriteMailUI(mail->sender_id, mail->send_name, mail->title);
}

/// Only the first time that the client asks at all.
void MailSysReport::askToDelete() {
  if (!Game->mailDB->getShowDelTips()) return deleteMail();
  // Cleared before the question is answered, so declining uses it up too. `MailBaseUI` reads the
  // same flag: a question there spares the one here.
  Game->mailDB->setShowDelTips(false);
  askFirst(stringCfgCom.content("mail_ask_delete"), {this, [this] { deleteMail(); }});
}

void MailSysReport::deleteMail() {
  // Needs only the id, so it also works when the record has gone. The reply makes `MailCom` fetch
  // the list.
  Game->mailCom->reqToDeleteMail(E_MAIL_DEL_TYPE::DEL_ONE_MAIL, id_);
  destroy();
}

}  // namespace

static const ScreenEntry mailSysReportEntry("ui.mail.mailSysReport", "mailSysReport", [] {
  const auto mails = Game->mailDB->getMailListByType(E_MAIL_TYPE::SYSMAIL);
  // The front is the first in the mailbox's order, so a locked mail comes before a newer unread
  // one. Going through `openMail` brings the body before the screen opens.
  if (!mails.empty()) Game->mailCom->openMail(mails.front());
});

void MailCom::openSysMailUI(int type, std::int64_t id) {
  std::make_shared<MailSysReport>(type, id)->addToScene();
}
