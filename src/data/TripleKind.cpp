#include "data/TripleKind.h"

#include <map>

namespace {

std::map<int, TripleKind>& tripleKinds() {
  static std::map<int, TripleKind> table;
  return table;
}

}  // namespace

TripleEntry::TripleEntry(int type, TripleKind kind) { tripleKinds().emplace(type, std::move(kind)); }

const TripleKind& tripleKind(int type) {
  static const TripleKind usual;
  const auto found = tripleKinds().find(type);
  return found == tripleKinds().end() ? usual : found->second;
}
