#include <utility>

#include "GameClass.h"
#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/common/Actor.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Reveal.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/wards/WardsCom.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

namespace {

constexpr const char* kName = "recruitSucceedUI";

/// A new companion shows itself: a card flies up, opens, and he steps out of it. Open screens are notified of
/// "recruitSucceedUI_close" when it has been seen.
class RecruitSucceedUI : public UIer {
 public:
  RecruitSucceedUI(const AttendantData& companion, engine::Callback onSeen);
  void destroy(const engine::Callback& afterClose = {}) override;
  /// Another one takes its place; what should follow this one doesn't.
  void giveWay() { isReplaced_ = true; }

  void showChips(int star);

 private:
  void showCompanion(const AttendantData& companion);
  void stepOut(const AttendantData& companion);
  void closeByTap();

  engine::Callback onSeen_;
  bool isReplaced_ = false;
  double openedAt_;
  std::shared_ptr<Widget> _panMain;
  std::shared_ptr<Widget> _panCard;
};

RecruitSucceedUI::RecruitSucceedUI(const AttendantData& companion, engine::Callback onSeen)
    : UIer(kName, Game->wardsCom), onSeen_(std::move(onSeen)), openedAt_(TimeUtil->getCurTimeStamp()) {
  loadFullCsb("ui/wards/recruitSucceedUI.csb");
  bindWidgetList(*_root, {
                             {"panMain", _panMain, {this, [this] { closeByTap(); }}},
                             {"panMain/panCard", _panCard},
                         });
  showCompanion(companion);
  _panCard->setVisible(false);
  common_util::playSoundByConfig("get_att");
  playReveal(*_panMain, {this, [this, companion] { stepOut(companion); }});
}

void RecruitSucceedUI::showCompanion(const AttendantData& companion) {
  const int tid = companion.tid;
  write(*_panMain, {{"labDesc", stringCfgCom.content("wards_tips_4")},
                    {"panCard/panName/labName", companion.name},
                    {"panCard/panType/labType", getAttendantTypeStr(tid)},
                    {"txtAttr/labAttr", engine::formatText("%d", BaseAttendantConfig.aptitude(tid))},
                    {"panStar/labTxt", stringCfgCom.contentfmt("attendant_gradation", getGradation(tid))}});
  changeColor(get<engine::Text>(*_panCard, "panName/labName"), getAttendantNameColor(companion.quality),
              ColorMode::C2);
  get<engine::ImageView>(*_panCard, "imgRace")
      .loadTexture(getAttendantRaceIcon(companion.quality, companion.race));
  get<engine::ImageView>(*_panCard, "imgGround")
      .loadTexture(engine::formatText("gameres/attendant/board_sc0%d.png", companion.rarity + 2));
  AttendantCom::dealWithRarity(*_panCard, companion.rarity);
  showSkill(get<Widget>(*_panMain, "panSkill"), companion.skill);
}

void RecruitSucceedUI::showChips(int star) {
  get<Widget>(*_panMain, "panSkill").setVisible(false);
  get<Widget>(*_panMain, "txtAttr").setVisible(false);
  get<Widget>(*_panMain, "panChipStr").setVisible(true);
  write(*_panMain, {{"panChipStr/labChipStr",
                     stringCfgCom.contentfmt("wards_tips_5", AttendantStarConfig.chips_turn(star))}});
}

void RecruitSucceedUI::stepOut(const AttendantData& companion) {
  constexpr double kOpening = 0.2;
  _panCard->setVisible(true);
  _panCard->setScale(0, 1);
  _panCard->runAction(action::scaleTo(kOpening, 1, action::backOut));
  showCompanionFigure(get<Widget>(*_panCard, "panSpine"), companion, FigureScale::reveal)
      .changeAnimation("attack", false, "idle");
  common_util::playSound(BaseAttendantConfig.sound_normal(companion.tid));
  playEffect(get<Widget>(*_panMain, "panFrontSpine"), "attendant4", {.ani = "animation2"});
  playEffect(get<Widget>(*_panMain, "panTitle"), "attendant4", {.ani = "animation3"});
}

/// Nobody closes it unseen by tapping on.
void RecruitSucceedUI::closeByTap() {
  constexpr double kUntilSeen = 2;
  if (TimeUtil->getCurTimeStamp() - openedAt_ >= kUntilSeen) destroy();
}

void RecruitSucceedUI::destroy(const engine::Callback& afterClose) {
  if (!isReplaced_ && !isDirty()) {
    std::exchange(onSeen_, {})();
    Game->notify("recruitSucceedUI_close");
  }
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry screenEntry("ui.wards.recruitSucceedUI", kName,
                                     [] { Game->wardsCom->openRecruitSucceedUI(2106); });

void WardsCom::openRecruitSucceedUI(int tid, const Reveal& reveal) {
  const auto show = [tid, reveal] {
    const AttendantPtr companion = reveal.companion ? reveal.companion : getAttendantInitDataByTid(tid);
    if (auto* const shown = Game->uiManager->getLayer<RecruitSucceedUI>(kName)) shown->giveWay();
    const auto screen = std::make_shared<RecruitSucceedUI>(*companion, reveal.callBack);
    if (reveal.is_show_chip) screen->showChips(companion->star);
    screen->addToScene(UIZorder::GetNewTips);
  };
  AttendantCom::checkAttendantSpine(tid, {this, show});
}
