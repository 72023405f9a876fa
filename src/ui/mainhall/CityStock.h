#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "types/Triple.h"

namespace engine {
class Value;
}

/// The city's resources, `E_BUILDING_SOURCE`, and the room for them in the warehouse.
class CityStock {
 public:
  std::int64_t getResourceNum(int resource) const;
  std::int64_t getResCapacity(int resource) const;
  bool isResFull(int resource) const { return getResCapacity(resource) <= getResourceNum(resource); }

  /// What has come in since the last reset, by resources. The HUD lets it fly.
  const std::map<int, std::int64_t>& getAnmResQueue() const { return gained_; }
  void resetAnmResQueue() { gained_.clear(); }

 protected:
  /// The whole stock, of which nothing is news.
  void fillStock(const engine::Value& list);
  /// Tells of each, and at the end of all.
  void updateStock(const engine::Value& list);
  void clearStock();

 private:
  std::map<int, std::int64_t> held_;
  std::map<int, std::int64_t> gained_;
};
