#include "support/MarkWalk.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/common/GuideTarget.h"
#include "ui/equip/EquipDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/tool/ToolDB.h"

// Marks of the player himself, his bag, his companions and his talismans.
namespace {

using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

/// The first widget with this name that shows on a part of the screen.
Widget* findFirst(const char* screen, const char* part, const char* name) {
  Widget* first = nullptr;
  MarkTest::visitShown(MarkTest::find<Widget>(screen, part), [&](engine::Node& node) {
    if (!first && node.getName() == name) first = dynamic_cast<Widget*>(&node);
  });
  return first;
}

/// Taps on it; false when there is none.
bool tapFirst(MarkTest& he, const char* screen, const char* part, const char* name) {
  const Widget* const first = findFirst(screen, part, name);
  if (first) MarkTest::tap(*first), he.play(0.5);
  return first;
}

const MarkWalk role(E_SYSTEM_TYPE::ROLE, [](MarkTest& he) {
  constexpr const char* kScreen = "roleInfoUI";
  const auto enterRank = [&he] {
    he.enter();
    he.choose(kScreen, "panMain/panTabs", PlayerCom::Rank);
  };
  he.setAmount(PLAYER, E_BASE_ATTR::DH_EXP, 1000);
  he.setAmount(ASSETS, E_CURRENCY_ATTR::SILVER, 100000);
  enterRank();
  he.clickOn(kScreen, "panMain/panDH/btnUpgrade");
  he.play(2);
  he.clickOn("ComAwardContent", "panMain/pan_bg/panBgTop/BtnClose");
  he.clickOn(kScreen, "panMain/panDH/btnWorship");
  for (int rank = 0; rank < 2; ++rank) {
    he.clickOn("WorshipUI", "panMain/btnGet");
    he.closeNews();
  }
  Game->uiManager->closeAllView();

  enterRank();
  he.clickOn(kScreen, "panMain/panDH/btnBless");
  tapFirst(he, "prayUI", "panMain/lv", "btnGet");
  he.confirm();
  Game->uiManager->closeAllView();

  for (const int portrait : {82103, 82504, 82301, 82205, 82108, 82112, 82202, 82311, 82210})
    he.player().grant({{OTHER_2, 3, static_cast<double>(portrait)}});
  he.enter();
  he.clickOn(kScreen, "panMain/panBaseInfo/btnChange");
  for (int i = 0; i < 2; ++i) tapFirst(he, "roleChangeShapeUI", "panMain/lv", "imgCanActivate");
});

/// Opens a record of a list, wherever it stands there.
void tapRecord(MarkTest& he, const char* screen, int id) {
  UIer& open = *Game->uiManager->getLayer(screen);
  jumpToRecord(open, id);
  MarkTest::tap(dynamic_cast<Widget&>(*getWidgetByTag(open, id)));
  he.play(0.5);
}

const MarkWalk bag(E_SYSTEM_TYPE::TOOL, [](MarkTest& he) {
  constexpr int kEquipment = 4;
  constexpr int kBuckle = 10129;
  constexpr const char* kEquipmentPage = "EquipToolUI";
  for (const ToolData& tool : Game->toolDB->getToolListByPage(0)) he.setAmount(TOOL, tool.tool_tid, 0);
  // Iron, spirits of talismans, and the shards of a companion and of a talisman.
  for (const int shard : {10125, 10164, 14103, 23103}) {
    he.setAmount(TOOL, shard, static_cast<double>(ToolDB::getComposeCost(shard)));
    he.play();
    he.enter();
    tapRecord(he, "toolUI", shard);
    he.clickOn("ToolDetailUI", "panMain/panBtn/btnCompose");
    Game->uiManager->closeAllView();
    EXPECT_EQ(he.waiting(), 0) << shard;
  }

  he.setAmount(TOOL, kBuckle, 1);
  he.play();
  he.enter();
  he.choose("toolUI", "panMain/panTabs", kEquipment);
  he.clickOn(kEquipmentPage, "panMain/pnlNormal/pnlSlotBuy/btnSlotBuy");
  he.confirm();
  Game->uiManager->closeAllView();
  EXPECT_EQ(he.waiting(), 0);

  he.player().grant({{EQUIP, 180111, static_cast<double>(Game->equipDB->getSlotEmptyCnt())}});
  he.play();
  he.enter();
  he.choose("toolUI", "panMain/panTabs", kEquipment);
  he.clickOn(kEquipmentPage, "panMain/pnlNormal/btnDecompose");
  he.clickOn(kEquipmentPage, "panMain/pnlDecompose/btnRunDecompose");
  he.clickOn("EquipDecompose", "panMain/panFoot/btnKeep");
  he.clickOn("EquipDecomposeTips", "panMain/panFoot/btnDescompose");
});

}  // namespace
