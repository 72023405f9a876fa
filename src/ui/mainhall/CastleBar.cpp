/*
 * Fills a panel with the castle's prosperity from ccBuildingCom: a bar, the two numbers and the
 * time until it's full again.
 */
#include "ui/mainhall/CastleBar.h"

#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "ui/common/Clicks.h"
#include "ui/mainhall/CCBuildingCom.h"

using engine::get;
using engine::Widget;

void showCastleBar(Widget& panel) {
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const std::int64_t now = city.getCurProsperity();
  // At least 1, as it's the divisor below; a total of 0 then gives an empty bar instead of a
  // division by zero.
  const std::int64_t total = std::max<std::int64_t>(city.getProsperity().total, 1);
  const double seconds = city.getProsperityNextRecoverFullTime();
  // 30 of 120 gives 25 percent.
  get<engine::LoadingBar>(panel, "bar").setPercent(static_cast<float>(now) * 100 / static_cast<float>(total));
  write(panel,
        {{"bar/txt", stringCfgCom.contentfmt("slg_building_upgrade13", now, total)},
         {"txtTime", stringCfgCom.contentfmt("slg_prosperity_time", TimeEx::Get24FormatStr(seconds))}});
  get<Widget>(panel, "txtTime").setVisible(seconds > 0);
  get<Widget>(panel, "btnBuy").setVisible(seconds > 0);
}
