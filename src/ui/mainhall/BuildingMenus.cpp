// The menus of the places that can do more than one thing.

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Pointer.h"
#include "ui/common/ScreenEntry.h"
#include "ui/mainhall/BuildingScreen.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "ui/mainhall/HallCom.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

namespace {

using Entries = std::vector<std::function<void()>>;

/// Buttons that pop out of a place of the home view, `btn1` and so on. The menu closes with the first tap.
class BuildingMenu : public BuildingScreen {
 public:
  /// A finger points at the button of the guide, which counts from 1.
  BuildingMenu(const std::string& name, int place, BaseCom& owner, const Entries& entries, int guide);

 private:
  static void popOut(Widget& button, int number, engine::Vec2 middle);
};

// Buttons and entries are matched by position, so the order of the entries has to follow the
// numbers in the layout. The layout must be loaded before the middle and the buttons can be looked
// up.
BuildingMenu::BuildingMenu(const std::string& name, int place, BaseCom& owner, const Entries& entries,
                           int guide)
    : BuildingScreen(name, place, &owner) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/" + name + ".csb");
  const engine::Vec2 middle = get<Widget>(*root_, "panMain/panMiddle").getPosition();
  const auto buttons = engine::family<Widget>(*root_, "panMain/btn");
  // The shorter of the two lists sets the limit: four buttons with two entries bind the first two
  // and leave the others as the layout has them.
  for (std::size_t i = 0; i < std::min(buttons.size(), entries.size()); ++i) {
    // The entry is copied into the lambda, since the list belongs to the caller and may be gone at
    // the time of the tap. It runs before destroy(), so the next screen is asked for while the
    // menu still exists.
    const auto enter = [this, open = entries[i]] {
      open();
      destroy();
    };
    bindClickFunc(*buttons[i], {this, enter});
    const int number = static_cast<int>(i) + 1;
    // Numbers start at 1, so a guide of 0 points at no button.
    showPointer(get<Widget>(*buttons[i], "panGuide"), number == guide);
    popOut(*buttons[i], number, middle);
  }
  Game->hallCom->moveToBuilding(place, false);
}

// The position from the layout is where the button has to end, so it is read before the button is
// moved to the middle and shrunk.
void BuildingMenu::popOut(Widget& button, int number, engine::Vec2 middle) {
  constexpr double kStep = 1.0 / 30;
  const engine::Vec2 place = button.getPosition();
  button.setPosition(middle);
  button.setScale(0.05F);
  // The delay grows by one more step with each button: 0 for the first, then 1/30, 3/30 and 6/30
  // of a second. Each one then swells past its size to 1.1, dips to 0.95 and settles at 1.
  button.runSeq({action::delay(kStep * number * (number - 1) / 2),
                 action::together({action::moveTo(0.1, place), action::scaleTo(0.1, 0.5F)}),
                 action::scaleTo(0.08, 1.1F), action::scaleTo(0.11, 0.95F), action::scaleTo(0.15, 1)});
}

}  // namespace

// The lambdas read Game when they are called, not when these static entries are built, so Game
// needn't be set up by then.
static const ScreenEntry buildingMenusEntries[] = {
    {"ui.mainhall.CCBuildingFishOpt", "CCBuildingFishOpt", [] { Game->ccBuildingCom->openFishOptPanel(); }},
    {"ui.mainhall.CCJuLingTaiOpt", "CCJuLingTaiOpt", [] { Game->ccJuLingTaiCom->openJuLingTaiOpt(); }},
};

void CCBuildingCom::openFishOptPanel(int guide) {
  const auto menu = std::make_shared<BuildingMenu>(
      "CCBuildingFishOpt", E_BUILDING::TARNPOMELI, *this,
      Entries{[this] { openLevelUpPanel(E_BUILDING::TARNPOMELI); }, [this] { openMakeSoldierPanel(); },
              [this] { openPingZhangPanel(); }, [this] { openEatPanel(); }},
      guide);
  // The first button is hidden, not left out of the entries, so the other three keep their numbers
  // and the guide still counts them as before.
  const bool canGrow = Game->gameSystemCom->checkSystemOpenBySysId(E_SYSTEM_TYPE::SLG_BUILDING_SHUZHUO);
  get<Widget>(menu->getRoot(), "panMain/btn1").setVisible(canGrow);
  menu->addToScene();
}

// There are two entries here, for btn1 and btn2, and both are offered whatever systems are open.
void CCJuLingTaiCom::openJuLingTaiOpt(int guide) {
  std::make_shared<BuildingMenu>("CCJuLingTaiOpt", E_BUILDING::JULINGTAI, *this,
                                 Entries{[] { Game->ccBuildingCom->openLevelUpPanel(E_BUILDING::JULINGTAI); },
                                         [this] { openJuLingTaiView(); }},
                                 guide)
      ->addToScene();
}
