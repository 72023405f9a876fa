/*
 * Writes the city's soldiers and their maximum into a panel, both shortened by unitConvert, and
 * lets its button ask for more; the numbers stand until the next call.
 */
#include "ui/slg/slgTeam/CitySoldiers.h"

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "ui/common/Clicks.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "util/common_util/Numbers.h"

void showCitySoldiers(engine::Widget& panel) {
  using common_util::unitConvert;
  const CCBuildingCom& city = *Game->ccBuildingCom;
  write(panel,
        {{"txtSoldiers", unitConvert(city.getSoldierNum()) + "/" + unitConvert(city.getSoldierMaxNum())}});
  bindClickFunc(engine::get<engine::Widget>(panel, "btnAdd"),
                {Game->ccBuildingCom, [] { Game->ccBuildingCom->askToMakeSoldiers(); }});
}
