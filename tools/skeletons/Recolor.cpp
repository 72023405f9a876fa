#include "Recolor.h"

std::string recolor(const std::string& svg, const std::map<std::string, std::string>& colors) {
  // One pass, so that a colour that has been put in is never replaced in its turn.
  constexpr std::size_t kLength = 7;
  std::string result;
  std::size_t done = 0;
  for (std::size_t at = svg.find('#'); at != std::string::npos; at = svg.find('#', at + 1)) {
    const auto color = colors.find(svg.substr(at, kLength));
    if (color == colors.end()) continue;
    result += svg.substr(done, at - done) + color->second;
    done = at + kLength;
  }
  return result + svg.substr(done);
}
