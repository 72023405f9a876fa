/*
 * Displays the sender, subject and text of one mail, with buttons to delete it and to answer it.
 * The constructor copies the record out of `MailDB` and fills the widgets once, so later changes
 * of the data don't reach the open screen. `MailCom::openMailBaseUI` builds the screen and adds it
 * to the scene.
 */
#include <cstdint>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailDB.h"

using engine::get;

namespace {

/// Shows the words of a mail.
class MailBaseUI : public UIer {
 public:
  MailBaseUI(int type, std::int64_t id) : UIer("mailBaseUI", Game->mailCom) {
    const MailRecord* found = Game->mailDB->getMailByTypeID(type, id);
    // A copy, because `getMailByTypeID` points into a vector that the next list replaces. Without
    // a record the texts stay empty and the sender is 0.
    const MailRecord mail = found ? *found : MailRecord();
    const auto deleteMail = [this, id] {
      Game->mailCom->reqToDeleteMail(E_MAIL_DEL_TYPE::DEL_ONE_MAIL, id);
      // Closes without waiting for the reply, on which `MailCom` asks for the list again.
      destroy();
    };
    const auto askToDelete = [this, deleteMail] {
      if (!Game->mailDB->getShowDelTips()) return deleteMail();
      // Cleared before the player has answered: even if he declines, the next deletion goes ahead
      // without a question.
      Game->mailDB->setShowDelTips(false);
      Game->tinyCom->showModalDialog({.content = stringCfgCom.content("mail_ask_delete"),
                                      .callback1 = {this, [] {}},
                                      .callback2 = {this, deleteMail}});
    };
    const auto answer = [mail] {
      Game->mailCom->openWriteMailUI(mail.sender_id, mail.send_name, mail.title);
    };
    loadFullCsb("ui/mail/mailBaseUI.csb");
    bindWidgetList(*root_, {
                               {"panMain/panFoot/btnDelete", {this, askToDelete}},
                               {"panMain/panFoot/btnWrite", {this, answer}},
                           });
    write(*root_, {{"panMain/txtSender", mail.send_name},
                   {"panMain/txtSubject", mail.title},
                   {"panMain/lvLetter/txtContent",
                    parseContentToString({.content = mail.content, .param = mail.param})}});
    get<engine::ListView>(*root_, "panMain/lvLetter").refreshLayout();
    // A mail that the player sent himself can't be answered.
    get<engine::Widget>(*root_, "panMain/panFoot/btnWrite").setVisible(type != E_MAIL_TYPE::MYSENDMAIL);
  }
};

}  // namespace

static const ScreenEntry mailBaseUIEntry("ui.mail.mailBaseUI", "mailBaseUI", [] {
  const auto mails = Game->mailDB->getMailListByType(E_MAIL_TYPE::SYSMAIL);
  if (!mails.empty()) Game->mailCom->openMailBaseUI(mails.front().mail_type, mails.front().mail_id);
});

void MailCom::openMailBaseUI(int type, std::int64_t id) {
  std::make_shared<MailBaseUI>(type, id)->addToScene();
}
