#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/common/UIer.h"

class Actor;

namespace engine {
class Text;
}

/// Icons on their way into the HUD, and the banner with the player's new power.
class PerformView : public UIer {
 public:
  explicit PerformView(BaseCom* owner);
  void flyTools(const std::vector<std::string>& icons, engine::Widget& target);
  void playPowerUp(std::int64_t before, std::int64_t now);
  /// No icon flies and no banner plays.
  bool isIdle() const;

 private:
  Actor& getLight();

  std::shared_ptr<engine::Widget> panAnim_;
  std::shared_ptr<engine::Widget> panBurst_;
  std::shared_ptr<engine::Widget> panTxt_;
  std::shared_ptr<engine::Text> txt_;
  std::shared_ptr<engine::Text> txtAdd_;
  std::shared_ptr<engine::Text> txtSub_;
  engine::Weak<Actor> light_;
  bool isPlaying_ = false;
};
