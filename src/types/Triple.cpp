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
