/*
 * Keeps a table from type to handler, built on first use, so that keepers constructed during
 * static initialisation can fill it in any order.
 */
#include "server/Keeper.h"

#include <map>

namespace server {
namespace {

std::map<int, Keeper::TakeIn>& keepers() {
  static std::map<int, Keeper::TakeIn> all;
  return all;
}

}  // namespace

Keeper::Keeper(int type, TakeIn takeIn) { keepers()[type] = takeIn; }

Keeper::TakeIn Keeper::find(int type) {
  const auto found = keepers().find(type);
  return found == keepers().end() ? nullptr : found->second;
}

}  // namespace server
