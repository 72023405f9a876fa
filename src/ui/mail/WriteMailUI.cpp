/*
 * Puts up a form for a mail and sends it once its checks pass. The receivers come from the
 * constructor's arguments or from the event of a chosen contact, and both end in setReceivers(). A
 * change of the content switches the send button. send() asks findFault() first, then either shows
 * the fault as a tip or hands receivers, content and title to Game->mailCom, and the callback of
 * that request may close the form.
 */
#include <cstdint>
#include <string>
#include <vector>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/Buttons.h"
#include "framework/TextInput.h"
#include "lib/TimeEx.h"
#include "types/GlobalEvent.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mail/MailCom.h"
#include "util/common_util/Text.h"

using engine::Value;

namespace {

/// Writes a mail to chosen players.
class WriteMailUI : public UIer {
 public:
  /// A receiver of 0 is still to be chosen. An answer names the title of the mail that it answers.
  WriteMailUI(std::int64_t receiver, const std::string& name, const std::string& answered);

 private:
  void setReceivers(const engine::Value& players);
  /// The key of the text that says why the mail can't go; empty when it can.
  std::string findFault() const;
  void send();

  std::vector<std::int64_t> receivers_;
  std::shared_ptr<engine::Text> txtReceivers_;
  std::shared_ptr<engine::TextField> tfTitle_;
  std::shared_ptr<engine::TextField> tfContent_;
  std::shared_ptr<engine::Button> btnSend_;
};

// The binding fills the widget fields, so it has to come before the lines that use them. The title
// is filled in only for an answer; findFault() doesn't look at it, so an empty title holds nothing
// up here.
WriteMailUI::WriteMailUI(std::int64_t receiver, const std::string& name, const std::string& answered)
    : UIer("writeMailUI", Game->mailCom) {
  loadFullCsb("ui/mail/writeMail.csb");
  bindWidgetList(*root_, {
                             {"panMain/txtReceivers", txtReceivers_},
                             {"panMain/btnFriends",
                              {this, [] { Game->mailCom->openContactUI(E_CONTACT_MODE::FOR_MAIL); }}},
                             {"panMain/tfTitle", tfTitle_},
                             {"panMain/tfContent",
                              tfContent_,
                              {this, [this] { changeEnabled(*btnSend_, !tfContent_->getString().empty()); }}},
                             {"panMain/panFoot/btnSend", btnSend_, {this, [this] { send(); }}},
                             {"panMain/panFoot/btnCancel", {this, [this] { destroy(); }}},
                         });
  TextInput::of(*tfTitle_);
  changeEnabled(*btnSend_, false);
  if (!answered.empty()) tfTitle_->setString(stringCfgCom.contentfmt("mail_answer_title", answered));
  if (receiver == 0) {
    txtReceivers_->setString(stringCfgCom.content("mail_choose_contact"));
  } else {
    // The single receiver is wrapped in the same list of records with id and name that the event
    // brings, so both ways share one method.
    setReceivers(Value::list({Value::record({{"id", receiver}, {"name", name}})}));
  }
  engine::events().listen(GlobalEvent::ON_CHOOSE_CONTACT,
                          {this, [this](const Value& players) { setReceivers(players); }}, *this);
}

void WriteMailUI::setReceivers(const Value& players) {
  std::string names;
  // A new choice replaces the earlier one. An empty list leaves no receiver, which findFault()
  // then reports.
  receivers_.clear();
  for (const Value& player : players.items()) {
    receivers_.push_back(player["id"].toInt());
    // The comma is chosen before the name is added, so "Ann" and "Bob" give "Ann,Bob" with none at
    // the front.
    names += (names.empty() ? "" : ",") + player["name"].toText();
  }
  txtReceivers_->setString(names);
}

// The first check that fails decides the tip, so a mail with several faults shows one at a time,
// and a missing receiver comes before all others.
std::string WriteMailUI::findFault() const {
  constexpr double kPause = 60;
  constexpr double kMostCharacters = 200;
  const std::string& content = tfContent_->getString();
  if (receivers_.empty()) return "mail_no_receiver";
  // A difference of 59 is refused and one of 60 passes.
  if (TimeUtil->getCurTimeStamp() - Game->mailCom->getLastSendTime() < kPause) return "mail_too_often";
  if (content.empty()) return "mail_no_content";
  // The length comes from getCharNum() and not from the size of the string; 200 still passes and
  // 201 doesn't.
  if (common_util::getCharNum(content) > kMostCharacters) return "mail_too_long";
  if (Game->checkIsHadBlock(content)) return "mail_forbidden_words";
  return {};
}

/// What he has written since the answer was due is another letter.
void WriteMailUI::send() {
  const std::string fault = findFault();
  if (!fault.empty()) return showConfirmTip({.sTip = stringCfgCom.content(fault)});
  // The text is copied now, since the field may change before the callback runs. If "Hello" was
  // sent and the field reads "Hello!" by then, the form stays open.
  const auto close = [this, sent = tfContent_->getString()] {
    if (sent == tfContent_->getString()) destroy();
  };
  Game->mailCom->reqToSendMail(receivers_, tfContent_->getString(), tfTitle_->getString(),
                               engine::Callback(this, close));
}

}  // namespace

static const ScreenEntry writeMailUIEntry("ui.mail.writeMailUI", "writeMailUI",
                                          [] { Game->mailCom->openWriteMailUI(); });

void MailCom::openWriteMailUI(std::int64_t receiver, const std::string& name, const std::string& answered) {
  std::make_shared<WriteMailUI>(receiver, name, answered)->addToScene();
}
