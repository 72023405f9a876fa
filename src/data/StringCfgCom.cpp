#include "data/StringCfgCom.h"

StringCfgCom stringCfgCom;

bool StringCfgCom::load() { return true; }

std::string StringCfgCom::content(std::string_view key) const {
  const auto found = texts_.find(key);
  return found == texts_.end() ? std::string() : found->second;
}
