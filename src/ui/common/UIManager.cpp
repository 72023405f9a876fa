/*
 * Keeps the open screens by class name and works out which of them show, which is in front and
 * which close next. Screens come in through addLayer and go out through erase; both end in
 * onViewsChange, which sets the visibility of the full screens and pauses or resumes the HUD. Age
 * is read from the view index that addLayer hands out, the place on the screen from the z order.
 * Commands wait in queues by class name until such a screen opens or closes.
 */
#include "ui/common/UIManager.h"

#include <algorithm>
#include <set>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIer.h"
#include "ui/guide/GuideMgr.h"
#include "ui/guide/operate/OperateExecutor.h"

static const GameModule uiManagerModule("ui.common.UIManager", &GameClass::uiManager);

namespace {

using Names = std::set<std::string_view>;

// A class that is missing here counts as a pop-up, so the back key and closeAllView() may close
// it.
const Names kDefaultScreens{
    "BattleResultUI", "BattleView",    "CCHudSlgView",   "CCSlgBeAttack", "CCSlgLogNotify", "CCTranSceneView",
    "CCslgMapUI",     "ChapterView",   "ChatUI",         "GameEntryUI",   "GuideMask",      "HomeView",
    "HudView",        "LeagueEnterUi", "LoginFront",     "ModalDialog",   "MovieView",      "MsgDisplayer",
    "PerformView",    "RoleShow",      "SelectNickView", "SelectSexual",  "StorySel",       "StoryView",
    "SymbolView",     "TipsView",
};
// They lie over everything, and neither hide others nor are hidden.
const Names kOverlays{
    "ChatUI",       "ComTipUI",      "DebugView",     "GmInputUI",   "GuideMask",
    "HardDungeon",  "LoadSpineWait", "LoadUnzipFile", "LoadingWait", "LoginFront",
    "MsgDisplayer", "MsgTip",        "MsgTipUI",      "PerformView", "TipsView",
};
// They show through below one other screen, which is the HUD as a rule.
const Names kBaseScreens{"HomeView", "TravelUI", "LeagueEnterUi", "CCslgMapUI"};

// Only getFront passes over these. They keep their place in the draw order, which isShow and
// onViewsChange go by.
const Names kNotices{"CCSlgBeAttack", "CCSlgLogNotify"};

// Guides may point into these wherever they lie.
const Names kAlwaysInFront{"HardDungeon", "CCEquipDeployUI", "EquipToolUI"};

// Answers the size of the list when the screen isn't in it, so callers must compare before they
// use the place.
std::size_t placeOf(const std::vector<UIer*>& screens, const UIer* screen) {
  return static_cast<std::size_t>(std::find(screens.begin(), screens.end(), screen) - screens.begin());
}

// With the order HudView, HomeView, TravelUI the first two are in front: HomeView may stand at
// place 1 as a base screen, while TravelUI at place 2 is too low. A screen that isn't in the order
// is never in front.
bool isInFront(const std::vector<UIer*>& order, const UIer& screen) {
  const std::size_t place = placeOf(order, &screen);
  return place < order.size() && place < (kBaseScreens.contains(screen.getClassName()) ? 2U : 1U);
}

// The index grows with each addLayer, so the higher one entered later.
bool isNewer(const UIer* a, const UIer* b) { return a->getViewIndex() > b->getViewIndex(); }

/// The topmost of those that count first; equal levels stay in their order.
std::vector<UIer*> inDrawOrder(std::vector<UIer*> screens, bool (*counts)(const UIer&)) {
  std::erase_if(screens, [counts](const UIer* screen) {
    return kOverlays.contains(screen->getClassName()) || !counts(*screen);
  });
  // The lists come from getOpen with the newest first. The sort must be stable, or the newer of
  // two screens on the same level would no longer be sure to come before the older.
  std::stable_sort(screens.begin(), screens.end(),
                   [](const UIer* a, const UIer* b) { return a->getZOrder() > b->getZOrder(); });
  return screens;
}

}  // namespace

// --- registration ---

void UIManager::addLayer(UIer& screen) {
  const std::string& name = screen.getClassName();
  if (name.empty()) return;
  UIer* const older = getLayer(name);
  // A repeatable screen lets the older one of its class live on, but the registry then knows only
  // the newer, and notify, redraw and the closing methods reach that one alone.
  if (older && older != &screen && !screen.isRepeat()) older->destroy();
  screen.setViewIndex(opened_++);
  layers_[name] = &screen;
  engine::printInfo("=======addLayer layerName is: %s", name);
  // Not run at once, because UIer::onEnter calls addLayer before it first draws the screen, and a
  // command would find it unfilled. The lambda holds its own copy of the name.
  screen.doSthDelay({this, [this, name] { execute(openCommands_, name); }}, 0);
  checkHudVisible();
  onViewsChange();
}

void UIManager::erase(UIer& screen) {
  const std::string name = screen.getClassName();
  if (name.empty()) return;
  if (getLayer(name) == &screen) layers_.erase(name);  // a newer one keeps its place
  checkHudVisible();
  execute(closeCommands_, name);
  // Goes out after each leaving that finds no pop-up registered, even if the screen that left was
  // none itself.
  if (!isHasPopUi()) engine::events().dispatch(GlobalEvent::CLOSE_ALL_LAYER);
  engine::events().dispatch(GlobalEvent::VIEW_CLOSE_EVENT, name);
  engine::printInfo("=======erase layerName is: %s", name);
  onViewsChange();
}

// --- looking for screens ---

UIer* UIManager::getLayer(std::string_view name) const {
  const auto found = layers_.find(name);
  // The entry is a weak pointer, so a screen that no longer exists gives null just like an unknown
  // name.
  return found == layers_.end() ? nullptr : found->second.get();
}

UIer* UIManager::getViewByCsb(std::string_view layout) const {
  const Screens open = getOpen();
  const auto found = std::find_if(open.begin(), open.end(),
                                  [&](const UIer* screen) { return screen->getCsbName() == layout; });
  return found == open.end() ? nullptr : *found;
}

UIManager::Screens UIManager::getOpen() const {
  Screens open;
  for (const auto& [name, screen] : layers_) {
    if (screen) open.push_back(screen.get());
  }
  std::sort(open.begin(), open.end(), isNewer);
  return open;
}

UIManager::Screens UIManager::getPopUps() const {
  Screens open = getOpen();
  // destroy marks a screen as dirty before it takes it out of the scene, so one that is closing no
  // longer counts as a pop-up.
  std::erase_if(open, [](const UIer* screen) { return screen->isDirty() || !screen->isPopUp(); });
  return open;
}

UIManager::Screens UIManager::getShowViewByDrawOrder() const {
  return inDrawOrder(getOpen(), [](const UIer& screen) { return screen.isVisible(); });
}

UIManager::Screens UIManager::getViewByDrawOrder() const {
  return inDrawOrder(getOpen(), [](const UIer& screen) { return screen.getViewType() == ViewType::fullScr; });
}

UIer* UIManager::getFront() const {
  const auto isNotice = [](const UIer* screen) { return kNotices.contains(screen->getClassName()); };
  const Screens order = getShowViewByDrawOrder();
  const auto front = std::ranges::find_if_not(order, isNotice);
  return front == order.end() ? nullptr : *front;
}

UIer* UIManager::getWatched() const {
  UIer* const front = getFront();
  UIer* const chat = getLayer("ChatUI");
  // The chat is an overlay and never comes out of getFront, so it is compared by age: it wins only
  // if it was opened after the front screen.
  if (front && chat && chat->isVisible() && isNewer(chat, front)) return chat;
  if (!front || front != getLayer("HudView")) return front;
  const auto isBase = [](const UIer* screen) { return kBaseScreens.contains(screen->getClassName()); };
  const Screens order = getShowViewByDrawOrder();
  const auto below = std::ranges::find_if(order, isBase);
  // With HudView above HomeView the answer is HomeView; without a visible base screen it stays the
  // HUD.
  return below == order.end() ? front : *below;
}

bool UIManager::isShow(std::string_view name) const {
  const UIer* const screen = getLayer(name);
  if (!screen) return false;
  const UIer* const chat = getLayer("ChatUI");
  // Here chat is the same pointer as screen, which was found above, so it can't be null.
  if (name == "ChatUI") return chat->isVisible();
  // A visible chat puts every other screen out of front, even those in kAlwaysInFront, so this
  // must be asked before them.
  if (chat && chat->isVisible()) return false;
  if (kAlwaysInFront.contains(name)) return true;

  const Screens order = getShowViewByDrawOrder();
  const auto isPage = [](const UIer* other) { return other->getViewType() == ViewType::pageScr; };
  if (name == "attendantDetailUI") return !std::all_of(order.begin(), order.end(), isPage);
  if (name == "TalismanDetailUI") {
    const auto place = std::find(order.begin(), order.end(), screen);
    // Pages may lie on top of this one: two pages above it still give true, any other kind of
    // screen above it gives false.
    return place != order.end() && std::all_of(order.begin(), place, isPage);
  }
  return isInFront(order, *screen) && screen->isReady();
}

// --- what shows ---

void UIManager::onViewsChange() {
  if (Game->opCom) Game->opCom->requestUpdate();
  // While one of these is open nothing is shown or hidden. When it leaves, its own erase comes
  // through here again and catches up.
  if (isOpen("StoryView") || isOpen("MovieView")) return;
  // This order holds hidden full screens too. With the visible ones alone, a screen hidden once
  // would never be looked at again and couldn't come back.
  const Screens order = getViewByDrawOrder();
  for (UIer* screen : order) {
    // The HUD is left out because checkHudVisible decides on it by the story, not by its place.
    if (screen->getClassName() != "HudView") screen->changeVisible(isInFront(order, *screen));
  }
  pauseHud();
}

/// A HUD that lies below another screen defers its updates.
void UIManager::pauseHud() {
  UIer* const hud = getLayer("HudView");
  const UIer* const front = getFront();
  if (!hud || !front) return;
  front == hud ? hud->onResume() : hud->onPause();
}

void UIManager::checkHudVisible() {
  if (UIer* hud = getLayer("HudView")) hud->changeVisible(!Game->guideMgr->isStorying());
}

// --- closing ---

bool UIManager::isDefaultUI(std::string_view name) { return kDefaultScreens.contains(name); }

void UIManager::closeView(std::string_view name) {
  if (UIer* screen = getLayer(name)) screen->destroy();
}

void UIManager::visit(const Screens& screens, const std::function<bool(UIer&)>& act) {
  // `act` may close screens that are further down the list. Those are skipped, as their weak
  // pointer is empty or they no longer run.
  std::vector<engine::Weak<UIer>> left;
  for (UIer* screen : screens) left.emplace_back(screen);
  for (const auto& screen : left) {
    if (screen && screen->isRunning() && !act(*screen.get())) return;
  }
}

void UIManager::closeAllView(bool all) {
  // Closing one screen can open another, which is to go as well. Each is asked once, as some stay for an
  // answer.
  std::set<int> asked;
  // Screens are told apart by index and not by address, since a new screen could lie where a
  // destroyed one was.
  const auto isNew = [&asked](const UIer* screen) { return !asked.contains(screen->getViewIndex()); };
  constexpr std::size_t kMost = 200;  // a screen that opens itself anew would go on for ever
  while (asked.size() < kMost) {
    const Screens open = all ? getOpen() : getPopUps();
    const auto next = std::ranges::find_if(open, isNew);
    if (next == open.end()) return;
    asked.insert((*next)->getViewIndex());
    (*next)->destroy();
  }
  engine::printError("Screens open again and again while all are closed");
}

bool UIManager::closeTopViewUntilViewShow(std::string_view name) {
  bool isOnTop = false;
  // With the pop-ups C, B, A from the newest on and the name B, C is closed and the walk ends at
  // B. If no pop-up has the name, all of them are asked to close.
  visit(getPopUps(), [&](UIer& screen) {
    isOnTop = screen.getClassName() == name;
    if (!isOnTop) screen.destroy();
    return !isOnTop;
  });
  return isOnTop;
}

int UIManager::popShowUILayer2() {
  visit(getPopUps(), [](UIer& screen) {
    screen.destroy();
    return screen.getViewType() == ViewType::pageScr && !screen.isRunning();
  });
  // Counted anew, since closing a screen can open another.
  return static_cast<int>(getPopUps().size());
}

// --- news and queued commands ---

void UIManager::notify(const engine::Value& command, const engine::Value& data) {
  visit(getOpen(), [&](UIer& screen) {
    engine::guarded([&] { screen.notify(command, data); });
    return true;
  });
}

void UIManager::redraw(int command) {
  visit(getOpen(), [command](UIer& screen) {
    // UIer::redraw only marks the parts concerned; they are drawn at a later tick of their screen,
    // once it is visible.
    screen.redraw(command);
    return true;
  });
}

void UIManager::pushCmd(engine::Callback command, const std::string& name) {
  openCommands_[name].push_back(std::move(command));
  // The command joins the queue first even if the screen is open, so those queued earlier run
  // before it. The call also empties the queue for any screen.
  if (isOpen(name)) execute(openCommands_, name);
}

void UIManager::pushCloseCmd(engine::Callback command, const std::string& name) {
  closeCommands_[name].push_back(std::move(command));
  if (!isOpen(name)) execute(closeCommands_, name);
}

void UIManager::execute(Commands& commands, const std::string& name) {
  for (const std::string& queue : {name, std::string(kAny)}) {
    while (!commands[queue].empty()) {
      // Taken out of the queue before it runs: a command may queue others or lead back into
      // execute, and would otherwise run twice. What it adds to the same queue still runs in this
      // loop.
      const engine::Callback command = std::move(commands[queue].front());
      commands[queue].pop_front();
      engine::guarded([&] { command(); });
    }
  }
}
