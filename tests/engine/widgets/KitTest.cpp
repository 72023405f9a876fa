/*
 * Loads Kit.xml, which lies beside this source, onto an offscreen screen, shows one tab as chosen
 * and one button as pressed, and saves a frame of it as a picture.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/system/Screen.h"
#include "engine/text/Fonts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "support/OffscreenScreen.h"
#include "support/SourceFile.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

/// Draws every control in the game's look. The picture stays among the temporary files, to be looked at.
TEST(KitTest, ShowsEveryControl) {
  TestEngine engine(makeOffscreenScreen({640, 1136}));
  fonts().setDefaults({"gameres/fonts/gamefont.ttf"});
  const auto scene = std::make_shared<Scene>();
  director().replaceScene(scene);
  const auto kit = layouts().load(besideTest(__FILE__, "Kit.xml"));
  scene->addChild(kit);

  auto& tab = get<CheckBox>(*kit, "panMain/cbTab1");
  get<Widget>(tab, "txt").setVisible(false);
  get<Widget>(tab, "txtFocus").setVisible(true);
  get<Widget>(tab, "imgFocus").setVisible(true);
  // The finger stays down, so the button is still pressed when the frame is drawn.
  touches().began(1, get<Button>(*kit, "btnPressed").getWorldPosition());
  engine.frame();
  EXPECT_TRUE(screen().saveScreenshot(testing::TempDir() + "kit.png"));
  // Problems in a layout are logged and don't stop the loading, so it takes an empty log to show
  // that there were none.
  EXPECT_THAT(engine.log, testing::IsEmpty());
}

}  // namespace
}  // namespace engine
