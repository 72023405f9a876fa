/*
 * Lists the mails of one type and lets the player open, lock, take from or delete them. A tap on a
 * tab only stores the type in `MailDB` and asks for the list; `showPage` draws the new page once a
 * reply has come and has `showMail` fill the rows. What the rows show is read from `MailDB`, which
 * the replies have changed before. `openMailBox` fetches the list first and then builds the
 * screen.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "ui/chat/FriendCom.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailDB.h"
#include "util/component/RecordList.h"

using engine::get;

namespace {

/// The mailbox. It shows the mails of one type at a time.
class MailBox : public UIer {
 public:
  MailBox();

 private:
  void showPage();
  void showMail(engine::Widget& cell, const MailRecord& mail);
  static void showLock(engine::Widget& cell, const MailRecord& mail);
  void changeLock(engine::Widget& cell, const MailRecord& mail);
  void deletePage();

  std::shared_ptr<engine::ScrollView> scvMails_;
  std::shared_ptr<engine::Widget> mail_;
  std::shared_ptr<engine::Text> txtEmpty_;
  std::shared_ptr<engine::Button> btnDelete_;
  std::shared_ptr<engine::Button> btnTake_;
  RadioDecorator* tabs_ = nullptr;
  RecordList<MailRecord>* mails_ = nullptr;  // of the view
  int shown_ = 0;  // the type of its mails; another tab shows once its list has come
};

MailBox::MailBox() : UIer("MailBox", Game->mailCom) {
  // Comes before any drawing, since `showPage` takes its type from `MailDB`. It leaves the type
  // that `openMailBox` has set if nothing waits there but something does on another tab.
  Game->mailDB->updateCurMailType();
  loadFullCsb("ui/mail/CCMailBoxUI.csb");
  bindWidgetList(
      *root_, {
                  {"panMain/scvMails", scvMails_},
                  {"panMain/mail", mail_},
                  {"panMain/txtEmpty", txtEmpty_},
                  {"panMain/panFoot/btnDelete", btnDelete_, {this, [this] { deletePage(); }}},
                  {"panMain/panFoot/btnTake", btnTake_, {this, [] { Game->mailCom->reqToGetMailAttach(0); }}},
                  {"panMain/panFoot/btnBlocked", {this, [] { Game->friendCom->openBlockListUI(); }}},
                  {"panMain/panFoot/btnWrite", {this, [] { Game->mailCom->openWriteMailUI(); }}},
              });
  const auto choose = [](engine::CheckBox& tab, bool) {
    Game->mailDB->setCurMailType(tab.getTag());
    Game->mailCom->reqMailList();
  };
  tabs_ =
      &RadioDecorator::decorate(get<engine::Widget>(*root_, "panMain/panTabs"), {.callback = {this, choose}});
  redrawOn({{{Cmd::mail_list, Cmd::mail_attach, Cmd::mail_read, Cmd::mail_new}, [this] { showPage(); }}});
}

void MailBox::showPage() {
  constexpr int kRoom = 50;
  // `shown_` keeps what is on the screen, as the type in `MailDB` may already be that of a tapped
  // tab whose list is still on its way.
  const int type = shown_ = Game->mailDB->getCurMailType();
  const std::vector<MailRecord> mails = Game->mailDB->getMailListByType(type);
  const bool isSent = type == E_MAIL_TYPE::MYSENDMAIL;
  // One mail with `is_extract` 1 is enough to put the take button in the place of the delete
  // button, so the page offers no deletion while something on it can be taken. Sent mails don't
  // count.
  const bool canTake =
      !isSent && std::ranges::any_of(mails, [](const MailRecord& mail) { return mail.is_extract == 1; });

  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    if (tab->getTag() == type) tabs_->setSelectedNode(*tab, false);
    showBadge(get<engine::Widget>(*tab, "badge"), Game->mailDB->getRedNumByType(tab->getTag()));
  }
  write(*root_, {{"panMain/txtCount", engine::formatText("%d/%d", mails.size(), kRoom)}});
  txtEmpty_->setString(stringCfgCom.content(isSent ? "mail_empty_sent" : "mail_empty"));
  btnTake_->setVisible(canTake);
  btnDelete_->setVisible(!canTake);
  changeEnabled(*btnDelete_, !mails.empty());
  mails_ = &showList(*scvMails_, *mail_, mails,
                     {this, [this](engine::Widget& cell, const MailRecord& mail) { showMail(cell, mail); }},
                     {.hint = txtEmpty_.get()});
}

void MailBox::showMail(engine::Widget& cell, const MailRecord& mail) {
  // The handlers hold copies of the record, as they run long after the reference given to this
  // method has ended.
  bindWidgetList(cell, {
                           {"row", {this, [mail] { Game->mailCom->openMail(mail); }}},
                           {"row/cbLock", {this, [this, mail, row = &cell] { changeLock(*row, mail); }}},
                       });
  get<engine::ImageView>(cell, "row/imgIcon").loadTexture(MailDB::getMailIcon(mail));
  write(cell,
        {{"row/txtTitle", mail.title},
         {"row/txtNote", engine::formatText("%s · %s", mail.send_name, TimeEx::FormatTime1(mail.time))}});
  // A mail that was read but still has something to take is pending, so it doesn't look finished
  // yet.
  get<engine::Widget>(cell, "row/panRead").setVisible(!mail.isPending());
  showLock(cell, mail);
}

void MailBox::showLock(engine::Widget& cell, const MailRecord& mail) {
  get<engine::CheckBox>(cell, "row/cbLock").setSelected(mail.is_lock != 0);
}

/// It shows once the server has answered. The mail keeps its place until the list is drawn anew.
void MailBox::changeLock(engine::Widget& cell, const MailRecord& mail) {
  // The tap has already flipped the box. It goes back to the stored state, so that a refusal
  // leaves nothing to undo.
  showLock(cell, mail);
  const auto showAnswer = [this, mail] {
    // `onLocked` has changed the flag in `MailDB` before this runs, so `now` holds the new state
    // and `mail` the old one. It is null when the mail has gone meanwhile.
    const MailRecord* now = Game->mailDB->getMailByTypeID(mail.mail_type, mail.mail_id);
    if (now) mails_->updateItem(mail, *now);
  };
  Game->mailCom->reqToLockMail(mail.mail_id, mail.is_lock == 0, engine::Callback(this, showAnswer));
}

void MailBox::deletePage() {
  // Any `is_lock` other than 0 counts as locked. An empty page would pass this test too, but
  // `showPage` disables the button for it.
  if (std::ranges::all_of(Game->mailDB->getMailListByType(shown_), &MailRecord::is_lock)) {
    return Game->tipMsg(stringCfgCom.content("mail_all_locked"));
  }
  // Holds the type as it was at the tap, so the page that the player was asked about is deleted
  // even if `shown_` changes before he answers.
  const auto deleteThem = [type = shown_] {
    Game->mailCom->reqToDeleteMail(E_MAIL_DEL_TYPE::DEL_BY_TYPE, type);
  };
  askFirst(stringCfgCom.content("mail_ask_delete_page"), {this, deleteThem});
}

}  // namespace

static const ScreenEntry mailBoxEntry("ui.mail.MailBox", "MailBox", [] { Game->mailCom->openMailBox(); });

void MailCom::openMailBox(std::optional<int> type) {
  reqMailList(opening([type] {
    // Must come before the screen is built, because its constructor works from this type.
    if (type) Game->mailDB->setCurMailType(*type);
    std::make_shared<MailBox>()->addToScene();
  }));
}
