#include "engine/widgets/ScrollView.h"
#include "support/MarkWalk.h"
#include "types/SystemFuncType.h"
#include "ui/mail/MailDB.h"
#include "util/component/CellWindow.h"

// Marks of letters, friends, the league and the tavern.
namespace {

/// A widget in the first row of a list.
engine::Widget& first(const char* screen, const char* list, const char* path) {
  const auto rows = CellWindow::of(MarkTest::find<engine::ScrollView>(screen, list))->getItems();
  return engine::get<engine::Widget>(*rows.at(0), path);
}

const MarkWalk mail(E_SYSTEM_TYPE::MAIL, [](MarkTest& he) {
  he.enter();
  he.clickOn("MailBox", "panMain/panFoot/btnTake");
  he.closeNews();
  for (const int tab : {E_MAIL_TYPE::USERMAIL, E_MAIL_TYPE::SYSMAIL, E_MAIL_TYPE::SLGREPORT}) {
    he.choose("MailBox", "panMain/panTabs", tab);
    for (int unread = Game->mailDB->getRedNumByType(tab); unread > 0; --unread) {
      MarkTest::tap(first("MailBox", "panMain/scvMails", "row"));
      he.play(0.5);
      Game->uiManager->closeTopViewUntilViewShow("MailBox");
      he.play();
    }
  }
});

}  // namespace
