#pragma once

#include <string>
#include <vector>

#include "types/Triple.h"

/// What a question says that something costs, such as "元宝*30、催工符*2".
std::string costText(const std::vector<Triple>& cost);
