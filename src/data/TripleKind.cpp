/*
 * Keeps the kinds in one map that entries fill as they are constructed and lookups read.
 */
#include "data/TripleKind.h"

#include <map>

#include "util/Register.h"

namespace {

std::map<int, TripleKind>& tripleKinds() {
  // Built at first use, so entries that are static objects elsewhere find it ready.
  static std::map<int, TripleKind> table;
  return table;
}

}  // namespace

TripleEntry::TripleEntry(int type, TripleKind kind) { registerOnce(tripleKinds(), type, std::move(kind)); }

const TripleKind& tripleKind(int type) {
  static const TripleKind usual;
  const auto found = tripleKinds().find(type);
  return found == tripleKinds().end() ? usual : found->second;
}
