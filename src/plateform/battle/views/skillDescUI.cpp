/*
 * Opens a card with the icon, name and description of one entry, and closes it when the panel
 * around it is tapped. BattleCom::openDescUI is the way in: it builds the view, whose constructor
 * loads the layout, fills it through showView and sets its height by side.
 */
#include "GameClass.h"
#include "config/BuffConfig.h"
#include "config/SkillConfig.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/ScreenFit.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"

using engine::get;

namespace {

/// Describes a skill, a buff or a talisman, beside the side on which the player has tapped it.
class skillDescUI : public UIer {
 public:
  skillDescUI(BattleDescType kind, int id, SideEnum::Type side);

 private:
  template <class Table>
  void showView(const Table& table, int id);
};

skillDescUI::skillDescUI(BattleDescType kind, int id, SideEnum::Type side) : UIer("skillDescUI") {
  constexpr float kMyY = 300;
  constexpr float kEnemyY = 900;
  setViewType(ViewType::partScr);
  loadFullCsb("ui/battle/skillDescUI.csb");
  bindWidgetList(*root_, {{"panMain", {this, [this] { destroy(); }}}});
  // Every kind but a buff is looked up in SkillConfig, so a talisman has to come with the id of
  // its skill, not its own.
  if (kind == BattleDescType::BUFF) {
    get<engine::Widget>(*root_, "panMain/panItem/panTool/imgBg").setVisible(false);
    showView(BuffConfig, id);
  } else {
    showView(SkillConfig, id);
    auto& place = get<engine::Widget>(*root_, "panMain/panItem/panTool");
    clipNode(get<engine::ImageView>(place, "imgTool"), place, "battle/uires/test.png", {.zorder = 1});
  }
  const float spare = getAdaptSpaceSize().height;
  // With 100 to spare, the card stands at 1000 for the enemy and at 250 for the player.
  get<engine::Widget>(*root_, "panMain/panItem")
      .setPositionY(side == SideEnum::ENEMY ? kEnemyY + spare : kMyY - spare / 2);
}

template <class Table>
void skillDescUI::showView(const Table& table, int id) {
  const auto* row = table.find(id);
  // An unknown id leaves the card as the layout has it.
  if (!row) return;
  auto& card = get<engine::Widget>(*root_, "panMain/panItem");
  fitIconSize(get<engine::ImageView>(card, "panTool/imgTool"), table.icon(id));
  get<engine::Text>(card, "labName").setString(row->name);
  get<engine::Text>(card, "labDes").setString(row->desc);
}

}  // namespace

static const ScreenEntry battleSkillDescEntry("plateform.battle.views.skillDescUI", "skillDescUI", [] {
  Game->battleCom->openDescUI({}, 200400, SideEnum::ENEMY);
});

void BattleCom::openDescUI(BattleDescType kind, int id, SideEnum::Type side) {
  std::make_shared<skillDescUI>(kind, id, side)->addToScene();
}
