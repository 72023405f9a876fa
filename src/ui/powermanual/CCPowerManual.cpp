/*
 * Shows two pages of a manual: ratings of the player's strength against recommended values, and
 * places where resources can be found. The ratings come ready and sorted from `getPowerRatings()`
 * and are fetched again when the screen reappears, while the resources are plain config rows,
 * listed once. Tabs switch between the two lists by visibility alone, so both are filled from the
 * start. The button of a line leads to a feature or to the ways of gaining something.
 */
#include <array>

#include "GameClass.h"
#include "config/PowerManualConfig.h"
#include "config/PowerManualResConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/powermanual/PowerRating.h"
#include "ui/tool/ToolCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Tells the player where to grow stronger, and where to get what that takes.
class CCPowerManual : public UIer {
 public:
  // The tabs in the layout must carry these numbers as their tags, since `showPage` compares them
  // directly.
  enum Page { SOURCE_PAGE = 1, GET_PAGE = 2 };
  explicit CCPowerManual(int page);

 private:
  /// Whatever has led him away from here may have made him stronger.
  void changeVisible(bool visible) override;
  void showPage(int page);
  void showRatings();
  static void showRating(Widget& cell, const PowerRating& rating);
  static void showResource(Widget& cell, const PowerManualResConfigRow& row);
  static void findResource(const PowerManualResConfigRow& row);

  std::shared_ptr<engine::ScrollView> lvSource_;
  std::shared_ptr<engine::ScrollView> lvGet_;
  std::shared_ptr<Widget> itemSource_;
  std::shared_ptr<Widget> itemGet_;
};

CCPowerManual::CCPowerManual(int page) : UIer("CCPowerManual", Game->dungeonCom) {
  loadFullCsb("ui/powerManual/CCPowerManual.csb");
  bindWidgetList(*root_, {
                             {"panMain/lvSource", lvSource_},
                             {"panMain/lvGet", lvGet_},
                             {"panMain/itemSource", itemSource_},
                             {"panMain/itemGet", itemGet_},
                         });
  const auto choose = [this](engine::CheckBox& tab, bool) { showPage(tab.getTag()); };
  auto& tabs = RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"), {.callback = {this, choose}});
  // A number other than `GET_PAGE` opens the ratings; passed on as it is, an unknown one would
  // leave both lists hidden.
  tabs.setRadioSelected(page == GET_PAGE ? GET_PAGE : SOURCE_PAGE);
  // Only the ratings are drawn again. The resources below don't depend on the player's state and
  // are filled just here.
  redrawOn({{{}, [this] { showRatings(); }}});

  using Row = const PowerManualResConfigRow*;
  // These point into the config table, and the click handlers keep references to the same rows, so
  // the table must stay in place while the screen lives.
  std::vector<Row> resources;
  for (const auto& row : PowerManualResConfig.getRows()) resources.push_back(&row);
  showList<Row>(*lvGet_, *itemGet_, resources,
                {this, [](Widget& cell, Row row) { showResource(cell, *row); }});
}

void CCPowerManual::changeVisible(bool visible) {
  // Asked before the base class changes the visibility: only the step from hidden to visible needs
  // new ratings, not a repeated call while already shown.
  if (visible && !isVisible()) requestRefresh();
  UIer::changeVisible(visible);
}

void CCPowerManual::showPage(int page) {
  lvSource_->setVisible(page == SOURCE_PAGE);
  lvGet_->setVisible(page == GET_PAGE);
}

void CCPowerManual::showRatings() {
  showList<PowerRating>(*lvSource_, *itemSource_, getPowerRatings(),
                        {this, [](Widget& cell, const PowerRating& rating) { showRating(cell, rating); }});
}

void CCPowerManual::showRating(Widget& cell, const PowerRating& rating) {
  constexpr std::array kIcons{"gameres/common/board_dk83.png", "gameres/common/board_dk84.png",
                              "gameres/common/board_dk82.png"};
  const PowerManualConfigRow& row = *rating.row;
  // Levels start at 1 and the arrays at 0, so `NORMAL`, which is 2, takes the second text and the
  // second icon.
  const auto level = static_cast<std::size_t>(rating.getLevel() - PowerRating::LOW);
  // Missing equipment goes before the level, as a rating of nothing would say little. A row with
  // fewer texts than levels leaves the text empty.
  write(cell, {{"title", row.title},
               {"evlTxt", rating.isLacking          ? stringCfgCom.content("equip_none")
                          : level < row.desc.size() ? row.desc[level]
                                                    : ""},
               {"noOpen", Game->gameSystemCom->getSystemOpenConditionStr(rating.system)}});
  get<engine::ImageView>(cell, "imgAttr").loadTexture(row.icon);
  get<engine::ImageView>(cell, "evlIcon").loadTexture(kIcons[level]);
  // The evaluation and the condition for opening exclude each other: a closed feature shows only
  // the latter.
  for (const char* shown : {"evlIcon", "evlTxt"}) get<Widget>(cell, shown).setVisible(rating.isOpen);
  get<Widget>(cell, "noOpen").setVisible(!rating.isOpen);

  // A closed feature, or one without a recommendation, gets a full bar of 1 out of 1, which also
  // keeps zero from becoming the maximum. Otherwise 30 of 50 fills the bar to three fifths.
  const bool isFull = !rating.isOpen || rating.recommended <= 0;
  Progress progress{.nCurNum = isFull ? 1 : rating.current, .nMaxNum = isFull ? 1 : rating.recommended};
  progress.sDes = rating.isOpen ? engine::formatText("%d/%d", rating.current, rating.recommended) : "";
  Game->componentRender->renderLoadingBar(get<Widget>(cell, "pb"), progress);

  auto& go = get<Widget>(cell, "btnGoto");
  changeEnabled(go, rating.isOpen);
  // The handler runs long after this call, when `rating` may be gone, so it takes copies of the
  // two values it needs.
  const auto lead = [isLacking = rating.isLacking, link = row.funcid] {
    // Without any equipment the feature itself would not help him, so he is led to where equipment
    // can be gained.
    if (isLacking) return Game->toolCom->openGainWayOfKind(E_ROLE_ATTR_TYPE::EQUIP);
    Game->gameSystemCom->Goto(link);
  };
  bindClickFunc(go, {&cell, lead});
}

void CCPowerManual::showResource(Widget& cell, const PowerManualResConfigRow& row) {
  write(cell, {{"title", row.title}, {"desc", row.desc}});
  get<engine::ImageView>(cell, "imgAttr").loadTexture(row.icon);
  bindClickFunc(get<Widget>(cell, "btnGoto"), {&cell, [&row] { findResource(row); }});
}

/// A single number is a kind of things as a whole.
void CCPowerManual::findResource(const PowerManualResConfigRow& row) {
  // A row must have at least one number in `type`. With two, such as {2, 301}, the second picks a
  // single thing of that kind.
  const int type = static_cast<int>(row.type[0]);
  if (row.type.size() >= 2) {
    Game->toolCom->openGainWayUI({type, static_cast<int>(row.type[1])});
  } else {
    Game->toolCom->openGainWayOfKind(type);
  }
}

}  // namespace

static const ScreenEntry ccPowerManualEntry("ui.powermanual.CCPowerManual", "CCPowerManual",
                                            [] { Game->dungeonCom->openPowerManualView(); });

// Defined beside the screen, so that its class can stay local to these lines. The pointer made
// here is temporary; from then on the scene keeps the screen alive.
void DungeonCom::openPowerManualView(int page) { std::make_shared<CCPowerManual>(page)->addToScene(); }
