#pragma once

#include <map>
#include <string>

/// Replaces colours of a drawing, each written like "#F6E0C9".
std::string recolor(const std::string& svg, const std::map<std::string, std::string>& colors);
