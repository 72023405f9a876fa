/*
 * Keeps a table of factories by name, with `NodeAction` in it from the start. A lookup hands out a
 * copy, which stays usable when the name is removed or given to another factory.
 */
#include "util/effect_utils/EffectManager.h"

#include "GameClass.h"
#include "util/effect_utils/NodeAction.h"

static const GameModule effectManagerModule("util.effect_utils.EffectManager", &GameClass::effectManager);

EffectManager::EffectManager() {
  addEffect("NodeAction", [](engine::Node& unit, const engine::Value& args, engine::Callback callback) {
    return std::make_shared<NodeAction>(unit, args, std::move(callback));
  });
}

EffectManager::Factory EffectManager::getEffectByName(const std::string& name) const {
  const auto found = effectList_.find(name);
  return found == effectList_.end() ? nullptr : found->second;
}
