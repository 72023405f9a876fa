/*
 * Presents a talisman with its figure, its skill, a sound and a reveal, and closes at a tap.
 * openGetNewTalismanUI doesn't open the window itself: it hands logicCom a condition and an
 * action, and the action makes the window. The end is announced from destroy, on which waiting
 * code depends.
 */
#include "GameClass.h"
#include "data/LogicCom.h"
#include "engine/widgets/Lookup.h"
#include "types/CommType.h"
#include "ui/common/Reveal.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Widget;

namespace {

/// A talisman shows itself that the player has never had before. Whoever waits for its end hears the
/// notification "on_close_getNewTalismanUI".
class GetNewTalismanUI : public UIer {
 public:
  explicit GetNewTalismanUI(const TalismanData& talisman) : UIer("GetNewTalismanUI", Game->talismanCom) {
    loadFullCsb("ui/talisman/getNewTalismanUI.csb");
    std::shared_ptr<Widget> panMain;
    bindWidgetList(*root_, {{"panMain", panMain, {this, [this] { onClose(); }}}});
    auto& figure = get<Widget>(*panMain, "panTalisman");
    createTalismanSpine(figure, talisman.tid, talisman.star, true);
    floatInPlace(figure);
    showTalisman(*panMain, talisman);
    showSkill(get<Widget>(*panMain, "panSkill"), talisman.skill);
    common_util::playSoundByConfig("get_att");
    playReveal(*panMain);
  }

  void destroy(const engine::Callback& afterClose = {}) override {
    // The base goes first, so listeners hear of the end after its part of the closing has been
    // called.
    UIer::destroy(afterClose);
    Game->notify("on_close_getNewTalismanUI");
  }
};

}  // namespace

static const ScreenEntry getNewTalismanUIEntry("ui.talisman.GetNewTalismanUI", "GetNewTalismanUI", [] {
  Game->talismanCom->openGetNewTalismanUI(TalismanDB::parseTalismanData(3018, 0, 5));
});

/// One after another, and not into a battle, with which it would go.
void TalismanCom::openGetNewTalismanUI(const TalismanData& talisman) {
  // The name must be the one that the constructor gives to UIer, or an open window wouldn't be
  // recognised.
  const auto isFree = [] {
    return Game->getScenceIdx() != SCENCE_ID::BATTLE && !Game->uiManager->isOpen("GetNewTalismanUI");
  };
  // The talisman is captured by copy, since the action may run after the caller's reference has
  // ended.
  Game->logicCom->addCmd({this, isFree},
                         {this, [talisman] { std::make_shared<GetNewTalismanUI>(talisman)->addToScene(); }});
}
