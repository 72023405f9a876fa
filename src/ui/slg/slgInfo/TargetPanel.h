#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "ui/common/UIer.h"

/// What a panel is about: an `SLG_UNIT_TYPE` and the key of its tile.
struct Target {
  int unit = 0;
  int pos = 0;
};

/// Base of the panels that open for what stands on the world map. What the player does there goes on when the
/// panel has closed, so all of it belongs to `slgCom`. Their layouts build on
/// `ui/slg/slgInfo/targetWindow.xml`.
class TargetPanel : public UIer {
 protected:
  TargetPanel(const std::string& className, Target target);
  const Target& getTarget() const { return target_; }
  /// With a new day the drops begin anew.
  void notify(const engine::Value& command, const engine::Value& data) override;

  // --- what all of them show ---
  void showPosition();
  /// The power that it asks for, compared with that of the strongest team at home.
  void showPower(std::int64_t recommended);
  /// What companions have spent today on the way to the next drop.
  void showSpiritDrop(std::int64_t spent);
  /// The window is lower without a row that has nothing to tell.
  void leaveOut(const char* row);

  // --- what can be done ---
  /// Whether it still stands there. If not the player learns so, and the panel closes.
  bool checkTarget() { return checkTarget(target_, this); }
  void bookmark(const std::string& name);
  struct Spying {
    bool checksPurse = true;  // otherwise the server does
    bool closes = false;      // once the scout has set out
  };
  void spy(const Spying& options);
  /// What speaks against a march. The player is asked only when it is due.
  struct Warning {
    bool isDue = false;
    std::string text;
    std::optional<std::string> silencedAs = {};
  };
  /// Lets the player pick the team that sets out, once he has agreed to all warnings.
  void march(const std::vector<Warning>& warnings = {});

 private:
  static bool checkTarget(const Target& target, const engine::Weak<UIer>& panel);
  static void march(const Target& target, const engine::Weak<UIer>& panel, std::vector<Warning> warnings);
  static void pickTeam(const Target& target, const engine::Weak<UIer>& panel);

  const Target target_;
};
