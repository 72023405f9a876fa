/*
 * Shows the companions that the server lends for a new run, after asking for the roster. It is
 * filled once in the constructor and listens to no news, so the roster has to be there before the
 * screen is made. A tap closes it.
 */
#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "lib/protocol/Commands.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"

namespace action = engine::action;
using engine::Widget;

namespace {

/// Who comes along at the beginning of a run.
class GhostGetAttendantUI : public UIer {
 public:
  GhostGetAttendantUI() : UIer("GhostGetAttendantUI", Game->ghostDupCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/ghostDup/ghostGetAttendantUI.csb");
    std::shared_ptr<Widget> hint;
    // Shared by the background and the cards, so that a tap on a card closes the screen as well.
    const engine::Callback close(this, [this] { onClose(); });
    bindWidgetList(*root_, {{"panMain", close}, {"panMain/txtHint", hint}});
    // Fades in for one second and out for one, without end.
    hint->runAction(action::repeatForever(action::sequence({action::fadeIn(1), action::fadeOut(1)})));
    const auto& companions = Game->ghostDupDB->getAttendantList();
    const auto cards = engine::family<Widget>(*root_, "panMain/p");
    for (std::size_t i = 0; i < cards.size(); ++i) {
      // With 3 companions and 5 cards, the last two are hidden and skipped, as there is no
      // companion to read at their index. Companions beyond the number of cards are not shown.
      cards[i]->setVisible(i < companions.size());
      if (i >= companions.size()) continue;
      showCompanionCard(
          *cards[i], *companions[i],
          {.line = getLevelStr(*companions[i]), .isOther = true, .isMarked = false, .tap = close});
    }
  }
};

}  // namespace

static const ScreenEntry ghostGetAttendantUIEntry("ui.ghostDup.GhostGetAttendantUI", "GhostGetAttendantUI",
                                                  [] { Game->ghostDupCom->openGhostGetAttendantUI(); });

void GhostDupCom::openGhostGetAttendantUI() {
  request(Cmd::ghost_roster, {0}, opening([] { std::make_shared<GhostGetAttendantUI>()->addToScene(); }));
}
