#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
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
    showThing(get<engine::Widget>(*_root, "panMain/panItem"), thing);
    std::string conditions;
    const std::vector<Triple> needed = Game->attrCom->getAttrData(thing).condition;
    for (const Triple& condition : needed) {
      if (!conditions.empty()) conditions += '\n';
      conditions += Game->gameSystemCom->getConditionStr(condition);
    }
    auto& labCondition = get<engine::Text>(*_root, "panMain/labCondtion");
    labCondition.setString(conditions);
    if (Game->findUnmet(needed)) changeColor(labCondition, Game->gameSystemCom->getConditionColor(needed));
  }
};

}  // namespace

static const ScreenEntry screenEntry("ui.tool.toolDescUI", "toolDescUI", [] {
  Game->toolCom->openToolDescUI({E_ROLE_ATTR_TYPE::TOOL, 10002});
});

/// A talisman's chips have a window of their own.
void ToolCom::openToolDescUI(const Triple& thing) {
  if (thing.type == E_ROLE_ATTR_TYPE::TOOL && ToolDB::checkIsTalismanChip(thing.id)) {
    return Game->talismanCom->openTalismanChipTipsUI(thing.id);
  }
  std::make_shared<ToolDescUI>(thing)->addToScene(UIZorder::Dialog);
}
