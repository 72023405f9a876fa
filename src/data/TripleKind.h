#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "types/Triple.h"

struct AttrData;

/// What the game does with one type of triples, an `E_ROLE_ATTR_TYPE`. A feature adds its own types beside
/// its store:
///
///     static const TripleEntry resources(E_ROLE_ATTR_TYPE::RESOURCE, {
///         .held = [](int id) { return Game->ccBuildingCom->getResourceNum(id); },
///     });
///
/// Whatever is left out goes the usual way.
struct TripleKind {
  /// How much of it the player has. Usually it can't be held.
  std::function<std::int64_t(int id)> held = {};
  /// Whether he meets the triple. Usually when he holds its amount.
  std::function<bool(const Triple&)> isEnough = {};
  /// Leads the player on when he doesn't. Usually to the screen that tells where to get it.
  std::function<void(const Triple&, const std::string& tip)> whenShort = {};
  /// The condition in words, or in few words. Usually there are none.
  std::function<std::string(const Triple&, bool isShort)> condition = {};
  /// Opens what tells about it. Usually the screen that describes things of the bag.
  std::function<void(const Triple&)> describe = {};
  /// Completes its name, icon, colour and frame. Usually the row of `AttrTransConfig` says it all.
  std::function<void(const Triple&, AttrData&)> show = {};
};

/// Adds a type to the table of kinds.
class TripleEntry {
 public:
  TripleEntry(int type, TripleKind kind);
};

/// One that goes the usual way in everything, for types that no feature has added.
const TripleKind& tripleKind(int type);
