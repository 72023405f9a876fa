/*
 * Lays one effect over the screen and switches it with two events, for as long as the player is
 * under attack.
 */
#include "GameClass.h"
#include "engine/widgets/Widget.h"
#include "types/GlobalEvent.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

/// Glows round the whole screen while somebody marches against the player. What lies below stays usable.
class CCSlgBeAttack : public UIer {
 public:
  CCSlgBeAttack() : UIer("CCSlgBeAttack", Game->slgCom) {
    loadFullCsb("ui/slg/CCSlgBeAttack.csb");
    setViewType(ViewType::partScr);
    setDark(false);
    // An empty listener, so that touches go to what lies below.
    setTouchListener({});
    using namespace GlobalEvent;
    // Both events ask for the present state, so one handler serves them.
    redrawOn({{{SLG_BE_ACK_BEGIN, SLG_BE_ACK_END},
               [this] { showEffect(*root_, "suffer_ack_screen", Game->slgCom->isBeAttack()); }}});
  }
};

}  // namespace

static const ScreenEntry ccSlgBeAttackEntry("ui.slg.CCSlgBeAttack", "CCSlgBeAttack",
                                            [] { Game->slgCom->showSlgBeAttackView(); });

void SlgBaseCom::showSlgBeAttackView() {
  // A second call while it is open adds no second glow.
  if (!isOpen("CCSlgBeAttack")) std::make_shared<CCSlgBeAttack>()->addToScene(UIZorder::Highest);
}
