#pragma once

#include <map>

/// Fight attributes by `E_FIGHT_ATTR`.
using FightAttrs = std::map<int, double>;

/// 0 for an attribute that isn't among them.
inline double valueOf(const FightAttrs& attributes, int attribute) {
  const auto found = attributes.find(attribute);
  return found == attributes.end() ? 0 : found->second;
}
