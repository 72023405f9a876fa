/*
 * Shows, for one page of a companion's pellets, what bonus each quality would bring and which one
 * is active, together with the attributes from all the companion's pellets. The constructor reads
 * everything once and adds one row per quality through addQuality(). The companion is not kept, so
 * the window stays as it was when opened.
 */
#include "GameClass.h"
#include "config/AttInnerPelletPageConfig.h"
#include "config/ColorConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttrPanel.h"
#include "ui/attendant/Pellets.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// What a page of pellets adds once all five have a quality, and what the companion's pellets give.
class PelletDetailUI : public UIer {
 public:
  PelletDetailUI(const AttendantData& companion, int page);

 private:
  void addQuality(int quality, int count, bool isReached);
};

PelletDetailUI::PelletDetailUI(const AttendantData& companion, int page)
    : UIer("PelletDetailUI", Game->attendantCom) {
  loadFullCsb("ui/attendant/pelletDetailUI.csb");
  setViewType(ViewType::partScr);
  // Only the row whose quality equals this one is marked as active; lower qualities are worded as
  // not active too.
  const int reached = getActivateQualityByPage(companion, page);
  for (const auto& [quality, count] : getThisPageQualityNumList(companion, page)) {
    // Qualities below blue get no row. The rest appear in the order of the list.
    if (quality >= E_COLOR_TYPE::BLUE) addQuality(quality, count, quality == reached);
  }
  showAttrPanel(get<Widget>(*root_, "panMain/panAttr"), companion.pellet_attr);
}

void PelletDetailUI::addQuality(int quality, int count, bool isReached) {
  // panItem serves as the template, and the clone is made visible whatever the template's state.
  const auto row = cloneAndBind(get<Widget>(*root_, "panItem"));
  row->setVisible(true);
  const auto percent = AttInnerPelletPageConfig.percent_plus(quality);
  // The active row states just the percentage; the others also give the count of pellets.
  write(*row, {{"labQuality", getPelletQualityName(quality)},
               {"labDesc", isReached ? stringCfgCom.contentfmt("pellet_6", percent)
                                     : stringCfgCom.contentfmt("pellet_7", percent, count)}});
  setTextColor(get<Text>(*row, "labQuality"), ColorConfig.secondOf(getPelletQualityNameColor(quality)));
  // Other rows keep the colour from the layout.
  if (isReached) setTextColor(get<Text>(*row, "labDesc"), colorOfEnough(true));
  get<engine::ListView>(*root_, "panMain/lv").pushBackCustomItem(row);
}

}  // namespace

static const ScreenEntry pelletDetailUIEntry("ui.attendant.PelletDetailUI", "PelletDetailUI", [] {
  Game->attendantCom->openPelletDetailUI(1, Game->attendantDB->getAttendantDataByTid(2101));
});

// The companion is dereferenced here, so it must not be null.
void AttendantCom::openPelletDetailUI(int page, const AttendantPtr& companion) {
  std::make_shared<PelletDetailUI>(*companion, page)->addToScene();
}
