/*
 * Presents a newly won companion and runs a callback once he has been seen. openRecruitSucceedUI
 * first has the companion's spine checked, then builds the screen; its constructor fills in the
 * facts and starts the reveal, after which stepOut opens the card. Closing passes through destroy,
 * which runs the callback and notifies other screens. If a second companion arrives while one is
 * shown, giveWay silences the first screen and hands its callback on.
 */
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
  /// Another one takes its place. What should follow this one follows that.
  engine::Callback giveWay() {
    // Set so that destroy neither runs the callback nor notifies: the sequence isn't over while
    // another companion is still to be seen.
    isReplaced_ = true;
    return std::exchange(onSeen_, {});
  }

  // Has to follow the constructor, which fills the skill and the aptitude that are hidden here in
  // favour of the chips.
  void showChips(int star);

 private:
  void showCompanion(const AttendantData& companion);
  void stepOut(const AttendantData& companion);
  void closeByTap();

  engine::Callback onSeen_;
  bool isReplaced_ = false;
  // Time stamp of construction, against which closeByTap measures how long the screen has been up.
  double openedAt_;
  std::shared_ptr<Widget> panMain_;
  std::shared_ptr<Widget> panCard_;
};

RecruitSucceedUI::RecruitSucceedUI(const AttendantData& companion, engine::Callback onSeen)
    : UIer(kName, Game->wardsCom), onSeen_(std::move(onSeen)), openedAt_(TimeUtil->getCurTimeStamp()) {
  loadFullCsb("ui/wards/recruitSucceedUI.csb");
  bindWidgetList(*root_, {
                             {"panMain", panMain_, {this, [this] { closeByTap(); }}},
                             {"panMain/panCard", panCard_},
                         });
  showCompanion(companion);
  // The card is filled while hidden and appears only in stepOut, so the reveal doesn't give away
  // who it is.
  panCard_->setVisible(false);
  common_util::playSoundByConfig("get_att");
  // The companion is copied into the callback, since the reference needn't last until the reveal
  // is over.
  playReveal(*panMain_, {this, [this, companion] { stepOut(companion); }});
}

void RecruitSucceedUI::showCompanion(const AttendantData& companion) {
  const int tid = companion.tid;
  write(*panMain_, {{"labDesc", stringCfgCom.content("wards_tips_4")},
                    {"panCard/panName/labName", companion.name},
                    {"panCard/panType/labType", getAttendantTypeStr(tid)},
                    {"panFacts/txtAttr/labAttr", engine::formatText("%d", BaseAttendantConfig.aptitude(tid))},
                    {"panFacts/panStar/labTxt", getGradationStr(getGradation(tid))}});
  changeColor(get<engine::Text>(*panCard_, "panName/labName"), getAttendantNameColor(companion.quality),
              ColorMode::C2);
  get<engine::ImageView>(*panCard_, "imgRace")
      .loadTexture(getAttendantRaceIcon(companion.quality, companion.race));
  // The file number is the rarity plus 2, so rarity 1 loads board_sc03.png and rarity 3
  // board_sc05.png.
  get<engine::ImageView>(*panCard_, "imgGround")
      .loadTexture(engine::formatText("gameres/attendant/board_sc0%d.png", companion.rarity + 2));
  AttendantCom::dealWithRarity(*panCard_, companion.rarity);
  showSkill(get<Widget>(*panMain_, "panSkill"), companion.skill);
}

void RecruitSucceedUI::showChips(int star) {
  get<Widget>(*panMain_, "panSkill").setVisible(false);
  get<Widget>(*panMain_, "panFacts/txtAttr").setVisible(false);
  get<Widget>(*panMain_, "panChipStr").setVisible(true);
  // The number of chips comes from the star config, by the star the companion arrives with.
  write(*panMain_, {{"panChipStr/labChipStr",
                     stringCfgCom.contentfmt("wards_tips_5", AttendantStarConfig.chips_turn(star))}});
}

void RecruitSucceedUI::stepOut(const AttendantData& companion) {
  constexpr double kOpening = 0.2;
  panCard_->setVisible(true);
  // Squeezed to no width at full height, so that scaling back to 1 makes the card open sideways;
  // backOut lets it swing slightly past its size before settling.
  panCard_->setScale(0, 1);
  panCard_->runAction(action::scaleTo(kOpening, 1, action::backOut));
  // The attack plays once and passes into idle, so the figure keeps moving for as long as the
  // screen is open.
  showCompanionFigure(get<Widget>(*panCard_, "panSpine"), companion, FigureScale::reveal)
      .changeAnimation("attack", false, "idle");
  common_util::playSound(BaseAttendantConfig.sound_normal(companion.tid));
  playEffect(get<Widget>(*panMain_, "panFrontSpine"), "attendant4", {.ani = "animation2"});
  playEffect(get<Widget>(*panMain_, "panTitle"), "attendant4", {.ani = "animation3"});
}

/// Nobody closes it unseen by tapping on.
void RecruitSucceedUI::closeByTap() {
  constexpr double kUntilSeen = 2;
  // Measured from construction, so the reveal counts towards it: opened at 100, a tap at 101.5
  // does nothing and one at 102 closes.
  if (TimeUtil->getCurTimeStamp() - openedAt_ >= kUntilSeen) destroy();
}

void RecruitSucceedUI::destroy(const engine::Callback& afterClose) {
  // A screen that was replaced, or that isDirty reports on, closes without a word, so whatever
  // waits for the end isn't started early or twice.
  if (!isReplaced_ && !isDirty()) {
    // Emptied before it runs, so a callback that leads back to destroy doesn't run again. It comes
    // before the notice and before the base class closes the screen.
    std::exchange(onSeen_, {})();
    Game->notify("recruitSucceedUI_close");
  }
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry recruitSucceedUIEntry("ui.wards.recruitSucceedUI", kName,
                                               [] { Game->wardsCom->openRecruitSucceedUI(2106); });

void WardsCom::openRecruitSucceedUI(int tid, const Reveal& reveal) {
  // Captures by value because it is handed on as a callback and may run after this function has
  // returned.
  const auto show = [tid, reveal] {
    // A companion given with the reveal has priority, as he can differ from the initial data that
    // the id alone provides.
    const AttendantPtr companion = reveal.companion ? reveal.companion : getAttendantInitDataByTid(tid);
    // Looked up inside the callback, so it finds the screen that is open when the new one is about
    // to appear, not when it was asked for.
    auto* const shown = Game->uiManager->getLayer<RecruitSucceedUI>(kName);
    // Done before the new screen is created, so the old one is already silenced if it gets closed.
    // A reveal without a callBack of its own inherits the one taken here.
    const engine::Callback due = shown ? shown->giveWay() : engine::Callback();
    const auto screen =
        std::make_shared<RecruitSucceedUI>(*companion, reveal.callBack ? reveal.callBack : due);
    if (reveal.is_show_chip) screen->showChips(companion->star);
    screen->addToScene(UIZorder::GetNewTips);
  };
  AttendantCom::checkAttendantSpine(tid, {this, show});
}
