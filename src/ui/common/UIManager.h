#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Module.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"

class UIer;

/// The registry of the screens in the scene: one of each class, the newest. It decides which of them show,
/// which the back key closes, and tells all of them what has happened.
class UIManager : public Module {
 public:
  /// Screens call these when they enter and leave the scene.
  void addLayer(UIer& screen);
  void erase(UIer& screen);

  // --- looking for screens ---
  UIer* getLayer(std::string_view name) const;
  template <class Screen>
  Screen* getLayer(std::string_view name) const {
    return dynamic_cast<Screen*>(getLayer(name));
  }
  UIer* getViewByCsb(std::string_view layout) const;
  bool isOpen(std::string_view name) const { return getLayer(name) != nullptr; }
  /// Whether the screen is in front, so that guides and stories may point at it.
  bool isShow(std::string_view name) const;
  /// The topmost first, without those that lie over everything: all that are visible, or all full screens.
  std::vector<UIer*> getShowViewByDrawOrder() const;
  std::vector<UIer*> getViewByDrawOrder() const;
  /// The topmost that is visible, or null. Notices of the world map come by themselves and don't count.
  UIer* getFront() const;
  /// What the player has turned to: that one or the chat over it, and below the HUD his home or the map.
  UIer* getWatched() const;

  // --- closing ---
  /// Screens that the game can't do without are no pop-ups.
  static bool isDefaultUI(std::string_view name);
  bool isHasPopUi() const { return !getPopUps().empty(); }
  void closeView(std::string_view name);
  /// Closes all pop-ups, or really everything, with what opens meanwhile.
  void closeAllView(bool all = false);
  /// Closes the pop-ups above a screen; false when it isn't open.
  bool closeTopViewUntilViewShow(std::string_view name);
  /// The back key: closes the newest pop-up, with what lies below a page. Answers how many are left.
  int popShowUILayer2();

  // --- news and queued commands ---
  /// Hands command and data once to every open screen.
  void notify(const engine::Value& command, const engine::Value& data);
  /// A reply or a push has been applied: the parts of open screens that name its command are drawn anew.
  void redraw(int command);
  /// Runs once a screen of the class, or any screen, has opened: at once when it is open already.
  void pushCmd(engine::Callback command, const std::string& name = kAny);
  /// Runs once no screen of the class is open.
  void pushCloseCmd(engine::Callback command, const std::string& name = kAny);

 private:
  static constexpr const char* kAny = "any";
  using Screens = std::vector<UIer*>;
  using Commands = std::map<std::string, std::deque<engine::Callback>, std::less<>>;

  /// The newest first.
  Screens getPopUps() const;
  Screens getOpen() const;
  /// One after another, until `act` answers false. Each has its turn once, though screens come and go
  /// meanwhile, and some ask the player before they close.
  static void visit(const Screens& screens, const std::function<bool(UIer&)>& act);
  void onViewsChange();
  void checkHudVisible();
  void pauseHud();
  static void execute(Commands& commands, const std::string& name);

  std::map<std::string, engine::Weak<UIer>, std::less<>> layers_;
  int opened_ = 0;
  Commands openCommands_;
  Commands closeCommands_;
};
