/*
 * Shows what a soldier of one grade can carry and his fighting attributes. The constructor loads
 * the layout and only then calls showLoads and showAttributes, because both look up their rows in
 * root_. The numbers are worked out once, at opening, and aren't refreshed while the screen stays
 * open.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/SlgSoldierConfig.h"
#include "config/SystemParamConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"

using engine::get;
using engine::Widget;

namespace {

/// What a soldier of a grade carries, and how he fights.
class CCFuBing : public UIer {
 public:
  explicit CCFuBing(int grade);

 private:
  void showLoads(int grade);
  void showAttributes(int grade);
};

CCFuBing::CCFuBing(int grade) : UIer("CCFuBing", Game->ccBuildingCom) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCfubing.csb");
  write(*root_, {{"panMain/txtGrade", stringCfgCom.contentfmt("common_lv3", grade)}});
  showLoads(grade);
  showAttributes(grade);
}

void CCFuBing::showLoads(int grade) {
  const auto& weights = SystemParamConfig.value(112).items();
  // The grade's load times the player's loading factor; each row divides it by the weight of its
  // resource. A load of 100 with a factor of 1.2 and a weight of 4 gives 30.00.
  const double load = static_cast<double>(SlgSoldierConfig.loads(grade)) * Game->slgCom->getParams().loading;
  const auto show = [load](Widget& row, const engine::Value& weight) {
    const int resource = weight[0].toInt<int>();
    // Resource 0 stands for silver, which is a currency and has no id among the resources.
    const Triple thing = resource == 0 ? Triple{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER}
                                       : Triple{E_ROLE_ATTR_TYPE::RESOURCE, resource};
    initTinyIconAndTips(get<engine::ImageView>(row, "imgIcon"), thing);
    // A weight below 1 counts as 1, so a zero can't become a divisor.
    write(row, {{"txtName", Game->attrCom->getName(thing)},
                {"txt", engine::formatText("%.2f", load / std::max(weight[1].toReal(), 1.0))}});
  };
  fillPlaces(*root_, "panMain/load", weights, show);
}

void CCFuBing::showAttributes(int grade) {
  constexpr double kWhole = 10000;
  using namespace E_FIGHT_ATTR;
  // Searches by id alone and gives 0 for an attribute that the grade lacks, so its row still
  // appears.
  const auto amountOf = [](const std::vector<Triple>& list, int attribute) {
    const auto found = std::ranges::find(list, attribute, &Triple::id);
    return found == list.end() ? 0 : found->amount;
  };
  std::vector<Triple> shown;
  // These four are stored in ten-thousandths, so 25000 shows as 2.5; the two levels after them are
  // taken as they are.
  for (const int attribute : {HP, ATK, DEF, MDF}) {
    shown.push_back(
        {E_ROLE_ATTR_TYPE::FIGHT, attribute, amountOf(SlgSoldierConfig.add_attr(grade), attribute) / kWhole});
  }
  for (const int attribute : {DAM_LEVEL, RESIST_LEVEL}) {
    shown.push_back(
        {E_ROLE_ATTR_TYPE::FIGHT, attribute, amountOf(SlgSoldierConfig.level_attr(grade), attribute)});
  }
  const auto rows = engine::family<Widget>(*root_, "panMain/attr");
  // Rows and attributes are paired by position, so the order of the two loops above is the order
  // on screen; the shorter side ends the pairing.
  for (std::size_t i = 0; i < std::min(rows.size(), shown.size()); ++i) {
    get<engine::ImageView>(*rows[i], "imgIcon").loadTexture(Game->attrCom->getIcon(shown[i]));
    write(*rows[i], {{"txtName", Game->attrCom->getName(shown[i])},
                     {"txt", engine::formatText("%g", shown[i].amount)}});
  }
}

}  // namespace

static const ScreenEntry ccFuBingEntry("ui.mainhall.CCFuBing", "CCFuBing",
                                       [] { Game->ccBuildingCom->openFuBingTips(3); });

void CCBuildingCom::openFuBingTips(int grade) { std::make_shared<CCFuBing>(grade)->addToScene(); }
