// Furniture as a reward: its amount is the piece, a key of `JiaJuConfig`.

#include "config/JiaJuConfig.h"
#include "data/AttrCom.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"

namespace {

void show(const Triple& triple, AttrData& data) {
  const auto piece = static_cast<std::int64_t>(triple.amount);
  const auto* row = JiaJuConfig.find(piece);
  if (triple.id != E_FISH_ATTR::FURNITURE || !row) return;
  data.name = row->name;
  data.icon = JiaJuConfig.icon(piece);
}

const TripleEntry furnitureEntry(E_ROLE_ATTR_TYPE::FISH, {.show = show});

}  // namespace
