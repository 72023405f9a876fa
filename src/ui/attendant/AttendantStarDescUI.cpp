/*
 * Opens a small window that lists the growth attributes of one companion. The constructor does all
 * the work: it reads `apti_attr` once and keeps no reference to the companion, so later changes to
 * the record don't show until the window is opened again.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttrPanel.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"

namespace {

/// How fast a companion grows at its star.
class AttendantStarDescUI : public UIer {
 public:
  explicit AttendantStarDescUI(const AttendantData& companion)
      : UIer("AttendantStarDescUI", Game->attendantCom) {
    loadFullCsb("ui/attendant/attendantStarDescUI.csb");
    setViewType(ViewType::partScr);
    // No gains are passed, so any "labAttrAdd" in the panel is hidden.
    showAttrPanel(engine::get<engine::Widget>(*root_, "panMain/panAttr"), companion.apti_attr);
  }
};

}  // namespace

static const ScreenEntry attendantStarDescUIEntry("ui.attendant.AttendantStarDescUI", "AttendantStarDescUI",
                                                  [] {
                                                    Game->attendantCom->openAttendantStarDescUI(
                                                        Game->attendantDB->getAttendantDataByTid(2101));
                                                  });

// The pointer is dereferenced at once, so it must not be null.
void AttendantCom::openAttendantStarDescUI(const AttendantPtr& companion) {
  std::make_shared<AttendantStarDescUI>(*companion)->addToScene();
}
