#pragma once

#include <map>

/// Fight attributes by `E_FIGHT_ATTR`.
using FightAttrs = std::map<int, double>;
