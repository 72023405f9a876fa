#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/core/Object.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class LoadingBar;
class Node;
class Widget;
}  // namespace engine
class Spine;

/// Shows that the player has gained cultivation: pearls fly to a bar, which then fills. It belongs to a
/// screen and may not outlive its widgets.
class DhAddExpEffectCtrl : public engine::Object {
 public:
  /// The glow lies over the filled part of the bar and holds the effect.
  DhAddExpEffectCtrl(engine::Node& layer, engine::LoadingBar& bar, engine::Widget& glow, std::string effect);

  /// What the owner's texts show while the bar fills.
  struct Progress {
    float percent;
    std::int64_t exp;
    std::int64_t threshold;  // what the next rank takes, 0 for the last one
    bool done;
  };
  struct Gain {
    engine::Vec2 beWorldPos;
    std::optional<engine::Vec2> endPos = {};  // in the layer; the end of the bar's filled part when not given
    int count = 5;
    double fFlyTime = 1;
    float fOffSetY = 0;
    double firstShowTime = 0.1;
    double fStayTime = 0.04;
    double fDelayTime = 0.08;
    float fRandPosX = 25;
    std::optional<double> fProgress = {};  // when the bar starts to fill, if it does
    engine::Handler<void(const Progress&)> fProCallBack = {};
    bool bNotCheckLastDh = false;  // also when nothing has been gained since the last time
  };
  void showGetDhExpAnim(const Gain& gain);

 private:
  std::shared_ptr<Spine> makePearl();
  void fly(int index, engine::Vec2 start, engine::Vec2 end, const Gain& gain);
  void fillBar(const engine::Handler<void(const Progress&)>& tell);
  void showPercent(float percent);

  engine::Node& layer_;
  engine::LoadingBar& bar_;
  engine::Widget& glow_;
  std::string effect_;
  std::int64_t shownExp_;
  std::vector<std::shared_ptr<Spine>> idlePearls_;
  std::shared_ptr<Spine> flash_;
  engine::Timer filling_;
};
