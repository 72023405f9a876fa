#pragma once

/// A companion's role in a fight.
namespace E_ATTENDENT_TYPE {
enum Type {
  ATK = 1,
  MATK = 2,
  DEFENSE = 3,
  CONTROL = 4,
  DATK = 5,
};
}  // namespace E_ATTENDENT_TYPE

/// The item that restores a companion's spirit.
inline constexpr int SpitetItemId = 10226;
