/*
 * Compares a companion before and after a breakthrough, names what it brought, and asks the server
 * for the new record on the way out. `before_` is a snapshot that stays fixed, while `getData`
 * looks up the present record each time. The constructor fills the sides and the gain at once and
 * leaves the figure to `playReveal`; a click on the main panel ends in `leave`.
 */
#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/BreachSide.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Reveal.h"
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
  explicit BreachSucceedUI(AttendantData before);

 private:
  AttendantPtr getData() const { return Game->attendantDB->getAttendantDataByTid(before_.tid); }
  // The breakthrough that is being shown, counted from the snapshot: from 1 before, it is 2. It
  // doesn't depend on whether the present record has been renewed yet.
  int getBreach() const { return before_.breach + 1; }
  void showSides();
  void showGain();
  void showFigure();
  void leave();

  AttendantData before_;
  std::shared_ptr<Widget> panMain_;
};

BreachSucceedUI::BreachSucceedUI(AttendantData before)
    : UIer("breachSucceedUI", Game->attendantCom), before_(std::move(before)) {
  loadFullCsb("ui/attendant/breachSucceedUI.csb");
  // `panMain_` is bound here, and everything below draws into it, so this has to come first.
  bindWidgetList(*root_, {{"panMain", panMain_, {this, [this] { leave(); }}}});
  showSides();
  showGain();
  playReveal(*panMain_, {this, [this] { showFigure(); }});
}

void BreachSucceedUI::showSides() {
  showBreachSide(get<Widget>(*panMain_, "panSides/panLeft"), before_);
  // The breach is given outright instead of being read from the record, so the right side is one
  // step ahead of the left even if the record still has the old breach.
  showBreachSide(get<Widget>(*panMain_, "panSides/panRight"), foretellBreach(*getData(), getBreach()));
}

/// A new skill, or whatever else it has brought.
void BreachSucceedUI::showGain() {
  const std::vector<Talent> talents = getTalenList(*getData());
  // It is a skill if a talent of just this breach has a parameter with the id `SKILL_ID`; talents
  // of other breaches don't count.
  const bool isSkill = std::ranges::any_of(talents, [this](const Talent& talent) {
    return talent.breach == getBreach() &&
           std::ranges::count(talent.params, E_BASE_ATTR::SKILL_ID, &Triple::id) > 0;
  });
  auto& skill = get<Widget>(*panMain_, "panSkill");
  skill.setVisible(isSkill);
  // Leaves early, so the line with the talent is written only when no skill is shown.
  if (isSkill) return showSkill(skill, getBreachSkillId(before_.tid, getBreach()));
  write(*panMain_, {{"labTalent", engine::formatText("%s：%s", stringCfgCom.content("attendant_tips_9"),
                                                     getTalentStr(before_.tid, getBreach()))}});
}

void BreachSucceedUI::showFigure() {
  showCompanionFigure(get<Widget>(*panMain_, "panSpine"), *getData(), FigureScale::reveal);
  playEffect(get<Widget>(*panMain_, "panFrontSpine"), "attendant4", {.ani = "animation2"});
}

/// The companion's screen shows the change once the server has told of it.
void BreachSucceedUI::leave() {
  // Captures nothing and is bound to `attendantCom` rather than to this screen, which is destroyed
  // right after the request and may be gone when the answer comes.
  const auto tell = [] { Game->notify("on_breach_succeed"); };
  Game->attendantCom->reqAttendantsList(before_.tid, engine::Callback{Game->attendantCom, tell});
  destroy();
}

}  // namespace

static const ScreenEntry breachSucceedUIEntry("ui.attendant.breachSucceedUI", "breachSucceedUI",
                                              [] { Game->attendantCom->openBreachSucceedUI(2101, 1); });

void AttendantCom::openBreachSucceedUI(int tid, int breachBefore, const AttendantPtr& before) {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid);
  // A snapshot from the caller is used as it is. Without one, the state before is worked out from
  // the present record: with a `breachBefore` of 1, the attributes are those of breach 1, but the
  // level is today's. Only then must the companion be in the database.
  std::make_shared<BreachSucceedUI>(before ? *before : foretellBreach(*companion, breachBefore))
      ->addToScene();
}
