#include "data/GameSystemCom.h"
#include "engine/widgets/Widget.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/hud/HudCom.h"
#include "ui/role/PlayerCom.h"

namespace {

class HudViewTest : public PlayTest, public OnScreen {
 protected:
  /// Each opens a screen, or says by a toast why not.
  void tapAllEntries() {
    std::vector<const engine::Widget*> entries;
    find<engine::Widget>("HudView", "").traverseChildren([&](engine::Node& node) {
      const auto* widget = dynamic_cast<engine::Widget*>(&node);
      if (widget && widget->isTouchEnabled() && widget->getName() != "panBottom") entries.push_back(widget);
      return true;
    });
    EXPECT_GT(entries.size(), 12U);
    for (const engine::Widget* entry : entries) {
      const auto opened = listen(GlobalEvent::VIEW_OPEN_EVENT);
      tap(*entry);
      play(0.5);
      EXPECT_FALSE(opened->empty()) << entry->getName();
      Game->uiManager->closeAllView();
      play(3);  // toasts go
    }
  }
};

TEST_F(HudViewTest, EveryEntryAnswersATap) {
  game_.enterScene();
  play(5);  // until it is known what is open
  Game->hudCom->showHudView();
  EXPECT_TRUE(Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::SHOP));
  tapAllEntries();
}

TEST_F(HudViewTest, LockedEntriesAnswerToo) {
  becomeNewcomer();
  play(5);
  Game->playerCom->c2sCreateRole(1, "青衣");
  play();
  Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
  play(3);
  EXPECT_FALSE(Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::SHOP));
  tapAllEntries();
}

}  // namespace
