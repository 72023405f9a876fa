/*
 * Shows the winner's layout as a partial screen and takes it away again when a change of the caves
 * is announced. Nothing is written into the layout here.
 */
#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"
#include "ui/championShip/CCChampionCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"

namespace {

/// Who has won, over whatever is open. It goes when the caves have new conquerors to show.
class CCChampionWinner : public UIer {
 public:
  CCChampionWinner() : UIer("CCChampionWinner", Game->championCom) {
    constexpr double kPause = 0.1;
    loadFullCsb("ui/championShip/CCChampionWinner.csb");
    setViewType(ViewType::partScr);
    // The screen is destroyed after a short pause rather than inside the listener, so it doesn't
    // vanish while the event is still being handed out.
    const auto leave = [this](const engine::Value&) { doSthDelay({this, [this] { destroy(); }}, kPause); };
    engine::events().listen(GlobalEvent::SLG_CAVE_SHOW_CHANGE, {this, leave});
  }
};

}  // namespace

static const ScreenEntry ccChampionWinnerEntry("ui.championShip.CCChampionWinner", "CCChampionWinner",
                                               [] { Game->championCom->openWinnerPanel(); });

void CCChampionCom::openWinnerPanel() { std::make_shared<CCChampionWinner>()->addToScene(); }
