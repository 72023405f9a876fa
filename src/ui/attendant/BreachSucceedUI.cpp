#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/BreachSide.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

using engine::get;
using engine::Widget;

namespace {

/// Shows what a breakthrough has made of a companion.
class BreachSucceedUI : public UIer {
 public:
  BreachSucceedUI(int tid, int breachBefore);

 private:
  void showSides();
  void showGain();
  void showFigure();
  void leave();

  int tid_;
  int before_;
};

BreachSucceedUI::BreachSucceedUI(int tid, int breachBefore)
    : UIer("breachSucceedUI", Game->attendantCom), tid_(tid), before_(breachBefore) {
  constexpr double kBurst = 0.5;
  loadFullCsb("ui/attendant/breachSucceedUI.csb");
  bindWidgetList(*_root, {{"panMain/btnClose", {this, [this] { leave(); }}}});
  playEffect(get<Widget>(*_root, "panFrontSpine"), "tavern_10");
  doSthDelay({this, [this] { showFigure(); }}, kBurst);
  redrawOn({{{18000}, [this] {
               showSides();
               showGain();
             }}});
}

void BreachSucceedUI::showSides() {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid_);
  const auto show = [&](const char* side, int breach) {
    showBreachSide(get<Widget>(*_root, side), foretellBreach(*companion, breach));
  };
  show("panMain/panSides/panLeft", before_);
  if (getLevelLimit(tid_, before_ + 1) > 0) show("panMain/panSides/panRight", before_ + 1);
}

/// A new skill, or whatever else it has brought.
void BreachSucceedUI::showGain() {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid_);
  const auto talents = getTalenList(*companion);
  const bool isSkill = std::ranges::any_of(talents, [this](const Talent& talent) {
    return talent.breach == before_ + 1 &&
           std::ranges::count(talent.params, E_BASE_ATTR::SKILL_ID, &Triple::id) > 0;
  });
  auto& skill = get<Widget>(*_root, "panMain/panSkill");
  skill.setVisible(isSkill);
  if (isSkill) showSkill(skill, getBreachSkillId(tid_, before_ + 1));
  write(*_root, {{"panMain/labTalent",
                  isSkill ? ""
                          : engine::formatText("%s：%s", stringCfgCom.content("attendant_tips_9"),
                                               getTalentStr(tid_, before_ + 1))}});
}

void BreachSucceedUI::showFigure() {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid_);
  showCompanionFigure(get<Widget>(*_root, "panSpine"), *companion, FigureScale::reveal);
  showEffect(get<Widget>(*_root, "panBgSpine"), "attendant4", true);
  playEffect(get<Widget>(*_root, "panFrontSpine"), "attendant4", {.ani = "animation2"});
}

/// The companion's screen shows the change once it has come.
void BreachSucceedUI::leave() {
  const auto tell = [] { Game->notify("on_breach_succeed"); };
  Game->attendantCom->reqAttendantsList(tid_, engine::Callback{Game->attendantCom, tell});
  destroy();
}

}  // namespace

static const ScreenEntry screenEntry("ui.attendant.breachSucceedUI", "breachSucceedUI",
                                     [] { Game->attendantCom->openBreachSucceedUI(2101, 1); });

void AttendantCom::openBreachSucceedUI(int tid, int breachBefore) {
  std::make_shared<BreachSucceedUI>(tid, breachBefore)->addToScene();
}
