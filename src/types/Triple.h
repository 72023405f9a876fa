#pragma once

#include <vector>

#include "engine/core/Value.h"

/// A reward, cost or condition: {7, 10001, 2} is two of item 10001. The type, an `E_ROLE_ATTR_TYPE`, says
/// what the id means.
struct Triple {
  int type = 0;
  int id = 0;
  double amount = 1;  // may be a fraction
  int level = 0;      // of a piece of equipment or a talisman

  bool operator==(const Triple&) const = default;
};

extern template class std::vector<Triple>;

/// Adds rewards or costs to a total, in which everything stands once.
void addTriples(std::vector<Triple>& total, const std::vector<Triple>& more);

/// From a list {type, id}, {type, id, amount} or {type, id, amount, level}.
Triple tripleOf(const engine::Value& list);
std::vector<Triple> triplesOf(const engine::Value& lists);

/// From records {type, tid, num}, as the server writes what players gain.
std::vector<Triple> gainsOf(const engine::Value& records);
