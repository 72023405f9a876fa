#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

/// Kinds of talismans. Each has its own slot in a lineup.
namespace ETalismanPos {
enum Type {
  Main = 1,
  Sub = 2,
  Assist = 3,
};
}  // namespace ETalismanPos

/// A talisman of the player, or one that is only shown: somebody else's, or what a type can become.
struct TalismanData {
  std::int64_t id = 0;  // 0 when the player doesn't have it
  int tid = 0;          // its type, a key of `BaseTalismanConfig`
  int level = 0;
  int star = 1;
  std::int64_t exp = 0;  // of strengthening, in all
  bool is_lock = false;
  bool is_deploy = false;  // stands in a team on the world map; the one that defends doesn't count

  // --- what follows from its type, level and star ---
  std::string name;
  int pos = ETalismanPos::Main;
  int quality = 1;
  int color = 1;      // of its frame
  int is_master = 0;  // chooses what its levels cost
  int max_level = 0;  // with this star
  int skill = 0;
  std::int64_t power = 0;
  int chip_id = 0;  // so many of these items make one
  std::int64_t need_chip_num = 1;

  bool isFree() const { return !is_lock && !is_deploy; }
  /// Such ones aren't used up or taken apart without a question.
  bool isPrecious() const { return quality >= 4; }
  bool operator==(const TalismanData&) const = default;
};

/// Talismans that another one uses up for its next star.
struct TalismanMaterial {
  int tid = 0;  // 0: any of the kind
  int pos = ETalismanPos::Main;
  int star = 1;
  std::size_t count = 0;
};
