#include "util/effect_utils/EffectManager.h"

#include "GameClass.h"

static const GameModule entry("util.effect_utils.EffectManager", &GameClass::effectManager);

EffectManager::Factory EffectManager::getEffectByName(const std::string& name) const {
  const auto found = _effectList.find(name);
  return found == _effectList.end() ? nullptr : found->second;
}
