/*
 * Fades the logo in, asks for the server list and goes on to the update once the list has come.
 * Each step starts the next, from onEnter through askForServers to leave, so `logo_` and `asked_`
 * are set before they are read.
 */
#include <algorithm>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "framework/Display.h"
#include "lib/SubPkgHandler.h"
#include "plateform/SceneView.h"
#include "types/CommType.h"
#include "ui/common/uiext.h"
#include "util/MakerApi.h"

namespace action = engine::action;

namespace {

/// Shows the game's name while the server list comes.
class LogoView : public SceneView {
 protected:
  void onEnter() override {
    SceneView::onEnter();
    const auto layout = createCsbNode("ui/common/CCLogoUI.csb", display().size);
    addChild(layout);
    logo_ = &engine::get<engine::Panel>(*layout, "panMain");
    logo_->setOpacity(0);
    logo_->runSeq({action::fadeIn(0.2), action::call({this, [this] { askForServers(); }})});
  }

 private:
  void askForServers() {
    // Taken before the request, so that even an immediate answer finds it set.
    asked_ = engine::deviceClock().steady();
    platform_util::getSvrList({this, [this] { leave(); }});
    platform_util::pushGamePoint("GameLogo");
  }

  void leave() {
    constexpr double kLeastTime = 0.6;
    const double waited = engine::deviceClock().steady() - asked_;
    const auto openUpdate = [] {
      Game->openUpdate();
      Game->subPkgHandler->JustDoRepeatCreateOrDown(1);
    };
    // If the answer took 0.2 seconds, the logo waits 0.4 more; if it took 2, `max` turns the
    // negative rest into 0.
    logo_->runSeq({action::delay(std::max(0.0, kLeastTime - waited)), action::fadeOut(0.5),
                   action::call({this, openUpdate})});
  }

  engine::Panel* logo_ = nullptr;
  double asked_ = 0;
};

const ScenePackage logoViewPackage(SCENCE_ID::LOGO, [] { return std::make_shared<LogoView>(); });

}  // namespace
