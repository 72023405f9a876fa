#pragma once

#include "util/effect_utils/EffectGroup.h"

/// Effects that run one after another; over with the last.
class SequenceEffect : public EffectGroup {
 public:
  explicit SequenceEffect(std::vector<EffectPtr> effects);
  /// Puts an effect before the one that is there.
  void insertEffect(EffectPtr effect, std::size_t index);

 private:
  void execute_() override;
  void runNext();
  void follow(BaseEffect& effect);

  std::size_t next_ = 0;
};
