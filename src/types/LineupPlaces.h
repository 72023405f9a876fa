#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

/// Who stands where in a lineup: companions by their templates, and a talisman of each kind. 0 is free.
struct LineupPlaces {
  std::array<int, 5> pos{};
  std::array<std::int64_t, 3> talisman_list{};

  /// By the numbers that messages have for places: up to 10 are positions, 11 is the first talisman's, 21 the
  /// second one's and 22 the third one's. They go further than a lineup.
  void put(std::int64_t place, std::int64_t id) {
    if (place <= 10) {
      set(pos, place, id);
    } else {
      set(talisman_list, place <= 20 ? place % 10 : place % 10 + 1, id);
    }
  }

 private:
  template <class Places>
  static void set(Places& places, std::int64_t place, std::int64_t id) {
    if (place < 1 || place > static_cast<std::int64_t>(places.size())) return;
    places[static_cast<std::size_t>(place - 1)] = static_cast<typename Places::value_type>(id);
  }
};
