/*
 * Builds the talent screen in one go from a companion's data: a row for each talent and, beside
 * them, the base attributes and the number of soldiers. add() clones a row, fills it, lets
 * describeSkill() rewrite and stretch it if the talent is a skill, colours it and only then puts
 * it into the list. Nothing is redrawn later, so the screen shows the companion as it was on
 * opening.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/SkillConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/AttrPanel.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

constexpr engine::Color kInk{0x62, 0x46, 0x2C};
constexpr engine::Color kBrought{0x43, 0x81, 0x00};
constexpr engine::Color kAhead{0x7F, 0x77, 0x6F};

bool isSkill(const Talent& talent) {
  return std::ranges::any_of(talent.params,
                             [](const Triple& param) { return param.id == E_BASE_ATTR::SKILL_ID; });
}

/// What the breakthroughs of a companion bring, those that it has in colour.
class TalentUI : public UIer {
 public:
  explicit TalentUI(const AttendantData& companion);

 private:
  void add(const Talent& talent);
  static void describeSkill(Widget& row, int skill);

  engine::ListView& list_;
};

// The list is a reference and must be bound in the initialiser, so the layout is loaded there. The
// body can rely on root_ from then on.
TalentUI::TalentUI(const AttendantData& companion)
    : UIer("TalentUI", Game->attendantCom),
      list_(get<engine::ListView>(loadFullCsb("ui/attendant/talent.csb"), "panMain/lvTalents")) {
  setViewType(ViewType::partScr);
  for (const Talent& talent : getTalenList(companion)) add(talent);
  auto& attributes = get<Widget>(*root_, "panMain/panAttrs");
  showAttrPanel(get<Widget>(attributes, "panFight"), companion.base_attr);
  write(attributes, {{"pan_4/labSoldiers", std::to_string(companion.max_soldier_num)}});
}

void TalentUI::add(const Talent& talent) {
  const auto row = cloneAndBind(get<Widget>(*root_, "panMain/talent"));
  row->setVisible(true);
  // A talent without params brings soldiers instead, so its text is made from soldier_add.
  const std::string brought = talent.params.empty()
                                  ? stringCfgCom.contentfmt("attendant_tips_15", talent.soldier_add)
                                  : getTalentStrByList(talent.params);
  write(*row, {{"panTitle/labIndex",
                engine::formatText("%s%d:", stringCfgCom.content("attendant_tips_12"), talent.breach)},
               {"panTitle/panBreach/labBreach", E_ATTENDANT_BREACH_STR(talent.breach)},
               {"panTitle/labTalent", brought}});
  get<Widget>(*row, "panTitle/panBreach").setVisible(talent.breach > 0);
  // Comes after the write above, because it replaces the text of labTalent. front() is valid here,
  // as isSkill() is true only if there is a param.
  if (isSkill(talent)) describeSkill(*row, static_cast<int>(talent.params.front().amount));

  // A talent not yet reached is kAhead in each of its labels, whatever colour is passed; one that
  // is reached takes the colour given for the label.
  const auto paint = [&](const char* label, engine::Color reached) {
    setTextColor(get<Text>(*row, label), talent.isHave ? reached : kAhead);
  };
  for (const char* label :
       {"panTitle/labIndex", "panTitle/panBreach/labBefore", "panTitle/panBreach/labAfter", "labSkillDes"}) {
    paint(label, kInk);
  }
  paint("panTitle/panBreach/labBreach", talent.name_color);
  paint("panTitle/labTalent", kBrought);
  list_.pushBackCustomItem(row);
}

/// The row grows with the description.
void TalentUI::describeSkill(Widget& row, int skill) {
  constexpr float kMargin = 12;
  write(row,
        {{"panTitle/labTalent", engine::formatText("%s%d%s", SkillConfig.name(skill), SkillConfig.lv(skill),
                                                   stringCfgCom.content("common_lv"))},
         {"labSkillDes", SkillConfig.desc(skill)}});
  auto& words = get<Text>(row, "labSkillDes");
  words.setVisible(true);
  // The text must be set before it is measured. A row of 80 with a description of 40 becomes 80 +
  // 40 + 12 = 132 high, and the layout is refreshed to fit the new height.
  row.setContentHeight(row.getContentHeight() + words.getContentHeight() + kMargin);
  row.refreshLayout();
}

}  // namespace

static const ScreenEntry talentUIEntry("ui.attendant.TalentUI", "TalentUI",
                                       [] { Game->attendantCom->openTalentUI(2101); });

// A companion that is passed wins, and tid isn't looked at then; tid serves to find one in the
// database when the pointer is empty.
void AttendantCom::openTalentUI(int tid, const AttendantPtr& companion) {
  const AttendantPtr shown = companion ? companion : Game->attendantDB->getAttendantDataByTid(tid);
  std::make_shared<TalentUI>(*shown)->addToScene();
}
