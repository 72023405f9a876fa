/*
 * Shows a small window with the description of one skill, made tall enough for its text. The
 * constructor does all the work: it fills the panel, binds the taps that close it, applies the
 * options and then sets the height. openSkillDescUI creates the window and adds it to the scene.
 */
#include <algorithm>

#include "GameClass.h"
#include "engine/widgets/Text.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// Describes a skill. Any tap closes it.
class SkillDescUI : public UIer {
 public:
  SkillDescUI(int skill, const SkillDescOptions& options) : UIer("SkillDescUI", Game->attendantCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/attendant/skillDescUI.csb");
    auto& panel = get<Widget>(*root_, "panMain");
    showSkill(panel, skill);
    bindWidgetList(panel, {{"imgSkill", {this, [this] { destroy(); }}}});
    bindClickFunc(panel, {this, [this] { destroy(); }});
    get<Text>(panel, "labSkillLv").setVisible(options.is_show_lv);
    auto& type = get<Text>(panel, "labType");
    // The text and its visibility are set apart: without a companion id the label keeps the text
    // of the layout, even if is_show_type shows it.
    if (options.attendant_id != 0) type.setString(getAttendantTypeStr(options.attendant_id));
    type.setVisible(options.is_show_type);

    constexpr float kAbove = 104;
    constexpr float kBelow = 36;
    // Measured only after showSkill has filled the panel, as the height depends on the words.
    const float words = get<Text>(panel, "labSkillDes").getContentHeight();
    // The panel grows but never shrinks below its layout: words 200 high need 104 + 200 + 36 =
    // 340.
    panel.setContentHeight(std::max(panel.getContentHeight(), kAbove + words + kBelow));
  }
};

}  // namespace

static const ScreenEntry skillDescUIEntry("ui.attendant.SkillDescUI", "SkillDescUI", [] {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(2101);
  Game->attendantCom->openSkillDescUI(companion->skill,
                                      {.is_show_type = true, .attendant_id = companion->id});
});

void AttendantCom::openSkillDescUI(int skill, const SkillDescOptions& options) {
  std::make_shared<SkillDescUI>(skill, options)->addToScene();
}
