/*
 * Holds each kept state as a live object and as packed bytes, and moves between the two only when
 * needed. find makes a state on its first request, fills it from the packed bytes of its name, and
 * marks it as asked for. pack writes just the marked states, clears their marks and returns the
 * whole map, including names that nobody has asked for.
 */
#include "server/States.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/Demangle.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"

namespace server {
namespace {

/// The full names of all types that are kept, by those that files know.
std::multimap<std::string, std::string>& keptTypes() {
  static std::multimap<std::string, std::string> types;
  return types;
}

}  // namespace

StateKind::StateKind(const std::type_info& type, decltype(write) writeIt, decltype(make) makeIt,
                     decltype(read) readIt)
    : write(writeIt), make(makeIt), read(readIt) {
  // "server::Letters" becomes "Letters". In a name without a colon, npos + 1 wraps round to 0 and
  // the whole name stays.
  const std::string full = engine::demangle(type.name());
  name = full.substr(full.rfind(':') + 1);
  keptTypes().emplace(name, full);
}

void States::checkNames() {
  const auto& types = keptTypes();
  for (auto type = types.begin(); type != types.end(); ++type) {
    // A multimap keeps equal names side by side, so comparing neighbours finds every clash.
    const auto next = std::next(type);
    if (next == types.end() || next->first != type->first) continue;
    throw std::logic_error(
        fmt::format("{} and {} would be kept by the same name", type->second, next->second));
  }
}

StateKind::State& States::find(const StateKind& kind) {
  Used& used = used_[&kind];
  // Marked at each request, since the caller gets a reference through which he can change the
  // state unseen.
  used.isFresh = true;
  if (used.state) return used.state;
  used.state = kind.make();
  const auto packed = packed_.find(kind.name);
  if (packed == packed_.end()) return used.state;
  try {
    kind.read(*packed->second, used.state.get());
  } catch (const std::exception& problem) {
    engine::printRelease("%s can't be read and begins anew: %s", kind.name, problem.what());
    // The failed read may have filled some fields already, so a new state replaces it.
    used.state = kind.make();
  }
  return used.state;
}

void States::renew(Packed& packed, std::string bytes) {
  // Equal bytes keep the old pointer. Changed ones get a new string, so whoever still shares the
  // old one sees no change.
  if (!packed || *packed != bytes) packed = std::make_shared<std::string>(std::move(bytes));
}

const States::AllPacked& States::pack() {
  for (auto& [kind, used] : used_) {
    if (!std::exchange(used.isFresh, false)) continue;
    // One that can't be written stays as it was, and keeps no other one back.
    engine::guarded([&] {
      // Written before the map is touched, so a throw leaves neither an empty entry nor a changed
      // one.
      std::string bytes = kind->write(used.state.get());
      renew(packed_[kind->name], std::move(bytes));
    });
  }
  return packed_;
}

}  // namespace server
