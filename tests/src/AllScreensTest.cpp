/*
 * Takes each registered screen through its life at four display sizes: it opens, is covered by
 * another scene, comes back and closes. On the way a visit checks that widgets reach the edges,
 * that taps don't fall through, that the screen is really gone in the end and that no error was
 * logged. All visits of one size share a main scene, so each has to leave it as it was found. A
 * second test searches the sources for the names of screens and compares them with the registered
 * ones.
 */
#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/system/Files.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "support/SourceFile.h"
#include "types/CommType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

using engine::Size;

/// What is wrong with a widget that should reach from edge to edge; the empty text when it does.
std::string findGap(const engine::Widget& widget) {
  const auto& tags = widget.getUserData();
  // The character at index 4 decides, as the 2 in a tag like CSSx2, so anything shorter than five
  // characters is no code.
  const auto isCode = [](const std::string& tag, const char* digits) {
    return tag.starts_with("CSS") && tag.size() > 4 && std::string(digits).find(tag[4]) != std::string::npos;
  };
  const int tag = widget.getOriTag();
  const auto has = [&](const char* digits) {
    return std::any_of(tags.begin(), tags.end(), [&](const auto& code) { return isCode(code, digits); });
  };
  // Digit 1 asks for full height, 3 for full width and 2 for both; among the numeric tags only
  // -602 asks for both.
  const bool isWide = tag == -101 || tag == -601 || tag == -602 || has("23");
  const bool isHigh = tag == -602 || has("12");
  const engine::Vec2 low = widget.convertToWorld({0, 0});
  const engine::Vec2 high = widget.convertToWorld({widget.getContentWidth(), widget.getContentHeight()});
  const Size screen = display().size;
  constexpr float kSlack = 1;
  // Only falling short is a gap; reaching beyond the screen is allowed. At a width of 640 a right
  // edge at 639 still passes and one at 638.5 doesn't.
  if (isWide && (low.x > kSlack || high.x < screen.width - kSlack)) return "misses the screen's sides";
  if (isHigh && (low.y > kSlack || high.y < screen.height - kSlack)) return "misses the top or bottom";
  return "";
}

/// Every screen that is registered opens, lives through a scene above it, and closes, at every size.
class AllScreensTest : public PlayTest, public testing::WithParamInterface<Size> {
 protected:
  // The display is shared beyond this fixture, so the next test must find the design size again.
  ~AllScreensTest() override { setUpDisplay(kDesignSize); }

  void enterMainScene(Size size) {
    setUpDisplay(size);
    view_ = &game_.enterScene();
    below_ = std::make_shared<engine::Widget>();
    below_->setContentSize(size);
    below_->setTouchEnabled(true);
    // It lies beneath everything else and takes touches over the whole screen. Where findTopmost
    // returns it, no widget above has claimed the tap.
    view_->addChild(below_, -1);
  }

  /// Whether a tap between the buttons reaches what the screen hides.
  bool leaksTouches(const std::string& name, const UIer& screen) const {
    constexpr int kSteps = 8;
    // Those over which the player goes on with what he sees below.
    static const std::set<std::string> kSeeThrough{"HudView",    "MsgTip",      "MsgTipUI",
                                                   "TipsView",   "PerformView", "DebugView",
                                                   "LoginFront", "GameEntryUI", "MsgDisplayer"};
    if (screen.getViewType() != ViewType::fullScr || kSeeThrough.contains(name)) return false;
    // The points form a grid of 7 by 7 without the edges: at a width of 640, x runs from 80 to 560
    // in steps of 80.
    for (int x = 1; x < kSteps; ++x) {
      for (int y = 1; y < kSteps; ++y) {
        const engine::Vec2 place{display().size.width * x / kSteps, display().size.height * y / kSteps};
        if (engine::touches().findTopmost(place) == below_.get()) return true;
      }
    }
    return false;
  }

  /// Screens with a scene of their own come once it is ready.
  void waitForScene(const std::string& screen) {
    constexpr int kLongest = 200;
    // Waits at most 200 * 0.1 = 20 seconds of play. Running out isn't reported here; visit notices
    // that the screen is missing.
    for (int i = 0; i < kLongest && Game->getNowScenceObj() != view_ && !Game->uiManager->getLayer(screen);
         ++i) {
      play(0.1);
    }
  }

  // Game keeps its own note of the current scene and its index beside the director's stack, so
  // both are set back along with the pop.
  void leaveScene() {
    if (Game->getNowScenceObj() == view_) return;
    engine::director().popScene();
    Game->setNowScenceObj(view_);
    Game->setScenceIdx(SCENCE_ID::PLATEFORM);
  }

  void visit(const ScreenEntry::Screen& entry) {
    const std::size_t before = view_->getChildren().size();
    entry.open();
    play(1);
    waitForScene(entry.className);
    // Held weakly, so that the test doesn't keep the screen alive itself; the check near the end
    // relies on the pointer turning empty once nobody else holds the screen.
    const engine::Weak<UIer> screen = Game->uiManager->getLayer(entry.className);
    ASSERT_TRUE(screen) << "it doesn't open";
    screen->traverseChildren([](engine::Node& node) {
      if (const auto* widget = dynamic_cast<engine::Widget*>(&node)) {
        EXPECT_EQ(findGap(*widget), "") << widget->getName();
      }
      return true;
    });
    EXPECT_FALSE(leaksTouches(entry.className, *screen.get())) << "taps go through it";
    // An empty scene on top makes the screen pass through being covered and uncovered, which it
    // has to survive.
    engine::director().pushScene(std::make_shared<engine::Scene>());
    play(0.2);
    engine::director().popScene();
    play(0.2);
    ASSERT_TRUE(screen) << "it doesn't come back";
    screen->destroy();
    // Some screens answer destroy with a question and stay until it is confirmed, so the dialog
    // matters only while the screen still exists.
    const bool asksFirst = screen && Game->uiManager->isOpen("ModalDialog");
    if (asksFirst) OnScreen::tap("ModalDialog", "panel/btn2");
    Game->uiManager->closeAllView();
    leaveScene();
    Game->uiManager->closeView("HomeView");       // stories bring it along
    Game->uiManager->closeView("CCSlgBeAttack");  // a neighbour may set out at any time
    play(0.2);
    EXPECT_FALSE(screen) << "somebody keeps it";
    constexpr int kToast = 40;  // goes by itself
    // Gives passing messages up to 4 seconds to vanish before the children are counted.
    for (int i = 0; i < kToast && view_->getChildren().size() > before; ++i) play(0.1);
    EXPECT_EQ(view_->getChildren().size(), before) << "something stays behind";
    for (const std::string& line : game_.engine.log) {
      EXPECT_EQ(line.find("[ERR]"), std::string::npos) << line;
    }
    // Emptied after each visit, so that an error is blamed on the screen that caused it.
    game_.engine.log.clear();
  }

  engine::Node* view_ = nullptr;
  std::shared_ptr<engine::Widget> below_;  // stands for the HUD and the home view
};

TEST_P(AllScreensTest, OpenLiveAndClose) {
  enterMainScene(GetParam());
  for (const auto& [path, entry] : ScreenEntry::all()) {
    SCOPED_TRACE(path);
    visit(entry);
  }
}
INSTANTIATE_TEST_SUITE_P(Sizes, AllScreensTest,
                         testing::Values(Size{640, 1136}, Size{1080, 1920}, Size{1125, 2436},
                                         Size{1536, 2048}));

/// A screen's constructor begins with its name, as in `: UIer("MailBox", ...)`.
TEST(ScreenEntryTest, EveryScreenHasOne) {
  std::set<std::string> known;
  for (const auto& [path, screen] : ScreenEntry::all()) known.insert(screen.className);
  // Matches the end of a parameter list followed by an initialiser whose first argument is a
  // string literal, and captures that string.
  const std::regex constructor(R"re(\)\s*: \w+\("(\w+)")re");
  for (const char* folder : {"../../src/ui", "../../src/plateform"}) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(besideTest(__FILE__, folder))) {
      std::stringstream source;
      source << std::ifstream(file.path()).rdbuf();
      const std::string text = source.str();
      for (std::sregex_iterator found(text.begin(), text.end(), constructor), end; found != end; ++found) {
        EXPECT_TRUE(known.contains((*found)[1])) << (*found)[1] << " in " << file.path();
      }
    }
  }
}

}  // namespace
