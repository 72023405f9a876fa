#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <deque>
#include <map>
#include <optional>
#include <random>
#include <set>
#include <vector>

#include "config/GuideConfig.h"
#include "config/StoryConfig.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/Director.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/Display.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/CommType.h"
#include "types/TaskType.h"
#include "ui/common/GuideTarget.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/role/CurrencyDB.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Nodes.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Size;
using engine::Value;
using engine::Widget;

struct Circumstances {
  Size screen = kDesignSize;
  bool isKilled = false;  // his client starts anew wherever he arrives
  double late = 0;        // so many seconds does each answer take
  int strayTaps = 0;      // each time after so many steps he taps anywhere; 0 for never
  unsigned seed = 1;      // of all chance
};

/// A new player who knows nothing of the game. He taps on what a story, a guide or his task shows him. What a
/// guide has shown him he remembers: he presses the same button again, and looks for more strength where he
/// has found it before. Windows that have nothing more for him he closes.
class FirstHoursTest : public PlayTest, public OnScreen, public testing::WithParamInterface<Circumstances> {
 protected:
  ~FirstHoursTest() override { setUpDisplay(kDesignSize); }

  /// Plays until he is given the core task, or a later one. The test fails when nothing that he does brings
  /// him on.
  void playTo(int coreTask);

 private:
  // Each answers whether he has done something.
  bool act();
  bool tell();
  bool fight();
  bool followGuide();
  void learnCompleted();
  bool followTask();
  bool useWindow();
  bool fillLineup();
  bool pressKnown();
  bool grow();
  bool chooseNextCompanion();
  bool openKnownPlace();
  bool followFinger(const char* screen);

  static std::optional<TaskRecord> task() { return Game->taskDB->getCurrTaskCoreData(); }
  static bool isTaskDone() { return task() && task()->state == TaskState::CanSubmit; }
  static Widget* targetOf(int step);
  static bool isInHome(int step) { return GuideConfig.widget(step)[0] == "HomeView"; }
  static bool isOnHud(int step) {
    return GuideConfig.widget(step)[0] == "HudView" || GuideConfig.widget(step)[0] == "CCHudSlgView";
  }
  bool press(const Widget* widget) {
    if (widget) press(common_util::worldMiddleOf(*widget));
    return widget != nullptr;
  }
  bool press(const char* screen, const char* path) { return press(&find<Widget>(screen, path)); }
  void press(engine::Vec2 place);
  void restart();
  void tapAnywhere();
  /// What he has last tapped on tells how he has come to a wall.
  void note(const std::string& what);
  static std::string pathOf(const engine::Node* node);
  /// Changes whenever he has come on.
  static std::string whereabouts();
  static std::string listScreens();
  static void checkMask(int step, const Widget& target);

  std::set<int> known_;  // the steps of guides that he has followed
  /// By screen and step: how much essence he had when he last pressed the button, and how often in vain.
  std::map<std::pair<int, int>, std::pair<std::int64_t, int>> pressed_;
  std::set<std::string> seen_;  // signs in the home view, companions in a lineup
  bool isSent_ = false;         // the task has just led him somewhere
  bool isWeak_ = false;         // he has lost a battle
  int companion_ = 0;           // the place of the one that he trains
  int beaten_ = 0;
  std::deque<std::string> notes_;
  std::minstd_rand chance_{GetParam().seed};
  int steps_ = 0;
  static constexpr int kPatience = 4;
  int looks_ = 0;  // how long he has seen nothing to do in a window
};

// --- what he sees ---

std::string FirstHoursTest::pathOf(const engine::Node* node) {
  std::string path;
  for (; node; node = node->getParent()) {
    const auto* const screen = dynamic_cast<const UIer*>(node);
    path = (screen ? screen->getClassName() : node->getName()) + "/" + path;
  }
  return path;
}

Widget* FirstHoursTest::targetOf(int step) {
  const Value& widget = GuideConfig.widget(step);
  UIer* const screen = Game->uiManager->getViewByCsb(widget[0].toText());
  auto* const target =
      screen ? dynamic_cast<Widget*>(getWidgetByTag(*screen, widget[1], widget[2], widget[3].toText()))
             : nullptr;
  return target && target->isShow() ? target : nullptr;
}

std::string FirstHoursTest::whereabouts() {
  const auto now = task();
  const StoryConfigRow* const tale = Game->storyCom->getCurStepData();
  return engine::formatText("task %s %s %s, stage %s, guide %s, story %s", now ? now->id : 0,
                            now ? static_cast<int>(now->state) : 0, now ? now->progress : 0,
                            Game->dungeonCom->getMaxPassDupId(), Game->opCom->getCurGuideId(),
                            tale ? tale->id : 0);
}

std::string FirstHoursTest::listScreens() {
  std::string names;
  for (const UIer* screen : Game->uiManager->getShowViewByDrawOrder()) names += screen->getClassName() + " ";
  return names;
}

/// Pointer and words lie on the screen, and the pointer's widget is what a finger there would touch.
void FirstHoursTest::checkMask(int step, const Widget& target) {
  const bool isPointer = GuideConfig.type(step) == 1;
  const Widget& words = find<Widget>("GuideMask", isPointer ? "panel/pan/board" : "bubble");
  EXPECT_TRUE(common_util::isInScreen(words)) << step;
  const engine::Vec2 middle = common_util::worldMiddleOf(target);
  EXPECT_GT(middle.y, 0) << step;
  EXPECT_LT(middle.y, display().size.height) << step;
  const char* const sign = isPointer ? "panel/pan/dir/arrow" : "window";
  EXPECT_TRUE(common_util::isInScreen(find<Widget>("GuideMask", sign))) << step;
  if (!isPointer) return;
  const bool hasHud = isOpen("HudView");
  EXPECT_FALSE(hasHud && find<Widget>("HudView", "panTaskCore/animNotify").isShow()) << step;
  const engine::Node* const touched = engine::touches().findTopmost(middle);
  const auto isAround = [](const engine::Node* outer, const engine::Node* node) {
    while (node && node != outer) node = node->getParent();
    return node != nullptr;
  };
  if (!touched || isOpen("LoadingWait")) return;  // touches rest for a moment
  EXPECT_TRUE(isAround(touched->getParent(), &target) || isAround(&target, touched))
      << step << " lies below " << pathOf(touched);
}

// --- what he does ---

void FirstHoursTest::note(const std::string& what) {
  constexpr std::size_t kLast = 40;
  notes_.push_back(whereabouts() + ": " + what);
  if (notes_.size() > kLast) notes_.pop_front();
}

void FirstHoursTest::press(engine::Vec2 place) {
  note(engine::formatText("(%d, %d) ", std::lround(place.x), std::lround(place.y)) +
       pathOf(engine::touches().findTopmost(place)));
  engine::touches().began(0, place);
  engine::touches().ended(0, place);
}

bool FirstHoursTest::tell() {
  if (isOpen("SymbolView")) return press("SymbolView", "panel");
  if (isOpen("SelectNickView")) return press("SelectNickView", "panMain/btn2");
  if (isOpen("RoleShow")) return press("RoleShow", "panel");
  if (isOpen("StoryView")) return isOpen("MovieView") || press("StoryView", "panel");
  if (!isOpen("SelectSexual")) return false;
  tap("SelectSexual", "panel/cb2");
  play(1);
  if (!isOpen("SelectSexual")) return true;  // a stray tap has confirmed it
  find<engine::TextField>("SelectSexual", "panel/Pan_quming/txtname").setString("青衣");
  return press("SelectSexual", "panel/btnConfirm");
}

bool FirstHoursTest::fight() {
  isSent_ = false;
  if (isOpen("BattleResultUI")) {
    isWeak_ = std::exchange(beaten_, Game->dungeonCom->getMaxPassDupId()) == beaten_ &&
              !Game->storyCom->getCurStepData();
    return press("BattleResultUI", "Panel_ui/btn_close");
  }
  if (followGuide()) return true;
  const bool canSkip = find<Widget>("BattleView", "Panel_forclip/Panel_menu").isVisible();
  return canSkip && press("BattleView", "Panel_forclip/Panel_menu/btn_02");
}

bool FirstHoursTest::followGuide() {
  const int step = Game->opCom->getCurGuideId();
  const Widget* const target = step == 0 ? nullptr : targetOf(step);
  if (!target) return false;
  // He has also found his way through the steps before it, be it by chance.
  for (int passed = static_cast<int>(GuideConfig.belong(step)) * 100 + 1; passed <= step; ++passed) {
    known_.insert(passed);
  }
  checkMask(step, *target);
  return press(GuideConfig.type(step) == 2 ? &find<Widget>("GuideMask", "panel") : target);
}

/// Who has lost goes where a guide has shown him how to become stronger.
bool FirstHoursTest::grow() {
  constexpr int kWay = 1101;
  if (!known_.contains(kWay)) return false;
  if (targetOf(kWay + 1)) return isWeak_ = pressKnown() || chooseNextCompanion();
  if (isOpen("attendantDetailUI")) {
    if (++looks_ < kPatience) return true;  // it is still coming
    looks_ = 0;
    Game->uiManager->closeView("attendantDetailUI");
  }
  Game->uiManager->closeView("CCDupView");
  return !Game->uiManager->isHasPopUi() && press(targetOf(kWay));
}

/// Nobody can grow for ever, but there are others.
bool FirstHoursTest::chooseNextCompanion() {
  const auto cells =
      CellWindow::of(find<engine::ScrollView>("attendantDetailUI", "panMain/scvCompanions"))->getItems();
  const auto next = static_cast<std::size_t>(++companion_);
  pressed_.clear();
  if (next < cells.size()) return press(cells[next]);
  companion_ = 0;
  return false;
}

/// Each new companion goes where the first one went.
bool FirstHoursTest::fillLineup() {
  UIer* const lineup = Game->uiManager->getLayer("NewDeployUI");
  if (!lineup) return false;
  const Widget* next = nullptr;
  lineup->traverseChildren([&](engine::Node& node) {
    if (node.getName() != "panAttendantItem" || !node.isShow()) return true;
    const bool isFree = !engine::get<Widget>(node, "panSelected").isVisible();
    const std::string card =
        engine::formatText("card %d %s %s", lineup->getViewIndex(), node.getPositionX(), node.getPositionY());
    if (isFree && seen_.insert(card).second) next = dynamic_cast<Widget*>(&node);
    return !next;
  });
  return press(next);
}

/// The newest lesson first; again as long as it costs him something.
bool FirstHoursTest::pressKnown() {
  for (const int step : std::vector<int>(known_.rbegin(), known_.rend())) {
    const Widget* const button = targetOf(step);
    if (!button || !button->isEnabled() || !button->isTouchEnabled()) continue;
    if (isInHome(step) || isOnHud(step) || GuideConfig.type(step) == 2) continue;
    const int screen = Game->uiManager->getViewByCsb(GuideConfig.widget(step)[0].toText())->getViewIndex();
    constexpr int kTries = 3;
    const std::int64_t now = Game->currencyDB->getSeyen();
    auto& [before, tries] = pressed_[{screen, step}];
    tries = std::exchange(before, now) == now ? tries + 1 : 1;
    if (tries > kTries) continue;
    return press(button);
  }
  return false;
}

bool FirstHoursTest::useWindow() {
  isSent_ = false;
  if (!isTaskDone() && (fillLineup() || pressKnown())) {
    looks_ = 0;
    return true;
  }
  if (!isTaskDone() && ++looks_ < kPatience) return false;
  looks_ = 0;
  Game->uiManager->popShowUILayer2();
  return true;
}

/// In the home view it shows where the task is done, on the world map what a search has found.
bool FirstHoursTest::followFinger(const char* screen) {
  UIer* const open = Game->uiManager->getLayer(screen);
  const engine::Node* const finger = open ? getWidgetByTag(*open, "zhiyin") : nullptr;
  if (!finger || !finger->isShow()) return false;
  press(finger->getWorldPosition());
  return true;
}

/// Or the task has moved the place to the middle.
bool FirstHoursTest::openKnownPlace() {
  constexpr float kMiddle = 200;
  const auto away = [](const Widget& place) {
    return std::abs(common_util::worldMiddleOf(place).x - display().cx());
  };
  const Widget* nearest = nullptr;
  for (const int step : known_) {
    const Widget* const place =
        isInHome(step) && GuideConfig.widget(step)[1].isText() ? targetOf(step) : nullptr;
    if (place && (!nearest || away(*place) < away(*nearest))) nearest = place;
  }
  return nearest && away(*nearest) < kMiddle && press(nearest);
}

bool FirstHoursTest::followTask() {
  constexpr int kSearch = 2101;  // looks for something on the map
  if (followFinger("CCslgMapUI")) return true;
  if (isOpen("CCslgMapUI") && !isTaskDone() && known_.contains(kSearch)) return press(targetOf(kSearch));
  // Signs that he knows: something to gather, or a building that waits for its last touch.
  for (const int step : known_) {
    const Widget* const sign =
        isInHome(step) && GuideConfig.widget(step)[1].isNumber() ? targetOf(step) : nullptr;
    if (sign && seen_.insert(whereabouts() + std::to_string(step)).second) return press(sign);
  }
  if (!Game->uiManager->isShow("HudView") || !find<Widget>("HudView", "panTaskCore").isShow()) return false;
  EXPECT_NE(find<engine::Text>("HudView", "panTaskCore/panText/txtTitle").getString(), "");
  if (std::exchange(isSent_, false) && !isTaskDone() && (followFinger("HomeView") || openKnownPlace())) {
    return true;
  }
  return press("HudView", "panTaskCore");
}

/// Also the steps that he has passed by chance.
void FirstHoursTest::learnCompleted() {
  for (const GuideConfigRow& step : GuideConfig.getRows()) {
    if (Game->opCom->hasCompleted(static_cast<int>(step.belong))) known_.insert(static_cast<int>(step.id));
  }
}

bool FirstHoursTest::act() {
  learnCompleted();
  if (isOpen("BattleView")) return fight();
  if (tell()) return true;
  if (isOpen("FuncOpen")) return press("FuncOpen", "panel/sender");
  if (isOpen("ModalDialog")) return press("ModalDialog", "panel/btn2");
  if (followGuide() || (isWeak_ && grow())) return true;
  if (Game->uiManager->isShow("CCTaskCoreUI")) {
    isSent_ = !isTaskDone();
    return press("CCTaskCoreUI", isTaskDone() ? "panMain/btnGet" : "panMain/btnGoTo");
  }
  return Game->uiManager->isHasPopUi() ? useWindow() : followTask();
}

void FirstHoursTest::restart() {
  if (isOpen("BattleView")) engine::director().popScene();
  becomeNewcomer();
  Game->setScenceIdx(SCENCE_ID::LOGIN);  // a client that was in the game before would stay there
  const auto isBack = [] { return Game->getScenceIdx() != SCENCE_ID::LOGIN; };
  for (int i = 0; i < 100 && !isBack(); ++i) play(0.5);
  ASSERT_TRUE(isBack()) << whereabouts();
}

/// Out of curiosity, or by a sleeve.
void FirstHoursTest::tapAnywhere() {
  const auto below = [this](float end) { return static_cast<float>(chance_() % static_cast<unsigned>(end)); };
  if (GetParam().strayTaps == 0 || ++steps_ % GetParam().strayTaps != 0) return;
  press(engine::Vec2{below(display().size.width), below(display().size.height)});
  play(0.3);
}

void FirstHoursTest::playTo(int coreTask) {
  constexpr int kLongest = 2000;
  constexpr int kDoubt = 30;  // perhaps he lacks strength; he looks for more ever more seldom
  setUpDisplay(GetParam().screen);
  engine::randomSource().seed(GetParam().seed);
  if (GetParam().late > 0) {
    for (const auto& [command, act] : server_->commands) {
      server_->behaviours[command] = {.delay = GetParam().late};
    }
  }
  becomeNewcomer();
  std::set<std::string> visited;
  std::string before;
  int doubt = kDoubt;
  const auto isThere = [coreTask] { return task() && task()->id >= coreTask; };
  for (int idle = 0; idle < kLongest && !isThere(); ++idle) {
    // What he asks for doesn't come once he has turned to something else. He learns to wait for it.
    constexpr int kHaste = 8;
    constexpr double kAnswers = 2.5;
    game_.engine.play(idle < kHaste ? 0.5 : 0.5 + kAnswers * GetParam().late, 0.1);
    tapAnywhere();
    act();
    const std::string now = whereabouts();
    if (now != before) {
      idle = 0;
      doubt = kDoubt;
    }
    if (idle == doubt) {
      isWeak_ = true;
      doubt *= 2;
    }
    before = now;
    if (GetParam().isKilled && Game->uiManager->isOpen("HudView") && visited.insert(now).second) restart();
  }
  if (isThere()) return;
  std::string last;
  for (const std::string& one : notes_) last += "\n" + one;
  ADD_FAILURE() << whereabouts() << ", before him " << listScreens() << "; he has last tapped on" << last;
}

/// He beats ten stages and then a monster out on the world map.
TEST_P(FirstHoursTest, GuidesAndTasksLeadIntoTheWorld) {
  constexpr int kAfterTheHunt = 100165;
  playTo(kAfterTheHunt);
}
INSTANTIATE_TEST_SUITE_P(Players, FirstHoursTest,
                         testing::Values(Circumstances{}, Circumstances{.isKilled = true},
                                         Circumstances{.screen = {1080, 1920}},
                                         Circumstances{.screen = {1080, 2400}},
                                         Circumstances{.screen = {1536, 2048}}));

/// On a slow line, with steady hands and without. LIVES=30 lets so many of each live, every one by other
/// chances.
std::vector<Circumstances> slowLives() {
  constexpr double kLate = 1.5;
  const char* const lives = std::getenv("LIVES");
  std::vector<Circumstances> all;
  for (unsigned seed = 1; seed <= (lives ? std::strtoul(lives, nullptr, 10) : 1); ++seed) {
    all.push_back({.late = kLate, .seed = seed});
    all.push_back({.late = kLate, .strayTaps = 4, .seed = seed});
  }
  return all;
}
INSTANTIATE_TEST_SUITE_P(SlowLines, FirstHoursTest, testing::ValuesIn(slowLives()));

}  // namespace
