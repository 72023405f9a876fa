#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The texts whose keys end in 1, 2 and so on, up to the first that is missing.
std::vector<std::string> textFamily(std::string_view key);
/// One of them by chance, another than the last one if there are several.
std::string pickText(std::string_view key, std::string_view last = {});
