#include "types/Triple.h"

Triple tripleOf(const engine::Value& list) {
  return {.type = static_cast<int>(list[0].toInt()),
          .id = static_cast<int>(list[1].toInt()),
          .amount = list[2].toReal(1),
          .level = static_cast<int>(list[3].toInt())};
}

std::vector<Triple> triplesOf(const engine::Value& lists) {
  std::vector<Triple> triples;
  triples.reserve(lists.size());
  for (const engine::Value& list : lists.items()) triples.push_back(tripleOf(list));
  return triples;
}

std::vector<Triple> gainsOf(const engine::Value& records) {
  std::vector<Triple> gains;
  gains.reserve(records.size());
  for (const engine::Value& record : records.items()) {
    gains.push_back({.type = static_cast<int>(record["type"].toInt()),
                     .id = static_cast<int>(record["tid"].toInt()),
                     .amount = record["num"].toReal()});
  }
  return gains;
}
