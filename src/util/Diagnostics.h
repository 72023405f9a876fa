#pragma once

#include <string_view>

/// Developer builds only: how much memory the program uses, under a label.
void printMemoryUsage(std::string_view label);
