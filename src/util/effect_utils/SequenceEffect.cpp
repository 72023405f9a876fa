/*
 * Chains effects through their end callbacks: `follow` hooks `runNext` to each, which starts the
 * one at `next_` or, when none is left, ends the sequence. An empty one ends at once.
 */
#include "util/effect_utils/SequenceEffect.h"

SequenceEffect::SequenceEffect(std::vector<EffectPtr> effects) : EffectGroup(std::move(effects)) {
  for (const auto& effect : effectLst_) follow(*effect);
}

void SequenceEffect::insertEffect(EffectPtr effect, std::size_t index) {
  follow(*effect);
  // With the second of three running, `next_` is 2; an insert at 1 must make it 3, or the running
  // one would start again.
  if (index < next_) ++next_;
  effectLst_.insert(effectLst_.begin() + static_cast<std::ptrdiff_t>(index), std::move(effect));
}

void SequenceEffect::follow(BaseEffect& effect) {
  effect.addCallback({this, [this] { runNext(); }});
}

void SequenceEffect::execute_() {
  BaseEffect::execute_();
  next_ = 0;
  runNext();
}

void SequenceEffect::runNext() {
  if (next_ == effectLst_.size()) {
    end_();
  } else {
    effectLst_[next_++]->run();
  }
}
