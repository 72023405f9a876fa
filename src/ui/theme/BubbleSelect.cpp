/*
 * Offers the kinds of balloon for choice. Each config row becomes an entry with its price, its
 * fullness limit as a note and its awards, and the shared choice screen calls back into ThemeCom
 * when the player picks or buys one.
 */
#include "GameClass.h"
#include "config/BallonAwardConfig.h"
#include "config/BallonConfig.h"
#include "data/StringCfgCom.h"
#include "types/ThemeType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/theme/KindChoice.h"
#include "ui/theme/ThemeCom.h"

static const ScreenEntry bubbleSelectEntry("ui.theme.BubbleSelect", "BubbleSelect",
                                           [] { Game->themeCom->openSelectBubble(); });

void ThemeCom::openSelectBubble() {
  std::vector<GameKind> kinds;
  for (const BallonConfigRow& row : BallonConfig.getRows()) {
    // Two ids are in play: the row's id names the kind and looks up the awards, while tid only
    // fills the item.
    kinds.push_back({.id = static_cast<int>(row.id),
                     .item = static_cast<int>(row.tid),
                     .name = row.name,
                     .note = stringCfgCom.contentfmt("bubble_full", row.blast_full),
                     .price = row.price,
                     .awards = BallonAwardConfig.show_award(row.id)});
  }
  // Both callbacks get the kind's id from above, not the item's.
  openKindChoice({.screen = "BubbleSelect",
                  .game = E_THEME_ACTIVITY::BUBBLE,
                  .title = stringCfgCom.content("bubble_choose"),
                  .chosen = kChosen,
                  .kinds = kinds,
                  .choose = [this](int kind) { setCurBalloon(kind); },
                  .buy = [this](int kind) { c2sBuyTools(kind); }});
}
