/*
 * Links chip items to the talismans they make. A chip's recipe names a card item, the card's first
 * effect names the talisman, and the talisman's own row gives the slot.
 */
#include "config/BaseTalismanConfig.h"

#include "config/ItemConfig.h"

namespace {

constexpr int kCard = 3;
constexpr int kTalismanChip = 11;

/// From the chip to the talisman's card, and from there to the talisman.
TalismanCombine combineOf(const ItemConfigRow& chip) {
  const ItemConfigRow* card = ItemConfig.find(chip.chip_compose[0][1].toInt());
  // A missing card or one without effects gives talisman 0; a talisman without a row gives slot 0.
  const std::int64_t talisman = card && !card->effect_param.empty() ? card->effect_param.front().id : 0;
  const BaseTalismanConfigRow* row = BaseTalismanConfig.find(talisman);
  return {talisman, chip.chip_compose[1].toInt(), row ? row->pos : 0};
}

}  // namespace

const Index<std::int64_t, TalismanCombine> TalismanCombineMap([] {
  std::map<std::int64_t, TalismanCombine> chips;
  for (const ItemConfigRow& item : ItemConfig.getRows()) {
    if (item.type == kCard && item.subtype == kTalismanChip) chips.emplace(item.tid, combineOf(item));
  }
  return chips;
});

std::string BaseTalismanConfigTable::ex_spine_ani(Key id) const {
  const std::string& figure = rowOf(id).ex_spine_ani;
  // An empty cell and "0" both mean no figure; other values go on to the base accessor.
  return figure.empty() || figure == "0" ? std::string() : BaseTalismanConfigBase::ex_spine_ani(id);
}
