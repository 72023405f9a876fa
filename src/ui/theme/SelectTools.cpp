/*
 * Opens the choice of a bait for fishing. Each row of the bait table becomes a GameKind with its
 * name, note, price and possible awards, and KindChoice does the rest.
 */
#include "GameClass.h"
#include "config/FishBaitConfig.h"
#include "config/ItemConfig.h"
#include "config/ThemeActivityShopConfig.h"
#include "data/StringCfgCom.h"
#include "types/ThemeType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/theme/KindChoice.h"
#include "ui/theme/ThemeCom.h"

static const ScreenEntry selectToolsEntry("ui.theme.SelectTools", "SelectTools",
                                          [] { Game->themeCom->openSelectTools(); });

// Both ways end in setCurBait(): choosing calls it directly, buying through the answer to the
// purchase. It tells kBaitChosen, the command on which the window closes.
void ThemeCom::openSelectTools() {
  std::vector<GameKind> kinds;
  for (const FishBaitConfigRow& row : FishBaitConfig.getRows()) {
    // The bait id goes back to choose and buy, while the item id serves to count the bag and find
    // the price.
    kinds.push_back({.id = static_cast<int>(row.id),
                     .item = static_cast<int>(row.item_id),
                     .name = ItemConfig.name(row.item_id),
                     .note = stringCfgCom.contentfmt("fishing_full", row.max_par),
                     .price = ThemeActivityShopConfig.price(row.item_id),
                     .awards = row.show_award});
  }
  openKindChoice({.screen = "SelectTools",
                  .game = E_THEME_ACTIVITY::FISHING,
                  .title = stringCfgCom.content("fishing_choose"),
                  .chosen = kBaitChosen,
                  .kinds = kinds,
                  .choose = [this](int bait) { setCurBait(bait); },
                  .buy = [this](int bait) { c2sBuyBait(bait); }});
}
