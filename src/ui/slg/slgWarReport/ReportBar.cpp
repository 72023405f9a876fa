/*
 * Wires the buttons at the foot of a report and switches off those that don't apply. showReportBar
 * binds the clicks; later a click on btnDel goes through askToDelete to a question and then to the
 * server, while btnShare opens panShare, whose two channels lead to share. The mail's id runs
 * through both paths, and 0 turns the whole bar off.
 */
#include "ui/slg/slgWarReport/ReportBar.h"

#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "lib/protocol/Commands.h"
#include "types/ChatType.h"
#include "types/SlgType.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mail/MailCom.h"
#include "ui/mail/MailType.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/WorldUnit.h"
#include "ui/slg/slgTeam/MarchActions.h"

using engine::get;
using engine::Widget;

namespace {

/// The report goes with its mail.
void askToDelete(UIer& screen, std::int64_t mail, const std::string& question) {
  // The answer may come after the report has closed, so the screen is held weakly and destroyed if
  // it still lives. The request to delete goes out either way.
  const auto remove = [mail, report = engine::Weak<UIer>(&screen)] {
    Game->mailCom->reqToDeleteMail(E_MAIL_DEL_TYPE::DEL_ONE_MAIL, mail);
    if (report) report->destroy();
  };
  Game->slgCom->ask(Game->slgCom, {.text = [question] { return stringCfgCom.content(question); },
                                   .send = remove,
                                   .command = Cmd::mail_delete});
}

void share(Widget& choice, int channel, std::int64_t mail) {
  // Without a league the tip comes and panShare stays open, so that the other channel can still be
  // picked.
  if (channel == E_CHAT_CHANNEL::CN_LEAGUE && !Game->playerDB->isInLeague()) {
    return Game->tipMsg(stringCfgCom.content("league_shop_tips"));
  }
  choice.setVisible(false);
  Game->slgCom->reqShareWarReportOrSpy(channel, mail);
}

}  // namespace

void showReportBar(UIer& screen, const WorldUnit& place, const ReportActions& actions) {
  Widget& root = screen.getRoot();
  Widget& choice = get<Widget>(root, "panShare");
  Widget& bar = get<Widget>(root, "panMain/panBar");
  // The clicks come after this call has returned, so what they need of place and actions is copied
  // into them.
  const auto shareOn = [&choice, mail = actions.mail](int channel) {
    return engine::Callback{&choice, [&choice, channel, mail] { share(choice, channel, mail); }};
  };
  const auto remove = [&screen, mail = actions.mail, question = actions.deleteQuestion] {
    askToDelete(screen, mail, question);
  };
  const auto contact = [player = actions.contact] { Game->chatCom->openChatInfoUI(player); };
  bindWidgetList(root, {
                           {"panMain/panBar/btnDel", {&screen, remove}},
                           {"panMain/panBar/btnShare", {&screen, [&choice] { choice.setVisible(true); }}},
                           {"panMain/panBar/btnContact", {&screen, contact}},
                           {"panMain/panBar/btnGoto", {&screen, [pos = place.pos] { showOnMap(pos); }}},
                           {"panShare", {&screen, [&choice] { choice.setVisible(false); }}},
                           {"panShare/panChoice/btnWorld", shareOn(E_CHAT_CHANNEL::CN_WORLD)},
                           {"panShare/panChoice/btnLeague", shareOn(E_CHAT_CHANNEL::CN_LEAGUE)},
                       });
  // With mail 0 all four buttons are off, even if a contact is given. With mail 7, contact 0 and
  // canJump set, only btnContact is off.
  const bool isOwn = actions.mail != 0;
  for (const char* button : {"btnDel", "btnShare"}) changeEnabled(get<Widget>(bar, button), isOwn);
  changeEnabled(get<Widget>(bar, "btnContact"), isOwn && actions.contact != 0);
  changeEnabled(get<Widget>(bar, "btnGoto"), isOwn && actions.canJump);
  const bool isCastle = place.opp_type == SLG_UNIT_TYPE::Castle;
  setTitleString(get<Widget>(bar, "btnGoto"),
                 stringCfgCom.content(isCastle ? "slg_spy_report_tips5" : "slg_spy_report_tips6"));
}
