/*
 * Builds a small window that lists five fight attributes of the player. All the work is done once,
 * in the constructor, so an open window does not follow later changes.
 */
#include "GameClass.h"
#include "engine/core/Format.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/role/PlayerDB.h"

namespace {

/// The player's own attributes in fights.
class FightInfoUI : public UIer {
 public:
  FightInfoUI() : UIer("fightInfoUI", Game->attendantCom) {
    loadFullCsb("ui/attendant/fightInfoUI.csb");
    setViewType(ViewType::partScr);
    int line = 0;
    for (const char* attribute : {"upper_hand", "max_hp", "atk", "def", "mdf"}) {
      const auto& values = Game->playerDB->getFightData();
      const auto found = values.find(attribute);
      // The order of the names must match the layout: upper_hand goes to pan1, mdf to pan5. An
      // attribute the player lacks shows 0.
      const std::string place = engine::formatText("panMain/pan%d/lab", ++line);
      write(*root_, {{place.c_str(), std::to_string(found == values.end() ? 0 : found->second)}});
    }
  }
};

}  // namespace

static const ScreenEntry fightInfoUIEntry("ui.attendant.fightInfoUI", "fightInfoUI",
                                          [] { Game->attendantCom->openFightInfoUI(); });

void AttendantCom::openFightInfoUI() { std::make_shared<FightInfoUI>()->addToScene(); }
