#pragma once

#include <functional>
#include <vector>

using Jobs = std::vector<std::function<void()>>;

/// Does all of them on all cores, in any order. What fails is named; answers whether all went well.
bool runAll(const Jobs& jobs);
