#pragma once

#include <algorithm>
#include <cstddef>
#include <iterator>

namespace server {

/// Whatever players can make longer without end is cut, as a client lists it in one frame. The oldest stands
/// first; it goes unless `mayGo` keeps it, and then the next one does. The newest always stays.
template <class Records, class MayGo>
void forgetOldest(Records& records, std::size_t most, MayGo mayGo) {
  while (records.size() > most) {
    const auto newest = std::prev(records.end());
    const auto oldest = std::find_if(records.begin(), newest, mayGo);
    if (oldest == newest) return;
    records.erase(oldest);
  }
}
template <class Records>
void forgetOldest(Records& records, std::size_t most) {
  forgetOldest(records, most, [](const auto&) { return true; });
}

}  // namespace server
