#pragma once

#include <functional>
#include <map>
#include <string>

#include "Module.h"
#include "engine/core/Value.h"
#include "util/effect_utils/BaseEffect.h"

namespace engine {
class Node;
}

/// The effects that data can ask for by name.
class EffectManager : public Module {
 public:
  /// Makes an effect for its target from a record of parameters.
  using Factory =
      std::function<EffectPtr(engine::Node& unit, const engine::Value& args, engine::Callback callback)>;

  EffectManager();
  void addEffect(const std::string& name, Factory factory) { effectList_[name] = std::move(factory); }
  void removeEffect(const std::string& name) { effectList_.erase(name); }
  /// Empty when there is none.
  Factory getEffectByName(const std::string& name) const;

 private:
  std::map<std::string, Factory> effectList_;
};
