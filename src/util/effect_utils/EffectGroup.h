#pragma once

#include "util/effect_utils/BaseEffect.h"

/// Effects that pause, go on and stop together.
class EffectGroup : public BaseEffect {
 public:
  explicit EffectGroup(std::vector<EffectPtr> effects) : effectLst_(std::move(effects)) {}

  void pause() override;
  void resume() override;
  void destroy() override;

 protected:
  std::vector<EffectPtr> effectLst_;
};
