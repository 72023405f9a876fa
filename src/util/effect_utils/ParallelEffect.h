#pragma once

#include "util/effect_utils/EffectGroup.h"

/// Effects that start together. It has no end of its own: its effects have theirs.
class ParallelEffect : public EffectGroup {
 public:
  using EffectGroup::EffectGroup;
  /// Once the others run, the caller starts it.
  void addEffect(EffectPtr effect) { effectLst_.push_back(std::move(effect)); }

 private:
  void execute_() override {
    BaseEffect::execute_();
    const auto effects = effectLst_;
    for (const auto& effect : effects) effect->run();
  }
};
