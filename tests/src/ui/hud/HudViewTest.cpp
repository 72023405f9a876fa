#include "engine/widgets/Widget.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "ui/hud/HudCom.h"

namespace {

class HudViewTest : public PlayTest, public OnScreen {
 protected:
  HudViewTest() {
    game_.enterScene();
    Game->hudCom->showHudView();
    play();
  }
};

/// It opens a screen, or says why not.
TEST_F(HudViewTest, EveryEntryAnswersATap) {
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

}  // namespace
