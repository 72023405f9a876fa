#include "support/MarkWalk.h"
#include "types/SystemFuncType.h"

// Marks of letters, friends and the league.
namespace {

const MarkWalk mail(E_SYSTEM_TYPE::MAIL, [](MarkTest& he) {
  he.enter();
  for (const int tab : {0, 1, 2, 3}) {
    he.choose("MailBox", "panMain/panTabs", tab);
    he.clickOn("MailBox", "panMain/panFoot/btnTake");
    he.closeNews();
  }
});

}  // namespace
