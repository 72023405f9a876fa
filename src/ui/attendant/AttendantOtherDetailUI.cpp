#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/AttrPanel.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Sound.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// Another player's companions, as the server has described them, each with its pellets.
class AttendantOtherDetailUI : public UIer {
 public:
  explicit AttendantOtherDetailUI(const std::vector<AttendantPtr>& companions);

 private:
  AttendantPtr getData() const { return getShownCompanion(shown_); }
  void turnTo(int tid);
  void show();
  void fillCard(Widget& cell, const AttendantPtr& companion);
  void togglePellets();

  AttendantCom::Shown shown_;
  std::shared_ptr<Widget> _panBaseView;
  std::shared_ptr<Widget> _panPelletView;
  std::shared_ptr<engine::ScrollView> _scvCompanions;
  std::shared_ptr<Widget> _companion;
};

AttendantOtherDetailUI::AttendantOtherDetailUI(const std::vector<AttendantPtr>& companions)
    : UIer("attendantOtherDetailUI", Game->attendantCom),
      shown_{.tid = companions.front()->tid, .companions = companions, .isOther = true} {
  loadFullCsb("ui/attendant/attendantOtherDetailUI.csb");
  AttendantCom& com = *Game->attendantCom;
  const auto showTalents = [this, &com] { com.openTalentUI(shown_.tid, getData()); };
  const auto showComments = [this, &com] { com.openAttendantComment(shown_.tid); };
  bindWidgetList(*_root, {
                             {"panMain/panBaseView", _panBaseView},
                             {"panMain/panPelletView", _panPelletView},
                             {"panMain/scvCompanions", _scvCompanions},
                             {"panMain/companion", _companion},
                             {"panMain/panButtons/btnPellet", {this, [this] { togglePellets(); }}},
                             {"panMain/panButtons/btnTalent", {this, showTalents}},
                             {"panMain/panButtons/btnComment", {this, showComments}},
                         });
  redrawOn({{{}, [this] { show(); }}});
  turnTo(shown_.tid);
}

void AttendantOtherDetailUI::turnTo(int tid) {
  shown_.tid = tid;
  common_util::playSound(BaseAttendantConfig.sound_normal(tid));
  if (auto* pellets = Game->attendantCom->getView<CompanionPage>("ComponentPellet"))
    pellets->setAttendantId(tid);
  requestRefresh();
}

void AttendantOtherDetailUI::show() {
  const AttendantPtr companion = getData();
  showCompanionFigure(get<Widget>(*_panBaseView, "panSpine"), *companion);
  get<engine::ImageView>(*_panBaseView, "panName/imgRace")
      .loadTexture(getAttendantRaceIcon(companion->quality, companion->race));
  AttendantCom::dealWithRarity(*_panBaseView, companion->rarity);
  write(*_panBaseView,
        {{"panName/labName", companion->name},
         {"panName/labLevel", getLevelStr(*companion)},
         {"panNote/labTypeName", getAttendantTypeStr(companion->tid)},
         {"panNote/labStar", stringCfgCom.contentfmt("attendant_star", companion->star)},
         {"panNote/labApti",
          stringCfgCom.contentfmt("attendant_tips_3", BaseAttendantConfig.aptitude(companion->tid))}});
  changeColor(get<Text>(*_panBaseView, "panName/labName"), getAttendantNameColor(companion->quality),
              ColorMode::C2);
  showAttrPanel(get<Widget>(*_panBaseView, "panItem"), companion->base_attr);
  showSkill(get<Widget>(*_panBaseView, "panSkill"), companion->skill);
  showList(*_scvCompanions, *_companion, shown_.companions,
           {this, [this](Widget& cell, const AttendantPtr& one) { fillCard(cell, one); }});
}

void AttendantOtherDetailUI::fillCard(Widget& cell, const AttendantPtr& companion) {
  const engine::Callback turn{this, [this, tid = companion->tid] { turnTo(tid); }};
  showCompanionCard(get<Widget>(cell, "card"), *companion, {.showsStar = true, .isOther = true, .tap = turn});
  get<Widget>(cell, "card/imgSelected").setVisible(companion->tid == shown_.tid);
}

void AttendantOtherDetailUI::togglePellets() {
  const bool showsPellets = _panBaseView->isVisible();
  _panBaseView->setVisible(!showsPellets);
  _panPelletView->setVisible(showsPellets);
  if (showsPellets) return Game->attendantCom->openComponentPelletUI(shown_, *_panPelletView);
  if (UIer* pellets = Game->attendantCom->getView("ComponentPellet")) pellets->destroy();
}

}  // namespace

static const ScreenEntry screenEntry("ui.attendant.attendantOtherDetailUI", "attendantOtherDetailUI", [] {
  const Value first = Value::record({{"id", 2101}, {"level", 42}});
  const Value second = Value::record({{"id", 2102}, {"level", 30}});
  Game->attendantCom->openOtherCompanions(Value::record({{"att", Value::List{first, second}}}));
});

void AttendantCom::openOtherCompanions(const Value& reply) {
  std::vector<AttendantPtr> companions;
  for (const Value& item : reply["att"].items()) companions.push_back(parseAttendantData(item));
  if (!companions.empty()) std::make_shared<AttendantOtherDetailUI>(companions)->addToScene();
}
