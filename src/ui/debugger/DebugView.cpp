/*
 * Gives developers a panel with a grid of ready-made actions and a field for statements. The
 * buttons come from `kActions`, whose functions work on the running scene, write to the log or
 * start a module. The field's text goes to runDebugScript(). The class is local to these lines, so
 * openDebugView() is the one way to create the panel, and it checks the account first.
 */
#include "GameClass.h"
#include "data/LoginDB.h"
#include "engine/Engine.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "framework/Buttons.h"
#include "framework/LayoutBinding.h"
#include "framework/TextInput.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/debugger/DebugCom.h"
#include "ui/debugger/DebugScript.h"
#include "ui/mainhall/HallCom.h"
#include "ui/movie/MovieCom.h"
#include "ui/roleCreator/RcCom.h"
#include "util/component/RecordList.h"

static const GameModule debugComModule("ui.debugger.DebugCom", &GameClass::debugCom);

using engine::Widget;

namespace {

/// Every node of the running scene that is of this class.
template <class T>
void forAll(const std::function<void(T&)>& act) {
  engine::director().getRunningScene()->traverseChildren([&act](engine::Node& node) {
    // The cast also accepts classes derived from T.
    if (auto* wanted = dynamic_cast<T*>(&node)) act(*wanted);
    return true;
  });
}

// Flips each skeleton's own state. One that was created between two taps ends up opposite to the
// others.
void toggleSkeletons() {
  forAll<engine::Skeleton>([](engine::Skeleton& skeleton) { skeleton.toggleDebugDraw(); });
}

/// Panels on which the layout plays effects.
void colourPanels(bool isColoured) {
  constexpr engine::Color kGround{0x96, 0xC8, 0xFF};
  forAll<engine::Panel>([=](engine::Panel& panel) {
    // Applies to both directions, so panels without effects keep their background when the colour
    // is taken away again.
    if (getSpines(panel).empty()) return;
    if (isColoured) {
      panel.setBackground(kGround);
    } else {
      panel.removeBackground();
    }
  });
}

void logScreens(const char* title, const std::vector<UIer*>& screens) {
  engine::printRelease("%s:", title);
  for (const UIer* screen : screens) engine::printRelease("  %s", screen->getClassName());
}
void logVisible() { logScreens("Visible screens", Game->uiManager->getShowViewByDrawOrder()); }

struct Action {
  const char* name;
  // A plain function pointer, which lets the table be constexpr. Its lambdas therefore can't
  // capture anything and reach the modules through `Game`.
  void (*run)();
};
constexpr Action kActions[] = {
    {"调试动画", toggleSkeletons},
    {"调试panel", [] { colourPanels(true); }},
    {"关闭调试panel", [] { colourPanels(false); }},
    {"调试loadingwait", [] {}},
    {"调试指引", logVisible},
    {"调试ui",
     [] {
       // Logs the visible screens first and then the list from getViewByDrawOrder(), so the two
       // can be compared.
       logVisible();
       logScreens("Full screens", Game->uiManager->getViewByDrawOrder());
     }},
    {"调试开场动画", [] { Game->rcCom->play(); }},
    {"调试movie", [] { Game->movieCom->play(4001); }},
    {"刷新灵山界面", [] { Game->hallCom->openHomeView(); }},
};

/// What developers look at and try out, by a tap or by a statement.
class DebugView : public UIer {
 public:
  DebugView();
};

DebugView::DebugView() : UIer("DebugView", Game->debugCom) {
  setRepeat(true);
  loadFullCsb("ui/debug/debugView.csb");
  // The handler of the button keeps this reference and reads the text at the moment of the tap.
  // The field is part of the panel's own tree.
  auto& field = engine::get<engine::TextField>(*root_, "panMain/tf");
  TextInput::of(field);
  bindWidgetList(*root_, {{"panMain/btnClose", {this, [this] { destroy(); }}},
                          {"panMain/btnExe", {this, [&field] { runDebugScript(field.getString()); }}}});
  // Copies the model button for each action. Five fit in a row, so the nine actions take two rows,
  // the sixth starting the second one.
  showList<Action>(engine::get<engine::ScrollView>(*root_, "panMain/lv"),
                   engine::get<Widget>(*root_, "panMain/btn"), {std::begin(kActions), std::end(kActions)},
                   {this,
                    [](Widget& button, const Action& action) {
                      setTitleString(button, action.name);
                      bindClickFunc(button, {&button, action.run});
                    }},
                   {.perRow = 5, .cell = {110, 68}});
}

}  // namespace

static const ScreenEntry debugViewEntry("ui.debugger.DebugView", "DebugView",
                                        [] { Game->debugCom->openDebugView(); });

void DebugCom::openDebugView() {
  constexpr int kAboveAll = 1'000'000;
  // Does nothing for other players. The check stands here so that it also covers opening by screen
  // path. The large order puts the panel above the other screens.
  if (Game->loginDB->isForDevelopers()) std::make_shared<DebugView>()->addToScene(kAboveAll);
}
