/*
 * Hands pause, resume and destroy on to its effects, but pauses just running ones and resumes just
 * paused ones, so that idle ones don't start.
 */
#include "util/effect_utils/EffectGroup.h"

void EffectGroup::pause() {
  BaseEffect::pause();
  for (const auto& effect : effectLst_) {
    if (effect->getState() == EffectState::Running) effect->pause();
  }
}

void EffectGroup::resume() {
  BaseEffect::resume();
  for (const auto& effect : effectLst_) {
    if (effect->getState() == EffectState::Pause) effect->resume();
  }
}

void EffectGroup::destroy() {
  BaseEffect::destroy();
  for (const auto& effect : effectLst_) effect->destroy();
}
