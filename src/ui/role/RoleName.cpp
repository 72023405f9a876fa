/*
 * Joins one random word from each of three lists; an empty list is skipped, since its last index
 * would be -1.
 */
#include "ui/role/RoleName.h"

#include "config/RoleNameConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"

std::string drawRoleName() {
  std::string name;
  for (const char* const part : {"name1", "name2", "name3"}) {
    const auto& words = RoleNameConfig.value(part);
    if (words.empty()) continue;
    const auto last = static_cast<std::int64_t>(words.size()) - 1;
    name += words[static_cast<std::size_t>(engine::randomSource().whole(0, last))];
  }
  return name;
}
