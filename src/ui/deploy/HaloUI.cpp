/*
 * Shows the steps of one race's resonance and greys out those that the lineup hasn't reached. The
 * constructor works out how many companions count, and showRow() colours each step by comparing
 * its number with that.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/ListFilling.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/DeployCom.h"

using engine::get;
using engine::Widget;

namespace {

/// What companions of one race do together, the more of them the better.
class HaloUI : public UIer {
 public:
  HaloUI(int race, int count, const DeployParams& params);

 private:
  static void showRow(Widget& row, const HaloData& halo, bool isReached);
};

HaloUI::HaloUI(int race, int count, const DeployParams& params) : UIer("HaloUI", Game->deployCom) {
  constexpr int kNone = 3;  // marks a lineup in which no race resonates
  loadFullCsb("ui/deploy/haloUI.csb");
  setViewType(ViewType::partScr);
  write(*root_, {{"panMain/txtTitle", DeployDB::getHaloTitleStr(race)}});
  get<Widget>(*root_, "panMain/labDesc").setVisible(params.battle_type == E_BATTLE_TYPE::MONSTER_DUP);
  // For race 0 the count carries an offset of 3: a count of 3 means 0 companions, so a step that
  // needs 1 stays grey. Other races use their count as it is: 4 reaches the steps for 3 and 4 but
  // not for 5.
  const int owned = race == 0 ? count - kNone : count;
  updateItems(get<engine::ListView>(*root_, "panMain/lv"), DeployDB::getHaloDataList(race, params),
              {this, [owned](Widget& row, const HaloData& halo, std::size_t) {
                 showRow(row, halo, halo.num <= owned);
               }});
}

void HaloUI::showRow(Widget& row, const HaloData& halo, bool isReached) {
  constexpr engine::Color kMissing{123, 111, 111};
  write(row, {{"labTitle", halo.title}, {"labDesc", halo.desc}});
  // A reached step keeps the colours of the layout.
  if (isReached) return;
  for (const char* label : {"labTitle", "labDesc"}) setTextColor(get<engine::Text>(row, label), kMissing);
}

}  // namespace

// Opened by its name, the screen has no lineup to go by and shows race 1 with a count of 4.
static const ScreenEntry haloUIEntry("ui.deploy.HaloUI", "HaloUI", [] { Game->deployCom->openHaloUI(1, 4); });

void DeployCom::openHaloUI(int race, int count, const DeployParams& params) {
  std::make_shared<HaloUI>(race, count, params)->addToScene();
}
