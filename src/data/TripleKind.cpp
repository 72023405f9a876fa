#include "data/TripleKind.h"

#include <map>

namespace {

std::map<int, TripleKind>& kinds() {
  static std::map<int, TripleKind> table;
  return table;
}

}  // namespace

TripleEntry::TripleEntry(int type, TripleKind kind) { kinds().emplace(type, std::move(kind)); }

const TripleKind& tripleKind(int type) {
  static const TripleKind usual;
  const auto found = kinds().find(type);
  return found == kinds().end() ? usual : found->second;
}
