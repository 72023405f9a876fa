/*
 * Shows a list of another player's companions with one of them in detail, and lets the viewer
 * switch between its basic data and its pellets. A server reply is parsed into companions, and the
 * screen opens on the first. `shown_` holds the list and the chosen tid; a tap on a card changes
 * the tid through `turnTo`, which asks for a refresh, and `show` then redraws from that state. The
 * pellet page is a separate view that has to be told of the change.
 */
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
  // The companion is looked up at each call, so it follows the tid that `turnTo` stored last.
  AttendantPtr getData() const { return getShownCompanion(shown_); }
  void turnTo(int tid);
  void show();
  void fillCard(Widget& cell, const AttendantPtr& companion);
  void togglePellets();

  // The list stays as it was at opening; this class changes just the tid.
  AttendantCom::Shown shown_;
  std::shared_ptr<Widget> panBaseView_;
  std::shared_ptr<Widget> panPelletView_;
  std::shared_ptr<engine::ScrollView> scvCompanions_;
  std::shared_ptr<Widget> companion_;
};

// The list must not be empty, because `front` is read before the body runs. `openOtherCompanions`
// sees to that.
AttendantOtherDetailUI::AttendantOtherDetailUI(const std::vector<AttendantPtr>& companions)
    : UIer("attendantOtherDetailUI", Game->attendantCom),
      shown_{.tid = companions.front()->tid, .companions = companions, .isOther = true} {
  // The layout has to be there before `bindWidgetList` looks up its paths under `root_`.
  loadFullCsb("ui/attendant/attendantOtherDetailUI.csb");
  AttendantCom& com = *Game->attendantCom;
  // The tid is read when the button is tapped, not when it is bound, so the buttons act on the
  // companion shown at that time.
  const auto showTalents = [this, &com] { com.openTalentUI(shown_.tid, getData()); };
  const auto showComments = [this, &com] { com.openAttendantComment(shown_.tid); };
  bindWidgetList(*root_, {
                             {"panMain/panBaseView", panBaseView_},
                             {"panMain/panPelletView", panPelletView_},
                             {"panMain/scvCompanions", scvCompanions_},
                             {"panMain/companion", companion_},
                             {"panMain/panButtons/btnPellet", {this, [this] { togglePellets(); }}},
                             {"panMain/panButtons/btnTalent", {this, showTalents}},
                             {"panMain/panButtons/btnComment", {this, showComments}},
                         });
  redrawOn({{{}, [this] { show(); }}});
  // The tid is already set; this call plays the sound and requests the first refresh, so `show`
  // must be registered before it.
  turnTo(shown_.tid);
}

void AttendantOtherDetailUI::turnTo(int tid) {
  // The tid goes first, since a redraw reads it through `getData`.
  shown_.tid = tid;
  common_util::playSound(BaseAttendantConfig.sound_normal(tid));
  // The page is found only while the pellets are open. Without this call it would keep the
  // previous companion while the cards mark the new one.
  if (auto* pellets = Game->attendantCom->getView<CompanionPage>("ComponentPellet"))
    pellets->setAttendantId(tid);
  requestRefresh();
}

// The basic panel is filled even while the pellets hide it, so `togglePellets` can bring it back
// without a redraw.
void AttendantOtherDetailUI::show() {
  const AttendantPtr companion = getData();
  showCompanionFigure(get<Widget>(*panBaseView_, "panSpine"), *companion);
  get<engine::ImageView>(*panBaseView_, "panName/imgRace")
      .loadTexture(getAttendantRaceIcon(companion->quality, companion->race));
  AttendantCom::dealWithRarity(*panBaseView_, companion->rarity);
  // Name, level and stars come from the server's data, type and aptitude from the local tables by
  // tid.
  write(*panBaseView_,
        {{"panName/labName", companion->name},
         {"panName/labLevel", getLevelStr(*companion)},
         {"panNote/labTypeName", getAttendantTypeStr(companion->tid)},
         {"panNote/labStar", stringCfgCom.contentfmt("attendant_star", companion->star)},
         {"panNote/labApti",
          stringCfgCom.contentfmt("attendant_tips_3", BaseAttendantConfig.aptitude(companion->tid))}});
  changeColor(get<Text>(*panBaseView_, "panName/labName"), getAttendantNameColor(companion->quality),
              ColorMode::C2);
  showAttrPanel(get<Widget>(*panBaseView_, "panItem"), companion->base_attr);
  showSkill(get<Widget>(*panBaseView_, "panSkill"), companion->skill);
  // The cards are filled again at each redraw, which is what moves the selection mark after a tap.
  showList(*scvCompanions_, *companion_, shown_.companions,
           {this, [this](Widget& cell, const AttendantPtr& one) { fillCard(cell, one); }});
}

void AttendantOtherDetailUI::fillCard(Widget& cell, const AttendantPtr& companion) {
  // The tid is copied into the callback, because the `companion` reference needn't outlast this
  // call.
  const engine::Callback turn{this, [this, tid = companion->tid] { turnTo(tid); }};
  showCompanionCard(get<Widget>(cell, "card"), *companion, {.showsStar = true, .isOther = true, .tap = turn});
  get<Widget>(cell, "card/imgSelected").setVisible(companion->tid == shown_.tid);
}

void AttendantOtherDetailUI::togglePellets() {
  // Read before the panels change: a visible basic panel means that the pellets are to be shown
  // now.
  const bool showsPellets = panBaseView_->isVisible();
  panBaseView_->setVisible(!showsPellets);
  panPelletView_->setVisible(showsPellets);
  // The panel is made visible first and then handed over as the place for the pellet page.
  if (showsPellets) return Game->attendantCom->openComponentPelletUI(shown_, *panPelletView_);
  // Going back destroys the page rather than hiding it, so `turnTo` no longer finds it and the
  // next toggle opens it for the current tid.
  if (UIer* pellets = Game->attendantCom->getView("ComponentPellet")) pellets->destroy();
}

}  // namespace

// Registers the screen under its path with two sample companions. They take the same way through
// `openOtherCompanions` as a server reply, and `Game` is touched when the entry is opened, not at
// static initialisation.
static const ScreenEntry attendantOtherDetailUIEntry(
    "ui.attendant.attendantOtherDetailUI", "attendantOtherDetailUI", [] {
      const Value first = Value::record({{"id", 2101}, {"level", 42}});
      const Value second = Value::record({{"id", 2102}, {"level", 30}});
      Game->attendantCom->openOtherCompanions(Value::record({{"att", Value::List{first, second}}}));
    });

void AttendantCom::openOtherCompanions(const Value& reply) {
  std::vector<AttendantPtr> companions;
  for (const Value& item : reply["att"].items()) companions.push_back(parseAttendantData(item));
  // A reply without companions opens nothing, which keeps the constructor's `front` valid. The
  // shared pointer here is a temporary, so the screen lives on through what `addToScene` keeps.
  if (!companions.empty()) std::make_shared<AttendantOtherDetailUI>(companions)->addToScene();
}
