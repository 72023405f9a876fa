/*
 * Shows one stretch of a technology's levels: what the current level says, what the next one
 * needs, and whether it can be started, cancelled or hurried. The constructor binds the buttons to
 * the building component, which does the work; the panel itself only reads the state of the queue
 * and draws it. Events redraw all three parts, while the passing of time redraws only the state
 * and, during any research, the needs. It closes by itself once its own research has been accepted
 * or when ON_TECH_UPGRADE arrives.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/SlgTechLvConfig.h"
#include "config/SlgTechTreeConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/JobRow.h"
#include "ui/mainhall/UpgradeNeeds.h"
#include "ui/mainhall/UpgradeRules.h"
#include "util/component/RecordList.h"

using E_UPGRADE_KIND::TECH;
using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What the next level of a technology does and needs, within the levels that a place of its tree stands for.
class CCBuildingTechLevelUp : public UIer {
 public:
  explicit CCBuildingTechLevelUp(const TechCell& stretch);

 private:
  void notify(const Value& command, const Value& data) override;
  void onSecondEvent() override;
  void showInfo();
  void showNeeds();
  void showState();
  // Keeps the real level within the stretch. For levels 0 to 4, a technology at 2 gives 2, and one
  // at 6 gives 4, which counts as complete.
  int level() const { return std::clamp(city().getTechData(stretch_.id).lv, stretch_.from, stretch_.to); }
  bool isComplete() const { return level() >= stretch_.to; }

  // A copy, so the panel doesn't depend on the place in the tree that opened it.
  const TechCell stretch_;
  std::shared_ptr<engine::ScrollView> listView_;
  std::shared_ptr<Widget> conditionItem_;
  std::shared_ptr<Widget> panStart_;
  std::shared_ptr<Widget> panOpt_;
};

CCBuildingTechLevelUp::CCBuildingTechLevelUp(const TechCell& stretch)
    : UIer("CCBuildingTechLevelUp", Game->ccBuildingCom), stretch_(stretch) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCBuildingTechLevelUp.csb");
  // Shared by two buttons: one takes back a research that waits, the other one that runs.
  const engine::Callback cancel{this, [this] { city().cancelUpgrade(TECH, stretch_.id); }};
  const engine::Callback start{this, [this] { city().startUpgrade(TECH, stretch_.id); }};
  bindWidgetList(*root_, {
                             {"panMain/listView", listView_},
                             {"panMain/conditionItem", conditionItem_},
                             {"panMain/panStart", panStart_},
                             {"panMain/panStart/btnStart", start},
                             {"panMain/panStart/btnCancel", cancel},
                             {"panMain/panOpt", panOpt_},
                             {"panMain/panOpt/btnCancel", cancel},
                         });
  // Carries the technology's id, so that a guide can find this button by it.
  get<Widget>(*panStart_, "btnStart").setExData(guideKey, stretch_.id);
  redrawOn({
      {{GlobalEvent::ON_TECH_QUEUE_UPDATE, GlobalEvent::ON_RESOURCES_UPDATE, GlobalEvent::ON_BUILDING_UPDATE},
       [this] {
         showInfo();
         showNeeds();
         showState();
       }},
  });
  engine::events().listen(GlobalEvent::ON_TECH_UPGRADE, engine::Callback(this, [this] { destroy(); }), *this);
  scheduleUpdate();
}

/// Done once the research has begun. A technology that reaches a level closes it as well.
void CCBuildingTechLevelUp::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  // The queue's request also serves other technologies and other options such as speeding up, so
  // the command alone isn't enough: id and option must fit too. A cancel leaves the panel open.
  const bool isAboutThis =
      command == Value(city().getQueue(TECH).kind().request) && data["id"].toInt() == stretch_.id;
  if (isAboutThis && data["opt"].toInt() == E_BUILDING_OPT::UPGRADE) destroy();
}

void CCBuildingTechLevelUp::onSecondEvent() {
  // Needs are drawn again as time passes only while some technology is being researched, not just
  // this one, since any of them may be among the conditions. Otherwise the events above suffice.
  if (!city().getQueue(TECH).getProcessingList().empty()) showNeeds();
  showState();
}

void CCBuildingTechLevelUp::showInfo() {
  // Picture, name, time and description all hang on this one id, taken from the clamped level, so
  // a finished stretch shows its last level.
  const std::int64_t lvid = getTechLvid(stretch_.id, level());
  const std::string prefix = stringCfgCom.content("common_lv_2");
  get<engine::ImageView>(*root_, "panMain/panInfo/imgIcon").loadTexture(SlgTechLvConfig.imgName(lvid));
  write(*root_, {{"panMain/panInfo/txtName", SlgTechLvConfig.name(lvid)},
                 {"panMain/panInfo/txtLv", engine::formatText("%s%d", prefix, level())},
                 {"panMain/panInfo/txtNextLv", engine::formatText("%s%d", prefix, level() + 1)},
                 {"panMain/panInfo/txtTime", TimeEx::Get24FormatStr(getTechUpgradeNeedTimeByLvid(lvid))},
                 {"panMain/panInfo/txtDesc", SlgTechLvConfig.desc(lvid)}});
  // At the top of the stretch the next level would lie outside it, for example 5 in a stretch up
  // to 4, so the arrow, that level and its time are hidden.
  for (const char* next : {"imgArrow", "txtNextLv", "txtTime"}) {
    get<Widget>(get<Widget>(*root_, "panMain/panInfo"), next).setVisible(!isComplete());
  }
}

void CCBuildingTechLevelUp::showNeeds() {
  // Handed to each need, so that following one can close this panel.
  const engine::Callback leave{this, [this] { destroy(); }};
  const auto showNeed = [leave](Widget& cell, const UpgradeNeed& need) {
    showUpgradeNeed(cell, TECH, need, leave);
  };
  // A technology that hasn't reached the stretch is treated as if it stood at its start: level 1
  // in a stretch from 3 lists the needs at 3. The upper end needs no clamp, because a complete
  // stretch gets an empty list.
  const int from = std::max(city().getTechData(stretch_.id).lv, stretch_.from);
  showList(*listView_, *conditionItem_,
           isComplete() ? std::vector<UpgradeNeed>() : getUpgradeNeeds(TECH, stretch_.id, from),
           {this, showNeed}, {.hint = &get<Widget>(*root_, "panMain/panTips")});
}

void CCBuildingTechLevelUp::showState() {
  const UpgradeQueue& queue = city().getQueue(TECH);
  const int state = queue.getState(stretch_.id);
  const bool isIdle = state == E_BUILDING_STATE::IDLE;
  const bool isRunning = state == E_BUILDING_STATE::PROCESSING;
  // One of the two panels is visible at a time: the first for idle and waiting, the second for
  // running.
  panStart_->setVisible(!isRunning);
  panOpt_->setVisible(isRunning);
  if (isRunning) {
    showJob(get<Widget>(*panOpt_, "panJob"), TECH, stretch_.id);
    showHurryButton(get<Widget>(*panOpt_, "btnSpeedUp"), TECH, stretch_.id);
    // Once the time is over there is nothing left to cancel, though the queue may still call the
    // job running.
    changeEnabled(get<Widget>(*panOpt_, "btnCancel"), queue.getTime(stretch_.id).left > 0);
    // What follows belongs to the other panel, which is hidden now.
    return;
  }
  // A state that is neither idle nor running is taken as waiting: the start button gives way to
  // the cancel button and the position in the queue.
  get<Widget>(*panStart_, "btnStart").setVisible(isIdle);
  get<Widget>(*panStart_, "btnCancel").setVisible(!isIdle);
  get<Widget>(*panStart_, "txtWaiting").setVisible(!isIdle);
  write(*panStart_,
        {{"txtWaiting", stringCfgCom.contentfmt("slg_tech_waiting", queue.getWaitingIndex(stretch_.id))}});
  // Starting takes all three: a level left in this stretch, the technology's own conditions, and
  // enough resources for the clamped level.
  changeEnabled(get<Widget>(*panStart_, "btnStart"),
                !isComplete() && isTechCanUpgrade(stretch_.id) && isResEnoughToUpgrade(stretch_.id, level()));
}

}  // namespace

static const ScreenEntry ccBuildingTechLevelUpEntry("ui.mainhall.CCBuildingTechLevelUp",
                                                    "CCBuildingTechLevelUp", [] {
                                                      // Opens technology 101 with the stretch from level 0
                                                      // to 4.
                                                      Game->ccBuildingCom->openTechLevelUpPanel({101, 0, 4});
                                                    });

void CCBuildingCom::openTechLevelUpPanel(const TechCell& stretch) {
  std::make_shared<CCBuildingTechLevelUp>(stretch)->addToScene();
}
