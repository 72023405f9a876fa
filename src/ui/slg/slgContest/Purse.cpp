/*
 * Writes a row of currencies with what the player holds of each. The amounts are read from the
 * game at the time of the call, so a caller has to call again once they have changed.
 */
#include "ui/slg/slgContest/Purse.h"

#include "GameClass.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "types/Triple.h"
#include "ui/common/ItemCell.h"
#include "util/common_util/Numbers.h"

void showPurse(engine::Node& root, const std::vector<std::pair<int, int>>& currencies) {
  fillPlaces(root, "panMain/res", currencies, [](engine::Widget& place, const std::pair<int, int>& currency) {
    const std::int64_t held = Game->getNum(currency.first, currency.second);
    initTinyIconAndTips(engine::get<engine::ImageView>(place, "imgIcon"),
                        {currency.first, currency.second, static_cast<double>(held)});
    write(place, {{"txtNum", common_util::unitConvert(held)}});
  });
}
