/*
 * Opens a dialog with a thing's description and what using it takes. The constructor fills the
 * whole window from the Triple, which isn't kept afterwards. openToolDescUI sorts out talisman
 * chips first and hands them to talismanCom, so no dialog is made for them here.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "types/AttrType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

using engine::get;

namespace {

/// Describes something that the player can own.
class ToolDescUI : public UIer {
 public:
  explicit ToolDescUI(const Triple& thing) : UIer("toolDescUI", Game->toolCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/tool/toolDescUI.csb");
    showThing(get<engine::Widget>(*root_, "panMain/panItem"), thing);
    showUseConditions(get<engine::Text>(*root_, "panMain/labCondtion"), thing);
  }
};

}  // namespace

static const ScreenEntry toolDescUIEntry("ui.tool.toolDescUI", "toolDescUI", [] {
  Game->toolCom->openToolDescUI({E_ROLE_ATTR_TYPE::TOOL, 10002});
});

/// A talisman's chips have a window of their own.
void ToolCom::openToolDescUI(const Triple& thing) {
  // The type is asked first, because the id is looked up in the item table.
  if (thing.type == E_ROLE_ATTR_TYPE::TOOL && ToolDB::checkIsTalismanChip(thing.id)) {
    return Game->talismanCom->openTalismanChipTipsUI(thing.id);
  }
  std::make_shared<ToolDescUI>(thing)->addToScene(UIZorder::Dialog);
}
