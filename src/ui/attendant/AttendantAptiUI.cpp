/*
 * Shows a companion's aptitude within its grade and offers two actions: to spend items that raise
 * it, and to exchange chips for such items. Of the companion just the id is kept; record, grade
 * and costs are looked up anew by show() and by the buttons, so a redraw after news needs no other
 * preparation. Both buttons go through checkEnoughAndTips() before anything else happens, and
 * attendantCom sends the requests.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/AttendantAptitudeConfig.h"
#include "config/BaseAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// The grade that holds an aptitude; beyond all grades the last one.
const AttendantAptitudeConfigRow& getGrade(int aptitude) {
  const auto& grades = AttendantAptitudeConfig.getRows();
  const auto above = [aptitude](const AttendantAptitudeConfigRow& grade) {
    return aptitude < grade.region[1];
  };
  // The first grade whose upper bound lies above the aptitude wins, so the rows have to be in
  // ascending order. The bound itself belongs to the next grade: with 0 to 100 and 100 to 200, an
  // aptitude of 100 is in the second. The table needs at least one row, because back() is taken
  // when none fits.
  const auto found = std::ranges::find_if(grades, above);
  return found == grades.end() ? grades.back() : *found;
}

/// Raises a companion's aptitude by its own items, which surplus chips become.
class AttendantAptiUI : public UIer {
 public:
  explicit AttendantAptiUI(int tid);

 private:
  AttendantPtr getData() const { return Game->attendantDB->getAttendantDataByTid(tid_); }
  Triple getItem(double count) const {
    return {E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(BaseAttendantConfig.aptitude_id(tid_)), count};
  }
  // The price of a step depends on the grade and so changes as the aptitude rises; the price of an
  // exchange below is fixed for the companion.
  Triple getPointCost() const { return getItem(static_cast<double>(getGrade(getData()->apti).need_num)); }
  Triple getExchangeCost() const {
    return {E_ROLE_ATTR_TYPE::TOOL, getData()->chip_id,
            static_cast<double>(BaseAttendantConfig.exchange(tid_))};
  }
  void show();
  void upgrade();
  void exchange();

  int tid_;
  std::shared_ptr<Widget> panMain_;
};

AttendantAptiUI::AttendantAptiUI(int tid) : UIer("AttendantAptiUI", Game->attendantCom), tid_(tid) {
  loadFullCsb("ui/attendant/attendantAptiUI.csb");
  setViewType(ViewType::partScr);
  const auto explain = [] { common_util::openComContentUI(stringCfgCom.content("attendant_apti_tips")); };
  bindWidgetList(*root_, {
                             {"panMain", panMain_},
                             {"panMain/btnTips", {this, explain}},
                             {"panMain/btnUpgrade", {this, [this] { upgrade(); }}},
                             {"panMain/btnExchange", {this, [this] { exchange(); }}},
                         });
  redrawOn({{{Cmd::companion_list, Cmd::update_tool}, [this] { show(); }}});
}

void AttendantAptiUI::show() {
  const AttendantPtr companion = getData();
  const AttendantAptitudeConfigRow& grade = getGrade(companion->apti);
  const bool isMaxStar = checkMaxStar(companion->star);
  write(*panMain_, {{"labApti", stringCfgCom.contentfmt("attendant_apti_grade", grade.lv)},
                    {"labAptiValue", fmt::format("{}~{}", grade.region[0], grade.region[1])}});
  // The bar gets the whole aptitude and not the part within the grade: at 150 in a grade from 100
  // to 200 it is given 150 of 200.
  Game->componentRender->renderLoadingBar(get<Widget>(*panMain_, "panExp"),
                                          {.nCurNum = companion->apti, .nMaxNum = grade.region[1]});
  addToolAttr(get<Widget>(*panMain_, "panCost"), getPointCost(), ItemTap::getWay);
  // Left and right together show the rate: the chips that one exchange takes, and the one item it
  // brings.
  addToolAttr(get<Widget>(*panMain_, "panLeft"), getExchangeCost(), ItemTap::getWay);
  addToolAttr(get<Widget>(*panMain_, "panRight"), getItem(1));
  changeEnabled(get<Widget>(*panMain_, "btnUpgrade"), !checkAptiIsMax(companion->apti));
  // The exchange opens when the companion has its last star, and the two tips change places at the
  // same moment.
  changeEnabled(get<Widget>(*panMain_, "btnExchange"), isMaxStar);
  get<Widget>(*panMain_, "labTips1").setVisible(isMaxStar);
  get<Widget>(*panMain_, "labTips2").setVisible(!isMaxStar);
}

void AttendantAptiUI::upgrade() {
  // The cost is worked out at the tap, so after a step into the next grade it is that grade's
  // price.
  Game->checkEnoughAndTips({getPointCost()}, {this, [this] { Game->attendantCom->reqToUpgradeApti(tid_); }});
}

void AttendantAptiUI::exchange() {
  // attendantCom owns this callback, not the screen, so it takes the id by value and doesn't touch
  // this.
  const auto send = [tid = tid_](int count) { Game->attendantCom->reqToExchangeAptiId(tid, count); };
  const auto choose = [this, send] {
    Game->toolCom->openComExchangeUI(
        {.data = getItem(1), .cost_data = getExchangeCost(), .exec_func = {Game->attendantCom, send}});
  };
  // This asks for the chips of a single exchange; the count is chosen in the dialog that opens
  // afterwards.
  Game->checkEnoughAndTips({getExchangeCost()}, {this, choose});
}

}  // namespace

static const ScreenEntry attendantAptiUIEntry("ui.attendant.AttendantAptiUI", "AttendantAptiUI",
                                              [] { Game->attendantCom->openAttendantAptiUI(2101); });

void AttendantCom::openAttendantAptiUI(int tid) { std::make_shared<AttendantAptiUI>(tid)->addToScene(); }
