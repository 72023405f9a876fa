/*
 * Shows a window about a talisman's chips, starting from nothing but the chips' tool id. ToolDB
 * leads from that id to the talisman, and TalismanDB gives the talisman's data at its maximum,
 * from which the skill's description comes. Other code gets in through openTalismanChipTipsUI,
 * which puts the window at the order of dialogs.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolDB.h"

using engine::get;

namespace {

/// Describes the chips of a talisman, with the skill that it can have one day.
class CCTalismanChipTipsUI : public UIer {
 public:
  explicit CCTalismanChipTipsUI(int tool) : UIer("CCTalismanChipTipsUI", Game->talismanCom) {
    const Triple chips{E_ROLE_ATTR_TYPE::TOOL, tool};
    // Worked out from the id, not from a talisman that the player owns, so the skill shown doesn't
    // depend on his progress.
    const TalismanData best = TalismanDB::parseMaxTalismanDataByTid(ToolDB::getTalismanIdByChipId(tool));
    setViewType(ViewType::partScr);
    loadFullCsb("ui/talisman/CCTalismanChipTipsUI.csb");
    showThing(get<engine::Widget>(*root_, "panMain/panItem"), chips);
    showUseConditions(get<engine::Text>(*root_, "panMain/labCondtion"), chips);
    write(*root_, {{"panMain/labSkill", getSkillData(best.skill).desc}});
  }
};

}  // namespace

static const ScreenEntry ccTalismanChipTipsUIEntry("ui.talisman.CCTalismanChipTipsUI", "CCTalismanChipTipsUI",
                                                   [] { Game->talismanCom->openTalismanChipTipsUI(23117); });

void TalismanCom::openTalismanChipTipsUI(int tool) {
  std::make_shared<CCTalismanChipTipsUI>(tool)->addToScene(UIZorder::Dialog);
}
