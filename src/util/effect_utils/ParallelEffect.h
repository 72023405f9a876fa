#pragma once

#include "util/effect_utils/EffectGroup.h"

/// Effects that start together. It has no end of its own: its effects have theirs.
class ParallelEffect : public EffectGroup {
 public:
  using EffectGroup::EffectGroup;
  /// Once the others run, the caller starts it.
  void addEffect(EffectPtr effect) { _effectLst.push_back(std::move(effect)); }

 private:
  void _execute() override {
    BaseEffect::_execute();
    const auto effects = _effectLst;
    for (const auto& effect : effects) effect->run();
  }
};
