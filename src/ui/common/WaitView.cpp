/*
 * Opens the two waiting screens, which differ only in name and layout and share one endlessly
 * turning picture. Each is registered under its name with a function that opens it through the
 * game's controller.
 */
#include "ui/common/WaitView.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ScreenEntry.h"

// Built at static initialisation; `Game` is read only when the entry is opened.
static const ScreenEntry models("ui.common.LoadSpineWait", "LoadSpineWait",
                                [] { Game->tinyCom->openLoadSpineView(); });
static const ScreenEntry archives("ui.common.LoadUnzipFile", "LoadUnzipFile",
                                  [] { Game->tinyCom->openLoadUnzipFile(); });

WaitView::WaitView(std::string className, const std::string& layout, BaseCom* owner)
    : UIer(std::move(className), owner) {
  constexpr double kTurn = 1.5;
  loadFullCsb(layout);
  engine::get<engine::Widget>(*root_, "Panel_1/pan_ani")
      .runAction(engine::action::repeatForever(engine::action::rotateBy(kTurn, 360)));
}

UIer* GameCom::openLoadSpineView() {
  std::make_shared<WaitView>("LoadSpineWait", "ui/common/wait_load_spine.csb", this)
      ->addToScene(UIZorder::TipsHeight);
  // The local pointer is already gone here, so the screen is looked up by name, which must match
  // the one given above.
  return getView("LoadSpineWait");
}

UIer* GameCom::openLoadUnzipFile() {
  std::make_shared<WaitView>("LoadUnzipFile", "ui/common/wait_unzip_all.csb", this)
      ->addToScene(UIZorder::TipsHeight);
  return getView("LoadUnzipFile");
}
