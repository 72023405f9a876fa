#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

#include "server/Kept.h"

namespace server {

/// A type that is kept by its name, whatever a player or the world has of it.
struct StateKind {
  using State = std::shared_ptr<void>;
  std::string name;
  std::string (*write)(const void* state);
  State (*make)();
  void (*read)(std::string_view bytes, void* state);

  StateKind(const std::type_info& type, decltype(write) writeIt, decltype(make) makeIt,
            decltype(read) readIt);
};

/// What features keep about a player or for all, in types of their own that have a `KEPT` line:
/// `states.of<Letters>()`. A file names them like their types.
class States {
 public:
  /// Shared with whoever writes it: another one takes its place when something has changed.
  using Packed = std::shared_ptr<std::string>;
  using AllPacked = std::map<std::string, Packed>;  // by their names

  /// Made when it is first asked for. Nobody keeps a reference to it beyond his own call.
  template <class State>
  State& of() {
    static_assert(Kept<State>, "A KEPT line beside the type names its fields");
    return *static_cast<State*>(find(kKind<State>).get());
  }

  /// All of them as they are by now.
  const AllPacked& pack();
  /// Those of a file, which are read once somebody asks for them.
  void unpack(AllPacked states) { packed_ = std::move(states); }

  /// Puts it in place of another one if it differs.
  static void renew(Packed& packed, std::string bytes);
  /// Throws when two types have the same name.
  static void checkNames();

 private:
  template <class State>
  static inline const StateKind kKind{
      typeid(State), [](const void* state) { return server::pack(*static_cast<const State*>(state)); },
      []() -> StateKind::State { return std::make_shared<State>(); },
      [](std::string_view bytes, void* state) { server::unpack(bytes, *static_cast<State*>(state)); }};

  StateKind::State& find(const StateKind& kind);

  struct Used {
    StateKind::State state;
    bool isFresh = true;  // asked for since it was packed last
  };
  std::map<const StateKind*, Used> used_;
  AllPacked packed_;  // what this version doesn't know stays as it is
};

}  // namespace server
