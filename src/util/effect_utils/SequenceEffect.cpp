#include "util/effect_utils/SequenceEffect.h"

SequenceEffect::SequenceEffect(std::vector<EffectPtr> effects) : EffectGroup(std::move(effects)) {
  for (const auto& effect : _effectLst) follow(*effect);
}

void SequenceEffect::insertEffect(EffectPtr effect, std::size_t index) {
  follow(*effect);
  if (index < next_) ++next_;
  _effectLst.insert(_effectLst.begin() + static_cast<std::ptrdiff_t>(index), std::move(effect));
}

void SequenceEffect::follow(BaseEffect& effect) {
  effect.addCallback({this, [this] { runNext(); }});
}

void SequenceEffect::_execute() {
  BaseEffect::_execute();
  next_ = 0;
  runNext();
}

void SequenceEffect::runNext() {
  if (next_ == _effectLst.size()) {
    _end();
  } else {
    _effectLst[next_++]->run();
  }
}
