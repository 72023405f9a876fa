#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "types/CommType.h"
#include "types/Triple.h"
#include "util/Hold.h"

/// Short feedback that never stops the player: toasts, tips of the server, icons that fly into the HUD, and
/// the banner with the player's new power.
class PerformMgr : public BaseCom {
 public:
  PerformMgr();
  void clear() override;

  /// A toast; while messages are locked only `force` gets through.
  void pushMsg(const std::string& text, const engine::Callback& done = {}, bool force = false,
               double hold = 1);
  /// The panel with an icon, which shows the newest tip.
  void showTips(const std::string& text, const std::string& icon);
  /// Icons of the gains fly into the HUD; not over pop-ups.
  void showFlyTools(const std::vector<Triple>& gains);

  enum class Toasts { Dropped, Delayed };
  /// While a battle or a long animation plays, toasts and flying icons are dropped, and the banner waits: for
  /// as long as anybody holds such an answer. What comes during a story or a draw is told afterwards.
  Hold holdMsg(Toasts toasts = Toasts::Dropped);
  bool isLockMsg() const { return holders_ > 0; }
  /// Banners wait until they are enabled.
  void setPowerUpEffEnabled(bool enabled) { powerEff_ = enabled; }
  bool isPowerUpEffEnabled() const { return powerEff_; }
  /// The player has read it beside the lineup that will bring it. Once it has come it isn't told again.
  void foretellPower(std::int64_t gain) { foretold_ = gain; }

 private:
  struct PowerChange {
    std::int64_t before;
    std::int64_t now;
  };
  template <class View>
  View* show(const char* name, int z = UIZorder::ToolGain);
  void update(double dt) override;
  void onServerTip(int id);
  void onAttrAdd(const engine::Value& change);
  void playPowerUp(PowerChange change);
  void tellHeld();

  int holders_ = 0;
  int delays_ = 0;                         // of the holders, those who only delay toasts
  std::vector<engine::Callback> delayed_;  // each shows a toast
  bool powerEff_ = true;
  std::optional<PowerChange> held_;
  std::optional<std::int64_t> foretold_;
};
